#pragma once

/// Describes the records that tables and stored files hold.
void RegisterData();
