// Start and end of games, expeditions.

#include <algorithm>

#include "account/CampaignRules.h"
#include "account/ChampSkinManager.h"
#include "account/GPGManager.h"
#include "account/InvenInfo.h"
#include "account/MyInfo.h"
#include "account/QuestManager.h"
#include "account/states/EventStates.h"
#include "account/states/ModeStates.h"
#include "data/GameInfo.h"
#include "data/RoomInfo.h"
#include "data/ServerValues.h"
#include "data/TutorialStep.h"
#include "data/ZKGlobalData.h"
#include "engine/base/Text.h"
#include "match/DungeonManager.h"
#include "match/ZKScene_GamePlay.h"
#include "net/GameServerRequest.h"
#include "net/NetworkManager.h"
#include "net/web/Answers.h"

using engine::Json;
using engine::ToText;

static int Skin(uint32_t champ) {
    return ChampSkinManager::Singleton()->GetSelectedSkin(champ);
}

static const char* LevelLetter() {
    // Level() picks the letter, so it has to be from 0 to 2: 0 gives N, 1 gives E, the level that
    // IsElite tests for, and 2 gives R.
    static constexpr const char* letters[DungeonManager::Levels] = {"N", "E", "R"};
    return letters[DungeonManager::Singleton()->Level()];
}

Json::Entries WithRecord(Json::Entries members) {
    // Outside a match, or before it has an updator, the members go out as they came, so callers
    // need no check of their own.
    ZKScene_GamePlay* match = ZKScene_GamePlay::Singleton();
    if (!match || !match->FixedUpdator()) return members;
    // Stored just before the record is written, so that it holds how many steps the match has run
    // up to this moment.
    match->record.steps = match->FixedUpdator()->stepsDone;
    members.push_back({WebServerRequest::RecordMember, match->record.Write()});
    return members;
}

template <class Values>
static Json Numbers(const Values& values) {
    Json list = Json::List();
    for (const auto value : values)
        list.Add(value);
    return list;
}

WebServerRequest::Answer WebServerRequest::GameStart() {
    const GameInfo& game = *GameInfo::Singleton();
    const uint32_t hero = MyInfo::Singleton()->user->hero;
    return Ask(game_start, {{"champid", hero},
                            {"type", 0},
                            {"map", int{game.map}},
                            {"skin", Skin(hero)},
                            {"champs", Numbers(std::span(game.champs).first(3))},
                            {"enemies", Numbers(std::span(game.enemy).first(3))}});
}

WebServerRequest::Answer WebServerRequest::GameStartMulti() {
    const GameInfo& game = *GameInfo::Singleton();
    const GameServerRequest& server = *NetworkManager::Singleton()->gameServer;
    const uint32_t hero = MyInfo::Singleton()->user->hero;
    std::string players, champs;
    // One entry for each slot, in the same order in both texts. A slot without a user sends usn 0,
    // and its champion is 0 too unless the computer plays there. With four slots in PvE, user 7
    // with hero 3 in slot 0, and enemies 11 and 12, players is "7,0,0,0" and champs is
    // "3,11,0,12".
    for (int slot = 0; slot < game.room->GetUserLength(); ++slot) {
        const auto user = game.room->GetUser(slot);
        // The computer plays in odd slots only: 1, 3 and 5 take enemy 0, 1 and 2 by slot / 2. An
        // even slot without a user is just empty.
        const bool isComputer = !user && slot % 2 == 1 && game.mode == GameInfo::Mode::PvE;
        const uint32_t champ = user ? user->hero : isComputer ? game.enemy[static_cast<size_t>(slot) / 2] : 0;
        const char* comma = slot ? "," : "";
        players += comma + ToText(user ? user->usn : 0);
        champs += comma + ToText(champ);
    }
    return Ask(game_start_multi, {{"servercode", server.serverCode},
                                  {"channel", server.channel},
                                  {"roomno", server.room},
                                  {"mode", "P"},
                                  {"type", 1},
                                  {"map", int{game.map}},
                                  {"evalue", ToText(server.evalue, "F3")},
                                  {"champid", hero},
                                  {"usermode", game.players()},
                                  {"gameid", game.room->gameid},
                                  {"skin", Skin(hero)},
                                  {"player", players},
                                  {"champ", champs}});
}

