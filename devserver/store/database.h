#pragma once

#include <concepts>
#include <cstdint>
#include <filesystem>
#include <initializer_list>
#include <map>
#include <memory>
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

struct sqlite3;
struct sqlite3_stmt;

namespace Tavro::DevServer {

/// The store can't be opened, read or written.
class StoreError : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

/// A statement. Only a literal makes one, so nothing from outside can become part of it.
struct Sql {
    consteval Sql(const char* text) : Text(text) {}
    const char* Text;
};

/// What takes the place of a question mark in a statement.
struct SqlArgument {
    SqlArgument(std::integral auto number) : Value(static_cast<int64_t>(number)) {}
    SqlArgument(const std::convertible_to<std::string_view> auto& text) : Value(std::string_view(text)) {}
    std::variant<int64_t, std::string_view> Value;
};
using SqlArguments = std::initializer_list<SqlArgument>;

/// One row of a result. NULL reads as 0 and as the empty text.
class Row {
public:
    int64_t Number(size_t column) const { return _columns.at(column).Number; }
    int32_t Number32(size_t column) const { return static_cast<int32_t>(Number(column)); }
    const std::string& Text(size_t column) const { return _columns.at(column).Text; }

private:
    friend class Database;

    struct Column {
        int64_t Number = 0;
        std::string Text;
    };
    std::vector<Column> _columns;
};

/// The SQLite database in which the world lasts. Every call throws a StoreError when it fails.
class Database {
public:
    /// In memory.
    Database();
    /// Makes the file if there is none. One that is damaged, in use, or newer than the program is left as it is.
    explicit Database(const std::filesystem::path& file);
    ~Database();

    std::vector<Row> Query(Sql sql, SqlArguments arguments = {});
    std::optional<Row> First(Sql sql, SqlArguments arguments = {});
    /// The first column of the first row, or 0.
    int64_t Number(Sql sql, SqlArguments arguments = {});
    /// The first column of every row.
    std::vector<int64_t> Numbers(Sql sql, SqlArguments arguments = {});
    void Run(Sql sql, SqlArguments arguments = {}) { Query(sql, arguments); }
    /// The id of the new row.
    int64_t Insert(Sql sql, SqlArguments arguments = {});

    /// What is changed while it lives is undone, unless it is committed.
    class Transaction {
    public:
        explicit Transaction(Database& database);
        ~Transaction();
        Transaction(const Transaction&) = delete;

        void Commit() { _database.Run("COMMIT"); }

    private:
        Database& _database;
    };

private:
    struct Closer {
        void operator()(sqlite3* connection) const;
        void operator()(sqlite3_stmt* statement) const;
    };

    void Open(const std::string& name);
    void Upgrade();
    void Check(int result) const;

    std::unique_ptr<sqlite3, Closer> _connection;
    std::map<const char*, std::unique_ptr<sqlite3_stmt, Closer>> _statements;
};

}  // namespace Tavro::DevServer
