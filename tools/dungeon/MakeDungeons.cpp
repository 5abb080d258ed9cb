// Makes the table of dungeons out of its short source: MakeDungeons SOURCE TABLE
//
// The source names the areas, who lives there and how strong they are. Prices of every stage follow from its number, so
// that the way through all of them gets steeper evenly; so do its waves, unless the source tells who comes.

#include <algorithm>
#include <array>
#include <cmath>
#include <cstdlib>
#include <iostream>
#include <iterator>
#include <map>
#include <pugixml.hpp>
#include <sstream>
#include <stdexcept>
#include <string>
#include <vector>

using pugi::xml_node;

static constexpr int Slots = 5, StagesOfArea = 15, StagesOfChallenge = 6;
static constexpr int BossEvery = 3;  // stages of an area: the last one is its lord's
static constexpr int Deadly = 30;    // level of the boss that ends the first battle of new players
static constexpr size_t BossSlot = 1;

struct Point {
    double x, z;
};

/// Of the field, as one sees it on the screen; in degrees.
static const std::map<std::string, double> sides{{"east", 0},   {"northeast", 45},  {"north", 90},  {"northwest", 135},
                                                 {"west", 180}, {"southwest", 225}, {"south", 270}, {"southeast", 315}};

static Point Turned(Point point, double degrees) {
    const double turn = degrees * 3.14159265 / 180;
    return {point.x * std::cos(turn) - point.z * std::sin(turn), point.x * std::sin(turn) + point.z * std::cos(turn)};
}

/// Where the squad begins, its own champion first.
static std::array<Point, 3> SquadPlaces(const std::string& side) {
    if (side == "middle") return {Point{0, -1}, Point{-1.6, 0.8}, Point{1.6, 0.8}};
    std::array places{Point{-4.5, -4.5}, Point{-6.5, -3}, Point{-3, -6.5}};
    for (Point& place : places)
        place = Turned(place, sides.at(side) - sides.at("southwest"));
    return places;
}

/// Who comes at once.
struct Wave {
    std::array<int, Slots> monsters{};  // 0: nobody
    std::vector<double> sides;          // where they come from, one side after the other
};

/// Where a wave stands: on an arc before each side, inside the free disc of radius 10. From a single one the boss's
/// slot is in front: who summons others around him needs room.
static std::array<Point, Slots> PlacesOf(const Wave& wave) {
    constexpr double radius = 7, front = 4.6;
    std::array<Point, Slots> places{};
    for (size_t slot = 0; slot < Slots; ++slot) {
        const size_t count = wave.sides.size(), row = slot / count;
        places[slot] =
            Turned({row == 1 ? front : radius, 0}, wave.sides[slot % count] + std::array{0, -15, 24, -24, 48}[row]);
    }
    return places;
}

static void Add(xml_node to, const char* name, const auto& value) {
    std::ostringstream text;
    text << value;
    to.append_child(name).text().set(text.str().c_str());
}
static void Add(xml_node to, Point point) {
    const xml_node place = to.append_child("GroundPoint");
    Add(place, "x", std::round(point.x * 100) / 100);
    Add(place, "z", std::round(point.z * 100) / 100);
}

/// One area of the source.
class Area {
public:
    Area(xml_node source, xml_node numbers) : source(source), numbers(numbers) {
        for (const std::string& name : Words("monsters"))
            monsters.push_back(Code(name));
        for (const xml_node stage : source.children("Stage"))
            told.push_back(stage);
        if (told.empty() && monsters.size() < 2) throw std::runtime_error("an area needs two kinds of monsters");
        if (!told.empty() && told.size() != StagesOfArea) throw std::runtime_error("an area needs all stages or none");
        for (const std::string& name : Words("bosses"))
            bosses.push_back(Code(name));
        for (const std::string& champion : Words("stones"))
            stones.push_back(std::stoi(champion));
        const bool isCampaign = std::string(source.name()) == "Area";
        if (isCampaign && (bosses.size() != StagesOfArea / BossEvery || stones.size() != bosses.size()))
            throw std::runtime_error("an area needs a boss and his stone for every third stage");
        if (bosses.empty()) throw std::runtime_error("nobody ends it");
    }

