/*
 * Loads XML content and turns places in the text into line numbers for messages about mistakes.
 * Load keeps the offsets at which lines start next to the parsed document, and Problem searches
 * them for the line of a node. Both report through AddProblem into one shared list.
 */
#include "engine/scene/ContentFile.h"

#include <algorithm>
#include <filesystem>
#include <pugixml.hpp>

#include "engine/base/Log.h"
#include "engine/base/Ref.h"
#include "engine/base/Text.h"
#include "engine/scene/Resources.h"
#include "engine/scene/Scene.h"

namespace engine {

static Single<std::vector<std::string>> problems;

const std::vector<std::string>& TemplateProblems() {
    return *problems;
}

static void AddProblem(std::string text) {
    // Compares the whole text, path and line included, so loading a faulty file again neither logs
    // nor lists the same mistake twice.
    if (std::find(problems->begin(), problems->end(), text) != problems->end()) return;
    Log::Error(text);
    problems->push_back(std::move(text));
}

std::shared_ptr<const ContentFile> ContentFile::Load(std::string_view path) {
    auto text = Resources::Bytes(path, {"xml"});
    if (!text) return nullptr;
    auto file = std::make_shared<ContentFile>();
    file->path = path;
    file->name = std::filesystem::path(Resources::File(path, {"xml"})).stem().string();
    file->document = std::make_shared<pugi::xml_document>();
    file->lineStarts.push_back(0);
    // The text "ab", a line break and "cd" gives the starts 0 and 3.
    for (size_t i = 0; i < text->size(); ++i)
        if ((*text)[i] == '\n') file->lineStarts.push_back(i + 1);

    auto result = file->document->load_buffer(text->data(), text->size(), pugi::parse_default, pugi::encoding_utf8);
    if (result && file->Root()) return file;
    auto line = std::upper_bound(file->lineStarts.begin(), file->lineStarts.end(), static_cast<size_t>(result.offset));
    AddProblem(Format("{0}.xml:{1}: {2}", path, static_cast<int>(line - file->lineStarts.begin()),
                      result ? "no element" : result.description()));
    return nullptr;
}

pugi::xml_node ContentFile::Root() const {
    return document->document_element();
}

void ContentFile::Problem(const pugi::xml_node& where, std::string_view text) const {
    auto offset = static_cast<size_t>(std::max<ptrdiff_t>(0, where.offset_debug()));
    auto line = std::upper_bound(lineStarts.begin(), lineStarts.end(), offset) - lineStarts.begin();
    AddProblem(Format("{0}.xml:{1}: {2}", path, static_cast<int>(line), text));
}

bool ReadKey(std::string_view text, float& time, std::string_view& value) {
    // Splits at the first colon, so the value may hold others. The value is a view into the given
    // text and lives no longer than that.
    size_t colon = text.find(':');
    if (colon == std::string_view::npos || !ReadFloat(text.substr(0, colon), time)) return false;
    value = Trim(text.substr(colon + 1));
    return true;
}

}  // namespace engine
