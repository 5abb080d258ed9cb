#pragma once

#include <initializer_list>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

/// What the game was shipped with, found by path without extension, in any letter case: "Data/UnitStatus" is
/// `content/Data/UnitStatus.xml`. Files of the build's folder of generated files come first. Both folders are listed
/// once, so a missing resource costs no disk access and no path leads outside.
class Resources {
public:
    /// Lists both folders; an empty one is left out, the same ones again keep their list. The application object calls
    /// it at its start; without any call, and again after its end, they are the folders of the build.
    static void SetFolders(const std::string& content, const std::string& generated);

    /// A text resource (txt, xml, json, csv, ini), UTF-8 without mark; none when it is missing.
    static std::optional<std::string> Text(std::string_view path);

    /// The bytes of a file by the kinds that the caller understands, best first: `Bytes("Icon/cb_01", {"png", "jpg"})`.
    static std::optional<std::string> Bytes(std::string_view path, std::initializer_list<std::string_view> extensions);
    /// Where that file lies on disk, for what is read bit by bit; "" when it is missing.
    static std::string File(std::string_view path, std::initializer_list<std::string_view> extensions);
    static bool Has(std::string_view path, std::initializer_list<std::string_view> extensions);

    /// Paths without extension, as written on disk, of all such files in a folder and below it, sorted.
    static std::vector<std::string> List(std::string_view folder, std::initializer_list<std::string_view> extensions);
};

}  // namespace engine
