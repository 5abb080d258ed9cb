/*
 * Reads terrain maps from XML: each Data element becomes a Map with its tiles, routes, bases and
 * neutral units. ReadMap walks the children and hands nested elements to functions that go down
 * with NextChild from their own depth. They share one reader, so attributes have to be read before
 * moving on to children. Mistakes that go through Fail make the whole document count as failed,
 * while LogError only reports and lets reading go on.
 */
#include "data/EnumNames.h"
#include "data/GameTerms.h"
#include "data/ZKResInfo_TerrainMap.h"
#include "data/ZKResourceInfoLoader.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/base/Xml.h"
#include "engine/interface/Lists.h"

using Map = ZKResInfo_TerrainMap;
using Team = GameTerms::Team;

namespace engine {

// EnumAttribute looks up the Type of a Path here; a name that is not in the list fails the
// document.
template <>
struct EnumNames<ZKPathData::UseType> {
    using Path = ZKPathData;
    static constexpr std::pair<std::string_view, Path::UseType> all[] = {
        {"Hero_Attack", Path::Hero_Attack},
        {"Hero_RetreatForDefence", Path::Hero_RetreatForDefence},
        {"Hero_RetreatForRecover", Path::Hero_RetreatForRecover},
        {"Minion_Attack", Path::Minion_Attack},
        {"Minion_RetreatForDefence", Path::Minion_RetreatForDefence}};
};

}  // namespace engine

namespace {

// Limits Size, so that a wrong number in a document cannot ask for an enormous list.
constexpr int LongestList = 1000;

void LogError(const std::string& line) {
    if (engine::Log::DebugLines()) engine::Log::Error(line);
}

/// Reads the maps of one document. Each function begins on the start tag of its element and ends on the end tag.
class Reader : public engine::XmlReader {
public:
    using XmlReader::XmlReader;

    Map ReadMap() {
        Map map;
        for (const int data = Depth(); NextChild(data);) {
            // Take reads the content as soon as the name fits, and the || chain then stops, so one
            // element fills at most one field.
            if (Take("DEFCode", map.code) || Take("Name", map.name) || Take("AppSceneFileName", map.stageName) ||
                Take("REFCode_Prefab", map.linkedPrefabCode))
                continue;
            if (IsElement("TileMapData")) ReadTiles(map);
            if (IsElement("RouteInformation"))
                for (const int routes = Depth(); NextChild(routes);)
                    if (IsElement("RouteList")) ReadRoutes(map);
            if (IsElement("Base")) ReadBases(map);
            if (IsElement("NeutralUnitInfoList")) ReadNeutralUnits(map);
        }
        return map;
    }

private:
    /// Whether it is that element; its content is then in `value`.
    template <class T>
    bool Take(std::string_view element, T& value) {
        if (!IsElement(element)) return false;
        value = ContentAs<T>();
        return true;
    }

    template <class E>
    E EnumAttribute(std::string_view attribute) {
        const std::string text = AttributeAs<std::string>(attribute);
        E value{};
        // Failed() is asked first so that an error with the attribute itself is not followed by a
        // second one. After a failure the returned value means nothing.
        if (!Failed() && !FromName(text, value)) Fail(engine::Format("{0} cannot be \"{1}\"", attribute, text));
        return value;
    }

    int Size() {
        const int size = AttributeAs<int>("Size");
        if (size > LongestList) Fail(engine::Format("Size {0} is above {1}", size, LongestList));
        // A failure gives 0, so the callers do not go on with a length that was refused.
        return Failed() ? 0 : size;
    }

    /// Fills a list from elements that are numbered from 0 without a gap; others are passed over. More of them than
    /// there are places for fail.
    template <class List, class Read>
    void ReadNumbered(const std::string& name, List& list, const Read& read) {
        // Counts the next number expected. With Point0, Point1 and Point3 the last is passed over,
        // since Point2 never came; with Size 2 a Point2 fails.
        size_t next = 0;
        for (const int parent = Depth(); NextChild(parent);) {
            if (!IsElement(name + engine::ToText(next))) continue;
            if (next == list.size()) return Fail(engine::Format("{0}{1} has no place in Size {1}", name, next));
            read(list[next++]);
        }
    }

    /// The list as long as `Size` says.
    template <class List, class Read>
    void ReadSized(const std::string& name, List& list, const Read& read) {
        const int size = Size();
        // Size() sets only an upper limit, and assign would take -1 as a huge unsigned count.
        if (size < 0) return Fail(engine::Format("Size {0} is below 0", size));
        list.assign(size, {});
        ReadNumbered(name, list, read);
    }

