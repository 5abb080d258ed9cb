/*
 * Keeps records in an SQLite file, with statements built from the fields that each record names.
 * MakeShape runs a record's Fields once to learn names and kinds, makes or widens the table, and
 * stores the text pieces in `shapes`. Read and Write build their SQL from these and run Fields
 * again, so its order has to be the same in every pass. All SQL but the settings, the lock test
 * and the rollback goes through Prepare, which keeps statements by their text, and Step, which
 * throws on failure.
 */
#include "server/Database.h"

#include <sqlite3.h>

#include <set>
#include <stdexcept>

#include "engine/base/Log.h"
#include "engine/base/Text.h"

// Fields -------------------------------------------------------------------------------------------------------------

void Columns::Integer(const std::string& name, int64_t& value) {
    // The value is that of a fresh record, so it becomes the column's default: a field that starts
    // at 0 gives "INTEGER NOT NULL DEFAULT 0".
    if (task == Task::Name) return void(names.emplace_back(name, "INTEGER NOT NULL DEFAULT " + std::to_string(value)));
    // After this `column` counts from 1, as SQLite does for binding; reading counts from 0, hence
    // `column - 1` there.
    const bool isFirst = column++ == 0;
    if (task == Task::Read) {
        value = sqlite3_column_int64(row, column - 1);
    } else if (task == Task::Number) {
        if (isFirst) value = number;
    } else if (isFirst && isNumbered && value == 0) {
        // SQLite chooses a number itself when an INTEGER PRIMARY KEY is given NULL.
        sqlite3_bind_null(row, column);  // the next free one
    } else {
        sqlite3_bind_int64(row, column, value);
    }
}

void Columns::operator()(const std::string& name, double& value) {
    if (task == Task::Name) return void(names.emplace_back(name, "REAL NOT NULL DEFAULT " + std::to_string(value)));
    ++column;
    if (task == Task::Read) value = sqlite3_column_double(row, column - 1);
    if (task == Task::Write) sqlite3_bind_double(row, column, value);
}

static void Bind(sqlite3_stmt* row, int column, const std::string& text) {
    // SQLITE_TRANSIENT makes SQLite copy the text, which may be gone before the statement runs.
    sqlite3_bind_text64(row, column, text.data(), text.size(), SQLITE_TRANSIENT, SQLITE_UTF8);
}

void Columns::operator()(const std::string& name, std::string& value) {
    if (task == Task::Name)
        return void(names.emplace_back(name, "TEXT NOT NULL DEFAULT '" + engine::Replace(value, "'", "''") + "'"));
    ++column;
    if (task == Task::Write) Bind(row, column, value);
    if (task != Task::Read) return;
    const auto* text = reinterpret_cast<const char*>(sqlite3_column_text(row, column - 1));
    // The length comes from SQLite, so a text with a zero byte inside is read whole.
    value.assign(text ? text : "", static_cast<size_t>(sqlite3_column_bytes(row, column - 1)));
}

// The file -----------------------------------------------------------------------------------------------------------

Database::Database(const std::string& name) {
    if (sqlite3_open(name.c_str(), &file) != SQLITE_OK) {
        // Even a failed open usually leaves a handle. Its message is copied before the handle is
        // closed, and it is closed here because no destructor runs after a throwing constructor.
        const std::string fault = sqlite3_errmsg(file);
        sqlite3_close(file);
        throw std::runtime_error(name + ": " + fault);
    }
    SetPatience(5000);
    // With its journal beside it the file survives whatever is killed, and a command doesn't wait for the disk.
    for (const char* setting : {"PRAGMA journal_mode = WAL", "PRAGMA synchronous = NORMAL"})
        sqlite3_exec(file, setting, nullptr, nullptr, nullptr);
}

Database::~Database() {
    // Statements go first: sqlite3_close refuses while one is left.
    for (const auto& [text, prepared] : statements)
        sqlite3_finalize(prepared);
    sqlite3_close(file);
}

int64_t Database::Changes() const {
    return sqlite3_total_changes64(file);
}

void Database::SetPatience(int milliseconds) {
    patience = milliseconds;
    sqlite3_busy_timeout(file, patience);
}

bool Database::IsLocked() {
    // Without patience the test answers at once. If BEGIN fails, sqlite3_exec stops there and
    // ROLLBACK isn't run.
    sqlite3_busy_timeout(file, 0);
    const int result = sqlite3_exec(file, "BEGIN IMMEDIATE; ROLLBACK", nullptr, nullptr, nullptr);
    sqlite3_busy_timeout(file, patience);
    return result == SQLITE_BUSY;
}

Database::Transaction::~Transaction() {
    if (!isOpen) return;
    sqlite3_exec(database.file, "ROLLBACK", nullptr, nullptr, nullptr);
    // Otherwise ShapeOf would find the shape and never make the table again. References to shapes
    // don't outlive this.
    if (database.shapes.size() != known) database.shapes.clear();  // new tables are gone as well
}

void Database::Transaction::Commit() {
    database.Run("COMMIT");
    // Reached only when COMMIT has succeeded; if it throws, the destructor still rolls back.
    isOpen = false;
}

// Statements ---------------------------------------------------------------------------------------------------------

