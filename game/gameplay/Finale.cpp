#include "game/gameplay/Finale.h"
#include "game/gameplay/CloseAnim.h"
#include "game/gameplay/ModeBase.h"
#include "game/gameplay/PomboBeside.h"

void Finale::AtFirstFrame()
{
    if (object->Above<ModeBase>()) story = Tell(Story());   // outside of a game it can only be looked at
}

void Finale::OfferNext(bool isTime)
{
    if (isTime && !std::exchange(wasShown, true)) object->Show();
    else CloseAnim::Instance->OfferNext();
}

void Finale::Leave()
{
    if (!object->IsShown()) return;
    object->Above<PomboBeside>()->ComeBack();
    Fade(object, 0, 0.4f).Then([this] { object->Hide(); });
}

Ref<Running> Finale::Tell(Routine part) { return object->Above<ModeBase>()->Run(std::move(part)); }
