#include "game/modes/number_games/TouchBalloon.h"
#include "game/frame/gamePlaySound.h"
#include "game/gameplay/BalloonBurst.h"
#include "game/localisation/Words.h"
#include "kit/files/pack.h"

REGISTER(TouchBalloon)
REGISTER(FourBalloons)

struct Rubber { const char* name; Color edge; };
static constexpr Rubber rubbers[] = {                       // the edge of the number is the darkest tone of the rubber
    {"blue", {0.05f, 0.26f, 0.59f}}, {"purple", {0.28f, 0.13f, 0.56f}}, {"red", {0.6f, 0.06f, 0.17f}}, {"green", {0.02f, 0.36f, 0.19f}}};

void TouchBalloon::Wear(Colour newColour)
{
    colour = newColour;
    auto& [name, edge] = rubbers[int(colour)];
    object->Get<Image>("Float")->sprite = Assets::FindSprite(std::string("touch_number/balloon_") + name);
    NumberText->outlineColor = edge;
}

void TouchBalloon::Carry(int newNumber)
{
    number = newNumber;
    NumberText->size = number < 10 ? 140 : 116;
    WriteNumber(*NumberText, number);
}

void TouchBalloon::ComeBack()
{
    StopTweens(object);
    object->scale = {1, 1, 1};
    object->alpha = 1;
    object->Show();
}

void TouchBalloon::GiveWay()
{
    Sequence(object).Next(Scale(object, {0.94f, 0.94f, 1}, 0.08f)).Next(Scale(object, {1, 1, 1}, 0.3f).By(OutBack));
}

void TouchBalloon::ShakeHead()
{
    Sequence shaking(object);
    for (float side : {-14, 14, -14, 14, -14}) shaking.Next(Move(object, {side, Same}, 0.07f).By(InOutSine));
    shaking.Next(Move(object, {0, Same}, 0.05f));
}

void TouchBalloon::Swell()
{
    Scale(object, {1.12f, 1.12f, 1}, 1).By(InOutSine);
    Scale(object, {0.3f, 0.3f, 1}, 0.5f).By(InQuad).After(1.2f);
}

void TouchBalloon::Burst()
{
    BurstBalloon(*object->Parent(), rubbers[int(colour)].name);
    object->Hide();
}

// ---- four of them

std::array<int, 4> FourBalloons::Choices(int answer)
{
    std::vector<int> others;
    for (int n = answer < 10 ? 1 : 10; n <= (answer < 10 ? 9 : 20); ++n)
        if (n != answer) others.push_back(n);
    Shuffle(others);
    std::array numbers{answer, others[0], others[1], others[2]};
    std::sort(numbers.begin(), numbers.end());
    return numbers;
}

void FourBalloons::MixColours()
{
    using enum TouchBalloon::Colour;
    std::array colours{Blue, Purple, Red, Green};
    Shuffle(colours);
    for (size_t i = 0; i < 4; ++i) all[i]->Wear(colours[i]);
}

Ref<TouchBalloon> FourBalloons::With(int number) const
{
    return *std::find_if(all.begin(), all.end(), [&](auto& balloon) { return balloon->number == number; });
}

Routine FourBalloons::BurstAllBut(Ref<TouchBalloon> right)
{
    struct Burst { int balloon; float pause; };
    co_await Seconds(1.1f);
    for (auto [i, pause] : {Burst{0, 0.1f}, {3, 0.25f}, {2, 0.55f}, {1, 0.4f}}) {
        if (all[i] == right) continue;
        co_await Seconds(pause);
        all[i]->Burst();
        PlayBeside(*this, bursts[i]);
    }
}
