#pragma once
#include "kit/kit.h"

/// All components of a kind that are on, in the order in which they came: each has one step in every frame. Any of them
/// may come or go meanwhile.
template <class T>
class Moved {
public:
    static void Join(T* one)
    {
        if (std::find(all.begin(), all.end(), Ref<T>(one)) == all.end()) all.push_back(one);
    }
    static void Step()
    {
        for (size_t i = 0; i < all.size(); ++i)
            if (auto one = all[i]; one && one->IsActive()) Guard(*one, [&] { one->Step(); });
        std::erase_if(all, [](auto& one) { return !one || !one->IsActive(); });
    }

private:
    static inline std::vector<Ref<T>> all;
};

/// Nobody moves backwards, or so fast that a frame would never end.
inline float Tempo(float speed) { return speed > 0 ? std::min(speed, 100.0f) : 0; }
