#pragma once
#include "engine/base/json_tree.h"
#include <filesystem>
#include <memory>
#include <string>
#include <vector>

struct sqlite3;

namespace turnsong {
using namespace engine;

// An SQLite file. When Run returns, its changes are on the disk.
class Database {
public:
    explicit Database(const std::filesystem::path& file);

    // Returns the rows as a list of objects, with the columns as keys. The values replace the "?" of the statement.
    Json Run(const std::string& sql, const std::vector<Json>& values = {});

private:
    [[noreturn]] void Fail() const;

    std::unique_ptr<sqlite3, int (*)(sqlite3*)> database;
};

}
