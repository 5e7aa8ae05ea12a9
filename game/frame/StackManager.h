#pragma once
#include "kit/kit.h"

class StackManager;

/// How a game mode is left. Games bring it with their GameRow.
struct ModeExit {
    std::string screen;                     // the name of its object
    float block;                            // seconds without input after a press of the close bar
    std::function<void()> close;            // starts what shows the curtain, goes home and destroys the mode
    int* rewardCounter = nullptr;           // moves on when the child leaves while a gift or a sticker waits

    static bool Add(ModeExit mode);
};

/// A screen that the back key closes in a way of its own brings its rule:
///     static const bool known = BackRule::Add("Dropdown List", [](StackManager& stack, Object& screen) { ... });
struct BackRule {
    using Close = std::function<void(StackManager&, Object&)>;
    static bool Add(std::string screen, Close close);
};

/// The screens, popups and modes, one over the other. They are known by their objects' names; the topmost is the current
/// one. Popping destroys nothing: whoever pops a screen destroys or hides it.
class StackManager : public Component {
public:
    static inline Ref<StackManager> Instance;
    /// The bool is always true; the text names the screen. Listeners may hear of one screen twice.
    static inline Event<bool, std::string> OnScreenStatusUpdatedEvent;

    /// Creates "UIScreens/<name>", gives it exactly that name, and pushes it.
    Object& SpawnUIScreen(const std::string& name, bool onCanvas = true);
    /// Creates any template by its path, without pushing it. It is looked for in the given pack first.
    Object& SpawnPrefabFromResources(const std::string& path, bool onCanvas = true, std::shared_ptr<const Pack> from = {});

    void PushScreen(Object& screen);
    Ref<Object> PopScreeen();
    Ref<Object> PeekScreen(int depth = 0) const;          // 0 is the topmost
    std::string GetPeekScreenName() const;                  // empty when there is none
    void EventFireForScreenChange();                        // announces the top now

    /// What the back key and the close buttons do. With ignoreTouch it acts although the gate is closed; with
    /// fromCloseBar a mode closes at once, without the warning.
    void OnBackButtonPressed(bool ignoreTouch, bool fromCloseBar);

    void CommonPopUp();
    void ConnectionError();
    void ShowConnectionErrorToast();

    Object& CanvasUI() const { return *object; }            // under which all screens stand

    bool isBackFromGamePlay = false;                        // a mode has just been left
    bool isLetterSelectionOpen = false;
    bool isCommonPopup = false, isConnectionErrorPopup = false;

private:
    void AtCreation() override;
    void WhenEnabled() override;

    Object& Place(Object& screen);
    Routine ScreenUpdateEventFire(Ref<Object> screen);
    void Announce(Ref<Object> screen);
    Ref<Object> GoBack(Object& screen, bool fromCloseBar);

    void Warn();
    Routine DisableMassage();
    void FadeWarning(float from, float to);
    void LeaveMode(bool fromCloseBar);
    Routine CloseMode(std::string screen);

    std::vector<Ref<Object>> GameWindowStack;
    bool warned = false;                                    // a second press of the back key closes the mode
    Ref<Running> warning;
};
