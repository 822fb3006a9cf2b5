#pragma once
#include "engine/base/text.h"
#include "game/core/backup_data.h"
#include "game/core/game_mode.h"
#include <algorithm>
#include <limits>
#include <type_traits>

namespace turnsong {

enum class Saving { Soon, AtOnce }; // Soon: within a second, together with other changes; AtOnce: before Set returns

// The key of a stored value, and its type in backups. Only the values listed in BACKED_UP can be restored.
struct StoredKey {
    std::string_view key; // "{}" stands for an id
    TypeCode kind;

    bool Fits(std::string_view name, TypeCode) const;
};

// Declares a stored value in one line. Its type is followed by the types of the ids that replace each "{}" in its key.
//
//     inline constexpr Stored<int> Tickets{"tickets", 3};
//     inline constexpr Stored<bool, std::string> IsGachaShown{"show_gacha_{}"};
//
//     Tickets()                  Tickets.Set(5)                     Tickets.Add(-1)
//     IsGachaShown("summer")     IsGachaShown.Set("summer", true)   IsGachaShown.Delete("summer")
//
// The type is int, float, std::string, bool or Date. An id is a text, a number or a value of an enum with NAMED_VALUES.
// A value that was never written, or can't be read, has its default. The default can also be a pointer to a field of
// GameConfig, whose current value is used.
template<class T, class... Ids> class Stored : public StoredKey {
public:
    using Default = std::conditional_t<std::is_same_v<T, std::string>, std::string_view, T>;
    // Set and the fields of GameConfig use a number for a bool: above 0 means true.
    using Given = std::conditional_t<std::is_same_v<T, bool>, int, T>;

    consteval Stored(std::string_view key, Default otherwise = {}, Saving saving = Saving::Soon)
        : StoredKey{CheckGaps(key), KindOf()}, otherwise(otherwise), saving(saving) {}
    consteval Stored(std::string_view key, const Given* otherwise, Saving saving = Saving::Soon)
        : StoredKey{CheckGaps(key), KindOf()}, configured(otherwise), saving(saving) {}
    consteval Stored(std::string_view key, Saving saving) : Stored(key, Default(), saving) {}

    T operator()(const Ids&... ids) const;
    void Set(const Ids&... ids, const Given& value) const;
    void Add(const Ids&... ids, T amount) const; // stops at the largest and the smallest value of T
    bool Has(const Ids&... ids) const;
    void Delete(const Ids&... ids) const;

    std::string Key(const Ids&... ids) const;
    BackupData Backup(const Ids&... ids) const { return BackupData::Create(Key(ids...), kind); }

private:
    static consteval TypeCode KindOf() {
        return std::is_same_v<T, float>                            ? TypeCode::Single
               : std::is_same_v<T, int> || std::is_same_v<T, bool> ? TypeCode::Int32
                                                                   : TypeCode::String;
    }
    static consteval std::string_view CheckGaps(std::string_view key) {
        if (std::ranges::count(key, '{') != sizeof...(Ids)) throw "A key has a gap for each id";
        return key;
    }

    Default otherwise{};
    const Given* configured = nullptr;
    Saving saving;
};

// Writes a stored value. Use this if a value has one name for reading and another for writing:
//
//     static constexpr Stored<int> GetTickets{"tickets", 3};
//     static constexpr StoredWriter SetTickets{GetTickets};
template<class T, class... Ids> class StoredWriter {
public:
    consteval explicit StoredWriter(const Stored<T, Ids...>& value) : value(value) {}
    void operator()(const Ids&... ids, const typename Stored<T, Ids...>::Given& now) const { value.Set(ids..., now); }

private:
    Stored<T, Ids...> value;
};

// ---- implementation

namespace stored {

int Read(const std::string& key, int otherwise);
bool Read(const std::string& key, bool otherwise);
float Read(const std::string& key, float otherwise);
std::string Read(const std::string& key, std::string_view otherwise);
Date Read(const std::string& key, Date otherwise);

void Write(const std::string& key, int value, Saving);
void Write(const std::string& key, float value, Saving);
void Write(const std::string& key, const std::string& value, Saving);
void Write(const std::string& key, Date value, Saving); // Date() is stored as ""

bool Has(const std::string& key);
void Delete(const std::string& key, Saving);

template<class Id> std::string TextOf(const Id& id) {
    if constexpr (std::is_enum_v<Id>) return NameOf(id);
    else return Format("{}", id);
}

}

template<class T, class... Ids> std::string Stored<T, Ids...>::Key(const Ids&... ids) const {
    return Format(key, stored::TextOf(ids)...);
}

template<class T, class... Ids> T Stored<T, Ids...>::operator()(const Ids&... ids) const {
    const std::string name = Key(ids...);
    if (!configured) return stored::Read(name, otherwise);
    if constexpr (std::is_same_v<T, bool>) return stored::Read(name, *configured > 0);
    else return stored::Read(name, Default(*configured));
}

template<class T, class... Ids> void Stored<T, Ids...>::Set(const Ids&... ids, const Given& value) const {
    stored::Write(Key(ids...), value, saving);
}

template<class T, class... Ids> void Stored<T, Ids...>::Add(const Ids&... ids, T amount) const {
    using Limits = std::numeric_limits<T>;
    const double sum = double((*this)(ids...)) + double(amount);
    Set(ids..., T(std::clamp(sum, double(Limits::lowest()), double(Limits::max()))));
}

template<class T, class... Ids> bool Stored<T, Ids...>::Has(const Ids&... ids) const {
    return stored::Has(Key(ids...));
}

template<class T, class... Ids> void Stored<T, Ids...>::Delete(const Ids&... ids) const {
    stored::Delete(Key(ids...), saving);
}

}
