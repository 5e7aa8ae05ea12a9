#include "kit/files/files.h"
#include "kit/letters.h"
#include "kit/log.h"
#include <SDL.h>
#include <cerrno>
#include <cstring>
#include <fcntl.h>
#include <filesystem>
#include <fstream>
#include <pwd.h>
#include <sstream>
#include <sys/file.h>
#include <unistd.h>

static std::string dataFolder;

/// Where the device wants this app's files. It asks for the user's home, which a bare start may not name.
static std::string OwnFolder()
{
    if (auto* user = getpwuid(getuid())) setenv("HOME", user->pw_dir, false);
    char* given = SDL_GetPrefPath("", SmallLetters(appName).c_str());
    std::string folder = given ? given : "./";
    SDL_free(given);
    return folder;
}

const std::string& DataFolder()
{
    if (dataFolder.empty()) dataFolder = OwnFolder();
    return dataFolder;
}

void SetDataFolder(std::string folder)
{
    dataFolder = std::move(folder);
    if (!dataFolder.ends_with('/')) dataFolder += '/';
    DataFolderSet.Raise();
}

bool ClaimDataFolder()
{
    std::error_code ignored;
    std::filesystem::create_directories(DataFolder(), ignored);
    int folder = open(DataFolder().c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    auto isTaken = [&] { return flock(folder, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK; };
    for (int tries = 0; isTaken(); ++tries) {
        if (tries == 20) return false;
        usleep(50000);                              // one that was killed takes a moment to go
    }
    return true;
}

std::optional<std::string> ReadFile(const std::string& path)
{
    std::ifstream file(path, std::ios::binary);
    std::ostringstream bytes;
    if (file && file.peek() != EOF) bytes << file.rdbuf();
    if (!file.is_open() || file.bad() || bytes.bad()) return {};
    return std::move(bytes).str();
}

static bool Flushed(const std::string& path, std::string_view bytes)
{
    std::FILE* file = std::fopen(path.c_str(), "wbe");
    if (!file) return false;
    bool written = std::fwrite(bytes.data(), 1, bytes.size(), file) == bytes.size() && std::fflush(file) == 0 && fsync(fileno(file)) == 0;
    return std::fclose(file) == 0 && written;
}

bool WriteFile(const std::string& path, std::string_view bytes)
{
    std::error_code ignored;
    std::filesystem::create_directories(std::filesystem::path(path).parent_path(), ignored);
    auto fresh = path + ".new";
    if (Flushed(fresh, bytes) && std::rename(fresh.c_str(), path.c_str()) == 0) return true;
    Log::Fail("cannot write " + path + ": " + std::strerror(errno));
    std::filesystem::remove(fresh, ignored);
    return false;
}

void SetAside(const std::string& path)
{
    std::error_code error;
    if (!std::filesystem::exists(path, error)) return;
    int number = 1;
    auto kept = [&] { return path + ".kept" + std::to_string(number); };
    while (std::filesystem::exists(kept(), error)) ++number;
    std::filesystem::rename(path, kept(), error);
    Log::Warn("kept the old " + path + " as " + kept());
}
