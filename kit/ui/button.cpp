/*
 * Sends a click to a handler given by name. Call splits the text into handler and argument, then
 * tries each component from the caller's object up through its parents until one accepts, and
 * throws if none does.
 */
#include "kit/kit.h"

REGISTER(Button)

void Button::Click()
{
    CallHandler(*this, click);
    Clicked.Raise();
}

static void Call(Object& caller, const std::string& call, const std::string& value)
{
    auto open = call.find('(');
    auto handler = call.substr(0, open);
    // The last character is dropped as the closing bracket: "OnPick(7)" gives "7".
    auto argument = open == call.npos ? value : call.substr(open + 1, call.size() - open - 2);
    for (Object* o = &caller; o; o = o->Parent())
        for (auto& component : o->Components())
            if (Binder::Call(*component, handler, argument, caller)) return;
    throw TemplateError("no component above '" + caller.name + "' has a handler '" + handler + "'");
}

void CallHandler(Component& caller, const std::string& call, const std::string& value)
{
    if (!call.empty()) Guard(caller, [&] { Call(*caller.object, call, value); });
}
