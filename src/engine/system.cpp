#include "engine/system.h"

#include <SDL.h>

#include "base/files.h"
#include "base/text.h"

static bool has_player() {
    const char* display = SDL_GetCurrentVideoDriver();
    return display && !is_one_of(display, {"offscreen", "dummy"});
}

std::string System::name() { return SDL_GetPlatform(); }

bool System::is_phone() { return is_one_of(name(), {"Android", "iOS"}); }

bool System::use_data_folder() {
    char* folder = SDL_GetPrefPath(nullptr, "kestravin");
    if (folder) Files::set_data_folder(folder);
    SDL_free(folder);
    return folder != nullptr;
}

// Nothing that another program could take for more than an address.
static bool is_web_address(const std::string& address) {
    static constexpr std::string_view SIGNS =
        "abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789-._~:/?#[]@!$&'()*+,;=%";
    return (address.starts_with("https://") || address.starts_with("http://")) &&
           address.find_first_not_of(SIGNS) == std::string::npos;
}

bool System::open_link(const std::string& address) {
    if (!is_web_address(address)) return false;
    return !has_player() || SDL_OpenURL(address.c_str()) == 0;
}

void System::vibrate(double seconds) {
    if (!is_phone()) return;
    static SDL_Haptic* motor = [] {
        SDL_InitSubSystem(SDL_INIT_HAPTIC);
        SDL_Haptic* first = SDL_HapticOpen(0);
        if (first) SDL_HapticRumbleInit(first);
        return first;
    }();
    if (motor) SDL_HapticRumblePlay(motor, 1, static_cast<Uint32>(seconds * 1000));
}
