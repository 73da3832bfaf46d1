/*
 * Puts the number of the running process into the folder's name, clears away folders whose process
 * is gone, and hands the new one to Files; the destructor removes it with all it holds.
 */
#include "base/temporary_folder.h"

#include <cerrno>
#include <csignal>
#include <cstdio>
#include <filesystem>
#include <unistd.h>

#include "base/files.h"
#include "base/text.h"

namespace fs = std::filesystem;

static void remove_orphans() {
    std::error_code ignored;
    for (fs::directory_iterator entry(fs::temp_directory_path(), ignored), end; entry != end;
         entry.increment(ignored)) {
        int owner = 0;
        const bool is_ours = std::sscanf(entry->path().filename().c_str(), "kestravin_%d_", &owner) == 1;
        // Signal 0 only asks whether the process exists. Other errors, such as a missing
        // permission, mean that it does, so its folder stays.
        if (is_ours && kill(owner, 0) != 0 && errno == ESRCH) fs::remove_all(entry->path(), ignored);
    }
}

static std::string make_folder() {
    remove_orphans();
    std::string path = fs::temp_directory_path() / format_text("kestravin_%d_XXXXXX", getpid());
    if (!mkdtemp(path.data())) path += "_refused";  // shows at the first write
    return path + "/";
}

TemporaryFolder::TemporaryFolder() : path(make_folder()) { Files::set_data_folder(path); }

TemporaryFolder::~TemporaryFolder() {
    std::error_code ignored;
    fs::remove_all(path, ignored);
}
