// Makes the files that the game reads its data from: PackDataTexts CONTENT_FOLDER GENERATED_FOLDER [MADE_TABLE...]
//
// A folder becomes one text: Korean/Lobby.txt, Korean/Battle.txt, ... are joined to Korean.txt. Of XML pieces, each a
// whole table, the records are joined, with a note where they come from: <!-- Agni.xml:2 -->. Then every text, also
// those that the build has made, gets its enciphered copy under Encrypt/.

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <iostream>
#include <pugixml.hpp>
#include <set>
#include <sstream>
#include <stdexcept>

#include "data/DataKey.h"
#include "engine/base/Cipher.h"

namespace fs = std::filesystem;

static std::string Read(const fs::path& path) {
    std::ifstream file(path, std::ios::binary);
    std::ostringstream text;
    text << file.rdbuf();
    if (!file) throw std::runtime_error("cannot read " + path.string());
    return text.str();
}

static void Write(const fs::path& path, const std::string& text) {
    fs::create_directories(path.parent_path());
    std::ofstream file(path, std::ios::binary);
    file << text;
    if (!file.flush()) throw std::runtime_error("cannot write " + path.string());
}

static std::string LineAt(const std::string& text, size_t place) {
    return std::to_string(1 + std::count(text.begin(), text.begin() + static_cast<std::ptrdiff_t>(place), '\n'));
}

/// Where the records of a table begin and end: behind the start tag of its root, and at its end tag.
static std::pair<size_t, size_t> Records(const std::string& table, const fs::path& path) {
    const auto parsed = pugi::xml_document().load_buffer(table.data(), table.size());
    if (!parsed)
        throw std::runtime_error(path.string() + ":" + LineAt(table, static_cast<size_t>(parsed.offset)) + ": " +
                                 parsed.description());
    size_t root = table.find('<');
    while (root != table.npos && (table[root + 1] == '?' || table[root + 1] == '!'))
        root = table.find('<', table.find(table[root + 1] == '?' ? "?>" : "-->", root));
    const size_t begin = table.find('>', root), end = table.rfind("</");
    if (root == table.npos || begin == table.npos || end == table.npos || end < begin)
        throw std::runtime_error("no records in " + path.string());
    return {begin + 1, end};
}

static std::string Join(const std::set<fs::path>& pieces) {
    std::string joined, end;
    for (const fs::path& piece : pieces) {
        if (piece.extension() != pieces.begin()->extension())
            throw std::runtime_error("pieces of different kinds: " + piece.string());
        const std::string text = Read(piece);
        if (piece.extension() != ".xml") {
            joined += text + "\n";
            continue;
        }
        const auto [first, last] = Records(text, piece);
        if (joined.empty()) joined = text.substr(0, first), end = text.substr(last);
        joined += "\n<!-- " + piece.filename().string() + ":" + LineAt(text, first) + " -->";
        joined += text.substr(first, last - first);
    }
    return joined + end;
}

static void Seal(const fs::path& name, const std::string& text, const fs::path& to) {
    const auto sealed = engine::EncryptAes256Ecb(engine::Md5(text) + text, DataKey());
    if (!sealed) throw std::runtime_error("the data key does not fit");
    Write(to / "Encrypt" / name.stem().concat(".txt"), engine::ToBase64(*sealed));
}

static void Pack(const fs::path& from, const fs::path& to) {
    fs::remove_all(to / "Encrypt");  // with the copies of texts that are gone
    for (const fs::directory_entry& entry : fs::directory_iterator(from)) {
        std::string text;
        if (entry.is_directory()) {
            const std::set<fs::path> pieces(fs::directory_iterator(entry.path()), {});
            if (pieces.empty()) continue;
            text = Join(pieces);
            Write(to / entry.path().filename().concat(pieces.begin()->extension().string()), text);
        } else {
            text = Read(entry.path());
        }
        Seal(entry.path(), text, to);
    }
}

int main(int count, char** arguments) try {
    if (count < 3) throw std::runtime_error("expected the folders of the content and of the generated files");
    const fs::path to = fs::path(arguments[2]) / "Base/DataScript";
    Pack(fs::path(arguments[1]) / "Base/DataScript", to);
    for (int i = 3; i < count; ++i)
        Seal(arguments[i], Read(arguments[i]), to);
} catch (const std::exception& error) {
    std::cerr << "PackDataTexts: " << error.what() << "\n";
    return 1;
}
