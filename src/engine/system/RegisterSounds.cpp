#include "engine/scene/RegisterEngine.h"
#include "engine/scene/Values.h"
#include "engine/system/Audio.h"

namespace engine {

void RegisterSounds() {
    Describe<Sound>("Sound")
        .Field<&Sound::clip>("clip")
        .Field<&Sound::volume>("volume")
        .Field<&Sound::pitch>("pitch")
        .Field<&Sound::loop>("loop")
        .Field<&Sound::automatic>("auto");
}

}  // namespace engine
