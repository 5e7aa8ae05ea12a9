#include "kit/files/files.h"
#include "kit/log.h"
#include <SDL.h>
#include <cerrno>
#include <cstring>
#include <filesystem>
#include <fstream>
#include <sstream>
#include <unistd.h>

static std::string dataFolder;

/// Where the device wants this app's files.
static std::string OwnFolder()
{
    char* given = SDL_GetPrefPath("", "tallymoons");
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
