/*
 * Lets the player pick one of two tile sets and then starts 2048. Whenever the screen is enabled,
 * the stored choice goes through Choose, the same path a tap takes, so the marks, the game and the
 * stored value agree. Game2048Mode::Instance must therefore exist before this screen is enabled.
 */
#include "game/modes/game_2048/SelectionScreen2048.h"
#include "game/frame/gamePlaySound.h"
#include "game/modes/game_2048/Game2048Mode.h"
#include "kit/files/prefs.h"

REGISTER(SelectionScreen2048)

static constexpr auto lastChoiceKey = "Game2048_LastSpritesNew", badgeKey = "Is2048ModeNewImagesThemeBadge";

void SelectionScreen2048::Bind(Binder& b)
{
    b("NewSelected", NewSelected)("OldSelected", OldSelected)("NewImagesThemeBadgeAnimation", NewImagesThemeBadgeAnimation)
     ("OnNewSpritesButtonClicked", &SelectionScreen2048::OnNewSpritesButtonClicked)
     ("OnOldSpritesButtonClicked", &SelectionScreen2048::OnOldSpritesButtonClicked)("OnPlayButtonClicked", &SelectionScreen2048::OnPlayButtonClicked);
}

void SelectionScreen2048::WhenEnabled()
{
    NewImagesThemeBadgeAnimation->Show(Prefs::GetInt(badgeKey) == 0);
    Choose(Prefs::GetInt(lastChoiceKey) == 1);
}

void SelectionScreen2048::Choose(bool fruits)
{
    NewSelected->Show(fruits);
    OldSelected->Show(!fruits);
    Game2048Mode::Instance->Wear(fruits);
    Prefs::Set(lastChoiceKey, int(fruits));
}

static void Sparkle(Ref<Object> button) { Create("Effects/StarBurst", *button).Destroy(2); }

void SelectionScreen2048::OnChoice(Ref<Object> button, bool fruits)
{
    // The exchange tests and locks in one step, so more taps within the half second are dropped
    // before any sound or effect.
    if (std::exchange(isSpriteSelectionLocked, true)) return;
    CallAfter(0.5f, [this] { isSpriteSelectionLocked = false; });
    gamePlaySound::Click();
    Sparkle(button);
    Choose(fruits);
}

void SelectionScreen2048::OnPlayButtonClicked(Ref<Object> button)
{
    gamePlaySound::Instance->PlayBtnClip(gamePlaySound::Instance->modeBtnClick);
    Sparkle(button);
    CallAfter(0.5f, [] {
        // The badge goes only once Play is pressed; choosing tiles leaves it.
        Prefs::Set(badgeKey, 1);
        Game2048Mode::Instance->StartGameFromPlayButton();
    });
}
