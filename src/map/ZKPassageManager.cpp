/*
 * Finds lane nodes by index, by name or by distance. Loaded makes the manager known and numbers
 * the nodes, while Destroyed takes back the instance and the flag that the lanes were read, so the
 * next battlefield starts afresh.
 */
#include "map/ZKPassageManager.h"

#include "engine/scene/Scene.h"
#include "engine/scene/Values.h"

ZKPassageManager* ZKPassageManager::Singleton() {
    // Covers a call that comes before Loaded. While no manager is found, each call searches the
    // scene again.
    if (!*s_Instance)
        if (const engine::Object* found = engine::FindObject(GAMEOBJECT_NAME_PASSAGEMANAGER))
            *s_Instance = found->Get<ZKPassageManager>();
    return *s_Instance;
}

void ZKPassageManager::Loaded() {
    *s_Instance = this;
    // A missing entry keeps its place, so a node's index is also the one that GetPassageNode finds
    // it by.
    for (size_t i = 0; i < contPassageNode.size(); ++i)
        if (contPassageNode[i]) contPassageNode[i]->index = static_cast<int>(i);
}

void ZKPassageManager::Destroyed() {
    *s_Instance = nullptr;
    isPathSearched() = false;
}

ZKPassageNode* ZKPassageManager::GetPassageNode(int index) const {
    const bool inside = index >= 0 && index < static_cast<int>(contPassageNode.size());
    return inside ? contPassageNode[static_cast<size_t>(index)].Get() : nullptr;
}

ZKPassageNode* ZKPassageManager::GetPassageNode(std::string_view nodeName) const {
    if (nodeName.empty()) return nullptr;
    for (const auto& node : contPassageNode)
        if (node && node->object->name == nodeName) return node;
    return nullptr;
}

ZKPassageNode* ZKPassageGroup::FindNearstPassageNode(engine::Vector3 position) const {
    ZKPassageNode* nearest = nullptr;
    float least = 0;
    for (const engine::Object* child : object->Children()) {
        auto* node = child->Get<ZKPassageNode>();
        if (!node) continue;
        const float distance = engine::Distance(child->Position(), position);
        // The first node is taken whatever its distance, as least means nothing until then. Of two
        // equally near nodes the earlier child wins.
        if (nearest && distance >= least) continue;
        nearest = node;
        least = distance;
    }
    return nearest;
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterZKPassageManager() {
    engine::Describe<ZKPassageManager>("ZKPassageManager").Fields<&ZKPassageManager::contPassageNode>();
    engine::Describe<ZKPassageNode>("ZKPassageNode").Fields<&ZKPassageNode::radius>();
    engine::Describe<ZKPassageGroup>("ZKPassageGroup").Fields<&ZKPassageGroup::idxPassage>();
}
