#pragma once
#include "kit/kit.h"

/// Tells all active components of an object that are of a kind, too. Each may destroy or add others meanwhile.
///     Tell<HandlesTap>(balloon, [&](auto& handler) { handler.OnTap(finger); });
template <class Kind, class F>
void Tell(Ref<Object> whom, F call)
{
    if (!whom) return;
    for (auto& component : std::vector(whom->Components()))
        if (auto* kind = dynamic_cast<Kind*>(component.get()); kind && component->IsActive()) Guard(*component, [&] { call(*kind); });
}
