/*
 * Plays lessons of the tutorial popup in a lobby and checks when they go on, what they show and
 * which touches they let through; the last test checks which lesson the manager picks. Classroom
 * enters the lobby, opens the popup and holds the lesson that runs. A test starts a lesson, lets
 * time pass with stand.Run, sends taps or keys, and then looks at the popup, the lobby and whether
 * the task still runs. Progress, mode and the build option are shared by the whole program, so
 * they are set right before the call that depends on them.
 */
#include "data/GameTerms.h"
#include "data/TutorialStep.h"
#include "engine/draw/Camera.h"
#include "tutorial/UITutorialPopup.h"

#include <algorithm>

#include "lobby/LobbyStand.h"
#include "support/LayoutFaults.h"
#include "support/Pupil.h"
#include "tutorial/TutorialManager.h"

using engine::Object;

namespace {

/// A lobby in which somebody is about to be taught.
struct Classroom {
    explicit Classroom(ZKLocalization::Locale language = ZKLocalization::English)
        : stand(language), lobby(stand.Enter()), popup(*UITutorialPopup::OpenPopup()) {
        stand.Run(0.5f);
    }

    /// What takes a touch in the middle of that part.
    static const Object* Touched(const Object* part) { return engine::Touches::ObjectUnder(Pupil::PixelOf(part)); }
    const Object* Sign(const char* name) const { return lobby.leftMenu->Find(name); }
    // Takes the place of the lesson before, so a test that plays several stops each one before it
    // starts the next.
    void Start(engine::Task lesson) { task = engine::Start(&popup, std::move(lesson)); }

    // The order of these members matters: the lobby comes from the stand, and the popup is opened
    // once the lobby has been entered. Destruction runs backwards, so the task goes first, while
    // the popup it plays on is still there.
    LobbyStand stand;
    LobbyManager& lobby;
    UITutorialPopup& popup;
    engine::TaskHandle task;
};

}  // namespace

TEST(TutorialPopup, TypesWholeCodesAndGoesOnByTapsAndKeys) {
    Classroom room;
    UITutorialPopup& popup = room.popup;
    popup.lockTextWindowTime = 0.2f;
    room.Start(popup.SetSpeech("Tutorial102", {}));
    popup.OnClickNext();
    EXPECT_LT(popup.labelSpeech->text.size(), 12u) << "taps don't count yet";
    // The stand runs after the checks, so the first look is at the text as the early tap left it;
    // twelve frames of 0.05 s then cover 0.6 s of typing.
    for (int frame = 0; frame < 12; ++frame, room.stand.Run(0.05f)) {
        const std::string& shown = popup.labelSpeech->text;
        EXPECT_TRUE(shown.starts_with("[FF8A7A]")) << shown;
        // A colour code that is cut while typing, such as "[FF8A", would count one opening bracket
        // and no closing one.
        EXPECT_EQ(std::ranges::count(shown, '['), std::ranges::count(shown, ']')) << shown;
    }
    room.stand.Run(1);
    Pupil::Tap(Pupil::PixelOf(popup.panelSpeech->Find("Board")));
    EXPECT_TRUE(popup.touchIcon->Shown()) << "all at once";
    EXPECT_TRUE(room.task.Running());
    // The first tap only completed the text; the next input ends the speech, and a key has to do
    // for that as well as a tap.
    PressKey(engine::Key::Space);
    room.stand.Run(0.1f);
    EXPECT_FALSE(room.task.Running());
}

TEST(TutorialPopup, StandsStillAfterTheTremorWhileItIsRead) {
    Classroom room;
    const engine::Object* camera = engine::Camera::Interface()->object;
    // A copy from before the lesson, so the later comparisons are with the undisturbed place: 0.5
    // s after the taps the camera must be off it, 1.2 s after them back on it.
    const engine::Vector3 place = camera->LocalPosition();
    room.Start(room.popup.Tutorial2());
    room.popup.OnClickNext();
    room.popup.OnClickNext();
    room.stand.Run(0.5f);
    EXPECT_FALSE(camera->LocalPosition() == place);
    room.stand.Run(0.7f);
    EXPECT_TRUE(camera->LocalPosition() == place);
    EXPECT_EQ(room.popup.Step(), 1) << "it is still read";
}

