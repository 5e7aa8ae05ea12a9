#pragma once
#include "kit/ui/pointers.h"

/// Calls a handler by name on the nearest component that has one: on this object, its parent and so on up.
/// In a template: <Button click="OnAnyButtonClick(.)"/>; the argument is read as the handler's parameter.
class Button : public Selectable, public HandlesTap {
public:
    std::string click;
    Event<> Clicked;                                // for code that wants to hear of it, too

    void Click();
    void OnTap(Pointer&) override { if (IsUsable()) Click(); }
    void Submit() override { Click(); }
    void Bind(Binder& b) override { Selectable::Bind(b), b("click", click); }
};

/// Calls a handler as buttons do: "OnClose" or "OnChoice(3)", on the nearest component that has it, from the caller's object
/// upwards. Where the call names no value, the handler gets this one. An empty call is none.
void CallHandler(Component& caller, const std::string& call, const std::string& value = {});
