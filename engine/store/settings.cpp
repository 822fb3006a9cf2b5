#include "engine/store/settings.h"
#include "engine/base/log.h"
#include "engine/store/files.h"
#include <algorithm>
#include <atomic>
#include <chrono>
#include <condition_variable>
#include <mutex>
#include <optional>
#include <sqlite3.h>
#include <thread>
#include <unordered_map>
#include <variant>

namespace engine {

namespace {

// Changes are gathered for GATHER_TIME, and written together. To keep the changes of a frame together, the writer
// thread then waits until there was no change for QUIET_TIME. But no change waits for more than a second.
constexpr auto GATHER_TIME = std::chrono::milliseconds(400);
constexpr auto QUIET_TIME = std::chrono::milliseconds(5);
constexpr auto LONGEST_WAIT = std::chrono::milliseconds(850);
constexpr auto LOOK_TIME = std::chrono::milliseconds(100); // how often the writer thread checks these times
constexpr int LOCK_PATIENCE = 2000; // ms to wait for another process that has locked the file; retries don't wait

// The journal isn't merged into the file while the game runs, so that a copy of both files is consistent. Only a
// journal of more than this size (in pages of 4 KiB) is merged before the game ends.
constexpr int LARGEST_JOURNAL = 16384;

using Value = std::variant<int, float, std::string>;

struct Hash {
    using is_transparent = void;
    std::size_t operator()(std::string_view text) const { return std::hash<std::string_view>()(text); }
};
template<class T> using ByKey = std::unordered_map<std::string, T, Hash, std::equal_to<>>;

// Only a file with this error is replaced. After other errors, such as a full disk or missing permissions, it may still
// be fine.
struct Damaged : std::runtime_error {
    using runtime_error::runtime_error;
};

// The file, as a table of keys and values.
class Table {
public:
    // If it isn't shared with other processes, it can also be read when the disk is full.
    Table(const std::filesystem::path& file, bool isShared, int patience = LOCK_PATIENCE) {
        const int result = sqlite3_open(file.c_str(), &database);
        closing.reset(database); // must be closed even if it could not be opened
        if (result != SQLITE_OK) Fail();
        sqlite3_busy_timeout(database, patience);
        if (!isShared) Run("PRAGMA locking_mode = EXCLUSIVE");
        Run("PRAGMA journal_mode = WAL");
        Run("PRAGMA synchronous = NORMAL");
        sqlite3_wal_autocheckpoint(database, LARGEST_JOURNAL);
        Run("CREATE TABLE IF NOT EXISTS settings (key TEXT PRIMARY KEY, value) WITHOUT ROWID");
    }

    ByKey<Value> ReadAll() {
        Statement check(*this, "PRAGMA quick_check(1)");
        if (!check.Step() || check.Text(0) != "ok") throw Damaged(check.Text(0));
        ByKey<Value> all;
        Statement rows(*this, "SELECT key, value FROM settings");
        while (rows.Step()) all.emplace(rows.Text(0), rows.ValueAt(1));
        return all;
    }

    // Writes all changes or none. A change without a value deletes its key.
    void Write(const ByKey<std::optional<Value>>& changes, bool isEmptiedFirst, int patience) {
        sqlite3_busy_timeout(database, patience);
        Run("BEGIN IMMEDIATE");
        try {
            if (isEmptiedFirst) Run("DELETE FROM settings");
            Statement set(*this, "INSERT OR REPLACE INTO settings VALUES (?, ?)");
            Statement remove(*this, "DELETE FROM settings WHERE key = ?");
            for (const auto& [key, value] : changes) {
                Statement& statement = value ? set : remove;
                statement.Bind(1, key);
                if (value) std::visit([&](const auto& v) { statement.Bind(2, v); }, *value);
                statement.Step();
                statement.Again();
            }
            Run("COMMIT");
        } catch (...) {
            sqlite3_exec(database, "ROLLBACK", nullptr, nullptr, nullptr);
            throw;
        }
    }

private:
    class Statement {
    public:
        Statement(Table& table, const char* sql) : table(table) {
            if (sqlite3_prepare_v2(table.database, sql, -1, &statement, nullptr) != SQLITE_OK) table.Fail();
        }
        Statement(const Statement&) = delete;
        ~Statement() { sqlite3_finalize(statement); }

