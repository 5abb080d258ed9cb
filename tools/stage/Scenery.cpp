/*
 * Builds the XML of a scene from a drawing and its Ground. The constructor sets up the fixed
 * objects and then runs the drawing's elements in their order, each through Run to the method of
 * its name, or to Thing. The order matters, because rules share what is paved, bare or taken, and
 * a later one keeps clear of what earlier ones left there. Small things go through Put into square
 * parts, and Write only saves the finished document.
 */
#include "stage/Scenery.h"

#include <algorithm>
#include <stdexcept>

using pugi::xml_node;

static xml_node Add(xml_node parent, const char* kind, const std::string& name = "") {
    xml_node node = parent.append_child(kind);
    if (!name.empty()) node.append_attribute("name") = name.c_str();
    return node;
}

// Removed first, because appending alone would leave two attributes of one name on a node copied
// from the drawing.
static void Set(xml_node node, const char* attribute, const std::string& value) {
    node.remove_attribute(attribute);
    node.append_attribute(attribute) = value.c_str();
}

static float Number(xml_node node, const char* attribute, float otherwise = 0) {
    return node.attribute(attribute).as_float(otherwise);
}

// Measured from the z axis: a way towards greater z gives 0, one towards greater x a quarter turn.
static float TurnOf(Point way) {
    return std::atan2(way.x, way.z) * Degrees;
}

// With nothing beside, only points within a band count; a greater value widens each band by that
// much.
static bool IsIn(const std::vector<Band>& bands, Point p, float beside = 0) {
    return std::any_of(bands.begin(), bands.end(), [&](const Band& band) { return band.Distance(p) < beside; });
}

/// Blue's things turned about the origin are Red's, those of the upper lane are the bottom lane's.
static std::string Turned(std::string name) {
    static constexpr std::pair<const char*, const char*> pairs[] = {
        {"Blue", "Red"}, {"Upper", "Bottom"}, {"North", "South"}};
    // Each pair is swapped once at most, and the else keeps a name from being swapped straight
    // back: BlueUpper becomes RedBottom. Names without such words stay as they are.
    for (const auto& [one, other] : pairs) {
        const size_t first = name.find(one), second = name.find(other);
        if (first != name.npos)
            name.replace(first, std::string(one).size(), other);
        else if (second != name.npos)
            name.replace(second, std::string(other).size(), one);
    }
    return name;
}

Scenery::Scenery(xml_node drawing, const Ground& ground)
    : drawing(drawing),
      ground(ground),
      bounds(ReadNumbers(drawing.attribute("bounds").value())),
      sunk(ground.HasTiles() ? 0.06f : 0) {
    xml_node root = Add(scene, "Scene");
    if (drawing.attribute("ambient")) Set(root, "ambient", drawing.attribute("ambient").value());
    xml_node parent = root;
    // What the drawing holds under SceneRoot is copied as changes to the template, and the map
    // then hangs below it instead of below the root.
    if (const xml_node match = drawing.child("SceneRoot")) {
        parent = Add(root, "Object", "SceneRoot");
        Set(parent, "template", "Match/SceneRoot");
        for (const xml_node change : match.children())
            parent.append_copy(change);
    }
    map = Add(parent, "Object", "MapRoot");
    const bool hasLanes = ground.HasTiles();
    if (hasLanes) {
        xml_node edge = Add(map, "BoxCollider");
        // 187.5 wide and 20 high; a drawing without a depth gets the full 75.
        Set(edge, "size",
            WriteNumbers({Ground::Columns * Ground::Tile, 20, Number(drawing, "depth", Ground::Rows * Ground::Tile)}));
        Set(edge, "volume", "true");
    } else {
        Set(map, "template", "Match/Disc");
    }
    plane = Add(map, "Object", "Plane");
    // The plane lies a little lower where there are lanes. Thing adds to the map and not to the
    // plane, so it takes off the same amount itself.
    Set(plane, "pos", WriteNumbers({0, -sunk, 0}));
    Add(plane, "StageScenery");
    ribbons = Add(plane, "Skin", "Ribbons");
    Set(ribbons, "still", "true");
    Set(ribbons, "look", "Diffuse");
    if (hasLanes) {
        places = Add(map, "Object", "InitialPosInfomation");
        bushes = Add(map, "Object", "BushZones");
        lanes = Add(map, "Object", "PassageManager");
        Walls();
    }

    // Within a Half each rule runs as it is and turned before the next one begins, so both sides
    // meet the same earlier rules.
    for (const xml_node rule : drawing.children()) {
        if (rule.type() != pugi::node_element) continue;
        if (std::string(rule.name()) != "Half")
            Run(rule, false);
        else
            for (const xml_node each : rule.children())
                for (const bool turned : {false, true})
                    Run(each, turned);
    }

    // The names are gathered before the manager is put in front of them, else it would be listed
    // among its own nodes.
    if (!hasLanes) return;
    std::string nodes;
    for (const xml_node node : lanes.children())
        nodes += (nodes.empty() ? "" : ";") + std::string(node.attribute("name").value());
    Set(lanes.prepend_child("ZKPassageManager"), "contPassageNode", nodes);
}

