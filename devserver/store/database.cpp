#include "devserver/store/database.h"

#include <sqlite3.h>
#include <unistd.h>

#include <cstring>

#include "devserver/store/schema.h"
#include "foundation/files.h"
#include "foundation/format.h"

namespace Tavro::DevServer {

using namespace Foundation;

void Database::Closer::operator()(sqlite3* connection) const { sqlite3_close(connection); }
void Database::Closer::operator()(sqlite3_stmt* statement) const { sqlite3_finalize(statement); }

Database::Database() {
    Open(":memory:");
    Upgrade();
}

Database::Database(const std::filesystem::path& file) {
    try {
        // It holds keys, so it is the user's alone from its first moment.
        if (!std::filesystem::exists(file) && !WriteFile(file, "", FileAccess::OwnerOnly))
            throw StoreError("the file can't be made");
        if (access(file.c_str(), R_OK | W_OK) != 0 || access(file.parent_path().c_str(), W_OK) != 0)
            throw StoreError("the file and its folder must be writable");
        Open(file.string());
        sqlite3_db_config(_connection.get(), SQLITE_DBCONFIG_NO_CKPT_ON_CLOSE, 1, nullptr);
        Run("PRAGMA locking_mode = EXCLUSIVE");
        if (Number("PRAGMA user_version") > std::ssize(SchemaSteps())) throw StoreError("a newer program made it");
        if (const auto verdict = First("PRAGMA quick_check(1)"); verdict->Text(0) != "ok")
            throw StoreError("it is damaged: " + verdict->Text(0));
        sqlite3_db_config(_connection.get(), SQLITE_DBCONFIG_NO_CKPT_ON_CLOSE, 0, nullptr);
        // A commit outlives the program's death without waiting for the disk, which would hold up the battles.
        Run("PRAGMA journal_mode = WAL");
        Run("PRAGMA synchronous = NORMAL");
        Upgrade();
    } catch (const StoreError& error) {
        throw StoreError(Format("The store {0} can't be used: {1}", file.string(), error.what()));
    }
}

Database::~Database() = default;

void Database::Open(const std::string& name) {
    sqlite3* connection = nullptr;
    const int result = sqlite3_open_v2(name.c_str(), &connection, SQLITE_OPEN_READWRITE, nullptr);
    _connection.reset(connection);
    Check(result);
}

void Database::Upgrade() {
    const auto steps = SchemaSteps();
    Transaction transaction(*this);
    for (auto version = Number("PRAGMA user_version"); version < std::ssize(steps); ++version) {
        const auto script = Format("{0}; PRAGMA user_version = {1}", steps[static_cast<size_t>(version)], version + 1);
        Check(sqlite3_exec(_connection.get(), script.c_str(), nullptr, nullptr, nullptr));
    }
    transaction.Commit();
}

void Database::Check(int result) const {
    if (result == SQLITE_OK || result == SQLITE_DONE) return;
    if (result == SQLITE_BUSY) throw StoreError("other servers use it");
    std::string reason = sqlite3_errmsg(_connection.get());
    if (result == SQLITE_IOERR) reason += Format(" ({0})", std::strerror(sqlite3_system_errno(_connection.get())));
    throw StoreError(reason);
}

std::vector<Row> Database::Query(Sql sql, SqlArguments arguments) {
    auto& prepared = _statements[sql.Text];
    if (!prepared) {
        sqlite3_stmt* made = nullptr;
        Check(sqlite3_prepare_v2(_connection.get(), sql.Text, -1, &made, nullptr));
        prepared.reset(made);
    }
    const std::unique_ptr<sqlite3_stmt, decltype(&sqlite3_reset)> inUse(prepared.get(), sqlite3_reset);
    sqlite3_stmt* statement = inUse.get();

    int place = 0;
    for (const SqlArgument& argument : arguments) {
        if (const auto* text = std::get_if<std::string_view>(&argument.Value)) {
            Check(sqlite3_bind_text64(statement, ++place, text->empty() ? "" : text->data(), text->size(),
                                      SQLITE_STATIC, SQLITE_UTF8));
        } else {
            Check(sqlite3_bind_int64(statement, ++place, std::get<int64_t>(argument.Value)));
        }
    }

    std::vector<Row> rows;
    int result = SQLITE_OK;
    while ((result = sqlite3_step(statement)) == SQLITE_ROW) {
        Row& row = rows.emplace_back();
        for (int i = 0; i < sqlite3_column_count(statement); ++i) {
            auto& column = row._columns.emplace_back();
            if (sqlite3_column_type(statement, i) == SQLITE_TEXT) {
                const auto* text = reinterpret_cast<const char*>(sqlite3_column_text(statement, i));
                column.Text.assign(text, static_cast<size_t>(sqlite3_column_bytes(statement, i)));
            } else {
                column.Number = sqlite3_column_int64(statement, i);
            }
        }
    }
    Check(result);
    return rows;
}

std::optional<Row> Database::First(Sql sql, SqlArguments arguments) {
    auto rows = Query(sql, arguments);
    if (rows.empty()) return std::nullopt;
    return std::move(rows.front());
}

int64_t Database::Number(Sql sql, SqlArguments arguments) {
    const auto row = First(sql, arguments);
    return row ? row->Number(0) : 0;
}

std::vector<int64_t> Database::Numbers(Sql sql, SqlArguments arguments) {
    std::vector<int64_t> numbers;
    for (const Row& row : Query(sql, arguments))
        numbers.push_back(row.Number(0));
    return numbers;
}

int64_t Database::Insert(Sql sql, SqlArguments arguments) {
    Run(sql, arguments);
    return sqlite3_last_insert_rowid(_connection.get());
}

Database::Transaction::Transaction(Database& database) : _database(database) { database.Run("BEGIN"); }

Database::Transaction::~Transaction() {
    sqlite3* connection = _database._connection.get();
    if (!sqlite3_get_autocommit(connection)) sqlite3_exec(connection, "ROLLBACK", nullptr, nullptr, nullptr);
}

}  // namespace Tavro::DevServer
