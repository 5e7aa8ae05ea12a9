#pragma once
#include "kit/files/files.h"
#include <filesystem>
#include <unistd.h>

/// A data folder of its own, gone after the test. A game that runs beside the test, in order to be killed, has the same.
struct OwnData {
    /// Empty at first: a test that was killed may have left its own under the same process number.
    static inline const std::string folder = [] {
        auto own = std::filesystem::temp_directory_path() / ("tallymoons-test-" + std::to_string(getpid()));
        std::filesystem::remove_all(own);
        return own.string();
    }();
    std::string before = DataFolder();
    OwnData() { std::filesystem::create_directories(folder), SetDataFolder(folder); }
    ~OwnData() { SetDataFolder(before), std::filesystem::remove_all(folder); }
    /// What a next start would read.
    void Reopen() { SetDataFolder(folder); }
};
