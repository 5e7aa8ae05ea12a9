#pragma once
#include "kit/kit.h"

/// Parents choose what the gate asks, and see how it will look.
class ModifyGrownUpScreen : public Component {
private:
    void Bind(Binder& b) override;
    void AtFirstFrame() override { ChoosePanel(); }
    void Choose(int kind);
    void ChoosePanel();

    std::vector<Ref<Object>> options;                       // four digits as words, addition, subtraction, multiplication
    std::vector<Ref<Object>> slots;
    Ref<Text> example, childDefaultText;
};
