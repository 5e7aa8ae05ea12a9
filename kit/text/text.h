#pragma once
#include "kit/ui/painted.h"

/// A text on the object's rectangle, drawn as given.
class Text : public Painted {
public:
    std::string text;
    float size = 30;                                // of the letters, in canvas units
    void Bind(Binder& b) override;
};