        void Bind(int at, int value) { sqlite3_bind_int(statement, at, value); }
        void Bind(int at, float value) { sqlite3_bind_double(statement, at, value); }
        void Bind(int at, const std::string& value) {
            sqlite3_bind_text64(statement, at, value.data(), value.size(), SQLITE_STATIC, SQLITE_UTF8);
        }
        bool Step() {
            const int result = sqlite3_step(statement);
            if (result != SQLITE_ROW && result != SQLITE_DONE) table.Fail();
            return result == SQLITE_ROW;
        }
        void Again() { sqlite3_reset(statement); }

        std::string Text(int column) {
            const auto* text = reinterpret_cast<const char*>(sqlite3_column_text(statement, column));
            return text ? std::string(text, std::size_t(sqlite3_column_bytes(statement, column))) : "";
        }
        Value ValueAt(int column) {
            switch (sqlite3_column_type(statement, column)) {
            case SQLITE_INTEGER: return sqlite3_column_int(statement, column);
            case SQLITE_FLOAT: return float(sqlite3_column_double(statement, column));
            default: return Text(column);
            }
        }

    private:
        Table& table;
        sqlite3_stmt* statement = nullptr;
    };

    void Run(const char* sql) {
        if (sqlite3_exec(database, sql, nullptr, nullptr, nullptr) != SQLITE_OK) Fail();
    }

    [[noreturn]] void Fail() {
        const int code = sqlite3_errcode(database);
        const std::string what = sqlite3_errmsg(database);
        if (code == SQLITE_CORRUPT || code == SQLITE_NOTADB) throw Damaged(what);
        throw std::runtime_error(what);
    }

    sqlite3* database = nullptr;
    std::unique_ptr<sqlite3, decltype(&sqlite3_close_v2)> closing{nullptr, sqlite3_close_v2};
};

// Renames the file and its journal to a name in the same folder that is still free.
void SetAside(const std::filesystem::path& file) {
    std::string aside;
    for (int i = 1; aside.empty() || std::filesystem::exists(aside); ++i)
        aside = Format("{}.unreadable-{}", file.string(), i);
    std::filesystem::rename(file, aside);
    std::error_code isAbsent;
    std::filesystem::rename(file.string() + "-wal", aside + "-wal", isAbsent);
    std::filesystem::remove(file.string() + "-shm", isAbsent);
}

}

struct Settings::Store {
    ByKey<Value> values;        // what the game reads; only for the main thread
    std::filesystem::path file; // empty: in memory only
    bool wasDamaged = false;

    ~Store() {
        if (!writer.joinable()) return;
        {
            std::lock_guard lock(changing);
            isClosing = true;
        }
        changed.notify_one();
        writer.join();
        Save();
    }

    void Open(const std::filesystem::path& wanted) {
        file = wanted;
        try {
            if (file.has_parent_path()) std::filesystem::create_directories(file.parent_path());
            try {
                Read();
            } catch (const Damaged& damage) {
                table = nullptr;
                SetAside(file);
                wasDamaged = true;
                LogError("The settings could not be read ({}). They are kept beside {}", damage.what(), file.string());
                Read();
            }
        } catch (const std::exception& e) {
            table = nullptr;
            isRefused = true;
            ReadCopy();
            LogError("Settings will be lost at the end: {}: {}", file.string(), e.what());
        }
        writer = std::thread([this] { KeepWriting(); });
    }

