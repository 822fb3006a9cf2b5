#include "engine/device/device.h"
#include "engine/base/log.h"
#include "engine/store/settings.h"
#include <SDL_clipboard.h>
#include <SDL_locale.h>
#include <SDL_misc.h>
#include <algorithm>
#include <random>

namespace engine {

constexpr char ID_KEY[] = "device_id";

std::string MakeUuid() {
    std::random_device chance;
    std::string uuid = "xxxxxxxx-xxxx-4xxx-yxxx-xxxxxxxxxxxx";
    for (char& letter : uuid) {
        if (letter == 'x') letter = "0123456789abcdef"[chance() % 16];
        else if (letter == 'y') letter = "89ab"[chance() % 4];
    }
    return uuid;
}

std::string SystemLanguage() {
    const std::unique_ptr<SDL_Locale, decltype(&SDL_free)> preferred(SDL_GetPreferredLocales(), SDL_free);
    return preferred && preferred->language ? preferred->language : "en";
}

void Device::TakeId(Settings& settings) {
    id = settings.GetText(ID_KEY);
    if (!id.empty()) return;
    id = MakeUuid();
    settings.SetText(ID_KEY, id);
}

bool Device::OpenLink(const std::string& address) {
    const std::string start = ToLower(address.substr(0, 8));
    const bool isWeb = start.starts_with("http://") || start == "https://";
    const bool isPlain = std::ranges::all_of(address, [](unsigned char c) { return c > ' ' && c < 127 && c != '"'; });
    if (!isWeb || !isPlain || address.size() <= 8) {
        LogWarning("This is no web address and isn't opened: {}", address);
        return false;
    }
    openedLinks.push_back(address);
    return !opensLinks || SDL_OpenURL(address.c_str()) == 0;
}

void Device::Copy(const std::string& text) {
    clipboard = text;
    if (usesSystemClipboard) SDL_SetClipboardText(text.c_str());
}

std::string Device::ClipboardText() const {
    if (!usesSystemClipboard) return clipboard;
    const std::unique_ptr<char, decltype(&SDL_free)> text(SDL_GetClipboardText(), SDL_free);
    return text ? text.get() : "";
}

}
