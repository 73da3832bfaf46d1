#include "base/files.h"

#include <algorithm>
#include <atomic>
#include <cerrno>
#include <chrono>
#include <fcntl.h>
#include <filesystem>
#include <fstream>
#include <sstream>
#include <sys/file.h>
#include <sys/stat.h>
#include <thread>
#include <unistd.h>
#include <utility>

#include "base/outside.h"
#include "base/text.h"

namespace fs = std::filesystem;

namespace Files {

static std::string folder_name = "./";
static int held_folder = -1;  // open until the game ends
static std::atomic<double> pretended_seconds = 0;
static std::atomic<bool> refuses_files = false, refuses_folders = false;  // as tests pretend

const std::string& data_folder() { return folder_name; }

void set_data_folder(std::string folder) {
    if (!folder.ends_with('/')) folder += '/';
    std::error_code ignored;  // a folder that can't be made shows at the first write
    fs::create_directories(folder, ignored);
    folder_name = std::move(folder);
}

// The lock lies on the folder itself, so it needs no room on the disk. Programs that the game starts don't
// inherit it. A phone may begin the game anew in its old process, which then holds it still.
bool hold_data_folder(double patience) {
    constexpr double PAUSE = 0.05;
    if (held_folder >= 0) ::close(std::exchange(held_folder, -1));
    const int folder = ::open(folder_name.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    if (folder < 0) return true;
    while (::flock(folder, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK) {
        if (patience <= 0) {
            ::close(folder);
            return false;
        }
        std::this_thread::sleep_for(std::chrono::duration<double>(PAUSE));
        patience -= PAUSE;
    }
    held_folder = folder;
    return true;
}

// Somebody may have removed it while the game runs.
static bool make_folder_anew() {
    std::error_code ignored;
    if (fs::exists(folder_name, ignored)) return false;
    set_data_folder(folder_name);
    if (held_folder >= 0) hold_data_folder();
    return true;
}

std::optional<std::string> read(const std::string& path) {
    constexpr Int MOST_BYTES = 256 << 20;
    if (!exists(path)) return std::nullopt;  // a pipe would wait for its other end, maybe for ever
    if (size(path) > MOST_BYTES) return std::nullopt;
    std::ifstream file(path, std::ios::binary);
    std::ostringstream bytes;
    if (!file) return std::nullopt;
    if (!(bytes << file.rdbuf()) && size(path) > 0) return std::nullopt;  // an empty file counts as a failure
    return std::move(bytes).str();
}

void pretend_device(double flush_seconds, bool refuses, bool only_folders) {
    pretended_seconds = flush_seconds;
    refuses_files = refuses && !only_folders;
    refuses_folders = refuses;
}

static bool flush(int file, bool is_refused) {
    if (pretended_seconds > 0) Outside::wait(pretended_seconds);
    if (::fsync(file) != 0) return false;
    if (is_refused) errno = EIO;
    return !is_refused;
}

// By what the system has just refused.
static bool is_disk_full() { return errno == ENOSPC || errno == EDQUOT || errno == EFBIG; }

// The new name is on the device only when the folder is. Some file systems can't flush a folder by itself;
// that refuses nothing.
static Written flush_folder_of(const std::string& path) {
    const int folder = ::open(fs::path(path).parent_path().c_str(), O_RDONLY | O_CLOEXEC);
    if (folder < 0) return Written::done;
    Written written = Written::done;
    if (!flush(folder, refuses_folders)) {
        if (is_disk_full()) written = Written::no_room;
        if (errno == EIO) written = Written::not_verified;
    }
    ::close(folder);
    return written;
}

static bool write_whole(int file, std::string_view bytes) {
    while (!bytes.empty()) {
        ssize_t written = ::write(file, bytes.data(), bytes.size());
        if (written < 0 && errno != EINTR) return false;
        if (written > 0) bytes.remove_prefix(static_cast<std::size_t>(written));
    }
    return true;
}

// What an earlier save has left there may belong to somebody else. A folder stays.
static int open_anew(const std::string& path) {
    remove(path);
    return ::open(path.c_str(), O_WRONLY | O_CREAT | O_EXCL | O_CLOEXEC, 0600);
}

static Written replace(const std::string& path, std::string_view bytes, bool flushes) {
    std::error_code ignored;
    const fs::file_type there = fs::status(path, ignored).type();
    if (there != fs::file_type::regular && there != fs::file_type::not_found) return Written::not_opened;
    std::string beside = path + ".new";
    int file = open_anew(beside);
    if (file < 0 && make_folder_anew()) file = open_anew(beside);
    if (file < 0) return is_disk_full() ? Written::no_room : Written::not_opened;
    bool sound = write_whole(file, bytes) && (!flushes || flush(file, refuses_files));
    const bool is_full = !sound && is_disk_full();
    sound &= ::close(file) == 0;
    sound = sound && read(beside) == bytes && ::rename(beside.c_str(), path.c_str()) == 0;
    if (sound) return Written::done;
    remove(beside);
    return is_full ? Written::no_room : Written::not_verified;
}

Written write(const std::string& path, std::string_view bytes) {
    const Written written = replace(path, bytes, true);
    return written == Written::done ? flush_folder_of(path) : written;
}

Written write_ahead(const std::string& path, std::string_view bytes) { return replace(path, bytes, false); }

Written flush(const std::string& path) {
    const int file = ::open(path.c_str(), O_RDONLY | O_CLOEXEC);
    if (file < 0) return Written::not_opened;
    const bool is_done = flush(file, refuses_files), is_full = !is_done && is_disk_full();
    ::close(file);
    const Written named = flush_folder_of(path);
    return is_done ? named : is_full ? Written::no_room : Written::not_verified;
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

bool remove(const std::string& path) { return ::unlink(path.c_str()) == 0; }

bool put_aside(const std::string& path) {
    constexpr Int MOST = 100;
    for (Int number = 1; number <= MOST; ++number) {
        const std::string beside = format_text("%s.aside_%d", path, number);
        if (is_missing(beside)) return ::rename(path.c_str(), beside.c_str()) == 0;
    }
    return false;
}

std::optional<std::vector<std::string>> list(const std::string& folder) {
    std::vector<std::string> names;
    std::error_code failed, ignored;
    for (fs::directory_iterator file(folder, failed), end; file != end; file.increment(failed)) {
        if (file->is_regular_file(ignored)) names.push_back(file->path().filename());
    }
    if (failed) return std::nullopt;
    std::ranges::sort(names);
    return names;
}

}  // namespace Files