WebServerRequest::Answer WebServerRequest::GameFinish() {
    const GameInfo& game = *GameInfo::Singleton();
    const GameInfo::Result& result = game.result;
    Json::Entries members{{"gameid", GameID}};
    // A ranked match reports the room's own sync; a normal match says "Y" whatever happened and
    // carries the record of the battle. Other modes send neither mode nor sync.
    if (game.mode == GameInfo::Mode::RankMatch) {
        members.push_back({"mode", "M"});
        members.push_back({"sync", game.room->sync ? "Y" : "N"});
    } else if (game.mode == GameInfo::Mode::NormalMatch) {
        members.push_back({"mode", "S"});
        members.push_back({"sync", "Y"});
        members = WithRecord(std::move(members));
    }
    if (result.victory == GameInfo::Result::Win) members.push_back({"result", "W"});
    if (result.victory == GameInfo::Result::Lose) members.push_back({"result", "L"});
    members.push_back({"ftype", result.resultType});
    const std::pair<const char*, int> counts[] = {
        {"ckill", result.killCount},    {"death", result.deathCount},
        {"assist", result.assistCount}, {"mkill", result.mkillCount},
        {"gold", result.goldCount},     {"playtime", result.gameTime},
        {"upo", result.killCountUpo},   {"iconid", MyInfo::Singleton()->user->icon}};
    for (const auto& [name, count] : counts)
        members.push_back({name, ToText(count)});
    // The id is already among the members, so the message keeps it; cleared any earlier, an empty
    // one would be sent.
    GameID.clear();
    return Ask(game_finish, std::move(members));
}

WebServerRequest::Answer WebServerRequest::DungeonStart() {
    const auto& champs = GameInfo::Singleton()->champs;
    return Ask(game_campaign_start, {{"stgid", ToText(DungeonManager::Singleton()->StageID())},
                                     {"slot1", ToText(champs[0])},
                                     {"slot2", ToText(champs[1])},
                                     {"slot3", ToText(champs[2])},
                                     {"mode", LevelLetter()}});
}
WebServerRequest::Answer WebServerRequest::DungeonFinish() {
    const DungeonManager& dungeons = *DungeonManager::Singleton();
    Json::Entries members =
        WithRecord({{"gameid", GameID}, {"clear", ToText(dungeons.Result())}, {"ctime", dungeons.clearTime}});
    if (MyInfo::Singleton()->tutorial == TutorialStep::Practice)
        members.push_back({"tutorial", TutorialStep::Campaign});
    GameID.clear();
    return Ask(game_campaign_finish, std::move(members));
}
WebServerRequest::Answer WebServerRequest::DungeonLoot(int cnt) {
    const DungeonManager& dungeons = *DungeonManager::Singleton();
    // DungeonLooted reads "loot" back from this request to learn how many sweeps were made.
    return Ask(game_campaign_loot, {{"stgid", ToText(dungeons.StageID())}, {"mode", LevelLetter()}, {"loot", cnt}});
}
WebServerRequest::Answer WebServerRequest::DungeonInit() {
    return Ask(game_campaign_init, {{"stgid", ToText(DungeonManager::Singleton()->StageID())}});
}

WebServerRequest::Answer WebServerRequest::ExpeditionStart(int type) {
    return Ask(game_explorer_start, {{"grade", ToText(type)}});
}
WebServerRequest::GainsAnswer WebServerRequest::ExpeditionComplete(int, bool ad) {
    return Ask(game_explorer_complete, {{"ad", ad ? 1 : 0}});
}

/// The server counts the challenge's dungeons from 1.
static std::string ChallengeDungeon() {
    // The first challenge gives 1 and the next one 2. ChallengeFinished uses the same difference
    // without the added 1, so it counts from 0.
    return ToText(DungeonManager::Singleton()->Dungeon() - DungeonManager::FirstChallenge + 1);
}

WebServerRequest::Answer WebServerRequest::ChallengeModeInfo() {
    return Ask(game_chmode_info);
}
WebServerRequest::Answer WebServerRequest::ChallengeModeStart() {
    return Ask(game_chmode_start, {{"dungeon", ChallengeDungeon()},
                                   {"lv", DungeonManager::Singleton()->Stage() + 1},
                                   {"champ", Numbers(GameInfo::Singleton()->champs)}});
}
WebServerRequest::Answer WebServerRequest::ChallengeModeFinish(const std::array<int, 5>& aliveChamp) {
    return Ask(game_chmode_finish, WithRecord({{"gameid", GameID},
                                               {"clear", ToText(DungeonManager::Singleton()->Result())},
                                               {"champ", Numbers(aliveChamp)}}));
}
WebServerRequest::Answer WebServerRequest::ChallengeModeReset() {
    return Ask(game_chmode_reset, {{"dungeon", ChallengeDungeon()}});
}

