#pragma once
#include "kit/kit.h"

/// All components of a kind that are on, in the order in which they came: each has a step in every frame. Any of them may
/// come or go meanwhile.
template <class T>
struct Moved {
    static inline std::vector<Ref<T>> all;

    static void Join(T* one) { all.push_back(one); }
    static void Leave(T* one) { std::replace(all.begin(), all.end(), Ref<T>(one), Ref<T>()); }     // so that nobody is left out
    static void Step()
    {
        for (size_t i = 0; i < all.size(); ++i)
            if (auto one = all[i]) Guard(*one, [&] { one->Step(); });
        std::erase_if(all, [](auto& one) { return !one; });
    }
};
