/*
 * Brings the downloaded bundles up to date and opens them. The list fetched from the server is
 * stored on the device, read back, checked and compared with the bundle cache; what is missing is
 * then loaded one by one with its progress on the panel. Afterwards the bundles are opened in the
 * order of the list and handed to the global data and the resources. The patch number in
 * ZKGlobalData is part of their addresses, so it has to be set before an address is built. A
 * bundle that fails to load while being opened leads to a restart without the stored list.
 */
#include <algorithm>
#include <optional>

#include "data/ResourceInfoManager.h"
#include "data/ZKBuildOptionDefine.h"
#include "data/ZKGlobalData.h"
#include "data/ZKLocalization.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/base/XmlRecord.h"
#include "engine/scene/Resources.h"
#include "engine/system/BundleCache.h"
#include "engine/system/Http.h"
#include "lobby/Title.h"
#include "match/ZKGameManager.h"
#include "ui/Kit.h"
#include "ui/MessageBox.h"
#include "ui/ScreenParts.h"

// Files that a build without content of its own downloads: the patch server names them in a list, which stays here.

using engine::BundleCache;
using engine::Files;
using engine::Task;
using engine::ToText;

static constexpr const char* StoredList = "PatchList.xml";

// The list -----------------------------------------------------------------------------------------------------------

/// Names become parts of addresses and files.
static bool IsSound(const AssetBundlePatchList::PatchInfo& bundle) {
    // Plain ASCII ranges, so no locale changes the result. "Effect_2" passes, while "a.b" and
    // "a/b" fail: a dot or slash could change the path built from the name.
    const auto isAllowed = [](char c) {
        return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9') || c == '_' || c == '-';
    };
    return !bundle.name.empty() && std::ranges::all_of(bundle.name, isAllowed) && bundle.size > 0;
}

static std::shared_ptr<AssetBundlePatchList> ReadList() {
    const auto text = Files::Read(StoredList);
    if (!text) return nullptr;
    auto list = std::make_shared<AssetBundlePatchList>();
    std::string fault;
    // One wrong bundle discards the whole list. A list without bundles passes, since all_of is
    // true for no elements.
    if (engine::ReadRecord(*text, *list, &fault) && std::ranges::all_of(list->patchList, IsSound)) return list;
    engine::Log::Error("{0} cannot be used: {1}", StoredList, fault.empty() ? "a wrong bundle" : fault);
    return nullptr;
}

void Title::LoadLocalPatchList() {
    // Zero comes first, so that a missing or faulty list doesn't leave the number of an earlier
    // one behind.
    ZKGlobalData::Singleton()->SetPatch(0);
    patchList = ReadList();
    if (!patchList) return;
    ZKGlobalData::Singleton()->SetPatch(patchList->patchVersion);
    if (ZKBuildOptionDefine::productionType != ZKBuildOptionDefine::DeveloperTest && !patchList->bundleVersion.empty())
        ZKBuildOptionDefine::bundle = patchList->bundleVersion;
}

std::string Title::GetPatchURL() {
    const bool isApple = ZKBuildOptionDefine::market == ZKInAppPurchaseEvent::Apple;
    return ZKGlobalData::PATCH_URL() + (isApple ? "ios" : "android");
}

// With patch 12 on Apple, "PatchList.xml" gives PATCH_URL followed by "ios/12/PatchList.xml". The
// number is read at each call, so addresses follow SetPatch at once.
static std::string PatchAddress(const std::string& file) {
    return Title::GetPatchURL() + "/" + ToText(ZKGlobalData::Singleton()->Patch()) + "/" + file;
}
static std::string BundleAddress(const std::string& name) {
    return PatchAddress(name + ".bundle");
}

// Collects the bundles that the cache lacks in the listed version. Without a list the result is
// empty too, just as when nothing is missing, so patchList has to be tested as well.
Task Title::CollectPatchList() {
    co_await engine::WaitUntil(BundleCache::Ready);
    collectedPatchList.clear();
    if (!patchList) co_return;
    for (const auto& bundle : patchList->patchList)
        if (!BundleCache::Has(BundleAddress(bundle.name), bundle.version)) collectedPatchList.push_back(bundle);
}

// Download -----------------------------------------------------------------------------------------------------------

static void SetPatchText(engine::Label* label, const char* key) {
    SetText(label, ZKLocalization::getString(key));
}

Task Title::OfferPatch() {
    const int yes = co_await MessageBox::Ask("Update", "update2", "", MessageBox::MB_OK);
    if (yes != 1) co_return ZKGameManager::Singleton()->Quit();
    co_await PatchProgress();
}