void Scenery::Write(const std::string& path) const {
    if (!scene.save_file(path.c_str(), " ")) throw std::runtime_error("cannot write " + path);
}

// A new kind of rule needs an entry in this table; a name found in neither list is taken for an
// object and copied into the scene.
void Scenery::Run(Rule rule, bool turned) {
    static const std::map<std::string, void (Scenery::*)(Rule, bool)> rules = {
        {"Plates", &Scenery::Plates}, {"Rim", &Scenery::Rim},         {"Ribbon", &Scenery::Ribbon},
        {"Pave", &Scenery::Pave},     {"Scatter", &Scenery::Scatter}, {"Along", &Scenery::Along},
        {"Bush", &Scenery::Bush},     {"Place", &Scenery::Place},     {"Node", &Scenery::Node}};
    // These are used elsewhere: bands by Ground and BandOf, Reeds by Bush, SceneRoot by the
    // constructor.
    static constexpr std::string_view notHere[] = {"Line", "Way", "Deep", "Island", "Bridge", "Reeds", "SceneRoot"};
    if (rule.type() != pugi::node_element) return;
    const auto found = rules.find(rule.name());
    if (found != rules.end()) return (this->*found->second)(rule, turned);
    if (std::find(std::begin(notHere), std::end(notHere), rule.name()) == std::end(notHere)) Thing(rule, turned);
}

// The ground ---------------------------------------------------------------------------------------------------------

constexpr int PartTiles = 16;  // scenery is joined in squares that wide

/// The piece of scenery that a thing at that place is joined to.
xml_node Scenery::PartAt(Point p, bool outlined) {
    constexpr float side = PartTiles * Ground::Tile;
    // Squares are 12 wide. Floor and not a plain cast, which would join the squares on both sides
    // of 0: the point -1, 13 belongs to square -1, 1, whose centre is -6, 18.
    const int x = static_cast<int>(std::floor(p.x / side)), z = static_cast<int>(std::floor(p.z / side));
    // A reference, so that the part made below is kept and found again by the next thing in this
    // square.
    xml_node& part = parts[{x, z, outlined}];
    if (part) return part;
    part = Add(plane, "Skin", (outlined ? "Things_" : "Ground_") + std::to_string(x) + "_" + std::to_string(z));
    Set(part, "pos", WriteNumbers({(static_cast<float>(x) + 0.5f) * side, 0, (static_cast<float>(z) + 0.5f) * side}));
    Set(part, "still", "true");
    if (!outlined) Set(part, "look", "Diffuse");
    return part;
}

bool Scenery::IsWithin(Point p) const {
    // Least x, least z, greatest x, greatest z; with any other count of numbers there is no limit.
    return bounds.size() != 4 || (p.x > bounds[0] && p.z > bounds[1] && p.x < bounds[2] && p.z < bounds[3]);
}

/// What is tall hides what lies behind it.
bool Scenery::HidesOpen(Point p, float tall) const {
    // Looks at one point only, 0.8 of the height farther back: what is 5 tall must not have open
    // ground 4 behind it.
    return tall > 0 && ground.KindAt(p + Point{0, tall * 0.8f}) == Ground::Open;
}

