// What a player is and owns.

#include "account/Prices.h"
#include "data/TutorialStep.h"
#include "data/ZKGlobalData.h"
#include "engine/base/Text.h"
#include "server/Blocks.h"
#include "server/Diary.h"
#include "server/Goods.h"
#include "server/Mail.h"
#include "server/Purchases.h"
#include "server/games/CampaignRecord.h"
#include "server/games/GameRecord.h"

using engine::Date;
using engine::Json;

/// What he has used up and done since the morning.
static void TellToday(Command& command) {
    const Account& account = command.account;
    Json& answer = command.answer;
    // The first three count packs bought: Exchange in the shop raises one of them with each
    // purchase.
    answer["daily"] = Json::Object({{"energy", account.energyBought},
                                    {"coin", account.coinsBought},
                                    {"lcoin", account.manyCoinsBought},
                                    {"glory", account.gloryLeft},
                                    {"cave", account.caveLeft},
                                    {"colosseum", account.arenaLeft},
                                    {"adpost", account.advertMails}});
    // The diary is a local copy, so the language set on it lasts only through the Save.
    Diary diary = Diary::Today(command);
    // The text comes from the client, so its length is cut before it is stored.
    diary.language = engine::FirstChars(command.message["lang"].Text(), 10);
    command.database.Save(diary);
    answer["mkey"] = diary.keys;
    answer["mkrewad"] = diary.chests;
    answer["goblinstages"] = diary.stages;
    answer["matchgifts"] = diary.TellMatchGifts();
    answer["ischeckin"] = diary.week == diary.day ? 1 : 0;
    Json& quests = answer["mission"] = Json::List();
    // Quest ids have to run from 1 without a gap, since the loop ends at the first id that
    // FindQuest does not know. The id is the index into steps as well, so the list begins with
    // entry 1. A step count above the quest's goal means that RewardQuest has paid it.
    for (int id = 1; FindQuest(id); ++id)
        quests.Add(diary.steps[static_cast<size_t>(id)]);
}

// Rows of grade 0 or count 0 are left out: a row alone does not mean that he owns the thing.
static void TellCollection(Command& command) {
    Database& database = command.database;
    const uint32_t usn = command.account.usn;
    Json& answer = command.answer;
    answer["champstone"] = TellStones(database, usn);
    answer["champ"] = TellAll<Champion>(database, "WHERE usn = ? AND grade > 0", usn);
    answer["relic"] = TellAll<Item>(database, "WHERE usn = ? AND count > 0", usn);
    Json& skins = answer["skin"] = Json::List();
    // The skin goes out as text beside a numeric champion, the same shape that BuySkin answers
    // with.
    for (const OwnedSkin& skin : database.All<OwnedSkin>("WHERE usn = ?", usn))
        skins.Add(Json::Object({{"champid", skin.champion}, {"skinid", engine::ToText(skin.skin)}}));
}

/// The online match that he can go back to; 0 for none.
static int64_t RunningMatch(Command& command) {
    // The query names its tables only as text, so the database is told of both types first.
    command.database.Know<Game>();
    command.database.Know<GamePart>();
    // If several matches run, the one with the highest id is told.
    return command.database.Number(
        "SELECT MAX(game) FROM gameparts WHERE usn = ? AND game IN (SELECT id FROM games WHERE isRunning)",
        command.account.usn);
}

// Answers a sign-in with the whole state of the player. The order matters: a blocked player leaves
// before BeginSession, so he gets the server's time and the end of his block, but no login key.
static void TellAccount(Command& command) {
    const Account& account = command.account;
    Json& answer = command.answer;
    answer["servertime"] = command.now.ToText();
    if (const Date end = BlockedUntil(account.usn, Blocked::Play, command.now); end > command.now) {
        answer["blocktime"] = end.ToText();
        return command.Note("is kept out: " + account.nickname);
    }
    if (ClientOf(account.loginKey) != command.signIn.token) command.Note("signs in: " + account.nickname);
    const Date silence = BlockedUntil(account.usn, Blocked::Chat, command.now);
    // An empty text means that he may chat.
    answer["chatblock"] = silence > command.now ? silence.ToText() : "";
    answer["loginkey"] = command.BeginSession();
    answer["guid"] = engine::ToText(account.usn);
    answer["user"] = account.Tell();
    answer["maxstg"] = account.maxstg;
    answer["chat"] = account.channel;
    answer["match"] = RunningMatch(command);
    TellToday(command);
    TellCampaign(command);
    TellCollection(command);
    // There may be no goblin page yet, or a closed one; both are told as an empty text. The page
    // is just read here, and OpenShop is what opens it.
    const auto goblin = command.database.Find<ShopPage>(account.usn, int{ShopPage::Goblin});
    answer["goblintime"] = goblin && goblin->closes > command.now ? goblin->End(command.now).ToText() : "";
}

/// A new player chooses the champion that he learns with. When he asks again he hears of the one that he has.
static void ChooseFirstChampion(Command& command) {
    const int id = command.Int("champid");
    // The wanted champion sorts first, because id <> ? is 0 for it and 1 for others. Owning 3 and
    // 7, he hears of 7 when he asks for 7, and of 3 when he asks for 5.
    const auto owned = command.database.All<Champion>("WHERE usn = ? AND grade > 0 ORDER BY id <> ?, id LIMIT 1",
                                                      command.account.usn, id);
    if (!owned.empty()) return void(command.answer["champ"] = owned.front().Tell());
    if (id < 1 || id > ZKGlobalData::Singleton()->maxChamp) throw Refusal{};
    Goods goods(command);
    goods.GiveChampion(static_cast<uint32_t>(id), 1);
    command.answer["champ"] = goods.OwnChampion(static_cast<uint32_t>(id)).Tell();
}

/// A new player's first match is a lesson. Nobody reports it as he does others, so its pay comes with this word.
static void NoteLesson(Command& command) {
    // Asked before and after Learn, so it must read the account anew at each call.
    const auto hasPlayed = [&command] { return command.account.tutorial >= TutorialStep::Practice; };
    const bool isPaid = hasPlayed();
    command.account.Learn(command.Int("state"));
    // Mail goes out only when this very call carries him to the practice step. A repeated report
    // finds isPaid true and brings nothing.
    if (!isPaid && hasPlayed()) Mail::Send(command, "firstmatch", engine::Format("C:0:{0}", Prices::FirstMatch));
}

std::span<const CommandRow> ProgressCommands() {
    // The rows are static because the returned span merely points at them.
    static constexpr CommandRow rows[] = {
        {WebServerRequest::user_info_get, TellAccount},
        {WebServerRequest::user_tutorial_choice, ChooseFirstChampion},
        {WebServerRequest::user_tutorial_state_update, NoteLesson},
    };
    return rows;
}
