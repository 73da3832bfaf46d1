// The game's own files, for tests that read them.
#pragma once

#include <filesystem>
#include <functional>
#include <string>

#include "base/content.h"
#include "base/files.h"

// Every file below a folder beside content/, under its name from there.
inline void read_folder(const std::string& folder,
                        const std::function<void(const std::string& file, const std::string& text)>& tell) {
    const std::filesystem::path top = Content::folder() + folder;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(top)) {
        if (!entry.is_regular_file()) continue;
        tell(std::filesystem::relative(entry.path(), top).string(), Files::read(entry.path()).value());
    }
}
