/*
 * Loads adverts, shows them and brings their outcome back to whoever asked. Each type has two
 * slots: Show puts the current one on the screen, and Closed moves on to the other and loads the
 * used one again. The outcome takes two steps: Answer stores it, and Frame delivers it once no
 * advert is shown. One callback is shared by both types, and `waiting` tells whose events may
 * answer it.
 */
#include "account/AdmobManager.h"

#include <utility>

#include "account/MyInfo.h"
#include "data/ZKBuildOptionDefine.h"
#include "data/ZKLocalization.h"
#include "engine/base/Log.h"
#include "engine/scene/Scene.h"
#include "engine/system/Services.h"
#include "net/Web.h"
#include "ui/MessageBox.h"
#include "ui/UILobbyInfoMsg.h"
#include "ui/ZKSoundContainer.h"

using engine::Ad;
using engine::Log;

static constexpr const char* ObjectName = "AdmobManager";
static constexpr const char* AppID = "team-battle";
// By type: full-screen, rewarded.
static constexpr const char* units[2][2] = {{"full-1", "full-2"}, {"reward-1", "reward-2"}};
static constexpr const char* testUnits[2] = {"test-full", "test-reward"};

static constexpr engine::TimeSpan timeBetween = engine::TimeSpan::Of(0, 0, 3, 0);
static constexpr int NoFullAds = 2;  // the account's `ad`

AdmobManager::Slots::~Slots() = default;

AdmobManager* AdmobManager::Singleton() {
    static engine::Single<engine::Ref<AdmobManager>> manager;
    if (!*manager) {
        engine::Object* object = engine::Object::Make(ObjectName);
        engine::Survive(object);
        *manager = object->Add<AdmobManager>();
    }
    return *manager;
}

void AdmobManager::Init() {
    Ad::Start(AppID);
    // An hour back is more than the three minutes between adverts, so the first full-screen one is
    // due at once.
    showTime = engine::Date::Now() - engine::TimeSpan::Of(0, 1, 0, 0);
}

// Loading -------------------------------------------------------------------------------------------------------------

void AdmobManager::Request() {
    if (std::exchange(isRequested, true)) return;
    for (const Type type : {Full, Reward})
        for (int index = 0; index < 2; ++index)
            Load(type, index);
}

void AdmobManager::Load(Type type, int index) {
    // Accounts without full-screen adverts never fill those slots; rewarded ones are loaded for
    // them all the same.
    if (type == Full && MyInfo::Singleton()->ad == NoFullAds) return;
    const bool isReal = ZKBuildOptionDefine::productionType == ZKBuildOptionDefine::Publish;
    const std::string unit = isReal ? units[type][index] : testUnits[type];
    const auto ad = std::make_shared<Ad>(type == Full ? Ad::Kind::FullScreen : Ad::Kind::Rewarded, unit);
    ad->loaded = [unit] { Log::Debug("Advert {0} is loaded", unit); };
    ad->failed = [unit] { Log::Debug("Advert {0} cannot be loaded", unit); };
    ad->closed = [this, type] { Closed(type); };
    ad->earned = [this] {
        if (waiting == Reward) Answer(true);
    };
    slots[type].ads[static_cast<size_t>(index)] = ad;
    ad->Load();
}

// Showing -------------------------------------------------------------------------------------------------------------

void AdmobManager::ShowFull(const std::string& at, Completion done) {
    const bool isDue = engine::Date::Now() - showTime >= timeBetween;
    // Having nothing due counts as success, so the caller simply goes on; false is kept for an
    // advert that was due but couldn't be shown.
    if (MyInfo::Singleton()->ad == NoFullAds || !isDue) {
        if (done) done(true);
    } else if (!Show(Full, at, done)) {
        if (done) done(false);
    }
}

void AdmobManager::ShowReward(const std::string& at, Completion done) {
    // Show takes `done` over only when it succeeds, so after a failure it is still here to be
    // called.
    if (!Show(Reward, at, done) && done) done(false);
}

std::shared_ptr<engine::Reply<bool>> AdmobManager::Watch(const std::string& at) {
    struct Seen : engine::Reply<bool> {
        MessageBox::Hold lock;  // until who waits goes on
    };
    // The callback shares ownership of the reply, so it lives until the answer has come even if
    // nobody else holds it.
    auto seen = std::make_shared<Seen>();
    ShowReward(at, [seen](bool isEarned) {
        if (!isEarned) UILobbyInfoMsg::Popup("advert_unseen", 0);
        seen->Give(isEarned);
    });
    return seen;
}

bool AdmobManager::Show(Type type, const std::string& at, Completion& done) {
    if (slots[type].isShown) return false;  // one after the other
    const int index = slots[type].index;
    const std::shared_ptr<Ad> ad = slots[type].ads[static_cast<size_t>(index)];
    if (!ad || !ad->IsLoaded()) {
        // Not ready yet: this call fails, but the load it starts gives a later one a chance.
        Load(type, index);
        return false;
    }
    // A caller still waiting is told false, but only at the end, when the new advert's state is
    // complete and his callback may safely ask for another.
    const Completion replaced = std::exchange(callback, std::move(done));
    waiting = type;
    slots[type].isShown = true;
    ad->Show(ZKLocalization::getString("advert_title"), type == Reward ? ZKLocalization::getString("advert_text") : "");
    if (MyInfo::Singleton()->PlaySoundBGM()) ZKSoundContainer::PlayBGM(false);
    showTime = engine::Date::Now();
    Web().AD(type, index, at);
    if (replaced) replaced(false);
    return true;
}

void AdmobManager::Closed(Type type) {
    // A full-screen advert has done its work by closing. A rewarded one answers false here, which
    // has no effect if `earned` has already answered true and emptied the callback.
    if (waiting == type) Answer(type == Full);
    if (MyInfo::Singleton()->PlaySoundBGM()) ZKSoundContainer::PlayBGM(true);
    const int shown = slots[type].index;
    slots[type].isShown = false;
    // After slot 0 has closed, slot 1 is next while 0 loads again.
    slots[type].index = (shown + 1) % 2;
    Load(type, shown);  // last: the advert that has closed goes with it
}

/// The first answer counts; it reaches the caller with the first frame that no advert covers, or he would show what it
/// brings behind it.
void AdmobManager::Answer(bool answer) {
    if (!callback) return;
    value = answer;
    runCallback = std::exchange(callback, nullptr);
}

void AdmobManager::Frame() {
    if (slots[Full].isShown || slots[Reward].isShown) return;
    // Emptied before the call, so the callback runs once and may itself show a further advert.
    if (const Completion due = std::exchange(runCallback, nullptr)) due(value);
}
