#pragma once

#include <functional>

namespace engine {

/// Hands work to the main thread, from any thread; it runs in order at the beginning of the next frame.
void Post(std::function<void()> work);
/// The same, once that much frame time has passed; main thread only.
void PostAfter(float seconds, std::function<void()> work);

/// Runs what was posted before this call and is due, in order; the frame loop calls it.
void RunPosted();
/// Forgets all posted work; the application object calls it at its very end, after the singles are gone.
void DropPosted();

}  // namespace engine
