/*
 * Stands in for the store, ads, game service, analytics, push messages and local notifications on
 * a desktop, without contacting any real service. Each outcome comes from changeable answers
 * behind a Set method, for some services together with the "Services" section of the host's
 * configuration. Results are delivered through Post or PostAfter, so handlers run after the asking
 * call has returned. Calls that only report something write a log line.
 */
#include "engine/system/Services.h"

#include <random>
#include <utility>

#include "engine/base/Ini.h"
#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "engine/base/Post.h"
#include "engine/base/Task.h"
#include "engine/draw/Texture.h"
#include "engine/interface/Controls.h"
#include "engine/interface/Touches.h"
#include "engine/interface/Widgets.h"
#include "engine/scene/App.h"
#include "engine/scene/Scene.h"
#include "engine/system/Phone.h"

namespace engine {

/// What a service does: "success", "cancel", "failed", or a text of its own.
static std::string Configured(std::string_view service) {
    // Read anew on each call, so a changed configuration takes effect at once. A service that is
    // not listed succeeds.
    return Ini(Host::Configuration()).Get("Services", service, "success");
}

// The store -----------------------------------------------------------------------------------------------------------

static constexpr std::string_view ReceiptStart = "desktop:";
static constexpr size_t ReceiptDigits = 16;

static Single<Store::Answers> storeAnswers;

Store::Answers& Store::Set() {
    return *storeAnswers;
}

/// Every purchase has a receipt of its own: "desktop:PRODUCT:NUMBER".
static std::string MakeReceipt(const std::string& product) {
    std::random_device random;
    std::string receipt = std::string(ReceiptStart) + product + ":";
    for (size_t i = 0; i < ReceiptDigits; ++i)
        receipt += "0123456789abcdef"[random() % 16];
    return receipt;
}

// Undoes MakeReceipt; empty for a text of any other shape. "desktop:gold:" and 16 digits have
// their last colon at 12 and a length of 12 + 1 + 16 = 29, which gives the 4 letters from 8 on:
// "gold".
std::string Store::ProductOf(const std::string& receipt) {
    // Searched from the back, so that a product may contain colons itself.
    const size_t end = receipt.rfind(':');
    if (!receipt.starts_with(ReceiptStart) || end < ReceiptStart.size()) return "";
    if (receipt.size() != end + 1 + ReceiptDigits) return "";
    return receipt.substr(ReceiptStart.size(), end - ReceiptStart.size());
}

static std::string AnswerPurchase(const std::string& product) {
    // An answer that was set wins over the configuration.
    const std::string wish = Store::Set().purchase ? *Store::Set().purchase : Configured("Purchase");
    // A text that starts like a JSON object is the whole answer and is passed on as it is; any
    // other word becomes the "result".
    if (wish.starts_with("{")) return wish;
    if (wish != "success") return Json::Object({{"result", wish}}).Write();
    const std::string receipt = MakeReceipt(product);
    // The same receipt goes under both names.
    return Json::Object(
               {{"result", wish}, {"receipt-data", receipt}, {"purchase", receipt}, {"signature", Store::Signature}})
        .Write();
}

void Store::Purchase(const std::string& product, const std::string&, std::function<void(const std::string&)> answer) {
    Log::Debug("Store: purchase of {0}", product);
    // The outcome is chosen when this runs, so answers changed after the call still count.
    Post([product, answer = std::move(answer)] {
        if (answer) answer(AnswerPurchase(product));
    });
}

void Store::Consume(const std::string& product) {
    Log::Debug("Store: {0} consumed", product);
    Set().consumed.push_back(product);
}

// Ads -----------------------------------------------------------------------------------------------------------------

static constexpr float AdSeconds = 5;      // then it closes by itself
static constexpr float RewardSeconds = 3;  // until a reward is earned

static Single<Ad::Answers> adAnswers;

/// Shared with the answers that are on their way; `ad` is null once the ad is gone.
struct Ad::State {
    // Cleared by the destructor of Ad. Whatever runs later has to check it before it calls a
    // handler.
    Ad* ad = nullptr;
    Kind kind = Kind::FullScreen;
    std::string unit;
    bool isLoaded = false;
    // True from Show until the first Over; a reward can be earned only in between.
    bool isShown = false;
    Ref<Object> board;

