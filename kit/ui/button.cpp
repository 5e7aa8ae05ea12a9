#include "kit/kit.h"

REGISTER(Button)

void Button::Bind(Binder& b) { b("click", click); }

void Button::Click()
{
    auto open = click.find('(');
    auto handler = click.substr(0, open);
    auto argument = open == click.npos ? "" : click.substr(open + 1, click.size() - open - 2);
    Guard(*this, [&] {
        for (Object* o = object.Get(); o; o = o->Parent())
            for (auto& component : o->Components())
                if (Binder::Call(*component, handler, argument, *object)) return;
        throw TemplateError("no component above '" + object->name + "' has a handler '" + handler + "'");
    });
}