Task Title::PatchProgress() {
    // Kept in an optional so that it can be released before the bundles are opened; on an early
    // return it lasts until GiveUp is through.
    std::optional<MessageBox::Hold> lock(std::in_place);
    Entrance::Show(panelPatch, true);
    if (patchSlider) patchSlider->Set(0);
    SetText(patchPercent, "");
    SetPatchText(patchLabel, "login48");
    const auto list = engine::Get(PatchAddress(StoredList));
    co_await list;
    if (!list->Ok()) co_return co_await GiveUp("Error", "MessageInfoTips4");
    // The text is stored before it is used, because LoadLocalPatchList reads the file and not this
    // answer. That call also sets the patch number for the bundle addresses below.
    const bool isStored = Files::Write(StoredList, list->text);
    SetPatchText(patchLabel, "login49");
    LoadLocalPatchList();
    if (!isStored || !patchList) co_return co_await GiveUp("Error", "MessageInfoTips7");

    SetPatchText(patchLabel, "login50");
    co_await CollectPatchList();
    if (collectedPatchList.empty()) SetPatchText(patchLabel, "login51");
    for (size_t i = 0; i < collectedPatchList.size(); ++i) {
        // A copy, because the loop waits between frames while the vector is a member that
        // CollectPatchList clears.
        const AssetBundlePatchList::PatchInfo bundle = collectedPatchList[i];
        const auto load = BundleCache::Load(BundleAddress(bundle.name), bundle.version, bundle.size, bundle.crc);
        while (!load->Done()) {
            ShowPatchProgress(bundle, load->Progress(), i + 1);
            co_await engine::NextFrame{};
        }
        // The free space is looked at only after a failure, to choose the message: a bundle of
        // 50,000,000 bytes with 20,000,000 free gives "MessageInfoTips8".
        if (!load->error.empty())
            co_return co_await GiveUp("Error",
                                      BundleCache::FreeSpace() < bundle.size ? "MessageInfoTips8" : "MessageInfoTips7");
    }
    SetPatchText(patchLabel, "login53");
    lock.reset();
    Entrance::Show(panelPatch, false);
    SetStatus("login53");
    co_await LoadGameDataAssetBundle();
}

void Title::ShowPatchProgress(const AssetBundlePatchList::PatchInfo& bundle, float progress, size_t number) {
    // Half of a bundle of 2,500,000 bytes counts as 1250 of 2500 thousands. As the first of three
    // it shows "50.00% 1/3": the percentage is that of this bundle, not of the whole download.
    const int size = bundle.size / 1000;
    const int done = static_cast<int>(progress * static_cast<float>(size));
    SetText(patchLabel, ZKLocalization::getString("login52") + " " +
                            engine::Format("{0} : {1:N0}k/{2:N0}k", bundle.name, done, size));
    SetText(patchPercent, engine::Format("{0:F2}% {1}/{2}", progress * 100, number, collectedPatchList.size()));
    if (patchSlider) patchSlider->Set(progress);
}

// Opening ------------------------------------------------------------------------------------------------------------

static std::shared_ptr<engine::Bundle>* PlaceOf(const std::string& name) {
    ZKGlobalData& global = *ZKGlobalData::Singleton();
    const std::pair<const char*, std::shared_ptr<engine::Bundle>*> places[] = {
        {"GameData", &global.dataScriptAssetBundle}, {"Effect", &global.effectAssetBundle},
        {"Champion", &global.championAssetBundle},   {"Monster", &global.monsterAssetBundle},
        {"Illust", &global.illustAssetBundle},       {"Sound", &global.soundAssetBundle},
        {"Dungeon", &global.dungeonAssetBundle},     {"UIScene", &global.uisceneAssetBundle},
    };
    // Null for a name outside the table. Such a bundle is still loaded, but gets no global place
    // and isn't added to the resources.
    const auto* found = std::ranges::find(places, name, [](const auto& each) { return each.first; });
    return found == std::end(places) ? nullptr : found->second;
}

/// All are loaded once more, from the beginning.
static Task BeginAnew() {
    co_await MessageBox::Ask("Error", "update3", "", MessageBox::MB_OK);
    // Both the number and the stored list go before the restart; otherwise the next start would
    // read the same list again.
    ZKGlobalData::Singleton()->SetPatch(0);
    Files::Delete(StoredList);
    ZKGameManager::Singleton()->Restart();
}

Task Title::LoadGameDataAssetBundle() {
    // Looked up afresh, so that bundles still missing after a download are noticed here, before
    // the first one is opened.
    co_await CollectPatchList();
    if (!patchList || !collectedPatchList.empty()) co_return co_await BeginAnew();
    for (const AssetBundlePatchList::PatchInfo& bundle : patchList->patchList) {
        const auto load = BundleCache::Load(BundleAddress(bundle.name), bundle.version, bundle.size, bundle.crc);
        co_await load;
        if (!load->error.empty()) {
            engine::Log::Debug("{0}: {1}", bundle.name, load->error);
            co_return co_await BeginAnew();
        }
        if (auto* place = PlaceOf(bundle.name)) {
            *place = load->bundle;
            // The pointer to the bytes shares ownership with the bundle, so the bytes live as long
            // as either holder needs them.
            if (!engine::Resources::AddBundle(bundle.name, {load->bundle, &load->bundle->bytes}))
                co_return co_await GiveUp("Error", "damagedGame");
        }
        // Awaited inside the loop, so bundles listed after "GameData" are opened only once the
        // resource information has been loaded.
        if (bundle.name == "GameData") co_await ResourceInfoManager::Singleton()->StartLoadResourceInfo();
    }
    co_await DataLoaded();
}
