#pragma once

#include <pugixml.hpp>
#include <string>

#include "stage/Ground.h"

/// Draws the small map that the battle screen shows, as a vector drawing.
void DrawPicture(pugi::xml_node drawing, const std::string& path);
