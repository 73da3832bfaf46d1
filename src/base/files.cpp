#include "base/files.h"

#include <algorithm>
#include <cerrno>
#include <fcntl.h>
#include <filesystem>
#include <fstream>
#include <sstream>
#include <sys/stat.h>
#include <unistd.h>

namespace fs = std::filesystem;

namespace Files {

static std::string folder_name = "./";

const std::string& data_folder() { return folder_name; }

void set_data_folder(std::string folder) {
    if (!folder.ends_with('/')) folder += '/';
    std::error_code ignored;  // a folder that can't be made shows at the first write
    fs::create_directories(folder, ignored);
    folder_name = std::move(folder);
}

std::optional<std::string> read(const std::string& path) {
    std::ifstream file(path, std::ios::binary);
    std::ostringstream bytes;
    std::error_code ignored;
    if (!file || fs::is_directory(path, ignored)) return std::nullopt;
    if (!(bytes << file.rdbuf()) && size(path) > 0) return std::nullopt;  // an empty file counts as a failure
    return std::move(bytes).str();
}

static bool write_through(int file, std::string_view bytes) {
    while (!bytes.empty()) {
        ssize_t written = ::write(file, bytes.data(), bytes.size());
        if (written < 0 && errno != EINTR) return false;
        if (written > 0) bytes.remove_prefix(static_cast<std::size_t>(written));
    }
    return ::fsync(file) == 0;
}

Written write(const std::string& path, std::string_view bytes) {
    std::string beside = path + ".new";
    int file = ::open(beside.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0600);
    if (file < 0) return Written::not_opened;
    bool sound = write_through(file, bytes);
    sound &= ::close(file) == 0;
    sound = sound && read(beside) == bytes && ::rename(beside.c_str(), path.c_str()) == 0;
    if (!sound) {
        remove(beside);
        return Written::not_verified;
    }
    // The new name is on the device only when the folder is.
    int folder = ::open(fs::path(path).parent_path().c_str(), O_RDONLY | O_CLOEXEC);
    if (folder >= 0) {
        ::fsync(folder);
        ::close(folder);
    }
    return Written::done;
}

bool exists(const std::string& path) {
    std::error_code ignored;
    return fs::is_regular_file(path, ignored);
}

bool is_missing(const std::string& path) {
    std::error_code ignored;  // a folder that can't be entered tells nothing
    return fs::symlink_status(path, ignored).type() == fs::file_type::not_found;
}

Int size(const std::string& path) {
    std::error_code failed;
    auto bytes = fs::file_size(path, failed);
    return failed ? 0 : static_cast<Int>(bytes);
}

Int changed(const std::string& path) {
    struct stat about{};
    return ::stat(path.c_str(), &about) == 0 ? about.st_mtime : 0;
}

bool remove(const std::string& path) {
    std::error_code ignored;
    return fs::remove(path, ignored);
}

std::vector<Entry> list(const std::string& folder) {
    std::vector<Entry> entries;
    std::error_code ignored;
    for (fs::directory_iterator file(folder, ignored), end; file != end; file.increment(ignored)) {
        struct stat about{};
        if (::stat(file->path().c_str(), &about) != 0 || !S_ISREG(about.st_mode)) continue;
        entries.push_back({file->path().filename().string(), about.st_mtime});
    }
    std::ranges::sort(entries, {}, &Entry::name);
    return entries;
}

}  // namespace Files