    /// `strength` runs from 0 at the beginning of the campaign to 1 at its end.
    void AddStage(xml_node list, int number, int count, int waves, double strength) const {
        const bool isLast = number + 1 == count, isCampaign = count == StagesOfArea;
        const int boss = !isCampaign ? 0 : number % BossEvery == BossEvery - 1 ? number / BossEvery : -1;
        xml_node stage = list.append_child("StageData");
        const char* ownMap = source.attribute("bossMap").value();
        Add(stage, "map", isLast && *ownMap ? ownMap : source.attribute("map").value());
        Add(stage, "energy", 6 + static_cast<int>(strength * 6));
        Add(stage, "ticket", 1);
        Add(stage, "dropItems", Drops(number));
        Add(stage, "champStone", isCampaign && boss >= 0 ? stones[static_cast<size_t>(boss)] : 0);
        Add(stage, "exp", 20 + static_cast<int>(strength * 180));
        Add(stage, "coin", 200 + static_cast<int>(strength * 2800));
        Add(stage, "isBoss", boss >= 0 ? "true" : "false");
        xml_node squad = stage.append_child("spawn");
        for (const Point place : SquadPlaces(Told(number).attribute("squad").as_string("southwest")))
            Add(squad, place);
        AddWaves(stage, number, waves, boss < 0 ? 0 : bosses[static_cast<size_t>(boss)], count);
    }

private:
    /// Materials of the area, and one piece of its equipment after the other: weapon, armour and so on.
    std::string Drops(int number) const {
        constexpr int parts = 6;
        std::string codes = "1";
        if (const pugi::xml_attribute drops = source.attribute("drops")) codes += std::string(",") + drops.value();
        if (const int gear = source.attribute("gear").as_int())
            codes += "," + std::to_string((number % parts + 1) * 1000 + gear);
        return codes;
    }

    std::vector<std::string> Words(const char* attribute) const {
        std::istringstream text(source.attribute(attribute).value());
        return {std::istream_iterator<std::string>(text), {}};
    }

    int Code(const std::string& name) const {
        std::istringstream numbersOfRow(numbers.attribute(name.c_str()).value());
        int kind = 0, index = 0;
        if (!(numbersOfRow >> kind)) throw std::runtime_error("no such monster: " + name);
        numbersOfRow >> index;
        return 10 << 24 | kind << 16 | index;
    }

    /// The attribute's values are spread evenly over the stages: two are those of the first and the last one.
    int LevelOf(const char* attribute, int number, int count) const {
        std::istringstream text(source.attribute(attribute).as_string("1 1"));
        const std::vector<double> values{std::istream_iterator<double>(text), {}};
        const double place = number * static_cast<double>(values.size() - 1) / std::max(1, count - 1);
        const auto before = static_cast<size_t>(place);
        const double after = values[std::min(before + 1, values.size() - 1)];
        return static_cast<int>(
            std::lround(values[before] + (after - values[before]) * (place - static_cast<double>(before))));
    }

    void AddLevels(xml_node list, bool isBossWave, int monsters, int boss) const {
        const xml_node wave = list.append_child("ArrayOfInt");
        for (size_t slot = 0; slot < Slots; ++slot)
            Add(wave, "int", isBossWave && slot == BossSlot ? boss : monsters);
    }

    xml_node Told(int number) const { return told.empty() ? xml_node() : told[static_cast<size_t>(number)]; }

    /// A wave as the source tells it: "north east 3 Goblin 2 Boar". The boss comes besides.
    Wave ToldWave(const std::string& text, int boss) const {
        Wave wave;
        wave.monsters[BossSlot] = boss;
        std::istringstream words(text);
        for (std::string word, name; words >> word;) {
            if (const auto side = sides.find(word); side != sides.end()) {
                wave.sides.push_back(side->second);
                continue;
            }
            int count = std::atoi(word.c_str());
            if (count < 1 || !(words >> name)) throw std::runtime_error("neither a side nor a number: " + word);
            for (; count > 0; --count) {
                const auto free = std::ranges::find(wave.monsters, 0);
                if (free == wave.monsters.end()) throw std::runtime_error("too many at once: " + text);
                *free = Code(name);
            }
        }
        if (wave.sides.empty()) throw std::runtime_error("from no side: " + text);
        return wave;
    }

