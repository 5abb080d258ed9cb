#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

// Published ciphers and digests. Bytes are held in strings; bad input gives none, never a shorter text.

namespace engine {

std::string ToBase64(std::string_view bytes);  // standard alphabet with "=", no line breaks
std::optional<std::string> FromBase64(std::string_view text);

uint32_t Crc32(std::string_view bytes);   // as zip files use it
std::string Md5(std::string_view bytes);  // 32 hexadecimal digits in lower case

// AES with PKCS7 padding. A key or start value of the wrong length is bad input.
std::optional<std::string> EncryptAes256Ecb(std::string_view bytes, std::string_view key);  // 32 bytes of key
std::optional<std::string> DecryptAes256Ecb(std::string_view bytes, std::string_view key);
std::optional<std::string> EncryptAes128Cbc(std::string_view bytes, std::string_view key, std::string_view start);
std::optional<std::string> DecryptAes128Cbc(std::string_view bytes, std::string_view key, std::string_view start);

}  // namespace engine
