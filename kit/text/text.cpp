#include "kit/kit.h"

REGISTER(Text)

void Text::Bind(Binder& b) { Painted::Bind(b), b("text", text)("size", size); }
