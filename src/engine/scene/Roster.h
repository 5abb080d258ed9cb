#pragma once

#include <algorithm>
#include <cstddef>
#include <vector>

namespace engine {

/// All living things of a class, the older first. Those that are gone leave a null until the list is tidied.
template <class T>
class Roster {
public:
    void Add(T* one) { all.push_back(one); }
    void Remove(T* one) {
        last = Find(one);
        all[last] = nullptr;
        if (++gaps * 2 < all.size()) return;
        last -= static_cast<size_t>(std::count(all.begin(), all.begin() + static_cast<ptrdiff_t>(last), nullptr));
        std::erase(all, nullptr);
        gaps = 0;
    }
    const std::vector<T*>& All() const { return all; }

private:
    /// Neighbours mostly go together, a whole scene from its first to its last: looks around the one that went before.
    size_t Find(const T* one) const {
        for (size_t up = std::min(last, all.size()), down = up;; ++up) {
            if (up < all.size() && all[up] == one) return up;
            if (down > 0 && all[--down] == one) return down;
        }
    }

    std::vector<T*> all;
    size_t gaps = 0;
    size_t last = 0;  // place of the one that went last
};

}  // namespace engine
