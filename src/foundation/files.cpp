#include "foundation/files.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <cerrno>
#include <cstdlib>
#include <fstream>
#include <mutex>
#include <utility>

namespace Tavro::Foundation {

namespace {

bool WriteAll(int file, std::string_view content) {
    while (!content.empty()) {
        const ssize_t written = write(file, content.data(), content.size());
        if (written < 0 && errno == EINTR) continue;
        if (written <= 0) return false;
        content.remove_prefix(static_cast<size_t>(written));
    }
    return fsync(file) == 0;
}

std::filesystem::path DefaultDataPath() {
    if (const char* data = std::getenv("XDG_DATA_HOME"); data && *data) return std::filesystem::path(data) / "tavro";
    const char* home = std::getenv("HOME");
    return std::filesystem::path(home ? home : "") / ".local/share/tavro";
}

std::mutex dataPathLock;
std::filesystem::path dataPath;

}  // namespace

std::optional<std::string> ReadFile(const std::filesystem::path& path) {
    std::error_code error;
    if (!std::filesystem::is_regular_file(path, error)) return std::nullopt;
    const auto size = std::filesystem::file_size(path, error);
    std::ifstream file(path, std::ios::binary);
    if (error || !file) return std::nullopt;
    std::string content(size, '\0');  // at once: text that grows as it is read is copied several times
    file.read(content.data(), static_cast<std::streamsize>(size));
    content.resize(static_cast<size_t>(file.gcount()));
    return content;
}

bool WriteFile(const std::filesystem::path& path, std::string_view content, FileAccess access) {
    std::error_code error;
    if (path.has_parent_path()) std::filesystem::create_directories(path.parent_path(), error);
    const std::filesystem::path fresh = path.string() + ".new";
    const mode_t mode = access == FileAccess::OwnerOnly ? 0600 : 0644;
    unlink(fresh.c_str());  // what a crash left behind may have other rights
    const int file = open(fresh.c_str(), O_WRONLY | O_CREAT | O_EXCL | O_CLOEXEC, mode);
    if (file < 0) return false;
    const bool written = WriteAll(file, content);
    if (close(file) != 0 || !written) {
        unlink(fresh.c_str());
        return false;
    }
    std::filesystem::rename(fresh, path, error);
    return !error;
}

std::filesystem::path PersistentDataPath() {
    const std::lock_guard guard(dataPathLock);
    return dataPath.empty() ? DefaultDataPath() : dataPath;
}

void SetPersistentDataPath(std::filesystem::path path) {
    const std::lock_guard guard(dataPathLock);
    dataPath = std::move(path);
}

}  // namespace Tavro::Foundation
