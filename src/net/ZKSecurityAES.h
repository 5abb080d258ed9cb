#pragma once

#include <optional>
#include <string>
#include <string_view>

/// The cipher between client and web server. Its key is what the sign-in gave, of any length.
struct ZKSecurityAES {
    static std::string Encrypt(std::string_view textToEncrypt, std::string_view key);
    static std::optional<std::string> Decrypt(std::string_view textToDecrypt, std::string_view key);  // none: damaged
};
