#pragma once
#include <string>

/// The device's small values, by key. Each is kept at once and survives the program's end at any moment.
class Prefs {
public:
    static int GetInt(const std::string& key, int otherwise = 0);
    static float GetFloat(const std::string& key, float otherwise = 0);
    static std::string GetText(const std::string& key, const std::string& otherwise = {});

    static void Set(const std::string& key, int value);
    static void Set(const std::string& key, float value);
    static void Set(const std::string& key, const std::string& value);
    static void Set(const std::string& key, const char* value) { Set(key, std::string(value)); }
    static int CountUp(const std::string& key);             // one more; answers with how many there are

    static bool Has(const std::string& key);
    static void Delete(const std::string& key);
    static void DeleteAll();
};