// Results -------------------------------------------------------------------------------------------------------------

/// The board counts up from what the player had before the answer.
static void NoteProgress() {
    // Has to run before TakeUser, which replaces these values; afterwards the board would start
    // where it should end.
    GameInfo::Result& result = GameInfo::Singleton()->result;
    const MyInfo& me = *MyInfo::Singleton();
    result.currentExp = me.exp;
    result.currentNExp = me.nexp;
    result.currentLevel = me.user->level;
}

static void TakeGains(const Json& answer) {
    // Has to be there: without it this throws before the result is touched. "N" means no new
    // level, and any other text counts as one.
    const std::string levelUp = GetStringValue(answer, "lvup");
    if (levelUp.empty()) throw BadAnswer("lvup");
    GameInfo::Result& result = GameInfo::Singleton()->result;
    result.rewardExp = GetIntValue(answer, "exp");
    result.rewardGold = GetIntValue(answer, "coin");
    result.boostExp = GetIntValue(answer, "boostexp");
    result.boostGold = GetIntValue(answer, "boostcoin");
    result.isLevelup = levelUp != "N";
}

// Matches of champions ------------------------------------------------------------------------------------------------

static void GameStarted(const Json& answer) {
    GameInfo& game = *GameInfo::Singleton();
    Web().GameID = GetStringValue(answer, "gameid");
    TakeUser(answer);
    if (game.mode == GameInfo::Mode::NormalMatch) game.SetOthers(answer["others"]);
    // Comes last, when the new GameID, the account and the others of a normal match are in place.
    if (game.isMultiPlay()) ZKGlobalData::Singleton()->SaveRoomInfo();
}

void TakeMatchGifts(const Json& answer) {
    const Json& paid = answer["matchgifts"];
    auto& gifts = QuickMatchState::Singleton()->gifts;
    // The shorter of the two sets the end: two numbers for three gifts leave the third as it was,
    // and surplus numbers are ignored.
    for (size_t map = 0; map < std::min(paid.Size(), gifts.size()); ++map)
        gifts[map] = static_cast<int>(paid.At(map).Integer());
}

static void GameFinished(const Json& answer) {
    // TakeGains throws on an answer without "lvup", so it goes before the account changes.
    // TakeUser goes before the leader board, which is to get pvpWin as it is after the answer.
    TakeGains(answer);
    TakeUser(answer);
    TakeMatchGifts(answer);
    const GameInfo& game = *GameInfo::Singleton();
    const bool isRanked = game.mode == GameInfo::Mode::RankMatch;
    QuestManager& quests = *QuestManager::Singleton();
    if (isRanked && game.result.victory == GameInfo::Result::Win) {
        quests.Update(QuestData::FirstVictory);
        GPGManager::Singleton()->RecordLeaderBoard(GPGManager::BoardOfWins, MyInfo::Singleton()->pvpWin);
    }
    // The quests by map count ranked and normal matches only; a map that is neither the arena nor
    // the bridge moves none of them.
    if (!isRanked && game.mode != GameInfo::Mode::NormalMatch) return;
    if (game.map == GameInfo::Arena)
        quests.Update(isRanked ? QuestData::RankMatchArena : QuestData::NormalMatchArena);
    else if (game.map == GameInfo::Bridge)
        quests.Update(isRanked ? QuestData::RankMatchBridge : QuestData::NormalMatchBridge);
}

// Campaign ------------------------------------------------------------------------------------------------------------

static bool IsElite() {
    return DungeonManager::Singleton()->Level() == 1;
}

void CountStages(const Json& answer, int stages) {
    const MyInfo& me = *MyInfo::Singleton();
    // Below this level nothing is counted on this side. The callers run TakeUser first, so a level
    // that was gained just now already counts.
    if (me.user->level < CampaignRules::LevelOfGoblin) return;
    int& count = GameInfo::Singleton()->campainCompleteCount;
    const int told = GetCountValue(answer, "goblinstages");  // battles that were left don't count
    // The server's number wins when it is there; a negative one stands for a missing member. From
    // 4, a sweep of 3 makes 7, but a told 5 makes 5.
    count = told >= 0 ? told : count + stages;
    if (CampaignRules::IsGoblinDue(me.user->level, count) && me.goblin == 0)
        CampaignState::Singleton()->goblinCheck = true;
}

