#include "kit/kit.h"

REGISTER(Image)

void Image::Bind(Binder& b) { Painted::Bind(b), b("sprite", sprite); }
