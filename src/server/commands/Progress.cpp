// What a player is and owns.

#include "data/ZKGlobalData.h"
#include "engine/base/Text.h"
#include "server/Commands.h"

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
    answer["mkey"] = answer["mkrewad"] = answer["ischeckin"] = 0;
    answer["maxstg"] = account.maxstg;
    answer["chat"] = account.channel;
    Json stones = Json::Object();
    for (int id = 1; id <= ZKGlobalData::Singleton()->maxChamp; ++id)
        stones["cp" + std::to_string(id)] = 0;
    answer["champ"] = Json::List();
    for (const Champion& champion : command.database.All<Champion>("WHERE usn = ?", account.usn)) {
        stones["cp" + std::to_string(champion.id)] = champion.stones;
        if (champion.grade > 0) answer["champ"].Add(champion.Tell());
    }
    answer["champstone"] = std::move(stones);
}

std::span<const CommandRow> ProgressCommands() {
    static constexpr CommandRow rows[] = {
        {WebServerRequest::user_info_get, TellAccount},
    };
    return rows;
}
