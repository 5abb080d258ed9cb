#pragma once

#include "engine/base/Json.h"

/// The server's "user" object, with everything that has to be in it.
inline engine::Json UserObject() {
    return *engine::Json::Parse(R"({
        "coin": 1200, "ruby": "80", "lv": 12, "exp": 40, "nexp": 900, "vip": 5, "vipexp": 3, "energy": 10,
        "maxenergy": 60, "tutorial": 13, "checkin7": 2, "promotion": 5, "ad": 0, "enchant1": 1, "enchant2": 2,
        "enchant3": 3, "enchant4": 4, "enchant5": 5, "grantmagic": 6, "extract": 7, "produce": 8, "gachar": 9,
        "practice": 10, "glory": 11, "cave": 12, "upoai": 13, "upopvp": 14, "explorer": 15, "pvp": 16, "gwin": 17,
        "rwin": 18, "colosseum": 19, "recharge": "2020-01-31 12:00:00", "exptime": "", "cointime": "", "spin": 3,
        "spintime": "2020-01-31 10:00:00", "inven": 90, "cgacharTime": "", "rgachar": "2020-02-01 00:00:00",
        "ggstime": "", "rgstime": "", "dailyRuby": "2020-01-31", "dailyRuby2": "", "dailyRuby3": "",
        "jexplorer": 2, "jexplorertime": "2020-01-31 13:00:00", "dodgetime": "", "maxcrank": 21,
        "colosseumslot": 292})");
}

/// An item as the server tells it: without options, of the first level.
inline engine::Json ItemObject(uint32_t key, uint32_t code, int count = 1) {
    engine::Json item = *engine::Json::Parse(R"({"lv": 1, "exp": 0, "state": 0, "belong": 0, "gm": 0, "p1": 0, "p2": 0,
                                                "p3": 0, "p1v": 0, "p2v": 0, "p3v": 0})");
    item["itemid"] = key;
    item["relicid"] = code;
    item["cnt"] = count;
    return item;
}

/// A champion of the first level who wears that item, if any.
inline engine::Json ChampObject(uint32_t id, int grade, uint32_t weapon = 0) {
    engine::Json champ = *engine::Json::Parse(R"({"lv": 1, "exp": 0, "win": 0, "lose": 0, "rwin": 0, "rlose": 0,
                                                 "slot1": 0, "slot2": 0, "slot3": 0, "slot4": 0, "slot5": 0})");
    champ["champid"] = id;
    champ["grade"] = grade;
    champ["slot0"] = weapon;
    return champ;
}
