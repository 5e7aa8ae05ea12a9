#pragma once
#include "kit/kit.h"

/// While the home waits, Pombo and Zuli greet in turn: the first some seconds after it has come, the other later.
class CharacterIntroController : public Known<CharacterIntroController> {
public:
    void StartAnimationFromMainScreen();
    void StopAnimationFromMainScreen();
    void AgainCounterForAnimation();                        // a greeting has ended
    bool HasVisitor() const { return bool(visitor); }     // who looks up over the lower edge

private:
    void AtCreation() override;
    void Next(float seconds);
    void StartFirstAnimation();

    std::vector<std::string> waiting;                       // who has not greeted yet
    bool rabbitBegins = false;                              // they take turns at that
    bool isAnyOtherAnimationWorking = false;
    Ref<Object> visitor;
};

/// What a friend who greets lets us hear at an event of his clip: the line at "..._Lipsing", a laugh at "..._Smiling".
void SoundGreeting(Component& who, const std::string& event, const std::string& hello, const Clip& laugh);

/// A friend who looks in over the edge of the home, greets, and goes. He is told from which side.
class MainScreenOtherCharacterIntro : public Component {
public:
    /// "From_LeftSide", "From_RightSide" or "From_CenterBottom": at the home's child "Spine_LeftSide" and so on.
    void startCharacterAnimation(const std::string& AnimationPlaceName);

private:
    void Bind(Binder& b) override { b("clips", clips)("hello", hello)("laugh", laugh); }
    void WhenEnabled() override;
    void EachFrame() override;
    Routine Greet(Vec3 hidden, Vec3 seen, float turn);

    std::vector<std::string> clips;                         // one after another
    std::string hello;                                      // the line said at "..._Lipsing"
    Clip laugh;                                             // sounds at "..._Smiling"
};
