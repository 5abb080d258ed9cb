#pragma once

/// Describes this room's records for data.
void RegisterAccount();
