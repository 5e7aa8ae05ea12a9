#pragma once
#include "kit/files/files.h"
#include <filesystem>
#include <unistd.h>

/// A data folder of its own, gone after the test. A game that runs beside the test, in order to be killed, has the same.
struct OwnData {
    static inline const pid_t test = getpid();
    std::string before = DataFolder(), folder = std::filesystem::temp_directory_path() / ("tallymoons-test-" + std::to_string(test));
    OwnData() { std::filesystem::create_directories(folder), SetDataFolder(folder); }
    ~OwnData() { SetDataFolder(before), std::filesystem::remove_all(folder); }
    /// What a next start would read.
    void Reopen() { SetDataFolder(folder); }
};
