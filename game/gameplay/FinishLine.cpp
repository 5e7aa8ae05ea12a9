#include "game/gameplay/FinishLine.h"

REGISTER(FinishRibbon)
REGISTER(WhiteFlash)

void FinishRibbon::Tear()
{
    Move(object, {260, 90}, 0.7f);
    Turn(object, {0, 0, -70}, 0.7f);
    Fade(object, 0, 0.3f).After(0.4f);
}

void FinishRibbon::Mend()
{
    StopTweens(object);
    object->position = {}, object->rotation = {}, object->alpha = 1;
}

void WhiteFlash::Flash(float coming, float staying)
{
    StopTweens(object);
    object->Show();
    object->alpha = 0;
    Sequence(object).Next(Fade(object, 1, coming)).Pause(staying).Next(Fade(object, 0, 0.6f)).Then([this] { object->Hide(); });
}
