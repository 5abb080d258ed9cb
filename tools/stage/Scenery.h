#pragma once

#include <array>
#include <map>
#include <pugixml.hpp>
#include <string>

#include "stage/Ground.h"

/// Builds a stage's scene: what the ground is made of, what stands on it, and the marks that the match looks for.
class Scenery {
public:
    Scenery(pugi::xml_node drawing, const Ground& ground);

    void Write(const std::string& path) const;

private:
    using Rule = pugi::xml_node;

    void Run(Rule rule, bool turned);
    // One for each element of a drawing; see content/README.md.
    void Plates(Rule rule, bool turned);
    void Rim(Rule rule, bool turned);
    void Ribbon(Rule rule, bool turned);
    void Pave(Rule rule, bool turned);
    void Scatter(Rule rule, bool turned);
    void Along(Rule rule, bool turned);
    void Bush(Rule rule, bool turned);
    void Place(Rule rule, bool turned);
    void Node(Rule rule, bool turned);
    void Thing(Rule rule, bool turned);

    void PaveDisc(Rule rule, const Band& disc);
    void PaveBand(Rule rule, const Band& band);
    void Walls();
    pugi::xml_node PartAt(Point p, bool outlined);
    bool IsWithin(Point p) const;
    bool HidesOpen(Point p, float tall) const;
    pugi::xml_node Put(Rule rule, Point p, float turn);

    pugi::xml_node drawing;
    const Ground& ground;
    const std::vector<float> bounds;  // nothing is put beyond these two corners; none: anywhere
    const float sunk;                 // what is seen lies so much lower: units and marks stand on the lanes' paving
    Dice dice;
    Crowd taken;                    // by things
    std::vector<Band> paved, bare;  // where nothing is scattered; on bare ground only what belongs there

    pugi::xml_document scene;
    pugi::xml_node map, plane, ribbons, places, lanes, bushes;
    std::map<std::array<int, 3>, pugi::xml_node> parts;  // by square, and whether it has outlines
};
