// What the player chose for sound, picture and touch, and the shop that he played last. There is one copy for
// the whole run, read once. Every change counts at once; `save` writes them all.
#pragma once

#include <string>
#include <type_traits>

#include "base/config_file.h"
#include "rules/day/save_store.h"

template <class T>
struct Preference {
    const char* section;
    const char* key;
    T otherwise;  // as long as the player has chosen nothing
};

class GamePreferences {
public:
    static constexpr Preference<bool> MUTE{"audio", "mute", false};
    static constexpr Preference<Int> VOLUME{"audio", "volume", 80};  // in percent
    static constexpr Preference<bool> MUSIC_ENABLED{"audio", "music_enabled", true};
    static constexpr Preference<Int> MUSIC_VOLUME{"audio", "music_volume", 70};
    static constexpr Preference<Int> FPS{"display", "fps", 60};
    static constexpr Preference<bool> VIBRATION{"controls", "vibration", true};
    static constexpr Preference<double> HOLD{"controls", "hold", 0.85};  // of the lever, in seconds
    static constexpr Preference<Int> ITEM_DRAG_HOLD_MS{"controls", "item_drag_hold_ms", 100};
    static constexpr Preference<bool> AUTO_DIALOGUE{"controls", "auto_dialogue", false};
    // The name of its saves without the folder, which may move.
    static constexpr Preference<std::string_view> ACTIVE{"save", "active", SaveStore::FIRST_SHOP};

    GamePreferences();

    template <class T>
    auto get(const Preference<T>& which) const {
        return _file.get(which.section, which.key, which.otherwise);
    }
    template <class T>
    void set(const Preference<T>& which, const std::type_identity_t<T>& value) {
        _file.set(which.section, which.key, value);
    }
    template <class T>
    void forget(const Preference<T>& which) {
        _file.erase(which.section, which.key);
    }
    void reset();  // the settings, not the shop

    bool save() const;

private:
    ConfigFile _file;
};
