#pragma once
#include <cstdint>
#include <optional>
#include <string>

/// What tests let the device answer; what they leave out is asked of the real one.
struct DeviceAnswers {
    std::optional<std::string> language, country;
    std::optional<std::int64_t> freeSpace;
    std::optional<bool> network;
    bool carDisplay = false, drivenByKeys = false, multiWindow = false;
    int smallestWidth = 400;
};

/// What the device that the game runs on has and can do.
class Device {
public:
    static std::string Language();                  // "pt", "zh-CN"; empty when it cannot tell
    static std::string Country();                   // "IN"; empty when it cannot tell
    static std::int64_t FreeSpace();                // bytes, where saved data lies
    static bool HasNetwork();                       // by cable, Wi-Fi or mobile data; whether the internet answers is another matter
    static bool IsCarDisplay();
    static bool IsDrivenByKeys();                   // a laptop that runs phone apps

    static bool IsInMultiWindow();                  // shares the screen with another app
    static int SmallestWidth();                     // of the screen, in 160ths of an inch: phones have under 500
    static void AllowUpright(bool allowed);         // may the picture turn when the device is held upright?

    static inline DeviceAnswers answers;
};
