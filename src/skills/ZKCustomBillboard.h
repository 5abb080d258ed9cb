#pragma once

#include "engine/Object.h"

/// Keeps its object turned to the camera.
class ZKCustomBillboard : public engine::Component {};
