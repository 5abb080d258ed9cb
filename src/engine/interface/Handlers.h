#pragma once

#include <functional>
#include <memory>
#include <utility>
#include <vector>

#include "engine/base/Log.h"
#include "engine/base/Ref.h"

namespace engine {

/// A list of handlers, run in order: the layout's first, then those added by code. Handlers may be added and removed
/// while the list runs; a handler whose owner is gone is passed over.
template <class... A>
class Handlers {
public:
    using Call = std::function<void(A...)>;

    int Add(Call call) {  // answers a handle for `Remove`
        entries.push_back({++last, std::make_shared<Call>(std::move(call)), {}, false});
        return last;
    }
    int Add(Referable* owner, Call call) {
        entries.push_back({++last, std::make_shared<Call>(std::move(call)), owner, true});
        return last;
    }
    void Remove(int handle) {
        for (size_t i = 0; i < entries.size(); ++i)
            if (entries[i].handle == handle) return void(entries.erase(entries.begin() + static_cast<long>(i)));
    }
    void Clear() { entries.clear(); }
    bool Empty() const { return entries.empty(); }

    void Run(A... args) {
        const auto now = entries;
        for (const Entry& entry : now) {
            bool still = false;
            for (const Entry& e : entries)
                still |= e.handle == entry.handle;
            if (still && (!entry.owned || entry.owner)) Guarded([&] { (*entry.call)(args...); });
        }
    }

private:
    struct Entry {
        int handle;
        std::shared_ptr<Call> call;
        Ref<Referable> owner;
        bool owned;
    };
    std::vector<Entry> entries;
    int last = 0;
};

}  // namespace engine
