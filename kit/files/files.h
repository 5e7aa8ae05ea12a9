#pragma once
#include <optional>
#include <string>

/// The app's private folder, where saved data lies; it ends in a slash. `--data DIR` sets another.
const std::string& DataFolder();
void SetDataFolder(std::string folder);

/// All bytes of a file; none when it is missing or cannot be read.
[[nodiscard]] std::optional<std::string> ReadFile(const std::string& path);

/// Safe at any moment: a crash leaves the old file or the new one. It is written beside, flushed and renamed over.
[[nodiscard]] bool WriteFile(const std::string& path, std::string_view bytes);