    template<class T> T Get(std::string_view key, T otherwise) const {
        const auto found = values.find(key);
        const T* value = found == values.end() ? nullptr : std::get_if<T>(&found->second);
        return value ? *value : std::move(otherwise);
    }

    void Set(std::string_view key, Value value) {
        const auto found = values.find(key);
        if (found == values.end()) values.emplace(key, value);
        else if (found->second == value) return;
        else found->second = value;
        Change([&] { changes.insert_or_assign(std::string(key), std::move(value)); });
    }

    void Delete(std::string_view key) {
        const auto found = values.find(key);
        if (found == values.end()) return;
        values.erase(found);
        Change([&] { changes.insert_or_assign(std::string(key), std::nullopt); });
    }

    void DeleteAll() {
        values.clear();
        Change([&] {
            changes.clear();
            isEmptied = true;
        });
    }

    bool CanSave() const { return file.empty() || !isRefused; }

    void BeginGroup() {
        std::lock_guard lock(changing);
        ++groups;
    }
    void EndGroup() {
        {
            std::lock_guard lock(changing);
            if (--groups > 0 || !std::exchange(isSaveDue, false)) return;
        }
        Save();
    }

    bool Save() {
        const bool isSaved = file.empty() || Write([] { return true; });
        TellTrouble();
        return isSaved;
    }

private:
    void Read() {
        try {
            ReadFrom(true);
        } catch (const Damaged&) {
            throw;
        } catch (const std::exception&) {
            // If the disk is full, the file can still be read, but not shared with other processes.
            table = nullptr;
            ReadFrom(false);
            isRefused = true; // until a change could be written
        }
    }

    void ReadFrom(bool isShared) {
        table = std::make_unique<Table>(file, isShared, isShared ? LOCK_PATIENCE : 0);
        values = table->ReadAll();
    }

    // SQLite can't even read a file in a read-only folder. So this reads a copy, and the player keeps their settings.
    void ReadCopy() try {
        const TemporaryFolder aside;
        for (const char* part : {"", "-wal"})
            if (std::filesystem::is_regular_file(file.string() + part))
                std::filesystem::copy_file(file.string() + part, aside / ("copy" + std::string(part)));
        values = known = Table(aside / "copy", false).ReadAll();
    } catch (const std::exception& error) {
        LogError("{} can't be read: {}", file.string(), error.what());
    }

    // Opens a file that could not be opened at startup. Throws if it differs from what ReadCopy has found, because what
    // the game could not read must never be overwritten.
    void OpenLate(int patience) {
        if (file.has_parent_path()) std::filesystem::create_directories(file.parent_path());
        auto late = std::make_unique<Table>(file, true, patience);
        if (late->ReadAll() != known) throw std::runtime_error("it holds what could not be read");
        table = std::move(late);
    }

    template<class F> void Change(F note) {
        if (file.empty()) return;
        bool isFirst;
        {
            std::lock_guard lock(changing);
            isFirst = !HasChanges();
            newestChange = Steady::now();
            if (isFirst) oldestChange = newestChange;
            note();
        }
        if (isFirst) changed.notify_one();
        if (hasTrouble) TellTrouble();
    }

    void KeepWriting() {
        while (true) {
            std::unique_lock lock(changing);
            changed.wait(lock, [this] { return isClosing || HasChanges(); });
            if (changed.wait_for(lock, LOOK_TIME, [this] { return isClosing; })) return;
            lock.unlock();
            Write([this] { return IsDue(); });
        }
    }

    bool HasChanges() const { return isEmptied || !changes.empty(); }
    bool IsDue() const {
        const auto now = Steady::now();
        const bool isQuiet = now - newestChange >= QUIET_TIME;
        return now - oldestChange >= (isQuiet ? GATHER_TIME : LONGEST_WAIT);
    }

