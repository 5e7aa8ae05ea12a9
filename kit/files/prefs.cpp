#include "kit/files/prefs.h"
#include "kit/files/files.h"
#include "kit/kit.h"
#include "kit/numbers.h"
#include <fcntl.h>
#include <nlohmann/json.hpp>
#include <sstream>
#include <unistd.h>

using nlohmann::json;

namespace {

/// A journal: each change is a line at its end, ["key","value"], or ["key"] for one that is deleted. A line is handed to the
/// system at once, so that a killed app has lost nothing; the lines of one frame share one flush to the disk.
class Store {
public:
    static Store& Current()
    {
        static std::unique_ptr<Store> store;
        static auto listening = DataFolderSet.Subscribe([] { store.reset(); });
        if (!store) store = std::make_unique<Store>(DataFolder() + "prefs.txt");
        return *store;
    }

    explicit Store(std::string place) : path(std::move(place))
    {
        auto written = ReadFile(path);
        if (!written) SetAside(path);                   // another user's, say
        std::istringstream journal(written.value_or(""));
        size_t lines = 0, broken = 0;
        for (std::string line; std::getline(journal, line); ++lines) broken += !Repeat(line);
        if (broken) Log::Warn(path + ": left out " + std::to_string(broken) + " broken lines");
        if (!lines || broken || lines > 2 * values.size() + 100) Rewrite();
        else Open();
        World::saving = [] { Current().Flush(); };
    }
    ~Store() { Flush(), close(file); }

    const std::string* Find(const std::string& key) const
    {
        auto found = values.find(key);
        return found == values.end() ? nullptr : &found->second;
    }

    void Set(const std::string& key, const std::string& value)
    {
        auto [kept, isNew] = values.try_emplace(key);
        if (!isNew && kept->second == value) return;
        kept->second = value;
        Append(Line({key, value}));
    }

    void Delete(const std::string& key)
    {
        if (values.erase(key)) Append(Line(json::array({key})));
    }

    void DeleteAll()
    {
        values.clear();
        Rewrite();
    }

private:
    /// Does what a line says; false when it is broken, as the last one after a power cut may be.
    bool Repeat(const std::string& line)
    {
        if (line.empty()) return true;
        auto change = json::parse(line, nullptr, false);
        auto isText = [](auto& part) { return part.is_string(); };
        if (!change.is_array() || change.empty() || !std::all_of(change.begin(), change.end(), isText)) return false;
        if (change.size() == 1) values.erase(change[0]);
        else values[change[0]] = change[1];
        return true;
    }

    /// Begins with the line's end, so that a broken line before it stays alone.
    static std::string Line(const json& change) { return '\n' + change.dump(-1, ' ', false, json::error_handler_t::replace); }

    /// Where a line does not go in, all is written anew.
    void Append(const std::string& line)
    {
        if (write(file, line.data(), line.size()) == ssize_t(line.size())) flushed = false;
        else Rewrite();
    }

    void Flush()
    {
        if (!std::exchange(flushed, true)) fdatasync(file);
    }

    /// On a full disk the journal stays closed, so that the next change tries it again.
    void Rewrite()
    {
        close(std::exchange(file, -1));
        std::string all;
        for (auto& [key, value] : values) all += Line({key, value});
        if (WriteFile(path, all)) Open();
    }

    void Open() { file = open(path.c_str(), O_WRONLY | O_APPEND | O_CLOEXEC); }

    std::string path;
    int file = -1;
    bool flushed = true;
    std::map<std::string, std::string> values;
};

template <class Number>
Number GetNumber(const std::string& key, Number otherwise)
{
    const std::string* text = Store::Current().Find(key);
    return text ? NumberIn<Number>(*text).value_or(otherwise) : otherwise;
}

}

int Prefs::GetInt(const std::string& key, int otherwise) { return GetNumber(key, otherwise); }
float Prefs::GetFloat(const std::string& key, float otherwise) { return GetNumber(key, otherwise); }

std::string Prefs::GetText(const std::string& key, const std::string& otherwise)
{
    const std::string* text = Store::Current().Find(key);
    return text ? *text : otherwise;
}

void Prefs::Set(const std::string& key, int value) { Set(key, std::to_string(value)); }
void Prefs::Set(const std::string& key, const std::string& value) { Store::Current().Set(key, value); }

void Prefs::Set(const std::string& key, float value)
{
    char text[32];
    Set(key, std::string(text, std::to_chars(text, std::end(text), value).ptr));
}

int Prefs::CountUp(const std::string& key)
{
    int count = GetInt(key) + 1;
    Set(key, count);
    return count;
}

bool Prefs::Has(const std::string& key) { return Store::Current().Find(key); }
void Prefs::Delete(const std::string& key) { Store::Current().Delete(key); }
void Prefs::DeleteAll() { Store::Current().DeleteAll(); }
