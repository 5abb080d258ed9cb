/*
 * Turns content files into object trees and copies trees that exist. A TemplateBuilder works
 * through a stack of elements: each first gets its object, then comes back to be filled with
 * components and children. Component values are queued and set when no element is left, so that
 * they can refer to objects anywhere in the tree. A template is unfolded before the contents of
 * the element that names it, which then change or extend what it made. Step has to be repeated
 * until it returns false, and Stages::Complete must follow; Instantiate does both.
 */
#include "engine/scene/Template.h"

#include <algorithm>
#include <array>
#include <iterator>
#include <map>
#include <pugixml.hpp>

#include "engine/base/Text.h"
#include "engine/scene/App.h"
#include "engine/scene/ContentFile.h"
#include "engine/scene/Stages.h"
#include "engine/scene/Values.h"

namespace engine {

namespace {

using File = std::shared_ptr<const ContentFile>;

constexpr int DeepestTemplate = 32;  // one that contains itself would never end
// These belong to the object and not to a component. A Label element with a name stands for both,
// so SetValues skips them there.
constexpr std::array<std::string_view, 8> ObjectAttributes = {"name",   "template", "tag", "layer",
                                                              "hidden", "pos",      "rot", "scale"};

// Keyed by the path in lower case, so spellings that differ in case share one file.
Single<std::map<std::string, File>> files;

bool IsObject(const pugi::xml_node& node) {
    // An element with neither attribute means a component or a record of the object around it.
    return node.attribute("name") || node.attribute("template");
}

bool IsObjectAttribute(std::string_view name) {
    return std::find(ObjectAttributes.begin(), ObjectAttributes.end(), name) != ObjectAttributes.end();
}

/// Still figures hold nothing but what is seen.
bool IsNeeded(const pugi::xml_node& node) {
    return !App::Unseen() || std::string_view(node.name()) != "Skin" || !node.attribute("still").as_bool();
}

int CountObjects(const pugi::xml_node& node) {
    // Counts the node itself, but not what its templates contain, to match objectsDone.
    int count = IsObject(node);
    for (auto child : node.children())
        count += CountObjects(child);
    return count;
}

/// The list of a kind whose items are records that data calls by that name.
const Field* FindRecords(const Kind& kind, std::string_view name) {
    // Goes from the kind up through its bases, so the nearest class wins when names repeat.
    for (const Kind* k = &kind; k; k = k->base)
        for (const Field& field : k->fields)
            if (field.place && field.type->item && field.type->item->record && field.type->item->Name() == name)
                return &field;
    return nullptr;
}

}  // namespace

std::shared_ptr<const ContentFile> TemplateFile(const std::string& path) {
    auto [entry, isNew] = files->try_emplace(Lower(path));
    // A file that failed to load stays in the map as null and is not tried again until
    // DropTemplateFiles.
    if (isNew) entry->second = ContentFile::Load(path);
    return entry->second;
}

void DropTemplateFiles() {
    // Builders under way keep their files, since their elements and values hold shared pointers.
    files->clear();
}

struct TemplateBuilder::State {
    /// An element whose object is to be made or found under `parent`, or, once `object` is there, to be filled.
    struct Element {
        // Keeps the parsed document alive, because an xml_node is a mere handle into it.
        File file;
        pugi::xml_node node;
        Object* root = nullptr;  // outermost object of the file, "/" in paths
        Object* parent = nullptr;
        Object* object = nullptr;
        int sameBefore = -1;  // elements of the same name beside it, before it; -1: it cannot be there yet
        int depth = 0;        // of templates within templates
        bool outermost = false;
    };
    /// Values are set when all objects exist, because they may point at each other.
    struct Values {
        File file;
        pugi::xml_node node;
        Object* root;
        Component* component;
    };

    TemplateBuilder& builder;
    // Null when a single template is built.
    Scene* scene;
    std::vector<Element> next;  // the last one comes first
    std::vector<Values> values;
    size_t valuesSet = 0;
    int objects = 1, objectsDone = 0;  // of the file itself

    void Push(std::vector<Element>& elements) {
        // Reversed, because the end of next is taken first: a, b pushed onto z gives z, b, a.
        // Everything that a brings in is thus finished before b starts.
        next.insert(next.end(), std::make_move_iterator(elements.rbegin()), std::make_move_iterator(elements.rend()));
    }

    // Objects --------------------------------------------------------------------------------------------------------

    static Object* FindChild(const Element& element) {
        // Tells which of several children with the same name is meant: 1 passes over the first and
        // returns the second. With -1 there is no search, and a new object is made.
        int before = element.sameBefore;
        if (before < 0) return nullptr;
        for (Object* child : element.parent->Children())
            if (child->name == element.node.attribute("name").value() && before-- == 0) return child;
        return nullptr;
    }

