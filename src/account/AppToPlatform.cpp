/*
 * Passes the game's calls on to the phone's host and store, and sends their answers to scene
 * objects by name. The store calls and the settings page check for a host first; the getters and
 * the permission calls go straight through. No state is held here: even the token is read from
 * `ZKGameManager`.
 */
#include "account/AppToPlatform.h"

#include "engine/base/Ref.h"
#include "engine/system/Phone.h"
#include "engine/system/Services.h"
#include "match/ZKGameManager.h"

using engine::Host;

AppToPlatform* AppToPlatform::Singleton() {
    static engine::Single<AppToPlatform> platform;
    return &*platform;
}

std::string AppToPlatform::GetConfig() const {
    return Host::Configuration();
}
std::string AppToPlatform::GetCountry() const {
    return Host::Country();
}
std::string AppToPlatform::GetLocale() const {
    return Host::Locale();
}
std::string AppToPlatform::GetToken() const {
    return ZKGameManager::Singleton()->token;
}

bool AppToPlatform::CheckPermission() const {
    return Host::PermissionGranted();
}
void AppToPlatform::RequestPermission() const {
    Host::RequestPermission([](const std::string& answer) { Host::SendTo("Title", "ResponsePermission", answer); });
}
void AppToPlatform::OpenAppInfo() const {
    if (Host::Present()) Host::OpenAppSettings();
}

void AppToPlatform::IAPInit() const {
    if (Host::Present()) engine::Store::Start();
}
void AppToPlatform::PurchaseProduct(const std::string& product, const std::string& payload) const {
    // Without a host this returns before the store is asked, so "PurchaseManager" hears no answer
    // from here.
    if (!Host::Present()) return;
    engine::Store::Purchase(product, payload, [](const std::string& answer) {
        Host::SendTo("PurchaseManager", "PurchaseProductReceive", answer);
    });
}
void AppToPlatform::ConsumeProduct(const std::string& product) const {
    if (Host::Present()) engine::Store::Consume(product);
}
