#include "game/data/DataEncryptor.h"
#include "kit/log.h"
#include <memory>
#include <openssl/evp.h>
#include <stdexcept>

using Cipher = std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)>;

static Cipher Start(int encrypts)
{
    static_assert(sizeof SAVED_DATA_KEY == 32 + 1, "the key has 32 digits");
    Cipher cipher(EVP_CIPHER_CTX_new(), EVP_CIPHER_CTX_free);
    auto key = reinterpret_cast<const unsigned char*>(SAVED_DATA_KEY);
    if (!cipher || !EVP_CipherInit_ex(cipher.get(), EVP_aes_256_ecb(), nullptr, key, nullptr, encrypts))
        throw std::runtime_error("there is no AES cipher");
    return cipher;
}

/// None when the last block does not end as it should.
static std::optional<std::string> Run(int encrypts, std::string_view bytes)
{
    auto cipher = Start(encrypts);
    std::string result(bytes.size() + 32, 0);
    auto out = reinterpret_cast<unsigned char*>(result.data());
    int most = 0, last = 0;
    if (!EVP_CipherUpdate(cipher.get(), out, &most, reinterpret_cast<const unsigned char*>(bytes.data()), int(bytes.size()))) return {};
    if (!EVP_CipherFinal_ex(cipher.get(), out + most, &last)) return {};
    result.resize(most + last);
    return result;
}

std::string DataEncryptor::Encrypt(std::string_view text)
{
    auto bytes = Run(1, text).value();
    std::string base64((bytes.size() + 2) / 3 * 4 + 1, 0);
    int length = EVP_EncodeBlock(reinterpret_cast<unsigned char*>(base64.data()),
        reinterpret_cast<const unsigned char*>(bytes.data()), int(bytes.size()));
    base64.resize(length);
    return base64;
}

std::string DataEncryptor::GetEncryptedString(std::string_view text)
{
    auto name = Encrypt(text);
    std::replace(name.begin(), name.end(), '/', '#');
    return name;
}

std::optional<std::string> DataEncryptor::Decrypt(std::string_view text)
{
    std::string bytes(text.size() / 4 * 3 + 3, 0);
    int length = EVP_DecodeBlock(reinterpret_cast<unsigned char*>(bytes.data()),
        reinterpret_cast<const unsigned char*>(text.data()), int(text.size()));
    if (length < 0) {
        Log::Warn("a saved text was not encrypted");
        return std::string(text);
    }
    bytes.resize(length - (text.ends_with("==") ? 2 : text.ends_with('=') ? 1 : 0));
    return Run(0, bytes);
}
