#pragma once
#include "game/gameplay/HelpingHand.h"
#include "game/gameplay/ManagePomboParent.h"
#include "game/rooms/GardenButton.h"
#include "kit/sound/sound.h"

/// A room of Pombo's own. Beside it lie the family's screen, the friends', and one where he shows what comes as a surprise
/// between two numbers. The strip slides there and back.
class Pombo_Room : public Component {
public:
    void SlideBack(float seconds = 0.5f);
    /// The back key and the close button: from beside it leads back into the room.
    Ref<Object> OnCloseButtonPressed();

private:
    void Bind(Binder& b) override;
    void WhenEnabled() override;
    void AtFirstFrame() override { WhenResized(); }
    void WhenResized() override;
    void WhenDisabled() override;
    void EachFrame() override;

    void OnClose() { OnCloseButtonPressed(); }
    void OnPomboTouched();
    void OnClickOfDanceButton(Ref<Object> radio);
    void OnClickOfBugleButton(Ref<Object> bugle);
    void OnClickOfFamilyButton(Ref<Object> sign);
    void OnClickOfFriendsButton(Ref<Object> sign);
    void OnClickOfGardenButton(Ref<Object> sign) { if (!isAnimationPlaying) sign->Get<GardenButton>()->OnClickToyGarden(); }
    void CallDemoScreen(Ref<Object> sign);

    void OnInitPomboRoom();
    bool Press(Ref<Object> pressed);
    void Do(const std::string& clip, Callback<void()> then);
    void TransitTo(Ref<Object> screen);
    Ref<Object> Side() const;                               // that is in view

    Ref<Object> MainContainer, family, friends, demo, close;
    Ref<HelpingHand> Help;
    Clip bugleBlow, danceRoom, laugh;
    bool isAnimationPlaying = false;
    float lastActivityTime = 0;
    int touched = 0;
};

/// A light falls on one after another, and each says who it is. Then the room slides back.
class SpotlightGreetings : public Component {
    void Bind(Binder& b) override { b("_SpotLight", _SpotLight)("people", people)("voices", voices)("_lightFocus", _lightFocus); }
    void WhenEnabled() override;
    Routine StartLightAnimation();
    Routine Greet(Ref<Skeleton> one, std::string voice);

    Ref<Object> _SpotLight;
    std::vector<Ref<Skeleton>> people;                      // each with his name below it
    std::vector<std::string> voices;
    Clip _lightFocus;
};