    void MakeObject(const Element& element) {
        std::vector<Element> contents;  // those of a template come before what is written inside the element
        Object* object = FindChild(element);
        MakeObject(element, object, contents);
        // The same elements come back through next, now with their object set, and are then
        // filled.
        Push(contents);
        if (element.outermost) builder.outermost.push_back(object);
        objectsDone += element.depth == 0;
    }

    void MakeObject(Element element, Object*& object, std::vector<Element>& contents) {
        // An object that was found is not given a template again. After either problem below, a
        // bare object is still made and gets what the element itself holds.
        if (auto path = element.node.attribute("template"); path && !object) {
            File file = TemplateFile(path.value());
            if (!file) {
                element.file->Problem(element.node, Format("there is no template {0}", path.value()));
            } else if (element.depth >= DeepestTemplate) {
                element.file->Problem(element.node, Format("{0} contains itself", path.value()));
            } else {
                // The template's root element goes through the same method one level deeper and
                // hands its object back through the reference. It may name a template too, so
                // contents ends up with the innermost template first.
                MakeObject({.file = file, .node = file->Root(), .parent = element.parent, .depth = element.depth + 1},
                           object, contents);
            }
        }
        // Passed over when a template has supplied the object; the element's name then replaces
        // the one the template gave.
        if (!object) object = Stages::MakeBare(element.file->Name(), element.parent, scene);
        if (auto name = element.node.attribute("name")) object->name = name.value();
        // Makes "/" mean the outermost object of the template in which the element is written. For
        // elements of a scene file itself root stays null, since a scene can have several
        // outermost objects.
        if (!element.root && (!scene || element.depth > 0)) element.root = object;
        element.object = object;
        // The template's values are already set by now, so those of the element go over them.
        SetObjectValues(element);
        contents.push_back(std::move(element));
    }

    template <class T>
    static bool Read(const Element& element, const char* name, T& value) {
        auto attribute = element.node.attribute(name);
        // A missing attribute and an unreadable one both give false, but only the second is
        // reported. The caller then leaves the object as its template made it.
        if (!attribute) return false;
        ReadContext context;
        if (ValueTypeOf<T>().Read(&value, attribute.value(), context)) return true;
        element.file->Problem(element.node,
                              Format("{0}=\"{1}\" is no {2}", name, attribute.value(), ValueTypeOf<T>().Name()));
        return false;
    }

    static void SetObjectValues(const Element& element) {
        Object& object = *element.object;
        std::string text;
        Vector3 vector;
        bool hidden = false;
        if (Read(element, "tag", text)) object.SetTag(text);
        if (Read(element, "layer", text)) object.SetLayer(text);
        // An explicit hidden="false" makes an object visible that its template hid. This changes
        // the flag alone; showing is left to Stages::Complete.
        if (Read(element, "hidden", hidden)) Stages::SetBareVisible(&object, !hidden);
        if (Read(element, "pos", vector)) object.SetLocalPosition(vector);
        if (Read(element, "rot", vector)) object.SetLocalEuler(vector);
        if (Read(element, "scale", vector)) object.SetLocalScale(vector);
    }

    // Components and children ----------------------------------------------------------------------------------------

    void Fill(const Element& element) {
        std::vector<const Kind*> kinds;  // written so far: the second `Label` means the second one
        const Component* own = nullptr;
        // Any other element name is itself a component: a Label with a name makes an object and
        // puts a Label on it.
        if (std::string_view(element.node.name()) != "Object") {
            own = AddComponent(element, element.node, kinds);
        } else {
            for (auto attribute : element.node.attributes())
                if (!IsObjectAttribute(attribute.name()))
                    element.file->Problem(element.node, Format("an object has no \"{0}\"", attribute.name()));
        }

        std::vector<Element> children;
        // With children already there, an element may mean one of them and has to be matched.
        // Without any, FindChild can be spared the search.
        const bool copied = element.object->ChildCount() > 0;
        for (auto node : element.node.children()) {
            // Asked before IsObject, so that a record with a name attribute is not taken for an
            // object.
            if (own && FindRecords(own->KindInfo(), node.name())) continue;  // read with the component's values
            if (!IsObject(node)) {
                AddComponent(element, node, kinds);
                continue;
            }
            if (!IsNeeded(node)) continue;
            // The third Wheel below this element gets 2 and so means the third Wheel from the
            // template, or a new one if the template has fewer.
            int sameBefore = copied ? 0 : -1;
            for (size_t i = 0; copied && i < children.size(); ++i)
                sameBefore +=
                    std::string_view(children[i].node.attribute("name").value()) == node.attribute("name").value();
            children.push_back({.file = element.file,
                                .node = node,
                                .root = element.root,
                                .parent = element.object,
                                .sameBefore = sameBefore,
                                .depth = element.depth});
        }
        Push(children);
    }