/// Puts one of the things that a rule holds there.
xml_node Scenery::Put(Rule rule, Point p, float turn) {
    std::vector<xml_node> choice;
    for (const xml_node each : rule.children())
        if (each.type() == pugi::node_element) choice.push_back(each);
    if (choice.empty()) throw std::runtime_error(std::string(rule.name()) + " holds nothing to put");
    // Parts have their own centre, so places are given relative to it; whoever changes the place
    // afterwards must read it back first, as Plates does.
    xml_node part = PartAt(p, rule.attribute("outlined").as_bool());
    const std::vector<float> center = ReadNumbers(part.attribute("pos").value());
    xml_node thing = part.append_copy(choice[dice.Choose(choice.size())]);
    if (!thing.attribute("name")) thing.prepend_attribute("name") = rule.name();
    // Read from the copy before it is overwritten: of its own place only the height remains, while
    // its rotation is replaced altogether.
    const std::vector<float> own = ReadNumbers(thing.attribute("pos").value()),
                             scale = ReadNumbers(rule.attribute("scale").value());
    const float loose = Number(rule, "loose"), tilt = loose / 4;
    Set(thing, "pos", WriteNumbers({p.x - center[0], own.size() == 3 ? own[1] : 0, p.z - center[2]}));
    // Values in braces are worked out from left to right, so the rolls come in a fixed order.
    // Things lean by a quarter of what they may turn.
    Set(thing, "rot", WriteNumbers({dice.Roll(-tilt, tilt), turn + dice.Roll(-loose, loose), dice.Roll(-tilt, tilt)}));
    // Two numbers are a range to roll from; otherwise the thing keeps its own scale.
    if (scale.size() == 2) Set(thing, "scale", WriteNumbers({dice.Roll(scale[0], scale[1])}));
    return thing;
}

// Walls cover only the tiles of the match, not the scenery beyond. Rectangles may grow up to 250
// tiles, which is the full width and more than the depth, so few boxes are needed. Each box stands
// on 0, its centre being at half its height.
void Scenery::Walls() {
    xml_node walls = Add(map, "Object", "Walls");
    Set(walls, "layer", "WallCollision");
    // Fog looks over what is low.
    for (const auto& [kind, height] : {std::pair{Ground::High, 2.0f}, {Ground::Deep, 0.2f}})
        Ground::Cover([&, kind = kind](Point p) { return ground.KindAt(p) == kind; }, Ground::Columns, 0,
                      [&, height = height](Ground::Rectangle r) {
                          xml_node box = Add(walls, "BoxCollider");
                          Set(box, "center", WriteNumbers({r.center.x, height / 2, r.center.z}));
                          Set(box, "size", WriteNumbers({r.width, height, r.depth}));
                      });
}

void Scenery::Plates(Rule rule, bool) {
    const Ground::Kind kind = Ground::KindNamed(rule.attribute("of").value());
    // The rule's height is that of the upper side: with 0 and a thickness of 0.2 the centre lies
    // at -0.1.
    const float inside = Number(rule, "inside"), thick = Number(rule, "thick", 0.2f),
                height = Number(rule, "height") - thick / 2;
    // Bridged places are left out although they count as land, so the rule for land lays no plates
    // across a chasm.
    Ground::Cover([&](Point p) { return IsWithin(p) && ground.Inside(kind, p) > inside && !ground.HasBridge(p); },
                  PartTiles, Ground::Beyond,
                  [&](Ground::Rectangle r) {
                      xml_node plate = Put(rule, r.center, 0);
                      const std::vector<float> at = ReadNumbers(plate.attribute("pos").value());
                      // Keeps the place within the part, but replaces the height that the thing
                      // brought along.
                      Set(plate, "pos", WriteNumbers({at[0], height, at[2]}));
                      Set(plate, "size", WriteNumbers({r.width, thick, r.depth}));
                      Set(plate, "bevel", "0");
                  });
}

