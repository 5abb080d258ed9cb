#pragma once

#include "engine/base/Math.h"

class ZKEntityObject;

/// Once a frame: moves what is drawn of a unit or missile on the way that it took in its last steps, and turns it
/// towards its facing on the ground.
void EasePicture(ZKEntityObject& entity);
void EasePlace(ZKEntityObject& entity);  // only the place
/// Where on that way it is now, whatever else moves its picture.
engine::Vector3 EasedPlace(ZKEntityObject& entity);