    /// Other kinds from stage to stage and more of them from wave to wave; the last one is the largest, or brings the
    /// boss.
    Wave UsualWave(int number, int wave, int size, int boss, size_t kinds) const {
        const int turn = boss ? 0 : std::array{0, -35, 35, 0}[static_cast<size_t>(wave % 4)];
        Wave made{.sides = {source.attribute("from").as_double(45) + turn}};
        for (int slot = 0; slot < size; ++slot)
            made.monsters[static_cast<size_t>(slot)] = monsters[static_cast<size_t>(slot + wave + number) % kinds];
        if (boss) made.monsters[BossSlot] = boss;
        return made;
    }

    void AddWaves(xml_node stage, int number, int waves, int boss, int count) const {
        const bool isLesson = std::string(source.name()) == "FirstBattle", isChallenge = count == StagesOfChallenge;
        const bool isElite = boss != 0 && source.attribute("eliteLevels");
        std::vector<std::string> own;
        std::istringstream text(Told(number).text().get());
        for (std::string wave; std::getline(text, wave, ';');)
            own.push_back(wave);
        if (!own.empty()) waves = static_cast<int>(own.size());
        xml_node codes = stage.append_child("waveList"), levels = stage.append_child("levelList"),
                 elites = isElite ? stage.append_child("eliteLevelList") : xml_node(),
                 places = stage.append_child("spawnList");
        for (int wave = 0; wave < waves; ++wave) {
            const bool isBossWave = boss != 0 && wave + 1 == waves;
            const int size = isChallenge ? Slots : isLesson ? 3 + std::min(wave, 1) : isBossWave ? waves : 3 + wave;
            const int lord = isBossWave ? boss : 0;
            const Wave all = own.empty() ? UsualWave(number, wave, size, lord, isLesson ? 2 : monsters.size())
                                         : ToldWave(own[static_cast<size_t>(wave)], lord);
            const bool isLast = wave + 1 == waves && source.attribute("lastLevels");
            const int level =
                isLesson && isBossWave ? Deadly : LevelOf(isLast ? "lastLevels" : "levels", number, count);
            AddLevels(levels, isBossWave, level, isLesson ? Deadly : LevelOf("bossLevels", number, count));
            if (isElite)
                AddLevels(elites, isBossWave, std::max(level, LevelOf("eliteLevels", number, count)),
                          LevelOf("eliteBossLevels", number, count));
            xml_node code = codes.append_child("ArrayOfInt"), place = places.append_child("ArrayOfGroundPoint");
            for (const int monster : all.monsters)
                Add(code, "int", monster ? monster : -1);
            for (const Point point : PlacesOf(all))
                Add(place, point);
        }
    }

    xml_node source, numbers;
    std::vector<xml_node> told;  // its stages; none: their waves follow from their numbers
    std::vector<int> monsters, bosses;
    std::vector<int> stones;  // champions whose soul stones the bosses guard
};

static void Make(const char* from, const char* to) {
    pugi::xml_document source, table;
    if (const auto read = source.load_file(from); !read) throw std::runtime_error(read.description());
    const xml_node root = source.document_element(), numbers = root.child("Monsters");
    xml_node list = table.append_child("ArrayOfDungeonData");
    int code = 0, areas = 0;
    for (const xml_node entry : root.children()) {
        const std::string kind = entry.name();
        if (entry == numbers || entry.type() != pugi::node_element) continue;
        xml_node dungeon = list.append_child("DungeonData");
        Add(dungeon, "code", code++);
        if (const pugi::xml_attribute day = entry.attribute("day")) Add(dungeon, "day", day.as_int());
        Add(dungeon, "isOpen", "true");
        xml_node stages = dungeon.append_child("stageList");
        const Area area(entry, numbers);
        const int count = kind == "Area" ? StagesOfArea : kind == "Challenge" ? StagesOfChallenge : 1;
        for (int stage = 0; stage < count; ++stage) {
            const int waves = kind == "Area" ? 4 : 3;
            const double strength = kind == "Area"        ? (areas * StagesOfArea + stage) / 89.0
                                    : kind == "Challenge" ? (stage + 1) / 6.5
                                                          : 0;
            area.AddStage(stages, stage, count, waves, strength);
        }
        areas += kind == "Area";
    }
    if (!table.save_file(to, "  ")) throw std::runtime_error("cannot write " + std::string(to));
}

int main(int count, char** arguments) try {
    if (count != 3) throw std::runtime_error("usage: MakeDungeons SOURCE TABLE");
    Make(arguments[1], arguments[2]);
} catch (const std::exception& error) {
    std::cerr << "MakeDungeons: " << error.what() << "\n";
    return 1;
}
