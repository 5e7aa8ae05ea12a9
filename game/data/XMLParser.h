#pragma once
#include <optional>
#include <pugixml.hpp>
#include <string>

/// XML documents: those that ship with the game, and those it keeps in its data folder.
class XMLParser {
public:
    enum FileLocation { ApplicationResource = 1, PersistantResource = 2 };

    /// None when it is missing or damaged; the file is left alone.
    [[nodiscard]] static std::optional<pugi::xml_document> ParseXML(const std::string& path, FileLocation location, bool isEncrypted = false);
    static bool fileExists(const std::string& path);
    static bool FileExistsInDirectory(const std::string& fileName, const std::string& directoryName, bool doEncrypt);     // the folder's name

    /// Into the data folder. A file that already says the same is not written again.
    [[nodiscard]] static bool SaveXML(const pugi::xml_document& document, const std::string& fileName);
    /// Begins a file with what ships with the game. None when there is no such template, or no room.
    [[nodiscard]] static std::optional<pugi::xml_document> CreateXMl(const std::string& xmlName, const std::string& resourcePath);
};

/// The shortest text that reads back as the same number.
std::string ShortestText(float number);