/// All that was won is kept, the board shows the first ten: one of each, but as many enchant stones as there are more.
/// An answer that doesn't speak of items leaves what is shown.
static void TakeWonItems(const Json& answer) {
    const Json& relics = answer["relic"];
    if (!relics.IsList()) return;
    auto& shown = DungeonManager::Singleton()->rewardItem;
    shown = {};
    auto place = shown.begin();
    for (const Json& relic : relics.Elements()) {
        // Has to be read before TakeItem puts the record into the inventory, or the number of new
        // stones would be lost.
        const int stones = MyInfo::Singleton()->Inven->GetCount(ItemInfo::EnchantStone);
        const auto item = TakeItem(relic);
        // TakeItem has run by now, so an item for which the board has no place is still kept.
        if (!item || place == shown.end()) continue;
        *place = *item;
        // A record of stones is taken to carry the new total: with 12 before and 15 in the record,
        // the board shows 3. Other items show 1.
        place++->count = item->code == ItemInfo::EnchantStone ? item->count - stones : 1;
    }
}

static void DungeonStarted(const Json& answer) {
    Web().GameID = GetStringValue(answer, "gameid");
    TakeUser(answer);
    DungeonManager::Singleton()->champReward = GetUintValue(answer, "champ");
}

static void DungeonFinished(const Json& answer) {
    NoteProgress();
    TakeGains(answer);
    TakeUser(answer);
    TakeStones(answer);
    TakeWonItems(answer);
    QuestManager::Singleton()->Update(IsElite() ? QuestData::CampaignElite : QuestData::CampaignNormal);
    DungeonManager& dungeons = *DungeonManager::Singleton();
    // Without "clear" the count is negative, and the result from the match stays. With it, the
    // result that was set is taken back first, so that the server's stars replace it and aren't
    // set on top of it.
    if (const int stars = GetCountValue(answer, "clear"); stars >= 0) {
        dungeons.TakeBackResult();  // what the server has counted holds, whatever the player has seen
        dungeons.SetResult(stars);
    }
    // Looks at the result once the server's stars are in. Only a won battle uses up one of an
    // elite stage's plays, and only level 0 can raise the furthest stage.
    if (dungeons.Result() > 0) {
        if (StageData* stage = dungeons.getStage(); stage && IsElite()) --stage->restCount;
        if (dungeons.Level() == 0) dungeons.UpdateMaxStage(dungeons.StageID());
    }
    CountStages(answer, 1);
}

static void DungeonLooted(const Json& answer) {
    // A sweep has no match of its own, so the result may still hold the last battle. It is cleared
    // before NoteProgress, which writes into the same object.
    GameInfo::Singleton()->result.Clear();
    NoteProgress();
    TakeGains(answer);
    TakeUser(answer);
    DungeonManager& dungeons = *DungeonManager::Singleton();
    if (const Json& plays = answer["drop"]; plays.IsList()) dungeons.UpdateSweepResult(plays);
    TakeStones(answer);
    TakeItems(answer["relic"]);
    // Comes from what DungeonLoot has sent, not from the answer. The one number then serves the
    // goblin's count, the quest and the plays left on an elite stage.
    const int sweeps = GetCountValue(Asked(), "loot");
    CountStages(answer, sweeps);
    QuestManager::Singleton()->Update(IsElite() ? QuestData::CampaignElite : QuestData::CampaignNormal, sweeps);
    if (StageData* stage = dungeons.getStage(); stage && IsElite()) stage->restCount -= sweeps;
}

static void DungeonRenewed(const Json& answer) {
    TakeUser(answer);
    if (StageData* stage = DungeonManager::Singleton()->getStage()) {
        stage->restCount = GetCountValue(answer, "rest");
        stage->initCount = GetCountValue(answer, "init");
    }
}

// Expeditions ---------------------------------------------------------------------------------------------------------

static void ExpeditionStarted(const Json& answer) {
    MyInfo& me = *MyInfo::Singleton();
    // Throws when the time is missing or damaged, before the grade is changed. The announcement
    // waits until both are in place.
    me.expeditionTime = RequireTime(answer, "complete");
    me.expedition = GetIntValue(answer, "grade");
    me.AnnounceExpedition();
}

static void ExpeditionCompleted(const Json& answer) {
    TakeUser(answer);
    MyInfo::Singleton()->AnnounceExpedition();  // an advert may have brought the explorer home early
    // These items are only for the screen; nothing here puts them into the inventory. With 500
    // coins and 0 rubies one item is shown, as a count of 0 or less is left out.
    for (const auto& [name, code] : {std::pair{"coin", ItemInfo::Coin}, {"ruby", ItemInfo::Ruby}}) {
        const int count = GetIntValue(answer, name);
        if (count <= 0) continue;
        ItemInfo& money = *Gains().items.emplace_back(std::make_shared<ItemInfo>());
        money.type = ItemInfo::Misc;
        money.code = code;
        money.count = count;
    }
    for (int steps = 0; steps < 2; ++steps)
        QuestManager::Singleton()->Update(QuestData::Expedition);
}