    void ReadTiles(Map& map) {
        for (const int tiles = Depth(); NextChild(tiles);)
            Take("FilePath", map.tileMapDataPath) || Take("Row", map.tileRowCount) ||
                Take("Column", map.tileColumnCount);
    }

    void ReadRoutes(Map& map) {
        const int size = Size();
        const Team force = EnumAttribute<Team>("AvailableForce");
        // Neither force nor size can be used after a failure, so no route is created.
        if (Failed()) return;
        if (!map.CreateRoute(force, size))
            LogError(std::string(NameOf(force)) + "에 대하여 행로(way route) 목록을 생성하지 못함");
        int index = 0;
        for (const int routes = Depth(); NextChild(routes);) {
            // Routes are numbered as in ReadNumbered: Route1 counts only after Route0.
            if (!IsElement("Route" + engine::ToText(index))) continue;
            auto route = std::make_shared<ZKRoute>(force);
            for (const int paths = Depth(); NextChild(paths);)
                if (IsElement("Path")) route->AddPath(ReadPath());
            map.SetRoute(force, index++, std::move(route));
        }
    }

    ZKRoute::Path ReadPath() {
        const auto use = EnumAttribute<ZKPathData::UseType>("Type");
        // ReadNumbered does not lengthen a list, so the path is given its Size when it is made.
        auto path = std::make_shared<ZKPathData>(use, Size());
        ReadNumbered("Point", path->pathNameList, [this](std::string& point) { point = Content(); });
        return path;
    }

    void ReadBases(Map& map) {
        for (const int bases = Depth(); NextChild(bases);) {
            if (Take("PositionObject", map.positionObjectName) || !IsElement("Direction")) continue;
            const Team force = EnumAttribute<Team>("Force");
            // Another known team is logged and skipped, while a name that is no team has already
            // failed in EnumAttribute.
            if (force == GameTerms::Blue || force == GameTerms::Red)
                map.SetBaseInfo(force, ReadBase(force));
            else if (!Failed())
                LogError("세력 위치는 Blue 또는 Red의 세력만 유효하다.");
        }
    }

    std::shared_ptr<const Map::Base> ReadBase(Team force) {
        auto base = std::make_shared<Map::Base>(force);
        for (const int parts = Depth(); NextChild(parts);) {
            if (Take("Citadel", base->posCitadelName) || Take("Hero", base->posHeroName) ||
                Take("HeroItemSeller", base->posHeroItemSellerName) ||
                Take("HeroItemSellerRotation", base->heroItemSellerSpawnningAxisZ))
                continue;
            // The list element and its parts share a name: SpawnMinion holds SpawnMinion0,
            // SpawnMinion1 and so on.
            if (IsElement("SpawnMinion"))
                ReadSized("SpawnMinion", base->contSpawnMinionInfo, [this](auto& place) {
                    // Made only when its element is met, so a place without one stays empty.
                    Map::Base::SpawnMinion& point = place.emplace();
                    for (const int parts = Depth(); NextChild(parts);)
                        Take("PositionObject", point.positionName) || Take("TargetRoute", point.idxTargetRoute);
                });
            if (IsElement("Turret"))
                ReadSized("Turret", base->contSpawnTurretInfo, [this](std::string& turret) { turret = Content(); });
        }
        return base;
    }

    void ReadNeutralUnits(Map& map) {
        ReadSized("NeutralUnitInfo", map.contNeutralUnitInfo, [this](Map::NeutralUnit& unit) {
            for (const int parts = Depth(); NextChild(parts);)
                Take("PositionObject", unit.positionName) || Take("Rotation", unit.startDegree_Y);
        });
    }
};

}  // namespace

bool ZKResInfoLoader_TerrainMap::Read(ZKResInfoTable_TerrainMap& table, const std::string& document,
                                      std::string& error) const {
    Reader reader(document);
    while (reader.Read()) {
        if (!reader.IsElement("Data")) continue;
        auto map = std::make_shared<Map>(reader.ReadMap());
        // Kept apart because the message below needs it after map has been moved away.
        const int code = map->code;
        // A half-read map is not added. A code used twice fails the document, though maps added
        // earlier stay in the table.
        if (!reader.Failed() && !table.Add(code, std::move(map)))
            reader.Fail(engine::Format("there is another map with the code {0}", code));
    }
    error = reader.Error();
    return !reader.Failed();
}
