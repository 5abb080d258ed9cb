#pragma once

#include <array>
#include <concepts>
#include <cstdint>
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

#include "engine/base/Date.h"

struct sqlite3;
struct sqlite3_stmt;

/// Goes through the fields of a record that the database keeps: reads them from a row, writes them into one, or only
/// hears their names. So a record names each field once: `row("coin", coin);`
class Columns {
public:
    template <std::integral Number>
    void operator()(const std::string& name, Number& value) {
        auto number = static_cast<int64_t>(value);
        Integer(name, number);
        value = static_cast<Number>(number);
    }
    void operator()(const std::string& name, double& value);
    void operator()(const std::string& name, std::string& value);
    void operator()(const std::string& name, engine::Date& value) { (*this)(name, value.ticks); }
    /// name1, name2 and so on.
    template <class Value, size_t Count>
    void operator()(const std::string& name, std::array<Value, Count>& values) {
        for (size_t i = 0; i < Count; ++i)
            (*this)(name + std::to_string(i + 1), values[i]);
    }

private:
    friend class Database;
    enum class Task { Name, Read, Write, Number };
    Columns(Task task, sqlite3_stmt* row) : task(task), row(row) {}
    void Integer(const std::string& name, int64_t& value);

    Task task;
    sqlite3_stmt* row;
    int column = 0;
    std::vector<std::pair<std::string, std::string>> names;  // and kinds
    bool isNumbered = false;                                 // the first field may be 0 for the next free number
    int64_t number = 0;                                      // that one
};

/// What the server never forgets: one SQLite file.
///
/// A record is a plain struct with `Table`, the table's name; `Keys`, how many of its first fields tell it from others;
/// and `void Fields(Columns& row)`. Its table is made when it is first asked for, and gets a column for each new field:
/// rows that are there already hold in it what a fresh record holds. A column that is searched and is no key is named
/// by `Index`, with the way its texts are compared if that is another one. Everything throws when the file can't be
/// used.
class Database {
public:
    using Value = std::variant<int64_t, double, std::string>;

    explicit Database(const std::string& file);  // ":memory:" keeps nothing
    ~Database();
    Database(const Database&) = delete;

    template <class Record>
    std::optional<Record> Find(const auto&... keys) {
        auto found = Select<Record>("WHERE " + ShapeOf<Record>().keys, {ToValue(keys)...});
        return found.empty() ? std::nullopt : std::optional(std::move(found.front()));
    }
    /// `All<Friend>("WHERE usn = ? ORDER BY name", usn)`
    template <class Record>
    std::vector<Record> All(std::string_view rest = {}, const auto&... values) {
        return Select<Record>(rest, {ToValue(values)...});
    }
    /// As a new row, or in place of the one with these keys. A single key of 0 becomes the next free number.
    template <class Record>
    void Save(Record& record) {
        Write(ShapeOf<Record>(), [&](Columns& row) { record.Fields(row); });
    }
    /// Any other statement, on tables that are there: `Run("DELETE FROM mails WHERE usn = ?", usn)`.
    void Run(std::string_view statement, const auto&... values) { Execute(statement, {ToValue(values)...}); }
    /// The first value that the statement finds; 0 when there is none.
    int64_t Number(std::string_view statement, const auto&... values) {
        return Execute(statement, {ToValue(values)...});
    }
    /// Makes the table of that record, for statements that name it.
    template <class Record>
    void Know() {
        ShapeOf<Record>();
    }
    int64_t Changes() const;             // rows written so far
    bool IsLocked();                     // another program writes just now:
    void SetPatience(int milliseconds);  // so long a write here waits for it, before it fails

    /// What is written until `Commit` counts as a whole; without it, nothing does. Another program that writes is
    /// waited for at the beginning: in the middle it would make an end of this.
    class Transaction {
    public:
        explicit Transaction(Database& database) : database(database), known(database.shapes.size()) {
            database.Run("BEGIN IMMEDIATE");
        }
        ~Transaction();
        Transaction(const Transaction&) = delete;
        void Commit();

    private:
        Database& database;
        const size_t known;  // tables
        bool isOpen = true;
    };

private:
    using Fields = std::function<void(Columns&)>;
    struct Shape {
        std::string table, columns, places, keys;  // "a, b", "?, ?", "a = ?"
        bool isNumbered = false;                   // by a single whole number
    };

    static Value ToValue(std::integral auto value) { return static_cast<int64_t>(value); }
    static Value ToValue(engine::Date value) { return value.ticks; }
    static Value ToValue(std::string_view value) { return std::string(value); }

    template <class Record>
    const Shape& ShapeOf() {
        const auto known = shapes.find(Record::Table);
        if (known != shapes.end()) return known->second;
        Record record;
        const Shape& shape = MakeShape(Record::Table, Record::Keys, [&](Columns& row) { record.Fields(row); });
        if constexpr (requires { Record::Index; }) MakeIndex(Record::Table, Record::Index);
        return shape;
    }
    template <class Record>
    std::vector<Record> Select(std::string_view rest, const std::vector<Value>& values) {
        std::vector<Record> found;
        Read(ShapeOf<Record>(), rest, values, [&](Columns& row) { found.emplace_back().Fields(row); });
        return found;
    }

    const Shape& MakeShape(const std::string& table, int keys, const Fields& fields);
    void MakeIndex(const std::string& table, const std::string& column);
    void Read(const Shape& shape, std::string_view rest, const std::vector<Value>& values, const Fields& take);
    void Write(const Shape& shape, const Fields& fields);
    int64_t Execute(std::string_view statement, const std::vector<Value>& values);
    sqlite3_stmt* Prepare(std::string_view statement, const std::vector<Value>& values);
    bool Step(sqlite3_stmt* prepared);  // true while there is a row

    sqlite3* file = nullptr;
    int patience = 0;  // milliseconds
    std::map<std::string, sqlite3_stmt*, std::less<>> statements;
    std::map<std::string, Shape, std::less<>> shapes;
};
