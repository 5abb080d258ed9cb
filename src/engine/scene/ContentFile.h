#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace pugi {
class xml_document;
class xml_node;
}  // namespace pugi

namespace engine {

/// An XML file of the content folder that knows where everything stands in it, so that mistakes are named by line.
class ContentFile {
public:
    /// Null when there is no such file. A malformed one is a problem and reads as null too.
    static std::shared_ptr<const ContentFile> Load(std::string_view path);

    const std::string& Name() const { return name; }  // of the file as it lies on disk, without folder and extension
    pugi::xml_node Root() const;
    /// Logs "Lobby/Slot_Item.xml:12: text" once and keeps it for `TemplateProblems`.
    void Problem(const pugi::xml_node& where, std::string_view text) const;

private:
    std::string path, name;
    std::shared_ptr<pugi::xml_document> document;
    std::vector<size_t> lineStarts;
};

/// One piece of a list of keys, "time:value". False when it has another form.
bool ReadKey(std::string_view text, float& time, std::string_view& value);

}  // namespace engine
