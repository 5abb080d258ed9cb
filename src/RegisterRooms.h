#pragma once

/// Makes the classes of every room known to scenes, templates and tables. Called once for each application object,
/// before the first scene.
void RegisterRooms();
