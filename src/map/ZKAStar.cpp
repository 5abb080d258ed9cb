/*
 * Searches a way over the tile grid with A* and leaves it in pathList. AStarSearchLayer opens the
 * start, then pops node after node and reaches its neighbours, until the end comes up, the budget
 * is spent or nothing is open. TakeWay writes the chain of parents out; ThinOut then shortens it,
 * but only where the end was reached. The workshop, pathList and totalLength are shared by all
 * searches, so two must not overlap, and a caller copies the way before the next one.
 */
#include "map/ZKAStar.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <utility>
#include <vector>

#include "map/ZKTileRayTrace.h"

using StackType = ZKHeapStack::StackType;

std::array<ZKPointInt2, ZKAStar::MAX_PRELOAD_NODE> ZKAStar::pathList;
int ZKAStar::totalLength = 0;

namespace {

constexpr int Columns = ZKTileLayer::TILE_COLUMN_COUNT, Rows = ZKTileLayer::TILE_ROW_COUNT;
constexpr ZKPointInt2 NEIGHBOR_TILE_LIST[] = {{-1, -1}, {0, -1}, {1, -1}, {-1, 0}, {1, 0}, {-1, 1}, {0, 1}, {1, 1}};

float DistanceToEnd(int x, int y, int endX, int endY) {
    const int dx = std::abs(endX - x), dy = std::abs(endY - y);
    return std::sqrt(static_cast<float>(dx * dx + dy * dy));
}

}  // namespace

/// What searches work with: taken once, used by all of them one after another. None of it outlasts a search in meaning.
struct ZKAStar::Workshop {
    // One node for each tile. They are not cleared between searches: a node whose number differs
    // from the current search is stale, and TakeNode resets it on first touch.
    std::vector<Node> nodeMap = std::vector<Node>(Columns * Rows);
    ZKHeapStack openHeap;
    uint32_t search = 0;
};

// The rim of the grid counts as something touched, so points along it are kept by ThinOut.
bool ZKAStar::CheckAround(int x, int y, const ZKBlockingLayers& layers) {
    for (const ZKPointInt2 offset : NEIGHBOR_TILE_LIST) {
        const int nx = x + offset.x, ny = y + offset.y;
        if (!ZKTileLayer::ValidTile_X(nx) || !ZKTileLayer::ValidTile_Y(ny)) return true;
        if (layers.IsTaken(nx, ny)) return true;
    }
    return false;
}

// The estimate weighs 1.5 times the straight distance: 3 and 4 tiles away gives 7.5, not 5. That
// draws the search towards the end, at the price that the way need not be the shortest. Changing
// the factor changes the ways found.
void ZKAStar::CalculateTotalCost_Euclidean(int startX, int startY, int endX, int endY, Node& node) {
    node.costFromStart = 0;
    node.costToEnd = 1.5f * DistanceToEnd(startX, startY, endX, endY);
    node.totalCost = node.costToEnd + node.costFromStart;
}

void ZKAStar::CalculateTotalCost_EuclideanByParent(const Node& parent, int endX, int endY, Node& node, float cost) {
    node.costFromStart = parent.costFromStart + cost;
    node.costToEnd = 1.5f * DistanceToEnd(node.curX, node.curY, endX, endY);
    node.totalCost = node.costToEnd + node.costFromStart;
}

inline ZKAStar::Node& ZKAStar::TakeNode(Workshop& shop, int x, int y) {
    // Column by column. The coordinates are kept in 8 bits, so neither side of the grid may exceed
    // 256 tiles.
    Node& node = shop.nodeMap[static_cast<size_t>(x * Rows + y)];
    if (node.search != shop.search) {
        node = {};
        node.search = shop.search;
        node.curX = static_cast<uint8_t>(x);
        node.curY = static_cast<uint8_t>(y);
    }
    return node;
}

/// Slantwise past one corner, but not between two.
inline bool ZKAStar::CanStep(const ZKBlockingLayers& layers, int x, int y, ZKPointInt2 offset) {
    // The caller has checked that the target is inside the grid; the two corners then are too.
    // From (5, 5) to (6, 6), a taken (6, 5) alone does not hinder, but (6, 5) and (5, 6) together
    // do.
    if (layers.IsTaken(x + offset.x, y + offset.y)) return false;
    const bool isSlant = offset.x != 0 && offset.y != 0;
    return !isSlant || !layers.IsTaken(x + offset.x, y) || !layers.IsTaken(x, y + offset.y);
}

inline void ZKAStar::Reach(Workshop& shop, Node& from, ZKPointInt2 offset, int endX, int endY) {
    const float cost = offset.x != 0 && offset.y != 0 ? 1.414f : 1.0f;
    Node& next = TakeNode(shop, from.curX + offset.x, from.curY + offset.y);
    // Not met yet in this search. A node already met changes its parent only if the new one is
    // nearer to the start than both the node and its present parent; the start has no parent and
    // so stays the root.
    if (next.stackType == StackType::Invalid) {
        next.parent = &from;
        CalculateTotalCost_EuclideanByParent(from, endX, endY, next, cost);
        shop.openHeap.Push(&next);
        next.stackType = StackType::Opened;
    } else if (next.parent && from.costFromStart < next.costFromStart &&
               from.costFromStart < next.parent->costFromStart) {
        next.parent = &from;  // it keeps its place in its heap: clients agree on the way, not on the best one
        CalculateTotalCost_EuclideanByParent(from, endX, endY, next, cost);
    }
}

