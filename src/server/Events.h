#pragma once

struct Command;

/// Whether that event of the lobby, an `EventData::EventId`, runs for the player who asks.
bool IsEventOn(const Command& command, int event);
