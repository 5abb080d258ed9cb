// The first champion, and what happens next.

#include <memory>

#include "account/MyInfo.h"
#include "data/GameInfo.h"
#include "data/ItemInfo.h"
#include "data/TutorialStep.h"
#include "engine/draw/Camera.h"
#include "engine/scene/Scene.h"
#include "hud/input/ZKCameraShaker.h"
#include "lobby/shop/UILobbyGetChampEffectPopup.h"
#include "match/DungeonManager.h"
#include "net/Web.h"
#include "tutorial/TutorialManager.h"
#include "tutorial/UITutorialPopup.h"
#include "ui/MessageBox.h"

// Gives the player his first champion and sends him into his first battle. Tutorial1 asks the
// server for the main champion until it agrees, shows him and then moves the account's step on.
// Tutorial2 speaks while the interface trembles, writes the line-up, mode and dungeon into the
// shared game data and loads the campaign scene last, when all of that is in place. The trembling
// runs as a task of its own beside the speech, and its guard object puts the camera back however
// that task ends.
engine::Task UITutorialPopup::Tutorial1() {
    co_await Speech(1);
    for (const int text : {2, 3, 4})
        co_await Speech(text, Nickname());
    co_await Speech(5);
    HideSpeech();
    // selChamp is both the choice and the sign of success: it is set before the request and goes
    // back to 0 on a refusal, which brings the next round. Five requests are made at most.
    for (int tries = 0; selChamp == 0; ++tries) {
        if (tries == 5) GiveUp("the first champion is refused");
        selChamp = TutorialManager::GetMainChamp();
        const int result = co_await Locked(Web().TutorialChoice(selChamp));
        if (result != WebServerRequest::Success) selChamp = 0;
        while (MessageBox::Current())  // what was wrong is being read
            co_await engine::NextFrame{};
    }
    // Made up for the effect alone, which takes an item: its code is the champion's id.
    auto item = std::make_shared<ItemInfo>();
    item->type = ItemInfo::Champ;
    item->code = selChamp;
    item->level = 1;
    co_await UILobbyGetChampEffectPopup::GetChampEffectProcess(item);
    MyInfo::Singleton()->tutorial = TutorialStep::FirstChampion;
}

namespace {

/// The interface trembles, and stands where it stood when that is over or cut off.
class Tremor {
public:
    // Without a camera the shaker stays empty, and the destructor then has nothing to undo.
    Tremor(engine::Camera* camera, float seconds) {
        if (!camera) return;
        // Must be read before the shaking starts, or a displaced position would be restored.
        place = camera->object->LocalPosition();
        shaker = camera->object->Add<ZKCameraShaker>();
        shaker->CameraShake(seconds, 0.05f);
    }
    // Also runs when the task is stopped in the middle of its wait, since that destroys the
    // coroutine's locals.
    ~Tremor() {
        if (!shaker) return;
        engine::Object* camera = shaker->object;
        // The shaker goes first, so that it can't move the camera again after the position is
        // restored.
        camera->Remove(shaker);
        camera->SetLocalPosition(place);
    }
    // A copy would remove the same shaker a second time.
    Tremor(const Tremor&) = delete;

private:
    engine::Ref<ZKCameraShaker> shaker;
    engine::Vector3 place;
};

engine::Task Tremble() {
    constexpr float seconds = 1;
    // Lives as long as the wait below, and so does the shaking.
    const Tremor tremor(engine::Camera::Interface(), seconds);
    co_await engine::WaitForSeconds{seconds};
}

}  // namespace

engine::Task UITutorialPopup::Tutorial2() {
    co_await Speech(101, Nickname());
    // Started and not awaited, so the next speech appears while the interface still trembles.
    engine::TaskHandle tremor = engine::Start(this, Tremble());
    lockTextWindowTime = 0.5f;
    engine::Start(this, warningBoardProcess());
    hideLeaf = true;
    co_await Speech(102);
    hideLeaf = false;
    // Matters when the speech was read in under a second; otherwise the task has already ended by
    // itself.
    tremor.Stop();
    co_await Speech(103, Nickname());
    HideSpeech();
    GameInfo& game = *GameInfo::Singleton();
    // Only the first of the three places is filled.
    game.champs = {TutorialManager::GetMainChamp(), 0, 0};
    game.mode = GameInfo::Mode::Campaign;
    game.team = GameInfo::Blue;
    game.match = GameInfo::Three;
    DungeonManager& dungeons = *DungeonManager::Singleton();
    dungeons.SetDungeon(DungeonManager::FirstBattle);
    dungeons.SetStage(0);
    dungeons.SetLevel(0);
    engine::LoadScene("Campaign");
}
