#include "engine/system/Services.h"

#include "engine/base/Ini.h"
#include "engine/base/Log.h"
#include "engine/base/Task.h"
#include "engine/draw/Renderer.h"
#include "engine/interface/Widgets.h"
#include "engine/scene/App.h"
#include "engine/scene/Scene.h"
#include "engine/system/Phone.h"

namespace engine {

// The store -----------------------------------------------------------------------------------------------------------

static Single<Store::Answers> storeAnswers;

Store::Answers& Store::Set() {
    return *storeAnswers;
}

void Store::Purchase(const std::string& product, const std::string&, std::function<void(const std::string&)> answer) {
    Log::Debug("Store: purchase of {0}", product);
    Post([answer = std::move(answer)] {
        constexpr std::string_view failed = R"({"result":"failed"})";
        const std::string text =
            Set().purchase ? *Set().purchase : Ini(Host::Configuration()).Get("Services", "Purchase", failed);
        if (answer) answer(text);
    });
}

void Store::Consume(const std::string& product) {
    Log::Debug("Store: {0} consumed", product);
    Set().consumed.push_back(product);
}

// Ads -----------------------------------------------------------------------------------------------------------------

static constexpr float AdSeconds = 1;

static Single<Ad::Answers> adAnswers;

/// Shared with the answers that are on their way; `ad` is null once the ad is gone.
struct Ad::State {
    Ad* ad = nullptr;
    Kind kind = Kind::FullScreen;
    std::string unit;
    bool isLoaded = false;
    Ref<Object> board;

    void Loaded();
    void Over();
};

Ad::Answers& Ad::Set() {
    return *adAnswers;
}

void Ad::Start(const std::string& application) {
    Log::Debug("Ads: started for {0}", application);
}

Ad::Ad(Kind kind, std::string unit) : state(std::make_shared<State>()) {
    state->ad = this;
    state->kind = kind;
    state->unit = std::move(unit);
}

Ad::~Ad() {
    state->ad = nullptr;
    if (state->board) state->board->Destroy();
}

/// A handler may drop the ad that it belongs to, hence the copy.
static void Call(std::function<void()> handler) {
    if (handler) handler();
}

void Ad::Load() {
    Post([state = state] { state->Loaded(); });
}

void Ad::State::Loaded() {
    if (!ad) return;
    isLoaded = Set().loads;
    Call(isLoaded ? ad->loaded : ad->failed);
}

bool Ad::IsLoaded() const {
    return state->isLoaded;
}

/// A dark board above everything, which takes all touches.
static Object* MakeBoard(const std::string& unit) {
    Object* board = Object::Make("Ad");
    board->SetLayer("UIMessageBox");
    board->Add<Root>();
    board->Add<Panel>()->depth = 10'000;
    auto* dark = board->Add<Picture>();
    dark->texture = Texture::Make(1, 1);
    dark->texture->Fill({0.05f, 0.05f, 0.07f, 1});
    dark->size = {10'000, 10'000};
    board->Add<TouchArea>();
    Object* text = Object::Make("Label", board);
    text->SetLayer(board->Layer());
    text->Add<Label>()->text = "Ad " + unit;
    Survive(board);
    return board;
}

void Ad::Show() {
    if (!state->isLoaded) return;
    state->isLoaded = false;
    Log::Debug("Ads: {0} shown", state->unit);
    const App* app = App::Current();
    if (!app || app->Headless()) return Post([state = state] { state->Over(); });
    state->board = MakeBoard(state->unit);
    PostAfter(AdSeconds, [state = state] { state->Over(); });
}

void Ad::State::Over() {
    if (board) board->Destroy();
    if (ad && kind == Kind::Rewarded && Set().rewards) Call(ad->earned);
    if (ad) Call(ad->closed);
}

// The game service ----------------------------------------------------------------------------------------------------

static Single<GameService::Answers> gameAnswers;

struct SignIn {
    bool isDone = false;
};
static Single<engine::SignIn> signIn;

GameService::Answers& GameService::Set() {
    return *gameAnswers;
}

void GameService::SignIn(std::function<void(bool)> answer) {
    Post([answer = std::move(answer)] {
        signIn->isDone = Set().signsIn;
        if (answer) answer(signIn->isDone);
    });
}

void GameService::SignOut() {
    signIn->isDone = false;
}

bool GameService::SignedIn() {
    return signIn->isDone;
}

std::string GameService::PlayerId() {
    if (!SignedIn()) return "";
    return Set().playerId.empty() ? "g" + Device::Id() : Set().playerId;
}

void GameService::ShowLeaderboard() {
    Log::Debug("Game service: leaderboard");
}

void GameService::ShowAchievements() {
    Log::Debug("Game service: achievements");
}

void GameService::ReportScore(const std::string& board, int64_t score) {
    Log::Debug("Game service: {0} points for {1}", score, board);
}

void GameService::ReportProgress(const std::string& achievement, float progress) {
    Log::Debug("Game service: {0} % of {1}", progress, achievement);
}

// Analytics and push --------------------------------------------------------------------------------------------------

static Single<Analytics::Answers> analyticsAnswers;

struct PushHandlers {
    std::function<void(const std::string&)> token, message;
};
static Single<PushHandlers> push;

Analytics::Answers& Analytics::Set() {
    return *analyticsAnswers;
}

void Analytics::Check(std::function<void(const std::string&)> answer) {
    Post([answer = std::move(answer)] {
        const std::string status = Set().status;
        if (answer) answer(status);
    });
}

void Analytics::Start(int idleMinutes) {
    Log::Debug("Analytics: on, idle after {0} min", idleMinutes);
}

void Analytics::Event(const std::string& name, const std::vector<std::pair<std::string, std::string>>& values) {
    std::string line = name;
    for (const auto& [key, value] : values)
        line += " " + key + "=" + value;
    Log::Debug("Analytics: {0}", line);
}

void Analytics::SetUser(const std::string& id) {
    Log::Debug("Analytics: user {0}", id);
}

void Analytics::OnToken(std::function<void(const std::string&)> call) {
    push->token = std::move(call);
}

void Analytics::OnMessage(std::function<void(const std::string&)> call) {
    push->message = std::move(call);
}

void Analytics::GiveToken(const std::string& token) {
    if (push->token) push->token(token);
}

void Analytics::GiveMessage(const std::string& sender) {
    if (push->message) push->message(sender);
}

// Local notifications -------------------------------------------------------------------------------------------------

struct Scheduled {
    int count = 0;
    std::map<int, int> newest;  // by id: the number of the one that counts
};
static Single<Scheduled> scheduled;

void Schedule(LocalNotification notification) {
    const int number = scheduled->newest[notification.id] = ++scheduled->count;
    const auto seconds = static_cast<float>(std::max<int64_t>(notification.seconds, 0));
    PostAfter(seconds, [number, notification = std::move(notification)] {
        if (scheduled->newest[notification.id] == number)
            Log::Debug("Notification {0}: {1}: {2}", notification.id, notification.title, notification.text);
    });
}

}  // namespace engine
