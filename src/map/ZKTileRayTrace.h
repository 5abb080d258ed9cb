#pragma once

#include "data/ZKPointInt2.h"

/// Walks the tiles of a straight line. The last trace stays readable until the next one.
class ZKTileRayTrace {
public:
    static constexpr int MAX_COUNT = 8192;

    /// Whether any tile of the line is taken in the layers of the mask.
    static bool RenewedRaytraceLayer(ZKPointInt2 start, ZKPointInt2 end, int tileLayer);

    static ZKPointInt2 s_TileList[MAX_COUNT];  // from the start on
    static int totalCount;                     // tiles of the line
    // Places in the list; they mean something only after a blocked line.
    static int tileBeforeBlockedIndex;   // the last free tile before the first taken one
    static int tileOfFinalBlockedIndex;  // the last taken one
};
