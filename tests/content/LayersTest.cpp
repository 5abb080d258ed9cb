/*
 * Reads the includes of every room in `src/` and fails where a room knows one that stands too far
 * down in the README's table. The order of that table is the rule itself, so moving a row changes
 * what is allowed.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <regex>

#include "engine/base/BuildFolders.h"

namespace fs = std::filesystem;

/// The rooms of `src/` in the order in which the README's table lists them.
static std::vector<std::string> Rooms(const fs::path& top) {
    std::vector<std::string> rooms;
    std::ifstream text(top / "README.md");
    const std::regex room("`src/(\\w+)/`");
    for (std::string line; std::getline(text, line);)
        if (line.starts_with("| `src/"))
            for (std::sregex_iterator at(line.begin(), line.end(), room), end; at != end; ++at)
                rooms.push_back((*at)[1]);
    return rooms;
}

TEST(Layers, KnowOnlyWhomTheyMay) {
    const fs::path top = fs::path(engine::BuiltContentFolder()).parent_path();
    const std::vector<std::string> rooms = Rooms(top);
    // A name that isn't in the table gets rooms.size(), which is beyond every limit below.
    const auto place = [&](const std::string& room) { return std::ranges::find(rooms, room) - rooms.begin(); };
    const auto match = place("match"), server = place("server");
    ASSERT_LT(match, server);
    constexpr std::string_view include = "#include \"";
    for (const fs::directory_entry& each : fs::recursive_directory_iterator(top / "src")) {
        const fs::path file = each.path().lexically_relative(top / "src");
        const std::string room = *file.begin();
        if (!each.is_regular_file() || room == file) continue;  // the programs know every room
        ASSERT_NE(place(room), std::ssize(rooms)) << room << " stands in no table";
        // A header may know rooms up to its own. Other files reach further: up to match if their
        // room stands before it, otherwise up to the last room before server.
        const auto lowest = file.extension() == ".h" ? place(room) : place(room) < match ? match : server - 1;
        std::ifstream text(each.path());
        for (std::string line; std::getline(text, line);) {
            // An include without a slash names no room.
            const size_t end = line.find('/');
            if (!line.starts_with(include) || end == line.npos) continue;
            const auto known = place(line.substr(include.size(), end - include.size()));
            EXPECT_LE(known, std::max(lowest, place(room))) << file << ": " << line;
            // These two may not know the lobby, whatever the order allows.
            const bool servesLobby = room == "net" || room == "account";
            EXPECT_FALSE(servesLobby && known == place("lobby")) << file << ": " << line;
        }
    }
}
