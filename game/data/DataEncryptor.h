#pragma once
#include <optional>
#include <string>
#include <string_view>

/// The cipher of all saved files: AES-256 in single blocks, written as Base64.
class DataEncryptor {
public:
    static std::string Encrypt(std::string_view text);
    static std::string GetEncryptedString(std::string_view text);       // usable as a folder's name

    /// What is no Base64 was never encrypted, and comes back as it is. None when it was cut, or written with another key.
    [[nodiscard]] static std::optional<std::string> Decrypt(std::string_view text);
};
