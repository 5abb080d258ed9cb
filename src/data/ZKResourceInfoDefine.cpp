/*
 * Builds the path of a data text and fetches the text, deciphered if the build's data is
 * enciphered.
 */
#include "data/ZKResourceInfoDefine.h"

#include "data/ZKBuildOptionDefine.h"
#include "data/ZKUtility.h"
#include "engine/scene/Resources.h"

std::string ZKResourceInfoDefine::Path(std::string_view fileName) {
    const char* folder = ZKBuildOptionDefine::useEncrypt ? "/Encrypt/" : "/";
    return std::string(PATHNAME_BASE) + COMPPATH_DATASCRIPT + folder + std::string(fileName);
}

std::optional<std::string> ZKResourceInfoDefine::ReadText(std::string_view fileName) {
    std::optional<std::string> text = engine::Resources::Text(Path(fileName));
    // A missing text skips `Verify` and stays none; without encryption the text is returned as it
    // was fetched.
    if (text && ZKBuildOptionDefine::useEncrypt) text = ZKUtility::Verify(*text);
    return text;
}
