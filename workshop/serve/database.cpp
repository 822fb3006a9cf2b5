#include "workshop/serve/database.h"
#include <sqlite3.h>
#include <stdexcept>

namespace turnsong {

namespace {

using Statement = std::unique_ptr<sqlite3_stmt, decltype(&sqlite3_finalize)>;

int Bind(sqlite3_stmt* statement, int at, const Json& value) {
    if (value.is_null()) return sqlite3_bind_null(statement, at);
    if (value.is_number_float()) return sqlite3_bind_double(statement, at, value.get<double>());
    if (!value.is_string()) return sqlite3_bind_int64(statement, at, value.get<std::int64_t>());
    const auto& text = value.get_ref<const std::string&>();
    return sqlite3_bind_text64(statement, at, text.data(), text.size(), SQLITE_TRANSIENT, SQLITE_UTF8);
}

Json ValueAt(sqlite3_stmt* statement, int column) {
    switch (sqlite3_column_type(statement, column)) {
    case SQLITE_NULL: return nullptr;
    case SQLITE_INTEGER: return sqlite3_column_int64(statement, column);
    case SQLITE_FLOAT: return sqlite3_column_double(statement, column);
    default:
        const auto* text = reinterpret_cast<const char*>(sqlite3_column_text(statement, column));
        return std::string(text, std::size_t(sqlite3_column_bytes(statement, column)));
    }
}

}

Database::Database(const std::filesystem::path& file) : database(nullptr, sqlite3_close) {
    if (file.has_parent_path()) std::filesystem::create_directories(file.parent_path());
    sqlite3* opened = nullptr;
    const int result = sqlite3_open(file.c_str(), &opened);
    database.reset(opened); // the handle must be closed even if opening failed
    if (result != SQLITE_OK) Fail();
    sqlite3_busy_timeout(opened, 2000); // ms
    Run("PRAGMA journal_mode = WAL");
    Run("PRAGMA synchronous = FULL");
}

Json Database::Run(const std::string& sql, const std::vector<Json>& values) {
    sqlite3_stmt* prepared = nullptr;
    if (sqlite3_prepare_v2(database.get(), sql.c_str(), -1, &prepared, nullptr) != SQLITE_OK) Fail();
    const Statement statement(prepared, sqlite3_finalize);
    for (int i = 0; i < int(values.size()); ++i)
        if (Bind(prepared, i + 1, values[std::size_t(i)]) != SQLITE_OK) Fail();
    Json rows = Json::array();
    int result;
    while ((result = sqlite3_step(prepared)) == SQLITE_ROW) {
        Json& row = rows.emplace_back(Json::object());
        for (int i = 0; i < sqlite3_column_count(prepared); ++i)
            row[sqlite3_column_name(prepared, i)] = ValueAt(prepared, i);
    }
    if (result != SQLITE_DONE) Fail();
    return rows;
}

void Database::Fail() const { throw std::runtime_error(sqlite3_errmsg(database.get())); }

}