void Scenery::Rim(Rule rule, bool) {
    const Ground::Kind kind = Ground::KindNamed(rule.attribute("of").value());
    const float apart = Number(rule, "apart"), inside = Number(rule, "inside");
    // How far a point is from the wanted edge: above 0 too far inside, below 0 too far out.
    const auto miss = [&](Point p) { return ground.Inside(kind, p) - inside; };
    const auto ontoEdge = [&](Point p) {
        // Goes back by the miss, against the way inside. Several times, since the fields are bent
        // and blended and one step seldom lands on the edge.
        for (int i = 0; i < 4; ++i)
            p = p - ground.WayInside(kind, p) * miss(p);
        return p;
    };
    Crowd done;
    // Each tile near the edge may be a beginning, so that separate edges are all found; those
    // already walked end at once for want of room.
    for (int row = -Ground::Beyond; row < Ground::Rows + Ground::Beyond; ++row)
        for (int column = -Ground::Beyond; column < Ground::Columns + Ground::Beyond; ++column) {
            Point p = Ground::CenterOf(column, row);
            if (std::abs(miss(p)) > Ground::Tile) continue;
            // Follow the edge from here until it comes round.
            for (p = ontoEdge(p); std::abs(miss(p)) < 0.2f && done.HasRoom(p, apart * 0.7f);) {
                // Noted even if nothing is put there, else a later tile would walk the same
                // stretch again.
                done.Add(p);
                // Beyond the border the fields only repeat their last value, and there is no edge
                // to follow.
                if (std::abs(p.x) > Ground::HalfWidth - 1 || std::abs(p.z) > Ground::HalfDepth - 1) break;
                const Point in = ground.WayInside(kind, p);
                // Without the attribute bridges do not matter; true wants only places that lead
                // onto one, false only the others.
                const bool fits = IsWithin(p) && (!rule.attribute("bridge") ||
                                                  rule.attribute("bridge").as_bool() == ground.HasBridge(p + in));
                // Turned away from the inside, so that things face out over the edge.
                if (fits && !HidesOpen(p, Number(rule, "tall"))) Put(rule, p, TurnOf(in * -1));
                p = ontoEdge(p + in.Across() * apart);
            }
        }
}

/// In pieces that are quick to cut into triangles.
void Scenery::Ribbon(Rule rule, bool turned) {
    const Band band = BandOf(rule, turned);
    const float height = Number(rule, "height");
    // Remembered for later Scatter rules, which keep off it unless they name points of their own.
    if (rule.attribute("bare").as_bool()) bare.push_back(band);
    const auto piece = [&](const char* shape, Point at, const std::string& size) {
        xml_node mesh = Add(ribbons, "Mesh", "Ribbon");
        Set(mesh, "shape", shape);
        Set(mesh, "pos", WriteNumbers({at.x, height, at.z}));
        Set(mesh, "size", size);
        Set(mesh, "color", rule.attribute("color").value());
        return mesh;
    };
    // Discs round off both ends, as the strips between them are cut off straight.
    piece("disc", band.line.front(), WriteNumbers({band.reach}));
    if (band.IsDisc()) return;
    piece("disc", band.line.back(), WriteNumbers({band.reach}));
    constexpr size_t longest = 4;
    const size_t last = band.line.size() - 1;
    // Pieces share their end points: 10 points give 0 to 4, 4 to 8 and 8 to 9.
    for (size_t from = 0; from < last; from += longest) {
        std::string left, right;
        for (size_t i = from; i <= std::min(from + longest, last); ++i) {
            // From the point before to the point after, so two pieces get the same corners where
            // they meet and no gap opens.
            const Point way = band.line[std::min(i + 1, last)] - band.line[i > 0 ? i - 1 : 0];
            const Point side = way.Across() * (band.reach / way.Length()), one = band.line[i] + side,
                        other = band.line[i] - side;
            // One side is written forwards and the other backwards, so that the outline goes
            // round: points a and b give a1;b1;b2;a2. The extra semicolon in front of the right
            // side is dropped below.
            left += WriteNumbers({one.x, one.z}) + ";";
            right = ";" + WriteNumbers({other.x, other.z}) + right;
        }
        xml_node mesh = piece("extrude", {}, "1,0.001,1");
        Set(mesh, "bevel", "0");
        Set(mesh, "outline", left + right.substr(1));
    }
}

void Scenery::Pave(Rule rule, bool turned) {
    const Band band = BandOf(rule, turned);
    band.IsDisc() ? PaveDisc(rule, band) : PaveBand(rule, band);
    // Only now, because PaveBand skips what is paved and would otherwise find its own band.
    paved.push_back(band);
}

void Scenery::PaveDisc(Rule rule, const Band& disc) {
    const float length = Number(rule, "length"), breadth = Number(rule, "breadth"), gap = 0.08f;
    // Rings go from the outside in: a reach of 5, a breadth of 1 and an inner of 1 give radii 5,
    // 4, 3 and 2.
    for (float radius = disc.reach; radius > Number(rule, "inner") + breadth / 2; radius -= breadth) {
        // As many slabs as bring the outer side closest to the wanted length, but no fewer than 3.
        const int count = std::max(3, static_cast<int>(std::round(radius * Round / length)));
        // The shift depends on the radius, so each ring begins at another angle.
        const float arc = 360 / static_cast<float>(count), shift = radius * 100;
        for (int i = 0; i < count; ++i) {
            // Each slab is put at the centre and turned into its place, so the whole disc is
            // joined to one part.
            xml_node slab = Put(rule, disc.line[0], arc * static_cast<float>(i) + shift);
            Set(slab, "shape", "ring");
            Set(slab, "size", WriteNumbers({radius}));
            // The band is a share of the radius and the arc an angle, so the same gap is converted
            // in two ways.
            Set(slab, "band", WriteNumbers({(breadth - gap) / radius}));
            Set(slab, "arc", WriteNumbers({arc - gap * Degrees / radius}));
        }
    }
}