bool ZKAStar::AStarSearchLayer(int startX, int startY, int endX, int endY, int tileLayer, int, int) {
    static Workshop shop;
    ++shop.search;
    // A search that ended early leaves open nodes behind.
    shop.openHeap.EmptyTheStack();
    int closedCount = 0;

    const ZKBlockingLayers layers(tileLayer);

    const int distance = static_cast<int>(DistanceToEnd(startX, startY, endX, endY));
    // Bounds the open and closed nodes together: an end 3 and 4 tiles away has distance 5 and so a
    // budget of 240.
    const int budget = distance == 0 ? 80 : 40 * distance + 40;

    // The start is not tested for being taken, so a unit can find its way off a taken tile.
    Node& start = TakeNode(shop, startX, startY);
    CalculateTotalCost_Euclidean(startX, startY, endX, endY, start);
    shop.openHeap.Push(&start);
    start.stackType = StackType::Opened;
    Node* closestFromEndNode = &start;

    while (shop.openHeap.GetStackedCount() > 0) {
        Node* node = shop.openHeap.Pop();
        // On a tie the one found first stays.
        if (node->costToEnd < closestFromEndNode->costToEnd) closestFromEndNode = node;
        // Tested when the node is popped, not when it is reached. A taken end never gets here, and
        // the search falls back on the closest node.
        if (node->curX == endX && node->curY == endY) {
            TakeWay(node);
            ThinOut(layers, tileLayer);
            return true;
        }
        for (const ZKPointInt2 offset : NEIGHBOR_TILE_LIST) {
            const int x = node->curX + offset.x, y = node->curY + offset.y;
            if (!ZKTileLayer::ValidTile_X(x) || !ZKTileLayer::ValidTile_Y(y)) continue;
            if (shop.openHeap.GetStackedCount() + closedCount > budget) {
                TakeWay(closestFromEndNode);
                return true;
            }
            if (CanStep(layers, node->curX, node->curY, offset)) Reach(shop, *node, offset, endX, endY);
        }
        closedCount = std::min(closedCount + 1, ZKHeapStack::MAX_STACK_SIZE - 1);  // as many as a heap would hold
        node->stackType = StackType::Closed;
    }
    TakeWay(closestFromEndNode);
    return true;
}

/// Writes the way down from its end to the start. Of one that is too long what is nearest to the start stays.
void ZKAStar::TakeWay(Node* end) {
    int length = 0;
    for (Node* node = end; node; ++length) {
        pathList[static_cast<size_t>(length % MAX_PRELOAD_NODE)] = {node->curX, node->curY};
        node = std::exchange(node->parent, nullptr);  // so no ring of parents can hold it
    }
    // The list was filled as a ring. Of 8200 nodes the last 8 overwrite slots 0 to 7, so the
    // farthest one left is in slot 8; rotating by 8 brings it to the front.
    if (length > MAX_PRELOAD_NODE)
        std::rotate(pathList.begin(), pathList.begin() + length % MAX_PRELOAD_NODE, pathList.end());
    totalLength = std::min(length, MAX_PRELOAD_NODE);
}

/// Keeps both ends and the points that touch something. Between them the way is straight, unless a bend in the open led
/// it past something: then as many more stay as it takes.
void ZKAStar::ThinOut(const ZKBlockingLayers& layers, int tileLayer) {
    // A way of one tile is written twice, so that it too has a start and an end.
    if (totalLength == 1) pathList[static_cast<size_t>(totalLength++)] = pathList[0];
    // Thinning works in place: kept never passes the index being read, so no point is overwritten
    // before its turn.
    int kept = 1, last = 0;
    // Looks from the point kept last, which moves on as bends are added.
    const auto isHidden = [&](int index) {
        return ZKTileRayTrace::RenewedRaytraceLayer(pathList[static_cast<size_t>(kept - 1)],
                                                    pathList[static_cast<size_t>(index)], tileLayer);
    };
    for (int i = 1; i < totalLength; ++i) {
        const ZKPointInt2 point = pathList[static_cast<size_t>(i)];
        if (i < totalLength - 1 && !CheckAround(point.x, point.y, layers)) continue;
        // Direct neighbours need no look. Otherwise a bend stays when the point after it can no
        // longer be seen from the last one kept.
        if (i > last + 1 && isHidden(i))
            for (int bend = last + 1; bend < i; ++bend)
                if (isHidden(bend + 1)) pathList[static_cast<size_t>(kept++)] = pathList[static_cast<size_t>(bend)];
        pathList[static_cast<size_t>(kept++)] = point;
        last = i;
    }
    totalLength = kept;
}