    /// The component that an element means: one that the object has from its template, or a new one.
    Component* AddComponent(const Element& element, const pugi::xml_node& node, std::vector<const Kind*>& kinds) {
        const Kind* kind = Registry::Find(node.name());
        if (!kind || !kind->makeComponent) {
            element.file->Problem(node, Format("unknown element {0}", node.name()));
            return nullptr;
        }
        // Counted before the kind is added, so the first Label gets 0 and the second 1.
        auto before = std::count(kinds.begin(), kinds.end(), kind);
        kinds.push_back(kind);
        Component* meant = nullptr;
        // The kind must be the very same; a derived one does not count. After the match before
        // goes on below zero, so the condition holds once at most.
        for (Component* component : element.object->Components())
            if (&component->KindInfo() == kind && before-- == 0) meant = component;
        if (!meant) meant = Stages::AddBare(element.object, *kind);
        // A component from the template gets a further entry here. The template's own entry stands
        // earlier in the list, so the values of the element are set later and win.
        values.push_back({element.file, node, element.root, meant});
        return meant;
    }

    // Values ---------------------------------------------------------------------------------------------------------

    static void SetValues(const Values& set) {
        ReadContext context{.object = set.component->object, .root = set.root, .error = {}};
        const Kind& kind = set.component->KindInfo();
        void* self = kind.fromComponent(set.component);
        const bool isObject = IsObject(set.node);
        for (auto attribute : set.node.attributes()) {
            std::string_view name = attribute.name();
            // FindField may move the pointer it is given, so it gets a copy and self stays as it
            // is.
            void* owner = self;
            bool on = true;
            // Without a name or template attribute, the same words are ordinary fields of the
            // component.
            if (isObject && IsObjectAttribute(name)) continue;
            // A kind that has its own field called enabled keeps it. A value that ReadBool refuses
            // goes on to Set.
            if (name == "enabled" && !kind.FindField(name, owner) && ReadBool(attribute.value(), on))
                set.component->SetEnabled(on);
            else if (!kind.Set(self, name, attribute.value(), context))
                set.file->Problem(set.node, context.error);
        }

        // Records replace those from the template: the first one clears the list, and those
        // directly after it are appended. Records of one list must therefore stand together; in A,
        // B, A the second A clears the first list again.
        const Field* list = nullptr;
        for (auto node : set.node.children()) {
            // In the element of an object the remaining children are components or objects, which
            // Fill has dealt with, so they are reported just for other elements.
            const Field* field = FindRecords(kind, node.name());
            if (field)
                AddRecord(kind, *field, self, field != list, {set.file, node, set.root, set.component}, context);
            else if (!isObject)
                set.file->Problem(node, Format("{0} has no {1}", kind.name, node.name()));
            if (field) list = field;
        }
    }

    static void AddRecord(const Kind& kind, const Field& field, void* self, bool first, const Values& set,
                          ReadContext& context) {
        kind.FindField(field.name, self);  // moves `self` to the class that has it
        void* list = field.place(self);
        if (first) field.type->clear(list);
        void* record = field.type->append(list);
        for (auto attribute : set.node.attributes())
            if (!field.type->item->record()->Set(record, attribute.name(), attribute.value(), context))
                set.file->Problem(set.node, context.error);
    }
};

TemplateBuilder::TemplateBuilder(std::shared_ptr<const ContentFile> file, Object* parent, Scene* scene)
    : state(new State{.builder = *this, .scene = scene, .next = {}, .values = {}}) {
    // A template has one outermost object, made from the root of the file. The root of a scene
    // file stands for the scene, and the elements directly below it are the outermost ones.
    if (!scene) {
        state->next.push_back({.file = file, .node = file->Root(), .parent = parent, .outermost = true});
        return;
    }
    for (auto attribute : file->Root().attributes()) {
        ReadContext context;
        if (std::string_view(attribute.name()) != "ambient")
            file->Problem(file->Root(), Format("a scene has no \"{0}\"", attribute.name()));
        else if (!ValueTypeOf<Color>().Read(&scene->ambient, attribute.value(), context))
            file->Problem(file->Root(), Format("\"{0}\" is no colour", attribute.value()));
    }
    std::vector<State::Element> roots;
    for (auto node : file->Root().children()) {
        if (IsObject(node))
            roots.push_back({.file = file, .node = node, .outermost = true});
        else
            file->Problem(node, Format("{0} needs a name", node.name()));
    }
    // At least 1, since Progress divides by it.
    state->objects = std::max(1, CountObjects(file->Root()));
    state->Push(roots);
}

TemplateBuilder::~TemplateBuilder() = default;

bool TemplateBuilder::Step() {
    // Each call handles one element or the values of one component, so a caller can spread a long
    // build. Values wait until no element is left.
    if (!state->next.empty()) {
        // Taken off the stack before the work, because Fill and MakeObject push onto it.
        State::Element element = std::move(state->next.back());
        state->next.pop_back();
        element.object ? state->Fill(element) : state->MakeObject(element);
    } else if (state->valuesSet < state->values.size()) {
        State::SetValues(state->values[state->valuesSet++]);
    } else {
        return false;
    }
    return true;
}

float TemplateBuilder::Progress() const {
    // Values are not counted, so this may have reached its highest while Step still has work.
    return static_cast<float>(state->objectsDone) / static_cast<float>(state->objects);
}

// Copies -------------------------------------------------------------------------------------------------------------

static Object* Build(const std::string& path, Object* parent, const Vector3* position, Quaternion rotation) {
    File file = TemplateFile(path);
    if (!file) return nullptr;
    TemplateBuilder builder(file, parent, nullptr);
    while (builder.Step()) {
    }
    // There is one even after problems, because the root element gets an object in any case.
    Object* made = builder.outermost.front();
    // Without a position the place given in the file stays and rotation is ignored. This comes
    // before Complete, so that the hooks find the object in its final place.
    if (position) {
        made->SetPosition(*position);
        made->SetRotation(rotation);
    }
    Stages::Complete({made});
    return made;
}

Object* Instantiate(const std::string& path, Object* parent) {
    return Build(path, parent, nullptr, {});
}

Object* Instantiate(const std::string& path, Vector3 position, Quaternion rotation, Object* parent) {
    return Build(path, parent, &position, rotation);
}

namespace {

/// Copies a tree: first all its objects and components, then their values.
struct Copier final : Twins {
    std::map<const Object*, Object*> twins;
    const Object* copy = nullptr;  // may come under its own original