    // Writes all changes so far to the disk, if isWanted returns true. If that fails, they are kept for the next time.
    template<class F> bool Write(F isWanted) {
        std::lock_guard inOrder(writing);
        ByKey<std::optional<Value>> taken;
        bool isEmptiedFirst = false;
        int patience = LOCK_PATIENCE;
        {
            std::lock_guard lock(changing);
            if (!HasChanges() || !isWanted()) return true;
            if (groups > 0) return isSaveDue = true;
            taken.swap(changes);
            std::swap(isEmptiedFirst, isEmptied);
            if (isRefused && !isClosing) patience = 0; // a retry doesn't keep the game waiting
        }
        try {
            if (!table) OpenLate(patience);
            table->Write(taken, isEmptiedFirst, patience);
            isRefused = false;
            return true;
        } catch (const std::exception& e) {
            std::lock_guard lock(changing);
            if (!isEmptied) changes.merge(taken); // newer changes stay
            isEmptied |= isEmptiedFirst;
            oldestChange = Steady::now();
            trouble = e.what();
            hasTrouble = isRefused = true;
            changed.notify_one(); // wakes the writer thread, which went to sleep if it saw `changes` empty
            return false;
        }
    }

    // The main thread calls this to log an error of the writer thread, which may not use the log itself.
    void TellTrouble() {
        std::lock_guard lock(changing);
        if (hasTrouble.exchange(false) && trouble != toldTrouble) LogError("Settings can't be written: {}", trouble);
        toldTrouble = trouble;
    }

    using Steady = std::chrono::steady_clock;

    std::mutex writing;  // held from taking changes until they are on the disk
    std::mutex changing; // guards the members below, if they have no other guard
    std::condition_variable changed;
    ByKey<std::optional<Value>> changes; // since the last write; a key without a value was deleted
    bool isEmptied = false;              // DeleteAll was called before these changes
    Steady::time_point oldestChange, newestChange;
    int groups = 0;         // open Groups; nothing is written while there are any
    bool isSaveDue = false; // a save was postponed until the last Group ends
    bool isClosing = false;
    std::string trouble, toldTrouble;
    std::atomic<bool> hasTrouble = false;
    std::atomic<bool> isRefused = false; // the last attempt to open or write the file has failed
    std::unique_ptr<Table> table;        // guarded by `writing`; null if the file could not be opened yet
    // The values at startup, if only a copy of the file could be read. OpenLate compares the file with them.
    ByKey<Value> known;
    std::thread writer;
};

Settings::Settings() : store(std::make_unique<Store>()) {}
Settings::Settings(std::filesystem::path file) : Settings() { store->Open(file); }
Settings::~Settings() = default;

int Settings::GetInt(std::string_view key, int otherwise) const { return store->Get(key, otherwise); }
float Settings::GetFloat(std::string_view key, float otherwise) const { return store->Get(key, otherwise); }
std::string Settings::GetText(std::string_view key, std::string_view otherwise) const {
    return store->Get(key, std::string(otherwise));
}

void Settings::SetInt(std::string_view key, int value) { store->Set(key, value); }
void Settings::SetFloat(std::string_view key, float value) { store->Set(key, value); }
void Settings::SetText(std::string_view key, std::string_view value) { store->Set(key, std::string(value)); }

bool Settings::Has(std::string_view key) const { return store->values.contains(key); }
void Settings::Delete(std::string_view key) { store->Delete(key); }
void Settings::DeleteAll() { store->DeleteAll(); }

std::vector<std::string> Settings::Keys() const {
    std::vector<std::string> keys;
    for (const auto& [key, value] : store->values) keys.push_back(key);
    std::ranges::sort(keys);
    return keys;
}

bool Settings::Save() { return store->Save(); }
Settings::Group::Group(Settings& settings) : settings(settings) { settings.store->BeginGroup(); }
Settings::Group::~Group() { settings.store->EndGroup(); }
bool Settings::WasDamaged() const { return store->wasDamaged; }
bool Settings::CanSave() const { return store->CanSave(); }

}
