#pragma once

class ZKEntityObject;

/// Once a frame: moves what is drawn of a unit or missile to its place in the simulation, and turns it towards its
/// facing on the ground.
void EasePicture(const ZKEntityObject& entity);
void EasePlace(const ZKEntityObject& entity);  // only the place