    Object* Of(Object* original) const override {
        auto found = twins.find(original);
        // References that lead out of the copied tree go on pointing at the original target.
        return found == twins.end() ? original : found->second;
    }
    Component* Of(Component* original) const override {
        const Object* twin = Of(original->object);
        const auto& all = original->object->Components();
        // The twin is found by its place in the list, which fits because CopyTree adds the
        // components in the same order.
        auto place = std::find(all.begin(), all.end(), original) - all.begin();
        return twin == original->object ? original : twin->Components()[static_cast<size_t>(place)];
    }

    Object* CopyTree(const Object* original, Object* parent) {
        Object* made = twins[original] = Stages::MakeBare(original->name, parent);
        if (!copy) copy = made;
        made->SetTag(original->Tag());
        // MakeBare took the layer of the parent, so the original's is set over it.
        made->SetLayer(original->Layer());
        made->SetLocalPosition(original->LocalPosition());
        made->SetLocalRotation(original->LocalRotation());
        made->SetLocalScale(original->LocalScale());
        Stages::SetBareVisible(made, original->Visible());
        for (const Component* component : original->Components())
            Stages::AddBare(made, component->KindInfo())->SetEnabled(component->Enabled());
        // If the new parent lies within the original, the copy is already among the children met
        // here, and copying it too would never end.
        for (const Object* child : original->Children())
            if (child != copy) CopyTree(child, made);
        return made;
    }

    static void CopyFields(const Kind& kind, void* to, void* from, const Twins& twins) {
        // Bases come first, with both pointers moved to the base part that their fields belong to.
        if (kind.base) CopyFields(*kind.base, kind.toBase(to), kind.toBase(from), twins);
        for (const Field& field : kind.fields) {
            ReadContext context;
            // copy gets the twins and can redirect references; other fields go through get and
            // set. A field that offers neither way is left alone.
            if (field.copy)
                field.copy(to, from, twins);
            else if (field.get && field.set)
                field.set(to, field.get(from), context);
        }
    }

    void CopyValues(const Object* original) const {
        // Needs the finished CopyTree: with all twins known, a reference to a later sibling
        // already finds its copy.
        const Object* twin = twins.at(original);
        for (size_t i = 0; i < twin->Components().size(); ++i) {
            const Kind& kind = twin->Components()[i]->KindInfo();
            CopyFields(kind, kind.fromComponent(twin->Components()[i]), kind.fromComponent(original->Components()[i]),
                       *this);
        }
        // The copy has no twin of its own, so twins.at would throw for it.
        for (const Object* child : original->Children())
            if (child != copy) CopyValues(child);
    }
};

}  // namespace

Object* Copy(Object* original, Object* parent) {
    if (!original) return nullptr;
    Copier copier;
    // Without a parent the copy becomes a root of the current scene. It keeps the local position
    // of the original, which may put it elsewhere in the world.
    Object* made = copier.CopyTree(original, parent);
    copier.CopyValues(original);
    Stages::Complete({made});
    return made;
}

bool TemplateExists(const std::string& path) {
    // Loads the file if need be and keeps it for a later Instantiate.
    return TemplateFile(path) != nullptr;
}

}  // namespace engine
