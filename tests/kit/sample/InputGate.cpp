#include "Services.h"

REGISTER(InputGate)

void InputGate::CloseFor(float seconds)
{
    Stop(reopening);
    canInput = false;
    reopening = Run(Reopen(seconds));
}

Routine InputGate::Reopen(float seconds)
{
    co_await RealSeconds(seconds);
    canInput = true;
}
