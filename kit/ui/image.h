#pragma once
#include "kit/ui/painted.h"

/// A packaged picture on the object's rectangle.
class Image : public Painted {
public:
    Sprite sprite;
    void Bind(Binder& b) override;
};
