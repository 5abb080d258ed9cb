#pragma once

#include <string>

#include "engine/base/Task.h"
#include "engine/scene/Object.h"

/// The entrance of a boss, played while the match stands still: the camera leaves the battle, watches the boss wake up,
/// and comes back to exactly where it was. Sits on the stage's object "BossScene".
class BossScene : public engine::Component {
public:
    struct View {
        engine::Vector3 position, euler;
        float fov;  // of a battle 36; bosses are seen through a narrower one, and so larger
    };

    virtual uint32_t Boss() const = 0;  // the monster's number
    engine::Task StartIntro();

protected:
    virtual View FirstView() const = 0;
    virtual void Open() {}            // before the camera moves
    virtual engine::Task Play() = 0;  // once the camera has arrived
    virtual std::string BannerName() const = 0;

    static engine::Object* Make(const std::string& path, engine::Vector3 position, float degrees);
    static engine::Object* MakeMonster(const std::string& name, engine::Vector3 position, float degrees);
    static engine::Object* MakeEffect(const std::string& name, engine::Vector3 position = {}, float degrees = 0);
    static void Hang(engine::Object* effect, const engine::Object* model, const char* bone, engine::Vector3 euler);
    static void Play(const engine::Object* model, const std::string& clip);
    static void Flash();  // white, over the whole screen
    static void Shake(float seconds, float distance);
    static void Sound(const std::string& name);
    void ShowBossName();
    engine::Task Glide(View from, View to, float limit, float speed = 1) const;

    engine::Ref<engine::Object> model;  // the boss on show
    engine::Ref<engine::Object> bossNameObj;
    engine::Ref<engine::Object> MainCamera;
};
