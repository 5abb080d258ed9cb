/*
 * Draws numbers from the manager's one generator, so each call moves the sequence on for all later
 * callers. RandomPercent goes through RandomInt and is traced as that integer; RandomFloat leaves
 * no trace.
 */
#include "data/ZKDebugTracer.h"
#include "match/ZKGameManager.h"

int ZKGameManager::RandomInt(int min, int max) {
    const int number = randomGenerator.Next(min, max);
    ZKDebugTracer::Trace("\nRandom : {0}", number);
    return number;
}

float ZKGameManager::RandomPercent() {
    // A draw of 12345 becomes 12.345.
    return static_cast<float>(RandomInt(0, 100000)) * 0.001f;
}

float ZKGameManager::RandomFloat() {
    return static_cast<float>(randomGenerator.Sample());
}
