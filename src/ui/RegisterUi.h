#pragma once

/// Makes message box, toast, sound and the kit of widgets known to layouts and scenes.
void RegisterUi();
