// What a player is and owns.

#include "engine/base/Text.h"
#include "server/Diary.h"
#include "server/Goods.h"
#include "server/Purchases.h"
#include "server/games/CampaignRecord.h"

using engine::Json;

static void TellAccount(Command& command) {
    Account& account = command.account;
    account.Refresh(command.now);
    Json& answer = command.answer;
    answer["servertime"] = command.now.ToText();
    answer["loginkey"] = command.BeginSession();
    answer["guid"] = engine::ToText(account.usn);
    answer["user"] = account.Tell();
    answer["daily"] = Json::Object({{"energy", account.energyBought},
                                    {"coin", account.coinsBought},
                                    {"lcoin", account.manyCoinsBought},
                                    {"glory", account.gloryLeft},
                                    {"cave", account.caveLeft},
                                    {"colosseum", account.arenaLeft},
                                    {"adpost", account.advertMails}});
    Diary diary = Diary::Today(command);
    diary.language = command.message["lang"].Text();
    command.database.Save(diary);
    answer["mkey"] = diary.keys;
    answer["mkrewad"] = diary.chests;
    answer["ischeckin"] = diary.week == diary.day ? 1 : 0;
    Json& quests = answer["mission"] = Json::List();
    for (int id = 1; FindQuest(id); ++id)
        quests.Add(diary.steps[static_cast<size_t>(id)]);
    TellCampaign(command);
    const auto goblin = command.database.Find<ShopPage>(account.usn, int{ShopPage::Goblin});
    answer["goblintime"] = goblin && goblin->closes > command.now ? goblin->closes.ToText() : "";
    answer["skin"] = Json::List();
    for (const OwnedSkin& skin : command.database.All<OwnedSkin>("WHERE usn = ?", account.usn))
        answer["skin"].Add(Json::Object({{"champid", skin.champion}, {"skinid", engine::ToText(skin.skin)}}));
    answer["maxstg"] = account.maxstg;
    answer["chat"] = account.channel;
    answer["champstone"] = TellStones(command.database, account.usn);
    answer["champ"] = Json::List();
    answer["relic"] = Json::List();
    for (const Champion& champion : command.database.All<Champion>("WHERE usn = ? AND grade > 0", account.usn))
        answer["champ"].Add(champion.Tell());
    for (const Item& item : command.database.All<Item>("WHERE usn = ? AND count > 0", account.usn))
        answer["relic"].Add(item.Tell());
}

/// Who begins chooses the champion that he learns with.
static void ChooseFirstChampion(Command& command) {
    const auto id = static_cast<uint32_t>(command.Int("champid"));
    const bool isOwned = command.database.Find<Champion>(command.account.usn, id).value_or(Champion()).grade > 0;
    Goods goods(command);
    if (!isOwned && command.account.tutorial > 1) throw Refusal{};
    if (!isOwned) goods.GiveChampion(id, 1);
    command.answer["champ"] = goods.OwnChampion(id).Tell();
}

static void NoteLesson(Command& command) {
    command.account.Learn(command.Int("state"));
}

std::span<const CommandRow> ProgressCommands() {
    static constexpr CommandRow rows[] = {
        {WebServerRequest::user_info_get, TellAccount},
        {WebServerRequest::user_tutorial_choice, ChooseFirstChampion},
        {WebServerRequest::user_tutorial_state_update, NoteLesson},
    };
    return rows;
}
