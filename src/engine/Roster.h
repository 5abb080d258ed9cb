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
        *std::find(all.rbegin(), all.rend(), one) = nullptr;  // what goes early is mostly young
        if (++gaps * 2 < all.size()) return;
        std::erase(all, nullptr);
        gaps = 0;
    }
    const std::vector<T*>& All() const { return all; }

private:
    std::vector<T*> all;
    size_t gaps = 0;
};

}  // namespace engine
