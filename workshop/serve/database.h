#pragma once
#include "engine/base/json_tree.h"
#include <filesystem>
#include <memory>
#include <string>
#include <vector>

struct sqlite3;

namespace turnsong {
using namespace engine;

// An SQLite file. What Run has returned from is on the disk.
class Database {
public:
    explicit Database(const std::filesystem::path& file);

    // Gives the rows as a list of objects, named after the columns. Each value stands for a "?" of the statement.
    Json Run(const std::string& sql, const std::vector<Json>& values = {});

private:
    [[noreturn]] void Fail() const;

    std::unique_ptr<sqlite3, int (*)(sqlite3*)> database;
};

}