    void Loaded();
    void Earn();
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
    // Answers on their way keep the state alive, find null here and call nobody.
    state->ad = nullptr;
    if (state->board) state->board->Destroy();
}

/// A handler may drop the ad that it belongs to, hence the copy.
static void Call(std::function<void()> handler) {
    if (handler) handler();
}

void Ad::Load() {
    // Captures the state rather than the ad, which may be destroyed before this runs.
    Post([state = state] { state->Loaded(); });
}

void Ad::State::Loaded() {
    if (!ad) return;
    // `hasFullScreen` matters only to ads without a reward.
    const bool exists = kind == Kind::Rewarded || Set().hasFullScreen;
    // Only "failed" stops loading. "cancel" lets the ad load and show but withholds the reward in
    // Earn.
    isLoaded = exists && Set().loads && Configured("Ads") != "failed";
    Call(isLoaded ? ad->loaded : ad->failed);
}

bool Ad::IsLoaded() const {
    return state->isLoaded;
}

namespace {

/// Fills a line while the ad runs; it turns gold when there is a reward for having watched.
class AdClock : public Component {
public:
    static constexpr bool Animates = true;
    void Advance(float passed) {
        seconds += passed;
        // The line is half full after 2.5 of the 5 seconds and stays full at the end.
        line->fill = std::min(seconds / AdSeconds, 1.0f);
        if (hasReward && seconds >= RewardSeconds) line->color = {1, 0.79f, 0.3f, 1};
    }

