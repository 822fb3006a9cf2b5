#include "game/core/stored.h"
#include "engine/base/service.h"
#include "engine/store/settings.h"

namespace turnsong {

// Ids can contain anything, so only the parts of the key around them are compared.
bool StoredKey::Fits(std::string_view name, TypeCode itsKind) const {
    if (itsKind != kind) return false;
    std::string_view rest = key;
    for (bool isFirst = true;; isFirst = false) {
        const std::size_t gap = rest.find('{');
        const std::string_view part = rest.substr(0, gap);
        if (gap == rest.npos) return isFirst ? name == part : name.ends_with(part);
        const std::size_t at = name.find(part);
        if (at == name.npos || (isFirst && at > 0)) return false;
        name.remove_prefix(at + part.size());
        rest.remove_prefix(rest.find('}') + 1);
    }
}

namespace stored {

static void SaveIf(Saving saving) {
    if (saving == Saving::AtOnce) The<Settings>().Save();
}

int Read(const std::string& key, int otherwise) { return The<Settings>().GetInt(key, otherwise); }
bool Read(const std::string& key, bool otherwise) { return The<Settings>().GetInt(key, otherwise) > 0; }
float Read(const std::string& key, float otherwise) { return The<Settings>().GetFloat(key, otherwise); }
std::string Read(const std::string& key, std::string_view otherwise) { return The<Settings>().GetText(key, otherwise); }
Date Read(const std::string& key, Date otherwise) { return ReadDate(The<Settings>().GetText(key)).value_or(otherwise); }

void Write(const std::string& key, int value, Saving saving) {
    The<Settings>().SetInt(key, value);
    SaveIf(saving);
}
void Write(const std::string& key, float value, Saving saving) {
    The<Settings>().SetFloat(key, value);
    SaveIf(saving);
}
void Write(const std::string& key, const std::string& value, Saving saving) {
    The<Settings>().SetText(key, value);
    SaveIf(saving);
}
void Write(const std::string& key, Date value, Saving saving) {
    Write(key, value == Date() ? std::string() : StoreDate(value), saving);
}

bool Has(const std::string& key) { return The<Settings>().Has(key); }
void Delete(const std::string& key, Saving saving) {
    The<Settings>().Delete(key);
    SaveIf(saving);
}

}

}
