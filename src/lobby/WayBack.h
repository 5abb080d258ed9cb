#pragma once

#include "engine/base/Task.h"

/// Leads the player back into the match that he has left without wanting to: asks him when the lobby has nothing else
/// to say, and again until he has answered.
engine::Task LeadBackIntoMatch();
