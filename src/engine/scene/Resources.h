#pragma once

#include <initializer_list>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

/// What the game was shipped with or has downloaded, found by path without extension, in any letter case:
/// "Data/UnitStatus" is `content/Data/UnitStatus.xml`. Downloaded bundles come first, then files of the build's folder
/// of generated files. Both folders are listed once, so a missing resource costs no disk access and no path leads
/// outside.
class Resources {
public:
    /// Lists both folders; an empty one is left out, the same ones again keep their list. The application object calls
    /// it at its start; without any call, and again after its end, they are the folders of the build.
    static void SetFolders(const std::string& content, const std::string& generated);

    /// What a downloaded bundle holds is found from now on, until the application object ends: a plain tar archive with
    /// the paths of the content folder. It takes the place of one with the same name. What has been read before stays.
    /// False when it is none.
    static bool AddBundle(const std::string& name, std::shared_ptr<const std::string> archive);

    /// A text resource (txt, xml, json, csv, ini), UTF-8 without mark; none when it is missing.
    static std::optional<std::string> Text(std::string_view path);

    /// The bytes of a file by the kinds that the caller understands, best first: `Bytes("Icon/cb_01", {"png", "jpg"})`.
    static std::optional<std::string> Bytes(std::string_view path, std::initializer_list<std::string_view> extensions);
    /// Where that file lies, as a person would name it; "" when it is missing.
    static std::string File(std::string_view path, std::initializer_list<std::string_view> extensions);
    static bool Has(std::string_view path, std::initializer_list<std::string_view> extensions);

    /// Paths without extension, as written on disk, of all such files in a folder and below it, sorted.
    static std::vector<std::string> List(std::string_view folder, std::initializer_list<std::string_view> extensions);
};

}  // namespace engine
