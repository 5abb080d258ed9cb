#pragma once

#include <string>

#include "data/ZKInAppPurchaseEvent.h"
#include "data/ZKLocalization.h"

/// What this build of the game is. `Config` reads the host's configuration once at start-up; then nothing changes but
/// `bundle`.
class ZKBuildOptionDefine {
public:
    enum Production : int { Publish, Demo, DeveloperTest };

    static void Config();

    static std::string version, bundle;
    static Production productionType;
    static bool useGameDataInApp, skipVersionChecking, skipNotice, useTutorial;
    static bool useLimitedOffers;  // the lobby puts one before the player
    static bool useDebugLog;       // the same as `engine::Log::DebugLines`
    static bool useDebugTracer;    // trace lines, see ZKDebugTracer
    static bool displayFPS, displayMem, displayTurn;
    static bool useEncrypt, useTracking;
    static ZKInAppPurchaseEvent::Market market;
    static ZKLocalization::Locale locale;
};
