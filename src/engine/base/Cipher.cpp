/*
 * Wraps OpenSSL for Base64, MD5 and AES, and computes CRC-32 with its own table. The four AES
 * functions only choose a cipher and a direction; `Run` does the checks and the work for all of
 * them. Input is checked before the library sees it, because the library takes bare pointers and
 * `int` lengths.
 */
#include "engine/base/Cipher.h"

#include <openssl/evp.h>

#include <algorithm>
#include <array>
#include <memory>

namespace engine {

namespace {

constexpr size_t BlockSize = 16;

unsigned char* Bytes(std::string& text) {
    return reinterpret_cast<unsigned char*>(text.data());
}
const unsigned char* Bytes(std::string_view text) {
    return reinterpret_cast<const unsigned char*>(text.data());
}

std::optional<std::string> Run(bool encrypts, const EVP_CIPHER* cipher, std::string_view bytes, std::string_view key,
                               std::string_view start) {
    // The library reads as many key bytes as the cipher needs and is never told how many there
    // are, so a short key would be read past its end.
    if (key.size() != static_cast<size_t>(EVP_CIPHER_get_key_length(cipher))) return std::nullopt;
    // ECB has a start value of length 0, so its callers pass an empty one.
    if (start.size() != static_cast<size_t>(EVP_CIPHER_get_iv_length(cipher))) return std::nullopt;
    // Padding makes encrypted data at least one block long and a whole number of blocks, even for
    // empty plain text.
    if (!encrypts && (bytes.empty() || bytes.size() % BlockSize != 0)) return std::nullopt;
    // Input and output lengths must fit an `int`, including the block that padding may add.
    if (bytes.size() > static_cast<size_t>(INT32_MAX) - BlockSize) return std::nullopt;

    const std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)> run(EVP_CIPHER_CTX_new(),
                                                                              &EVP_CIPHER_CTX_free);
    // Padding adds 1 to 16 bytes: 15 bytes become 16, but 16 become 32.
    std::string result(bytes.size() + BlockSize, '\0');
    int size = 0, last = 0;
    // The order is fixed: the final step writes behind the `size` bytes of the update. When
    // decrypting it also checks the padding, so a wrong key usually fails here.
    const bool isGood =
        run && EVP_CipherInit_ex(run.get(), cipher, nullptr, Bytes(key), Bytes(start), encrypts) &&
        EVP_CipherUpdate(run.get(), Bytes(result), &size, Bytes(bytes), static_cast<int>(bytes.size())) &&
        EVP_CipherFinal_ex(run.get(), Bytes(result) + size, &last);
    if (!isGood) return std::nullopt;
    result.resize(size + last);
    return result;
}

}  // namespace

std::string ToBase64(std::string_view bytes) {
    // Each 3 bytes begun take 4 digits: 1 byte gives (1 + 2) / 3 * 4 + 1 = 5 places, one of them
    // for the zero.
    std::string text((bytes.size() + 2) / 3 * 4 + 1, '\0');  // the library ends it with a zero
    text.resize(EVP_EncodeBlock(Bytes(text), Bytes(bytes), static_cast<int>(bytes.size())));
    return text;
}

std::optional<std::string> FromBase64(std::string_view text) {
    std::string digits;
    digits.reserve(text.size());
    for (char c : text)  // white space is allowed anywhere: files end with a line break
        if (c != ' ' && c != '\t' && c != '\r' && c != '\n') digits += c;
    if (digits.empty()) return "";

    // For "TQ==" the last other character is at 1, so the padding is 4 - 2 = 2. With nothing but
    // "=", `npos + 1` wraps to 0 and all of it counts as padding.
    const size_t padding = digits.size() - std::min(digits.find_last_not_of('=') + 1, digits.size());
    if (digits.size() % 4 != 0 || padding > 2) return std::nullopt;
    // A "=" may stand only in the padding at the end.
    if (digits.find('=') < digits.size() - padding) return std::nullopt;
    std::string bytes(digits.size() / 4 * 3, '\0');
    const int size = EVP_DecodeBlock(Bytes(bytes), Bytes(digits), static_cast<int>(digits.size()));
    if (size != static_cast<int>(bytes.size())) return std::nullopt;  // it also cuts some characters from the end
    // The decoder counts each "=" as a zero byte: "TQ==" gives 3 bytes, of which only "M" is kept.
    bytes.resize(bytes.size() - padding);
    return bytes;
}

// Computed by the compiler: for each byte value, what eight single-bit steps would do to the sum,
// so `Crc32` needs one lookup per byte.
static constexpr std::array<uint32_t, 256> CrcSteps = [] {
    std::array<uint32_t, 256> steps{};
    for (uint32_t i = 0; i < steps.size(); ++i) {
        steps[i] = i;
        for (int bit = 0; bit < 8; ++bit)
            steps[i] = steps[i] >> 1 ^ (steps[i] & 1 ? 0xEDB88320u : 0);
    }
    return steps;
}();

uint32_t Crc32(std::string_view bytes) {
    uint32_t sum = ~0u;
    for (const char byte : bytes)
        sum = sum >> 8 ^ CrcSteps[(sum ^ static_cast<uint8_t>(byte)) & 0xFF];
    return ~sum;
}

std::string Md5(std::string_view bytes) {
    unsigned char digest[EVP_MAX_MD_SIZE];
    unsigned size = 0;
    std::string text;
    if (!EVP_Digest(bytes.data(), bytes.size(), digest, &size, EVP_md5(), nullptr)) return text;
    for (unsigned i = 0; i < size; ++i) {
        text += "0123456789abcdef"[digest[i] >> 4];
        text += "0123456789abcdef"[digest[i] & 15];
    }
    return text;
}

std::optional<std::string> EncryptAes256Ecb(std::string_view bytes, std::string_view key) {
    return Run(true, EVP_aes_256_ecb(), bytes, key, {});
}

std::optional<std::string> DecryptAes256Ecb(std::string_view bytes, std::string_view key) {
    return Run(false, EVP_aes_256_ecb(), bytes, key, {});
}

std::optional<std::string> EncryptAes128Cbc(std::string_view bytes, std::string_view key, std::string_view start) {
    return Run(true, EVP_aes_128_cbc(), bytes, key, start);
}

std::optional<std::string> DecryptAes128Cbc(std::string_view bytes, std::string_view key, std::string_view start) {
    return Run(false, EVP_aes_128_cbc(), bytes, key, start);
}

}  // namespace engine
