/*
 * Describes the fields of Sound by name; `automatic` is called "auto", which C++ reserves as a
 * keyword.
 */
#include "engine/scene/RegisterEngine.h"
#include "engine/scene/Values.h"
#include "engine/system/Audio.h"

namespace engine {

void RegisterSounds() {
    Describe<Sound>("Sound")
        .Fields<&Sound::clip, &Sound::volume, &Sound::pitch, &Sound::loop>()
        .Field<&Sound::automatic>("auto");
}

}  // namespace engine
