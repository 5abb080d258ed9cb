#pragma once

class Database;

/// Gives a database of an earlier server what this one counts on, each thing once.
void Upgrade(Database& database);