void Scenery::PaveBand(Rule rule, const Band& band) {
    const float length = Number(rule, "length"), breadth = Number(rule, "breadth");
    const int across = std::max(1, static_cast<int>(band.reach * 2 / length));
    int row = 0;
    for (float far = breadth / 2; far < band.Length(); far += breadth, ++row) {
        // Joints never meet: every other row begins and ends with half a slab.
        const bool hasHalves = across > 1 && row % 2 == 0;
        // Both kinds of rows are equally wide: where 3 slabs fit across, odd rows have 4 whole
        // ones, even rows 3 whole ones and a half at each end. A band with room for one gets one
        // in each row.
        const int count = across + (across > 1 ? 1 : 0) + (hasHalves ? 1 : 0);
        for (int i = 0; i < count; ++i) {
            const bool isHalf = hasHalves && (i == 0 || i == count - 1);
            float side = (static_cast<float>(i) - static_cast<float>(count - 1) / 2) * length;
            // A half slab moves in by a quarter of the length, so that its outer side lines up
            // with the rows before and after.
            if (isHalf) side -= std::copysign(length / 4, side);
            const Point p = band.At(far) + band.WayAt(far).Across() * side;
            // Where bands cross, the one that was paved first keeps its slabs.
            if (IsIn(paved, p, breadth / 2) || ground.KindAt(p) != Ground::Open) continue;
            xml_node slab = Put(rule, p, TurnOf(band.WayAt(far)));
            // A little less than half, which leaves a joint; it replaces any scale that was
            // rolled.
            if (isHalf) Set(slab, "scale", "0.48,1,1");
        }
    }
}

// Things -------------------------------------------------------------------------------------------------------------

void Scenery::Scatter(Rule rule, bool turned) {
    const Ground::Kind kind = Ground::KindNamed(rule.attribute("on").value());
    const float apart = Number(rule, "apart"), inside = Number(rule, "inside"), tall = Number(rule, "tall"),
                room = Number(rule, "room", apart / 2), outmost = Number(rule, "until", Ground::HalfWidth * 2);
    std::vector<Band> only;
    if (rule.attribute("points")) only.push_back(BandOf(rule, turned));
    Crowd own;
    // The ground measures four times the product of its halves, so this makes 6 tries for each
    // square of the side `apart`. Most tries may fail, and a crowded rule simply places fewer
    // things.
    const int tries = static_cast<int>(Ground::HalfWidth * Ground::HalfDepth * 24 / (apart * apart));
    for (int i = 0; i < tries; ++i) {
        const Point p{dice.Roll(-Ground::HalfWidth, Ground::HalfWidth),
                      dice.Roll(-Ground::HalfDepth, Ground::HalfDepth)};
        const float depth = ground.Inside(kind, p);
        // Within the wanted range of depth, and `room` away from paving.
        if (!IsWithin(p) || depth < inside || depth > outmost || IsIn(paved, p, room)) continue;
        // A rule with points stays inside its band, even on bare ribbons; one without keeps off
        // them.
        if (only.empty() ? IsIn(bare, p) : !IsIn(only, p)) continue;
        if (HidesOpen(p, tall)) continue;
        // Two distances: `apart` among the things of this run, and `room` towards whatever other
        // rules have placed.
        if (!own.HasRoom(p, apart) || !taken.HasRoom(p, room)) continue;
        own.Add(p);
        if (room > 0) taken.Add(p, room);  // what takes none lies under other things
        Put(rule, p, rule.attribute("turn") ? Number(rule, "turn") : dice.Roll(0, 360));
    }
}

