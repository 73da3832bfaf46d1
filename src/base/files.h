// Files of the player: saves and settings, in one folder for each user.
#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "base/numbers.h"

namespace Files {

// Where the player's files lie, with a slash at the end. Set once at the start, by tests for each test.
const std::string& data_folder();
void set_data_folder(std::string folder);  // makes it if need be
// One game at a time works in it, for as long as its process lives. False: after so many seconds another one
// still does. Where the system can't tell, nobody is kept out.
bool hold_data_folder(double patience = 0);

std::optional<std::string> read(
    const std::string& path);  // ordinary files only, and none that would fill the memory

enum class Written { done, not_opened, no_room, not_verified };
// All or nothing: the bytes go to a file beside it, onto the device, are read back and compared, and only
// then take the place of the old file. A cut of power leaves the old file or the new one; so does a device
// that refuses the new name. What is no file stays, and `not_opened` tells of it.
Written write(const std::string& path, std::string_view bytes);

// The same in two steps, for whoever has an older file to go back to. What is written outlives the game. A
// cut of power it outlives only when it is flushed, for which a phone takes 0.1 s: that can be done on a
// thread.
Written write_ahead(const std::string& path, std::string_view bytes);
Written flush(const std::string& path);

// In tests and stories: a device that takes so long for each file and each folder, or refuses them in the
// end, or only the folders.
void pretend_device(double flush_seconds, bool refuses = false, bool only_folders = false);

bool exists(const std::string& path);
bool is_missing(const std::string& path);  // nothing at all lies there, for certain
Int size(const std::string& path);         // 0 when there is none
Int changed(const std::string& path);      // unix time in seconds, 0 when there is none
bool remove(const std::string& path);      // no folder
bool put_aside(const std::string& path);   // it stays beside its old place, under a name of its own

// The names of a folder's files, sorted, if it can be read.
std::optional<std::vector<std::string>> list(const std::string& folder);

}  // namespace Files
