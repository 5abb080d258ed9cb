/*
 * Holds the build options with their built-in values and overwrites some of them from the host's
 * configuration. `Config` first remembers the present values through `Configured`, then reads the
 * section "Config", passes the debug switch on to the log and writes a summary. Options that it
 * does not read stay as they are.
 */
#include "data/ZKBuildOptionDefine.h"

#include <tuple>

#include "data/EnumNames.h"
#include "engine/base/Ini.h"
#include "engine/base/Log.h"
#include "engine/base/Ref.h"
#include "engine/system/Phone.h"

using Options = ZKBuildOptionDefine;

std::string Options::version = "1.37";
std::string Options::bundle = "30";
Options::Production Options::productionType = Options::DeveloperTest;
bool Options::useGameDataInApp = true;
bool Options::skipVersionChecking = false;
bool Options::skipNotice = true;
bool Options::useTutorial = false;
bool Options::useLimitedOffers = false;
bool Options::useDebugLog = true;
bool Options::useDebugTracer = false;
bool Options::displayFPS = false;
bool Options::displayMem = false;
bool Options::displayTurn = false;
bool Options::useEncrypt = true;
bool Options::useTracking = false;
ZKInAppPurchaseEvent::Market Options::market = ZKInAppPurchaseEvent::Test;
ZKLocalization::Locale Options::locale = ZKLocalization::System;

/// A member by name or number; anything else counts as a missing key.
template <class E>
static E Member(const engine::Ini& ini, std::string_view key, E missing) {
    std::string text = ini.Get("Config", key);
    E value = missing;
    int number;
    // The name is tried first, then the number, and a number without a name is refused. For
    // `Production`, "1" gives `Demo`, while "7" gives `missing`.
    if (!FromName(text, value) && engine::ReadInt(text, number) && !NameOf(E(number)).empty()) value = E(number);
    return value;
}

// References to the options that `Config` reads, so one list serves to copy them out and to assign
// them back. An option added to `Config` belongs here and, at the same place, in
// `ConfiguredValues`; otherwise its configured value survives into the next application object.
static auto Configured() {
    return std::tie(Options::productionType, Options::market, Options::locale, Options::version, Options::bundle,
                    Options::useGameDataInApp, Options::useDebugLog, Options::useEncrypt, Options::useTracking,
                    Options::skipNotice, Options::useLimitedOffers);
}
using ConfiguredValues = std::tuple<Options::Production, ZKInAppPurchaseEvent::Market, ZKLocalization::Locale,
                                    std::string, std::string, bool, bool, bool, bool, bool, bool>;

void ZKBuildOptionDefine::Config() {
    // The next application object begins with the built-in values again.
    engine::DropWithApp([before = ConfiguredValues(Configured())] { Configured() = before; });

    engine::Ini ini(engine::Host::Configuration());
    // Without the key this becomes `Publish`, not the built-in `DeveloperTest`; market and locale
    // fall back to their present values.
    productionType = Member(ini, "Production", Publish);
    market = Member(ini, "Market", market);
    locale = Member(ini, "Locale", locale);
    version = ini.Get("Config", "Version", version);
    bundle = ini.Get("Config", "Bundle", bundle);
    // The fallbacks of these switches are fixed here and can differ from the built-in values:
    // `useDebugLog` begins as true but turns false without its key.
    useGameDataInApp = ini.GetBool("Config", "InApp", true);
    useDebugLog = ini.GetBool("Config", "Debug", false);
    useEncrypt = ini.GetBool("Config", "Encrypt", true);
    useTracking = ini.GetBool("Config", "Tracking", true);
    skipNotice = ini.GetBool("Config", "SkipNotice", false);
    useLimitedOffers = ini.GetBool("Config", "LimitedOffers", false);
    engine::Log::SetDebugLines(useDebugLog);

    // These lines are written whatever `Debug` says.
    auto write = [place = std::source_location::current()](std::string_view name, engine::FormatValue value) {
        // `place` is taken once in `Config`, so all lines of the summary carry the same source
        // position.
        engine::Log::Write(engine::LogLevel::Log, std::string(name) + engine::ToText(value), place);
    };
    write("Config....................", "");
    write("Production : ", NameOf(productionType));
    write("Version : ", version);
    write("Bundle : ", bundle);
    write("Market : ", NameOf(market));
    write("InApp : ", useGameDataInApp);
    write("Encrypt : ", useEncrypt);
    write("Tracking : ", useTracking);
    write("Debug : ", useDebugLog);
}