sqlite3_stmt* Database::Prepare(std::string_view statement, const std::vector<Value>& values) {
    // The text is the key, so values belong in `?` places: written into the text, each one would
    // add another statement that stays until the end.
    auto known = statements.find(statement);
    if (known == statements.end()) {
        sqlite3_stmt* prepared = nullptr;
        if (sqlite3_prepare_v3(file, statement.data(), static_cast<int>(statement.size()), SQLITE_PREPARE_PERSISTENT,
                               &prepared, nullptr) != SQLITE_OK)
            throw std::runtime_error(std::string(statement) + ": " + sqlite3_errmsg(file));
        known = statements.emplace(statement, prepared).first;
    }
    sqlite3_stmt* prepared = known->second;
    // SQLite refuses to bind to a statement that is still running.
    sqlite3_reset(prepared);
    int column = 0;
    for (const Value& value : values) {
        ++column;
        if (const auto* number = std::get_if<int64_t>(&value))
            sqlite3_bind_int64(prepared, column, *number);
        else if (const auto* real = std::get_if<double>(&value))
            sqlite3_bind_double(prepared, column, *real);
        else
            Bind(prepared, column, std::get<std::string>(value));
    }
    return prepared;
}

bool Database::Step(sqlite3_stmt* prepared) {
    const int result = sqlite3_step(prepared);
    if (result == SQLITE_ROW) return true;
    // The message is copied before the reset, which may change it.
    const std::string fault = result == SQLITE_DONE ? "" : sqlite3_errmsg(file);
    sqlite3_reset(prepared);  // an open one would hold the transaction
    if (fault.empty()) return false;
    engine::Log::Error("The database: {0}", fault);
    throw std::runtime_error(fault);
}

int64_t Database::Execute(std::string_view statement, const std::vector<Value>& values) {
    sqlite3_stmt* prepared = Prepare(statement, values);
    if (!Step(prepared)) return 0;
    const int64_t first = sqlite3_column_int64(prepared, 0);
    // Only the first row is wanted; the reset ends the statement though more rows may follow.
    sqlite3_reset(prepared);
    return first;
}

// Records ------------------------------------------------------------------------------------------------------------

const Database::Shape& Database::MakeShape(const std::string& table, int keys, const Fields& fields) {
    Columns known(Columns::Task::Name, nullptr);
    fields(known);
    Shape shape{.table = table, .columns = {}, .places = {}, .keys = {}};
    std::string definition, primary;
    // With two keys, fields a, b and c give columns "a, b, c", places "?, ?, ?", keys "a = ? AND b
    // = ?" and primary "a, b".
    for (const auto& [name, kind] : known.names) {
        const char* between = shape.columns.empty() ? "" : ", ";
        shape.columns += between + name;
        shape.places += between + std::string("?");
        definition += between + name + " " + kind;
        if (keys-- <= 0) continue;
        shape.keys += (shape.keys.empty() ? "" : " AND ") + name + " = ?";
        primary += between + name;
        // True after a single key only: with a second one `primary` is "a, b" and no longer equals
        // the name.
        shape.isNumbered = primary == name && kind.starts_with("INTEGER");
    }
    if (shape.isNumbered) {  // SQLite finds the next free number for a key of exactly this kind
        // Replaces the first column's definition: "id INTEGER NOT NULL DEFAULT 0, name TEXT" and
        // so on becomes "id INTEGER PRIMARY KEY, name TEXT" and so on.
        const size_t end = definition.find(',');
        definition = primary + " INTEGER PRIMARY KEY" + (end == definition.npos ? "" : definition.substr(end));
    } else {
        definition += ", PRIMARY KEY (" + primary + ")";
    }
    Run("CREATE TABLE IF NOT EXISTS " + table + " (" + definition + ")");

    // CREATE TABLE leaves an older table as it is, so its columns are compared with the record's.
    // SQLite adds a NOT NULL column only with a default, which each kind brings along.
    std::set<std::string> there;
    sqlite3_stmt* columns = Prepare("SELECT name FROM pragma_table_info(?)", {table});
    while (Step(columns))
        there.insert(reinterpret_cast<const char*>(sqlite3_column_text(columns, 0)));
    for (const auto& [name, kind] : known.names)
        if (!there.contains(name)) Run("ALTER TABLE " + table + " ADD COLUMN " + name + " " + kind);
    return shapes.emplace(table, std::move(shape)).first->second;
}

void Database::MakeIndex(const std::string& table, const std::string& column) {
    // The column may carry a collation, and its spaces can't stand in a name: "name COLLATE
    // NOCASE" ends in "name_COLLATE_NOCASE".
    const std::string name = table + "_" + engine::Replace(column, " ", "_");
    Run("CREATE INDEX IF NOT EXISTS " + name + " ON " + table + " (" + column + ")");
}

void Database::Read(const Shape& shape, std::string_view rest, const std::vector<Value>& values, const Fields& take) {
    sqlite3_stmt* prepared =
        Prepare("SELECT " + shape.columns + " FROM " + shape.table + " " + std::string(rest), values);
    while (Step(prepared)) {
        Columns row(Columns::Task::Read, prepared);
        take(row);
    }
}

void Database::Write(const Shape& shape, const Fields& fields) {
    sqlite3_stmt* prepared =
        Prepare("INSERT OR REPLACE INTO " + shape.table + " (" + shape.columns + ") VALUES (" + shape.places + ")", {});
    Columns row(Columns::Task::Write, prepared);
    row.isNumbered = shape.isNumbered;
    fields(row);
    Step(prepared);
    if (!shape.isNumbered) return;
    // Another pass over the fields puts the row's number into the caller's record, so a key of 0
    // holds the new number after Save.
    Columns numbered(Columns::Task::Number, nullptr);
    numbered.number = sqlite3_last_insert_rowid(file);
    fields(numbered);
}
