/*
 * Enciphers text with AES-128-CBC and wraps it in Base64, and undoes both; bad Base64 or a failed
 * decryption gives no value.
 */
#include "net/ZKSecurityAES.h"

#include "engine/base/Cipher.h"

// Fits the key to 16 bytes: of 20 characters the first 16 count, and 5 are followed by 11 zeros.
static std::string KeyBytes(std::string_view key) {
    constexpr size_t size = 16;
    std::string bytes(key.substr(0, size));
    bytes.resize(size, '\0');
    return bytes;
}

std::string ZKSecurityAES::Encrypt(std::string_view textToEncrypt, std::string_view key) {
    const std::string bytes = KeyBytes(key);
    return engine::ToBase64(engine::EncryptAes128Cbc(textToEncrypt, bytes, bytes).value_or(""));
}

std::optional<std::string> ZKSecurityAES::Decrypt(std::string_view textToDecrypt, std::string_view key) {
    const std::string bytes = KeyBytes(key);
    const auto ciphered = engine::FromBase64(textToDecrypt);
    return ciphered ? engine::DecryptAes128Cbc(*ciphered, bytes, bytes) : std::nullopt;
}
