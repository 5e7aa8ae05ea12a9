#pragma once
#include "kit/scene/component.h"

/// Calls a handler by name on the nearest component that has one: on this object, its parent and so on up.
/// In a template: <Button click="OnAnyButtonClick(.)"/>; the argument is read as the handler's parameter.
class Button : public Component {
public:
    std::string click;
    void Click();
    void Bind(Binder& b) override;
};
