#pragma once

/// Where everything of a battlefield stands: bases, lanes, camps and supply points.
class ZKTerrainMap {};