    // Must be set before the first Advance, which uses it unchecked.
    Sprite* line = nullptr;
    bool hasReward = false;
    float seconds = 0;
};

}  // namespace

static Object* AddPart(Object* parent, const std::string& name, Vector3 place) {
    Object* part = Object::Make(name, parent);
    // Parts take over the parent's layer when they are made, so the parent needs its own layer
    // first, as MakeBoard sees to.
    part->SetLayer(parent->Layer());
    part->SetLocalPosition(place);
    return part;
}

static Label* AddText(Object* parent, const std::string& name, Vector3 place, float size, const std::string& text) {
    auto* label = AddPart(parent, name, place)->Add<Label>();
    label->size = {600, 120};
    label->font = size;
    label->wrap = 600;
    label->shrink = true;
    label->text = text;
    // Above all boxes of the board, which use the depths 0 to 2.
    label->depth = 3;
    return label;
}

static Sprite* AddBox(Object* parent, const std::string& name, Vector3 place, Vector2 size, Color color, int depth) {
    auto* box = AddPart(parent, name, place)->Add<Sprite>();
    box->sprite = "white";
    box->size = size;
    box->color = color;
    box->depth = depth;
    return box;
}

/// A card above everything, on a dark ground that takes all touches.
static Object* MakeBoard(const std::string& title, const std::string& text, bool hasReward,
                         std::function<void()> close) {
    Object* board = Object::Make("Ad");
    board->SetLayer("UIMessageBox");
    board->Add<Root>();
    board->Add<Panel>()->depth = 10'000;
    auto* ground = AddBox(board, "Ground", {}, {10'000, 10'000}, {0.04f, 0.06f, 0.1f, 0.95f}, 0);
    ground->object->Add<TouchArea>();
    AddBox(board, "Card", {}, {720, 400}, {0.18f, 0.23f, 0.36f, 1}, 1);
    AddText(board, "Title", {0, 60, 0}, 44, title)->color = {1, 0.79f, 0.3f, 1};
    AddText(board, "Text", {0, -40, 0}, 26, text);
    auto* clock = board->Add<AdClock>();
    clock->line = AddBox(board, "Line", {0, -196, 0}, {720, 8}, {0.96f, 0.94f, 0.89f, 1}, 2);
    clock->line->fill = 0;
    clock->hasReward = hasReward;
    // Half the card is 360 by 200, and 328 + 32 = 360 and 168 + 32 = 200 put the button into its
    // corner. The line lies on the lower edge in the same way: 196 + 4 = 200.
    auto* corner = AddBox(board, "Close", {328, 168, 0}, {64, 64}, {0.08f, 0.11f, 0.18f, 1}, 2);
    AddText(corner->object, "Sign", {}, 34, "X");
    corner->object->Add<Button>()->click.Add([close = std::move(close)](Button*) { close(); });
    Survive(board);
    return board;
}

void Ad::Show(const std::string& title, const std::string& text) {
    // Showing uses up what was loaded, so each Show needs a Load of its own that has succeeded.
    if (!state->isLoaded) return;
    state->isLoaded = false;
    state->isShown = true;
    Log::Debug("Ads: {0} shown", state->unit);
    const App* app = App::Current();
    // Without an app there is no board, whatever the answers say.
    const bool isSeen = app && (!app->Headless() || Set().isSeen);
    if (isSeen)
        state->board = MakeBoard(title, text, state->kind == Kind::Rewarded, [state = state] { state->Over(); });
    // Earn has to come before Over, which ends the showing. For an ad that is not seen, both are
    // due at once and are therefore posted in this order.
    PostAfter(isSeen ? RewardSeconds : 0, [state = state] { state->Earn(); });
    PostAfter(isSeen ? AdSeconds : 0, [state = state] { state->Over(); });
}

void Ad::State::Earn() {
    const bool earns = kind == Kind::Rewarded && Set().rewards && Configured("Ads") != "cancel";
    // Someone who closes the ad after 2 seconds gets nothing: `isShown` is already false when this
    // runs after 3.
    if (ad && isShown && earns) Call(ad->earned);
}

void Ad::State::Over() {
    // Both the button and the timer lead here, and the first one wins. Closed by hand after 4
    // seconds, the ad is not reported as closed again after 5.
    if (!std::exchange(isShown, false)) return;
    if (board) board->Destroy();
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
        // Needs both the answer and the configuration. A failed attempt also ends an earlier
        // sign-in.
        signIn->isDone = Set().signsIn && Configured("SignIn") == "success";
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
    // Device::Id is stored at first use, so the player keeps the same id from one run to the next.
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
    // One handler of each kind; setting another replaces it.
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
    // A token that comes before its handler is set is not kept for later.
    if (push->token) push->token(token);
}

void Analytics::GiveMessage(const std::string& sender) {
    if (push->message) push->message(sender);
}

// Local notifications -------------------------------------------------------------------------------------------------

struct Scheduled {
    // Rises with every Schedule and is shared by all ids, so no number is given out twice.
    int count = 0;
    std::map<int, int> newest;  // by id: the number of the one that counts
};
static Single<Scheduled> scheduled;

void Schedule(LocalNotification notification) {
    // Scheduling an id again replaces the earlier one. If id 7 gets number 1 and then 2, the first
    // timer finds 2 and stays silent.
    const int number = scheduled->newest[notification.id] = ++scheduled->count;
    // Times in the past count as now. Read here, before the notification is moved into the
    // function below.
    const auto seconds = static_cast<float>(std::max<int64_t>(notification.seconds, 0));
    PostAfter(seconds, [number, notification = std::move(notification)] {
        // After Unschedule the lookup creates a 0, which matches no notification, as numbers start
        // at 1.
        if (scheduled->newest[notification.id] == number)
            Log::Debug("Notification {0}: {1}: {2}", notification.id, notification.title, notification.text);
    });
}
void Unschedule(int id) {
    // The timer itself runs on, but its number no longer matches. If the id is scheduled again, it
    // gets a higher number, so the old timer stays silent even then.
    scheduled->newest.erase(id);
}

}  // namespace engine
