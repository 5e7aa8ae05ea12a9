#pragma once
#include "kit/time/event.h"
#include <cerrno>
#include <optional>
#include <string>
#include <string_view>

/// The title of the window; in small letters the name of the app's folder. A game says it before it runs.
inline std::string appName = program_invocation_short_name;

/// The app's private folder, where saved data lies; it ends in a slash. `--data DIR` sets another.
const std::string& DataFolder();
void SetDataFolder(std::string folder);
/// Keeps it from other starts of the program until this one ends: two would undo each other's changes. False when one has it.
[[nodiscard]] bool ClaimDataFolder();
inline Event<> DataFolderSet;                       // who keeps some of it in memory reads it anew

/// All bytes of a file; none when it is missing or cannot be read.
[[nodiscard]] std::optional<std::string> ReadFile(const std::string& path);

/// Safe at any moment: a crash leaves the old file or the new one. It is written beside, flushed and renamed over.
/// Makes the folders on the way. What goes wrong is logged, too.
[[nodiscard]] bool WriteFile(const std::string& path, std::string_view bytes);

/// One that can't be read makes room, and is kept beside as "name.kept1": somebody may still be able to read it.
void SetAside(const std::string& path);
