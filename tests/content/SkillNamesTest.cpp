/*
 * Picks names out of the sources of skills and combat and checks that a sound or an effect of that
 * name exists. Literals inside a PlaySound call must be sounds, while those with one of four
 * beginnings may be either.
 */
#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <regex>
#include <sstream>

#include "engine/base/BuildFolders.h"
#include "engine/scene/App.h"
#include "engine/scene/Scene.h"
#include "engine/system/Audio.h"

namespace fs = std::filesystem;

/// A match goes on without those that it doesn't find.
TEST(SkillNames, AreThoseOfEffectsAndSounds) {
    const engine::App app{{.headless = true}};
    const auto isSound = [](const std::string& name) { return engine::SoundExists("Base/Sound/" + name); };
    const auto isEffect = [](const std::string& name) {
        // "Fire_Lv" is looked up as "Fire_Lv1", so only the first level is checked.
        const bool isOneOfLevels = name.ends_with("_Lv");  // the code adds the number
        return engine::TemplateExists("Base/Effect/MeshPrefabs/" + name + (isOneOfLevels ? "1" : ""));
    };
    // A call is read up to its semicolon, so both names of a conditional are taken. Literals with
    // a space, slash or dot don't match.
    const std::regex playing("PlaySound\\([^;]*;"), text("\"(\\w+)\""),
        effect("\"((Hero_|Boss_|Monster_|Debuff)\\w+)\"");
    for (const char* room : {"skills", "combat"})
        for (const fs::path& file :
             fs::recursive_directory_iterator(fs::path(engine::BuiltContentFolder()).parent_path() / "src" / room)) {
            std::ostringstream stream;
            stream << std::ifstream(file).rdbuf();
            const std::string code = stream.str();
            const std::sregex_iterator end;
            for (std::sregex_iterator call(code.begin(), code.end(), playing); call != end; ++call) {
                const std::string names = call->str();
                for (std::sregex_iterator at(names.begin(), names.end(), text); at != end; ++at)
                    EXPECT_TRUE(isSound((*at)[1])) << file << " plays " << (*at)[1];
            }
            // This also meets the names inside PlaySound calls, which is why a sound is accepted
            // here.
            for (std::sregex_iterator at(code.begin(), code.end(), effect); at != end; ++at)
                EXPECT_TRUE(isEffect((*at)[1]) || isSound((*at)[1])) << file << " names " << (*at)[1];
        }
}
