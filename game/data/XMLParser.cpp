#include "game/data/XMLParser.h"
#include "game/data/DataEncryptor.h"
#include "kit/files/files.h"
#include "kit/files/pack.h"
#include <charconv>
#include <filesystem>

static std::optional<pugi::xml_document> Parse(std::string_view text)
{
    pugi::xml_document document;
    if (!document.load_buffer(text.data(), text.size())) return {};
    return document;
}

static std::optional<pugi::xml_document> ParsePackaged(const std::string& path)
{
    auto text = Assets::Read(path);
    auto document = text ? Parse(*text) : std::nullopt;
    if (!document) Log::Fail("Fail to read file " + path);
    return document;
}

std::optional<pugi::xml_document> XMLParser::ParseXML(const std::string& path, FileLocation location, bool isEncrypted)
{
    if (location == ApplicationResource) return ParsePackaged(path);
    auto text = ReadFile(DataFolder() + path);
    if (text && isEncrypted) text = DataEncryptor::Decrypt(*text);
    return text ? Parse(*text) : std::nullopt;
}

bool XMLParser::fileExists(const std::string& path)
{
    return std::filesystem::exists(DataFolder() + path);
}

bool XMLParser::FileExistsInDirectory(const std::string& fileName, const std::string& directoryName, bool doEncrypt)
{
    return fileExists((doEncrypt ? DataEncryptor::GetEncryptedString(directoryName) : directoryName) + "/" + fileName);
}

std::optional<pugi::xml_document> XMLParser::CreateXMl(const std::string& xmlName, const std::string& resourcePath)
{
    auto document = ParseXML(resourcePath, ApplicationResource);
    if (document && !SaveXML(*document, xmlName)) document.reset();
    return document;
}

bool XMLParser::SaveXML(const pugi::xml_document& document, const std::string& fileName)
{
    struct : pugi::xml_writer {
        std::string text;
        void write(const void* data, size_t size) override { text.append(static_cast<const char*>(data), size); }
    } writer;
    document.save(writer, "  ", pugi::format_indent | pugi::format_no_declaration);
    auto bytes = DataEncryptor::Encrypt(writer.text);
    return ReadFile(DataFolder() + fileName) == bytes || WriteFile(DataFolder() + fileName, bytes);
}

std::string ShortestText(float number)
{
    char text[32];
    return {text, std::to_chars(text, std::end(text), number).ptr};
}
