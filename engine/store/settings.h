#pragma once
#include <filesystem>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// The device's key-value store: whole numbers, numbers and texts in one key space. Reads come from memory. Writes
// reach the disk together, at least once a second and on Save, so a killed process loses at most the last second.
class Settings {
public:
    Settings();                                    // in memory only, for tests
    explicit Settings(std::filesystem::path file); // a damaged one is set aside, see WasSetAside
    ~Settings();

    // The default also answers for a value of another kind.
    int GetInt(std::string_view key, int otherwise = 0) const;
    float GetFloat(std::string_view key, float otherwise = 0) const;
    std::string GetText(std::string_view key, std::string_view otherwise = "") const;

    void SetInt(std::string_view key, int value);
    void SetFloat(std::string_view key, float value);
    void SetText(std::string_view key, std::string_view value);

    bool Has(std::string_view key) const;
    void Delete(std::string_view key);
    void DeleteAll();
    std::vector<std::string> Keys() const; // sorted

    bool Save(); // false if the disk refused; it is tried again

    // What is changed while one of these lives reaches the disk as one: a killed process leaves all of it or nothing.
    class Group {
    public:
        explicit Group(Settings&);
        Group(const Group&) = delete;
        ~Group();

    private:
        Settings& settings;
    };

    // What the player should know
    bool WasSetAside() const; // the last file was damaged, and a new one begins
    bool IsKept() const;      // false while the disk takes nothing: a full one for example

private:
    struct Store;
    std::unique_ptr<Store> store;
};

}
