#pragma once

#include <string>

/// The game's door to the phone. Without a host it answers what `engine::Host` says then, and the store isn't called.
class AppToPlatform {
public:
    static AppToPlatform* Singleton();

    std::string GetConfig() const;   // INI text; empty when there is none
    std::string GetCountry() const;  // "KR"
    std::string GetLocale() const;   // "ko_KR"
    std::string GetToken() const;    // for pushed messages; empty until it has come

    bool CheckPermission() const;
    void RequestPermission() const;  // the object "Title" hears the answer in `ResponsePermission`: "true" or not
    void OpenAppInfo() const;        // in the phone's settings

    void IAPInit() const;
    /// The object "PurchaseManager" hears the answer in `PurchaseProductReceive`.
    void PurchaseProduct(const std::string& product, const std::string& payload) const;
    void ConsumeProduct(const std::string& product) const;
};
