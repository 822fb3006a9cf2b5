#pragma once
#include <filesystem>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// The device's key-value store for ints, floats and strings. Reads come from memory. Changes are written to the disk
// together, at least once a second and on Save, so a killed process loses at most the last second.
class Settings {
public:
    Settings();                                    // in memory only, for tests and other runs without a data folder
    explicit Settings(std::filesystem::path file); // a damaged file is renamed, see WasDamaged
    ~Settings();

    // These return `otherwise` if there is no value, or one of another type.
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

    bool Save(); // false if the disk can't be written; the changes are then saved later

    // Changes made while a Group exists are written in one transaction, so a killed process leaves all of them, or
    // none.
    class Group {
    public:
        explicit Group(Settings&);
        Group(const Group&) = delete;
        ~Group();

    private:
        Settings& settings;
    };

    // For messages to the player
    bool WasDamaged() const; // true if the file was damaged, and a new one was begun
    bool CanSave() const;    // false while the disk can't be written, for example because it is full

private:
    struct Store;
    std::unique_ptr<Store> store;
};

}
