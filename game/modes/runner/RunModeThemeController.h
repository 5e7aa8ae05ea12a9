#pragma once
#include "kit/kit.h"
#include "kit/ui/toggle.h"

/// In which landscape Pombo runs. He starts once the child has chosen one.
class RunModeThemeController : public Known<RunModeThemeController> {
public:
    static inline Event<> ThemeChanged;

    int theme = 0;

    void SelectTheme(int index);

private:
    void Bind(Binder& b) override { b("themeRoots", themeRoots)("selectionScreenUI", selectionScreenUI); }
    void AtCreation() override;
    void Wear(int index);

    std::vector<Ref<Object>> themeRoots;
    Ref<Object> selectionScreenUI;
};

/// A picture that looks different in each landscape.
class ThemePicture : public Component {
    void Bind(Binder& b) override { b("sprites", sprites); }
    void WhenEnabled() override;
    void Wear();

    std::vector<Sprite> sprites;
};

/// The landscapes to choose from: a tap on one, and off he goes.
class ThemeSelectionScreen : public Component {
    void Bind(Binder& b) override;
    void AtCreation() override;
    void WhenEnabled() override;
    void EachFrame() override;

    void ToggleTheme(Ref<Toggle> theme);
    void OnClose(Ref<Object> button);
    void Choose(Ref<Object> pressed, int theme);

    std::vector<Ref<Toggle>> themeList;
    Ref<Object> okButton, NewThemeBadgeAnimation;
    bool allowClick = true;
};
