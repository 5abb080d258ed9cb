#pragma once

#include <cstdint>
#include <set>
#include <string>

struct ZKResInfo_Mission;
struct ZKResInfo_TerrainMap;

/// The files that the simulation of the chosen match reads besides the tables: figures with their clips, upgrades,
/// tiles. Without one of them this client alone would compute another match.
class MatchContent {
public:
    MatchContent(const ZKResInfo_Mission& mission, const ZKResInfo_TerrainMap& map);

    const std::string& Missing() const { return missing; }  // the first file that is missing or damaged; "" for none
    std::string Checksum() const;                           // the same on every client that has the same content

private:
    void AddTables();
    void AddChampions();
    void AddChampion(uint32_t champion, int skin);
    void AddUnits(const ZKResInfo_Mission& mission);
    void AddWaves();
    void AddUnit(uint32_t entityCode);
    void Add(const std::string& path);  // and what it refers to

    std::set<std::string> seen;
    std::string sums, missing;
};
