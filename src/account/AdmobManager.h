#pragma once

#include <functional>
#include <string>

#include "engine/base/Ref.h"

/// Shows adverts between the parts of the game.
class AdmobManager {
public:
    static AdmobManager* Singleton() { return &*manager; }

    void Init() {}
    /// A full-screen advert for that place; calls back when it is over, or at once when none is due.
    void ShowFull(const std::string&, const std::function<void(bool)>& done) {
        if (done) done(true);
    }

private:
    static inline engine::Single<AdmobManager> manager;
};
