#pragma once
#include <unordered_map>

/// Remembers what was made lately: at least so many things, at most twice as many.
template <class Key, class Value>
class Recent {
public:
    explicit Recent(size_t size) : size(size) {}

    /// Good until so many others were asked for.
    template <class Make>
    const Value& Get(const Key& key, Make make)
    {
        if (auto known = fresh.find(key); known != fresh.end()) return known->second;
        if (auto known = old.extract(key)) return fresh.insert(std::move(known)).position->second;
        if (fresh.size() >= size) old = std::exchange(fresh, {});
        return fresh.emplace(key, make()).first->second;
    }

private:
    size_t size;
    std::unordered_map<Key, Value> fresh, old;
};
