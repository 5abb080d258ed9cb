#pragma once

#include <list>
#include <map>
#include <string>
#include <variant>

#include "data/ZKUtility.h"
#include "engine/interface/Widgets.h"

/// Knows which thing of the interface belongs to which thing of the world.
class ZKWorldToScreenSync : public engine::Component {
public:
    struct PairOfTransform {
        int ID = -1;
        engine::Ref<engine::Object> Src, Des;
        engine::Vector3 lengthScale = ZKUtility::SCALE_NORMAL;
    };
    using Values = std::map<std::string, std::variant<engine::Object*, float>, std::less<>>;

    static ZKWorldToScreenSync* Singleton() { return *singleton; }  // the newest

    void Loaded() override { *singleton = this; }
    void FirstFrame() override { started = true; }

    bool Initialize();  // false before the first frame and without an interface
    int Sync(engine::Object* Src, engine::Object* Des, engine::Vector3 LengthScale);  // answers the pair's ID
    void SM_Sync(const Values& values);  // "Src", "Desc", "LengthScale_X", "LengthScale_Y"
    PairOfTransform* GetSyncObject(int ID);

    engine::Ref<engine::Root> linkedUIRoot;
    std::list<PairOfTransform> pairTransforms;
    bool started = false, initialized = false;

private:
    static inline engine::Single<engine::Ref<ZKWorldToScreenSync>> singleton;
};
