#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace engine {

/// Files in the app's data folder. Paths are relative to it, or begin with `Folder()`; none leads outside. Failure is
/// an answer, never an exception.
class Files {
public:
    static std::string Folder();  // without a "/" at its end
    /// The folder is made when the first file is written. Without one the run has a temporary folder that goes with it.
    static void SetFolder(const std::string& folder);
    static std::string UserFolder(const std::string& program);  // where this user's system keeps a program's data

    static bool MakeFolder(std::string_view path);  // and those above it; true when it exists already
    static bool Exists(std::string_view path);      // a file or a folder
    static std::optional<std::string> Read(std::string_view path);
    /// Replaces the whole file, or leaves it as it was: a broken-off write is never seen.
    static bool Write(std::string_view path, std::string_view bytes);
    static bool Append(std::string_view path, std::string_view bytes);
    static bool Delete(std::string_view path);    // a file, or an empty folder; false when there was none
    static bool SetAside(std::string_view path);  // under its name and ".damaged", in place of an older one there

    /// Lets one copy of the program after the other read and change files of the data folder.
    class Turn {
    public:
        Turn();
        ~Turn();
        Turn(const Turn&) = delete;

    private:
        int folder;
    };
};

namespace detail {

std::optional<std::string> ReadWhole(const std::string& path);  // any file of the device

}  // namespace detail

}  // namespace engine
