#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/scene/Scene.h"

namespace engine {

class ContentFile;

/// Builds the objects of a template or scene file, an element at a time, so that a long file can be spread over
/// frames. They count as there only after `Stages::Complete`.
class TemplateBuilder {
public:
    /// A template has one outermost object, which comes under `parent`; those of a scene file become roots of `scene`.
    TemplateBuilder(std::shared_ptr<const ContentFile> file, Object* parent, Scene* scene);
    ~TemplateBuilder();

    bool Step();  // false when everything is there
    float Progress() const;

    std::vector<Object*> outermost;

private:
    struct State;
    std::unique_ptr<State> state;
};

/// The file of a template, read once; null when there is none.
std::shared_ptr<const ContentFile> TemplateFile(const std::string& path);
void DropTemplateFiles();

}  // namespace engine
