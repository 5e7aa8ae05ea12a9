#pragma once
#include "kit/scene/object.h"

/// Things that come and go often, known by the names of their templates. Given back they rest here, hidden, until one of
/// their name is wanted again.
///     pool->Spawn("stars", star)->position = {0, 20};
class Pool : public Component {
public:
    std::string folder;                             // of the templates

    /// It shows when this returns, at the end of the parent's children; without a parent it stays here.
    Ref<Object> Spawn(const std::string& name, Ref<Object> parent = {});
    /// Nothing happens when it has gone by then.
    void Despawn(Ref<Object> thing, float afterSeconds = 0);

    void Bind(Binder& b) override;

private:
    struct Kept { std::string name; Ref<Object> thing; bool rests = false; };
    std::vector<Kept> kept;
};
