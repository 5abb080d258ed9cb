#pragma once

#include <array>

#include "data/ZKPointInt2.h"
#include "map/ZKHeapStack.h"
#include "map/ZKTileMapManager.h"

/// Finds ways across the tile grid. It always answers with one: to the end, or to the tile that came closest to it. The
/// last way stays readable until the next search. Every client finds the same one, tile by tile: the order of
/// neighbours, the costs and what happens on a tie are fixed.
class ZKAStar {
public:
    static constexpr int MAX_PRELOAD_NODE = 8192;

    /// Around the tiles that are taken in the layers of the mask; reserved tiles never count. Start and end are inside
    /// the grid.
    static bool AStarSearchLayer(int startX, int startY, int endX, int endY, int tileLayer, int lengthX, int lengthY);

    static std::array<ZKPointInt2, MAX_PRELOAD_NODE> pathList;  // from the far end back to the start
    static int totalLength;

private:
    using Node = ZKHeapStack::SingleNode;
    struct Workshop;

    static bool CheckAround(int x, int y, const ZKBlockingLayers& layers);
    static void CalculateTotalCost_Euclidean(int startX, int startY, int endX, int endY, Node& node);
    static void CalculateTotalCost_EuclideanByParent(const Node& parent, int endX, int endY, Node& node, float cost);
    static Node& TakeNode(Workshop& shop, int x, int y);
    static bool CanStep(const ZKBlockingLayers& layers, int x, int y, ZKPointInt2 offset);
    static void Reach(Workshop& shop, Node& from, ZKPointInt2 offset, int endX, int endY);
    static void TakeWay(Node* end);
    static void ThinOut(const ZKBlockingLayers& layers, int tileLayer);
};
