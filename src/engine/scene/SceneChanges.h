#pragma once

namespace engine {

/// Scenes that come and go between frames. The frame loop calls these; the game uses `Scene.h`.
class SceneChanges {
public:
    static void Arrive();  // stage 3: reads on for a few milliseconds; a scene that is complete joins the others
    static void Finish();  // before the frame tasks: tells loads whose objects have had their `FirstFrame`
    static void Change();  // stage 11, after destroyed objects have gone: makes the change that was asked for last
};

}  // namespace engine