TEST(TutorialPopup, HasRoomForAllThatIsSaidInEveryLanguage) {
    for (const auto language : {ZKLocalization::Korean, ZKLocalization::English, ZKLocalization::Chinese,
                                ZKLocalization::ChineseTW, ZKLocalization::Japanease}) {
        Classroom room(language);
        UITutorialPopup& popup = room.popup;
        int texts = 0;
        auto& words = ZKLocalization::Singleton()->LangData;
        if (language == ZKLocalization::English) {  // other languages need a third more room than this one
            const auto isLonger = [](const auto& a, const auto& b) { return a.second.size() < b.second.size(); };
            // A copy, so that erasing the other texts leaves the table of the game whole.
            auto lessons = words;
            std::erase_if(lessons, [](const auto& entry) { return !entry.first.starts_with("Tutorial"); });
            const std::string longest = std::ranges::max_element(lessons, isLonger)->second;
            // The end of the longest lesson is repeated: one of 300 bytes becomes 300 + 1 + 100 =
            // 401. Its key starts with "Tutorial", so the loop below picks it up like a real one.
            words["TutorialLong"] = longest + " " + longest.substr(longest.size() - longest.size() / 3);
        }
        for (const auto& [key, text] : words) {
            const bool isTip = key.starts_with("InstanceTip");  // also told beside a match that goes on
            if (!isTip && !key.starts_with("Tutorial") && !key.starts_with("SO_")) continue;
            room.Start(popup.SetSpeech(key, {"Magnificent Champion", "Magnificent Champion"}));
            popup.OnClickNext();
            room.stand.Run(0.2f);
            const engine::Label& label = *popup.labelSpeech;
            EXPECT_LE(label.TextSize().x, label.size.x) << label.text;
            EXPECT_LE(label.TextSize().y, label.size.y) << label.text;
            auto& card = *popup.tipCard->Find("Side/Board/Text")->Get<engine::Label>();
            // Only tips are measured on the card; for other texts it is emptied, so that no
            // earlier tip is measured again.
            card.text = isTip ? text : "";
            EXPECT_LE(card.TextSize().y, card.size.y) << card.text;
            if (texts++ == 0) LobbyStand::Keep("Speech " + std::to_string(language));
            room.task.Stop();
        }
        // Without this, the test would pass without a single check if the keys were renamed and
        // none matched.
        EXPECT_GT(texts, 50);
        popup.Rest();
        for (const char* guide : {"Direct_New_system_open", "ItemUpgradeGuide", "ItemMagicGuide"}) {
            engine::Object* part = popup.object->Find(guide);
            part->SetVisible(true);
            room.stand.Run(0.1f);
            EXPECT_EQ(LayoutFaults(part), "") << guide << language;
            LobbyStand::Keep(guide + std::to_string(language));
            // Hidden again, so that the next guide is looked at alone.
            part->SetVisible(false);
        }
    }
}