// Challenges ----------------------------------------------------------------------------------------------------------

static void ChallengesListed(const Json& answer) {
    ChallengeState::Singleton()->open = GetIntValue(answer, "open");
    ChallengeState::Singleton()->event = GetIntValue(answer, "event");
}

static void ChallengeStarted(const Json& answer) {
    constexpr size_t waves = 4;
    const std::vector<std::string> drop = engine::Split(GetStringValue(answer, "drop"), ',');
    // The four numbers are read into an array of their own first, so a text with fewer, or with
    // one that isn't a number, throws before rewards, GameID or the account change. "1,2,3,4,5"
    // passes, and the 5 is ignored.
    std::array<uint32_t, waves> shares{};
    for (size_t i = 0; i < waves; ++i)
        if (i >= drop.size() || !engine::ReadInt(drop[i], shares[i])) throw BadAnswer("drop");
    std::copy(shares.begin(), shares.end(), DungeonManager::Singleton()->rewards.begin());
    Web().GameID = GetStringValue(answer, "gameid");
    TakeUser(answer);
}

static void ChallengeFinished(const Json& answer) {
    DungeonManager& dungeons = *DungeonManager::Singleton();
    // After a lost challenge nothing of the answer is taken: the account, the counts below and the
    // quest stay as they are.
    if (dungeons.Result() <= 0) return;
    NoteProgress();
    GameInfo::Result& result = GameInfo::Singleton()->result;
    result.rewardGold = GetIntValue(answer, "coin");
    result.boostGold = GetIntValue(answer, "boostcoin");
    result.rewardItem = GetIntValue(answer, "es");
    // A challenge gives no experience. This and the level are written all the same, since values
    // of an earlier battle could still be there.
    result.rewardExp = 0;
    result.isLevelup = false;

    dungeons.rewards = {};
    dungeons.rewardItem = {};
    dungeons.champReward = 0;
    const bool isGold = result.rewardGold > 0;
    ItemInfo& shown = dungeons.rewardItem.front();
    shown.type = ItemInfo::Misc;
    // The board shows one kind here, and coins win: 300 coins and 2 stones show 300 coins, while 0
    // coins and 2 stones show the stones. When both are 0, no code is set.
    shown.count = std::max(isGold ? result.rewardGold : result.rewardItem, 0);
    if (shown.count > 0) shown.code = isGold ? ItemInfo::Coin : ItemInfo::EnchantStone;

    TakeUser(answer);
    TakeItem(answer["relic"]);
    MyInfo& me = *MyInfo::Singleton();
    const int dungeon = dungeons.Dungeon() - DungeonManager::FirstChallenge;
    // Dungeon 0 uses up gloryCount and dungeon 1 crytalCaveCount; a later one has no count on this
    // side.
    if (dungeon == 0) --me.gloryCount;
    if (dungeon == 1) --me.crytalCaveCount;
    QuestManager::Singleton()->Update(QuestData::Challenge);
}

// --------------------------------------------------------------------------------------------------------------------

std::span<const AnswerRow> GameAnswers() {
    using enum WebServerRequest::Code;
    // Both kinds of start share GameStarted, which tells them apart by the game's mode. Resetting
    // a challenge changes the account alone.
    static constexpr AnswerRow rows[] = {
        {game_start, OnSuccess<GameStarted>},
        {game_start_multi, OnSuccess<GameStarted>},
        {game_finish, OnSuccess<GameFinished>},
        {game_campaign_start, OnSuccess<DungeonStarted>},
        {game_campaign_finish, OnSuccess<DungeonFinished>},
        {game_campaign_loot, OnSuccess<DungeonLooted>},
        {game_campaign_init, OnSuccess<DungeonRenewed>},
        {game_explorer_start, OnSuccess<ExpeditionStarted>},
        {game_explorer_complete, OnSuccess<ExpeditionCompleted>},
        {game_chmode_info, OnSuccess<ChallengesListed>},
        {game_chmode_start, OnSuccess<ChallengeStarted>},
        {game_chmode_finish, OnSuccess<ChallengeFinished>},
        {game_chmode_reset, OnSuccess<TakeUser>},
    };
    return rows;
}
