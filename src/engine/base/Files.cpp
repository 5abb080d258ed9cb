#include "engine/base/Files.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <cerrno>
#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <system_error>
#include <vector>

#include "engine/base/Ref.h"
#include "engine/base/Text.h"

namespace engine {

namespace {

namespace fs = std::filesystem;

std::string dataFolder;

/// The folder of a run that has been given none.
struct TemporaryData {
    ~TemporaryData() { Remove(); }

    void Make() {
        std::error_code failed;
        path = (fs::temp_directory_path(failed) / "run-data-XXXXXX").string();
        if (failed || !mkdtemp(path.data())) path.clear();
    }
    void Remove() {
        std::error_code ignored;
        if (!path.empty()) fs::remove_all(path, ignored);
        path.clear();
    }

    std::string path;
};
TemporaryData temporary;

/// The place on disk; "" when the path leads outside.
std::string Place(std::string_view path) {
    if (Files::Folder().empty() || path.find('\0') != path.npos) return "";
    if (path.starts_with(dataFolder) && path.substr(dataFolder.size()).find('/') == 0)
        path.remove_prefix(dataFolder.size());
    std::string place = dataFolder;
    for (const std::string& name : Split(path, '/')) {
        if (name == "..") return "";
        if (!name.empty() && name != ".") place += '/' + name;
    }
    return place;
}

/// The place of a file, with the folders above it; "" when there can be none.
std::string PlaceToWrite(std::string_view path) {
    std::string place = Place(path);
    if (place == dataFolder) return "";
    std::error_code failed;
    fs::create_directories(fs::path(place).parent_path(), failed);
    return failed ? "" : place;
}

/// Opens a file that only this user may read, writes and waits for the disk.
bool WriteOut(const std::string& place, std::string_view bytes, int mode) {
    int file = open(place.c_str(), O_WRONLY | O_CREAT | O_CLOEXEC | mode, 0600);
    if (file < 0) return false;
    bool done = true;
    while (done && !bytes.empty()) {
        ssize_t written = write(file, bytes.data(), bytes.size());
        done = written > 0;
        if (done) bytes.remove_prefix(written);
    }
    done = done && (mode == O_APPEND || fsync(file) == 0);
    return close(file) == 0 && done;
}

/// What killed runs have begun to write: `NAME.PROCESS.new`.
void RemoveHalves(const std::string& folder) {
    std::error_code failed;
    for (fs::directory_iterator at(folder, failed), end; !failed && at != end; at.increment(failed)) {
        const std::vector<std::string> parts = Split(at->path().filename().string(), '.');
        int process = 0;
        if (parts.size() < 3 || parts.back() != "new" || !ReadInt(parts[parts.size() - 2], process)) continue;
        std::error_code ignored;
        if (process > 0 && kill(process, 0) != 0 && errno == ESRCH) fs::remove(at->path(), ignored);
    }
}

}  // namespace

std::string Files::Folder() {
    if (dataFolder.empty()) {
        temporary.Make();
        SetFolder(temporary.path);
    }
    return dataFolder;
}

void Files::SetFolder(const std::string& folder) {
    if (folder != temporary.path) temporary.Remove();
    if (!folder.empty())
        DropWithApp([] {
            dataFolder.clear();
            temporary.Remove();
        });
    std::error_code ignored;
    dataFolder = folder.empty() ? "" : fs::absolute(folder, ignored).lexically_normal().string();
    while (dataFolder.size() > 1 && dataFolder.back() == '/')
        dataFolder.pop_back();
    if (!dataFolder.empty()) RemoveHalves(dataFolder);
}

std::string Files::UserFolder(const std::string& name) {
    const char* data = std::getenv("XDG_DATA_HOME");
    if (data && *data == '/') return std::string(data) + '/' + name;
    const char* home = std::getenv("HOME");
    return std::string(home && *home ? home : "/tmp") + "/.local/share/" + name;
}

bool Files::MakeFolder(std::string_view path) {
    std::string place = Place(path);
    std::error_code failed;
    if (!place.empty()) fs::create_directories(place, failed);
    return !place.empty() && fs::is_directory(place, failed);
}

bool Files::Exists(std::string_view path) {
    std::string place = Place(path);
    std::error_code ignored;
    return !place.empty() && fs::exists(place, ignored);
}

std::optional<std::string> Files::Read(std::string_view path) {
    std::string place = Place(path);
    return place.empty() ? std::nullopt : detail::ReadWhole(place);
}

bool Files::Write(std::string_view path, std::string_view bytes) {
    std::string place = PlaceToWrite(path);
    if (place.empty()) return false;
    // Of this process alone: two copies of the program may write at the same time.
    std::string second = Format("{0}.{1}.new", place, getpid());
    if (WriteOut(second, bytes, O_TRUNC) && std::rename(second.c_str(), place.c_str()) == 0) return true;
    std::remove(second.c_str());
    return false;
}

bool Files::Append(std::string_view path, std::string_view bytes) {
    std::string place = PlaceToWrite(path);
    return !place.empty() && WriteOut(place, bytes, O_APPEND);
}

bool Files::Delete(std::string_view path) {
    std::string place = Place(path);
    return place != dataFolder && !place.empty() && std::remove(place.c_str()) == 0;
}

bool Files::SetAside(std::string_view path) {
    std::string place = Place(path);
    return place != dataFolder && !place.empty() && std::rename(place.c_str(), (place + ".damaged").c_str()) == 0;
}

Files::Turn::Turn() : folder(-1) {
    if (MakeFolder("")) folder = open(dataFolder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    if (folder >= 0) flock(folder, LOCK_EX);
}
Files::Turn::~Turn() {
    if (folder >= 0) close(folder);
}

std::optional<std::string> detail::ReadWhole(const std::string& path) {
    std::error_code failed;
    if (!fs::is_regular_file(path, failed)) return std::nullopt;
    std::FILE* file = std::fopen(path.c_str(), "rb");
    if (!file) return std::nullopt;
    std::string bytes;
    size_t size = fs::file_size(path, failed);
    if (!failed) bytes.resize(size);
    bytes.resize(std::fread(bytes.data(), 1, bytes.size(), file));
    bool whole = !std::ferror(file);
    std::fclose(file);
    return whole ? std::optional(std::move(bytes)) : std::nullopt;
}

}  // namespace engine