void Scenery::Along(Rule rule, bool turned) {
    const Band band = BandOf(rule, turned);
    // Without `apart` the step is longer than the band, so a single thing is put at `from`.
    const float apart = Number(rule, "apart", band.Length() + 1);
    // The small surplus saves the last thing from being lost to rounding when the length is a
    // multiple of the step.
    for (float far = Number(rule, "from"); far <= band.Length() + 0.01f; far += apart) {
        const Point way = band.WayAt(far), p = band.At(far) + way.Across() * Number(rule, "side");
        Put(rule, p, TurnOf(way) + Number(rule, "turn"));
        // Takes its place without asking whether it is free; only a Scatter that comes later in
        // the drawing makes way.
        taken.Add(p, Number(rule, "room", 1));
    }
}

void Scenery::Bush(Rule rule, bool turned) {
    // A band without width serves to read the place and to turn it.
    const Point center = Band(rule.attribute("at").value(), 0, turned).line[0];
    const std::vector<float> size = ReadNumbers(rule.attribute("size").value());
    xml_node box = Add(bushes, "BoxCollider", "Bush");
    Set(box, "pos", WriteNumbers({center.x, 1, center.z}));
    // At least two numbers are needed, and `at` throws otherwise; the loops below can then index
    // freely. The box reaches from -1 to 3.
    Set(box, "size", WriteNumbers({size.at(0), 4, size.at(1)}));
    Set(box, "volume", "true");
    constexpr float apart = 0.8f, loose = 0.2f;
    // Reeds stand in a grid that is loosened a little: a bush of 4 by 2.4 gets 5 times 3 of them,
    // and neighbours in a row stay at least 0.4 apart.
    for (float z = apart / 2; z < size[1]; z += apart)
        for (float x = apart / 2; x < size[0]; x += apart) {
            const Point p =
                center + Point{x - size[0] / 2 + dice.Roll(-loose, loose), z - size[1] / 2 + dice.Roll(-loose, loose)};
            Put(drawing.child("Reeds"), p, dice.Roll(0, 360));
            taken.Add(p, apart / 2);
        }
}

// What the match looks for -------------------------------------------------------------------------------------------

static xml_node Mark(xml_node parent, xml_node rule, bool turned, Point shift = {}) {
    // The shift is added after turning, so it points the same way for both sides.
    const Point at = Band(rule.attribute("at").value(), 0, turned).line[0] + shift;
    const std::string name = rule.attribute("name").value();
    xml_node mark = Add(parent, "Object", turned ? Turned(name) : name);
    Set(mark, "pos", WriteNumbers({at.x, 0, at.z}));
    // Copied as it stands, also for the turned side, whereas the name changes sides.
    if (rule.attribute("tag")) Set(mark, "tag", rule.attribute("tag").value());
    return mark;
}

void Scenery::Place(Rule rule, bool turned) {
    // A point between two tiles belongs to the right and lower one. Turned, it must get the left and upper one: else
    // Red's turrets and minions would stand a tile farther back than Blue's.
    constexpr float hair = 0.001f;
    const xml_node mark = Mark(places, rule, turned, turned ? Point{-hair, hair} : Point{});
    // Inner places hang below the mark, so they follow its shift and need none themselves. Only
    // one level is read.
    for (const xml_node other : rule.children("Place"))
        Mark(mark, other, turned);
}

void Scenery::Node(Rule rule, bool turned) {
    // The order of the nodes in the drawing is the order in which the constructor lists them for
    // the manager.
    Add(Mark(lanes, rule, turned), "ZKPassageNode");
}

/// Everything else goes into the scene as it stands.
void Scenery::Thing(Rule rule, bool turned) {
    xml_node thing = map.append_copy(rule);
    const std::vector<float> pos = ReadNumbers(rule.attribute("pos").value()),
                             rot = ReadNumbers(rule.attribute("rot").value());
    // A half turn about the origin reverses x and z and leaves the height alone.
    const float side = turned ? -1 : 1;
    if (pos.size() == 3) Set(thing, "pos", WriteNumbers({pos[0] * side, pos[1] - sunk, pos[2] * side}));
    if (!turned) return;
    // Only the thing itself changes sides by name; what it holds is copied with the names it has.
    for (const char* name : {"name", "template"})
        if (rule.attribute(name)) Set(thing, name, Turned(rule.attribute(name).value()));
    // The half turn is added to its own rotation, so that it faces the opposite way.
    Set(thing, "rot", rot.size() == 3 ? WriteNumbers({rot[0], rot[1] + 180, rot[2]}) : "0,180,0");
}