TEST(TutorialPopup, LetsOnlyThePartBeTouchedThatItShows) {
    Classroom room;
    UITutorialPopup& popup = room.popup;
    const Object *shown = room.Sign("TabButton1"), *other = room.Sign("TabButton2");
    // Remembered to find out below whether an interrupted focus leaves anything behind on the
    // button.
    const size_t components = shown->Components().size();
    room.Start(popup.Focus(room.lobby.leftMenu, "TabButton1"));
    room.stand.Run(0.3f);
    EXPECT_EQ(room.Touched(shown), shown);
    EXPECT_NE(room.Touched(other), other);
    Pupil::Tap(Pupil::PixelOf(other));  // a stray one
    EXPECT_TRUE(room.task.Running());
    EXPECT_EQ(room.lobby.curPanel.Get(), room.lobby.mainPanel.Get());

    // Stopping skips the regular end of the lesson, so Rest has to give the lobby back: the other
    // button can be touched again, and the shown one has its old components and layer.
    room.task.Stop();  // in the middle
    popup.Rest();
    room.stand.Run(0.1f);
    EXPECT_EQ(room.Touched(other), other);
    EXPECT_EQ(shown->Components().size(), components);
    EXPECT_EQ(shown->Layer(), "UI");

    room.Start(popup.Focus(room.lobby.leftMenu, "TabButton1"));
    room.stand.Run(0.3f);
    Pupil::Tap(Pupil::PixelOf(shown));
    EXPECT_FALSE(room.task.Running());
    EXPECT_NE(room.lobby.curPanel.Get(), room.lobby.mainPanel.Get()) << "its own handler was called";
}

TEST(TutorialPopup, LetsThePlayerGoWhenNoTouchCanArrive) {
    Classroom room;
    const Object* shown = room.Sign("TabButton1");
    // Something that lies over the button and takes its touches. Nobody taps in this test, so the
    // lesson can end only by itself, and it has to do so between two and four seconds.
    engine::Object* cover = engine::Instantiate("Lobby/LockIcon", room.popup.object);
    cover->Get<engine::TouchTarget>()->area = {300, 300};
    cover->Add<engine::Panel>()->depth = 1000;
    cover->SetLayer("UIMessageBox");
    cover->SetPosition(shown->Position());
    room.Start(room.popup.Focus(room.lobby.leftMenu, "TabButton1"));
    room.stand.Run(2);
    EXPECT_TRUE(room.task.Running()) << "it may go away again";
    room.stand.Run(2);
    EXPECT_FALSE(room.task.Running());
}

TEST(TutorialManager, KnowsWhichLessonBelongsWhere) {
    using T = TutorialManager::TutorialType;
    using Mode = GameTerms::Mode;
    LobbyStand stand;
    Pupil pupil;
    // Place, progress and mode decide together: at progress 4, a normal match gives Tutorial8 at
    // place 1 and Tutorial7 at place 2, while a campaign gives none at place 1.
    const struct {
        int place, progress;
        Mode mode;
        T lesson;  // `Tutorial0`: none
    } cases[] = {{0, 0, Mode::None, T::Tutorial1},        {0, 2, Mode::None, T::Tutorial4},
                 {0, 9, Mode::None, T::Tutorial13},       {1, 1, Mode::Campaign, T::Tutorial3},
                 {1, 1, Mode::NormalMatch, T::Tutorial0}, {1, 4, Mode::Campaign, T::Tutorial0},
                 {1, 4, Mode::NormalMatch, T::Tutorial8}, {1, 5, Mode::Campaign, T::Tutorial9_1},
                 {2, 4, Mode::NormalMatch, T::Tutorial7}, {1, 13, Mode::Campaign, T::Tutorial0},
                 {0, 13, Mode::None, T::Tutorial0},       {2, 13, Mode::None, T::Tutorial0}};
    for (const auto& each : cases) {
        // A new one for each case, so that checkList cannot keep the lesson of the case before.
        TutorialManager manager;
        MyInfo::Singleton()->tutorial = each.progress;
        GameTerms::Current()->mode = each.mode;
        EXPECT_EQ(manager.CheckValidTutorial(each.place), each.lesson != T::Tutorial0);
        EXPECT_EQ(manager.checkList, each.lesson) << each.place << ", " << each.progress;
    }
    ZKBuildOptionDefine::useTutorial = false;
    MyInfo::Singleton()->tutorial = TutorialStep::RubyBook;
    EXPECT_FALSE(TutorialManager().CheckValidTutorial(1)) << "the build doesn't teach";
}
