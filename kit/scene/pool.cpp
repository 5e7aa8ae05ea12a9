#include "kit/scene/pool.h"
#include "kit/kit.h"

REGISTER(Pool)

void Pool::Bind(Binder& b) { b("folder", folder); }

Ref<Object> Pool::Spawn(const std::string& name, Ref<Object> parent)
{
    std::erase_if(kept, [](auto& k) { return !k.thing; });
    Object& place = parent ? *parent : *object;
    auto resting = std::find_if(kept.begin(), kept.end(), [&](auto& k) { return k.rests && k.name == name; });
    if (resting == kept.end()) return kept.emplace_back(Kept{name, Create(folder + "/" + name, place)}).thing;
    resting->rests = false;
    auto thing = resting->thing;                    // what wakes may spawn more
    thing->MoveUnder(place, Keep::Local);
    thing->Show();
    return thing;
}

void Pool::Despawn(Ref<Object> thing, float afterSeconds)
{
    if (afterSeconds > 0) return void(CallAfter(afterSeconds, [this, thing] { Despawn(thing); }));
    auto known = std::find_if(kept.begin(), kept.end(), [&](auto& k) { return k.thing == thing; });
    if (!thing || known == kept.end()) return;
    known->rests = true;
    thing->Hide();
    thing->MoveUnder(*object, Keep::Local);
}
