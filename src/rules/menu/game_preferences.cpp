#include "rules/menu/game_preferences.h"

#include "base/files.h"

static std::string path() { return Files::data_folder() + "opening_menu.cfg"; }

GamePreferences::GamePreferences() { _file.load(path()); }

bool GamePreferences::save() const { return _file.save(path()); }

void GamePreferences::reset() {
    for (const char* section : {"audio", "display", "controls"}) _file.erase_section(section);
}
