#include "game/modes/number_words/FishPatternManager.h"

REGISTER(FishPatternManager)

static constexpr float offScreenX = -1000, moveDuration = 2;

namespace {

struct Figure {
    float width;                                            // of each fish
    std::vector<Vec3> places;                               // in the order in which they are filled
};

}

/// For 1 to 10.
static const Figure& FigureOf(int number)
{
    static const std::vector<Figure> figures = {
        {325, {{0, 0}}},
        {210, {{100, 0}, {-100, 0}}},
        {212, {{110, -67}, {-110, -67}, {0, 87}}},
        {200, {{110, 70}, {-90, 70}, {90, -70}, {-110, -70}}},
        {180, {{0, 0}, {130, 110}, {-130, 110}, {130, -110}, {-130, -110}}},
        {161, {{100, 110}, {-100, 110}, {-100, -110}, {25, 0}, {-200, 0}, {100, -110}}},
        {110, {{150, 110}, {-150, 110}, {80, 33}, {-80, 33}, {150, -50}, {-150, -50}, {0, -110}}},
        {137, {{150, 110}, {-150, 110}, {80, 33}, {-80, 33}, {150, -45}, {-150, -45}, {80, -125}, {-80, -125}}},
        {138, {{160, 110}, {0, 110}, {-160, 110}, {200, 0}, {50, 0}, {-100, 0}, {160, -110}, {0, -110}, {-160, -110}}},
        {130, {{70, 130}, {-70, 130}, {170, 45}, {0, 45}, {-170, 45}, {70, -45}, {-70, -45}, {170, -130}, {0, -130}, {-170, -130}}}};
    return figures[size_t(number - 1)];
}

void FishPatternManager::Bind(Binder& b)
{
    b("fishTemplates", fishTemplates)("fish", fish)("friends", friends)("fishLaughClips", fishLaughClips)
     ("pomboEntryBubbleSound", pomboEntryBubbleSound)("pomboComingPositiveToneSound", pomboComingPositiveToneSound);
}

Routine FishPatternManager::SpawnRandomFishPattern(int number)
{
    co_await Seconds(0.5f);
    auto& figure = FigureOf(number);
    for (size_t i = 0; i < figure.places.size(); ++i) {
        Object& made = Copy(*fish, *object);
        made.Get<Image>("Body")->sprite = fishTemplates[size_t(number - 1) % fishTemplates.size()];
        made.scale = Vec3{1, 1, 1} * (figure.width / made.Find("Body")->size.x);
        Enter(made, figure.places[i], int(i) + 1);
        co_await Seconds(moveDuration);
    }
    co_await Seconds(1);

    co_await TriggerCollectiveLaughAnimation();
    for (auto& swims : object->Children())
        Move(*swims, {-offScreenX, Same}, 2.5f).By(InQuad).Then([swims = Ref<Object>(*swims)] { swims->Destroy(); });
    AnimateCharacterSwim();
    co_await Seconds(4);
}

void FishPatternManager::Enter(Object& made, Vec3 place, int count)
{
    made.position = {offScreenX, place.y};
    made.Show();
    Move(made, place, moveDuration).By(OutQuad);
    gamePlaySound::Instance->numSound(count, 1.75f);
}

/// One catches it from the other.
Routine FishPatternManager::TriggerCollectiveLaughAnimation()
{
    co_await Seconds(1.5f);
    std::vector<Ref<Object>> school;
    for (auto& swims : object->Children()) school.push_back(*swims);
    Shuffle(fishLaughClips);
    for (size_t i = 0; i < school.size(); ++i) {
        auto body = school[i]->Find("Body");
        for (int shake = 0; shake < 5; ++shake)
            Sequence(body).Pause(0.16f * float(shake)).Next(Scale(body, {1.08f, 0.92f, 1}, 0.08f)).Next(Scale(body, {1, 1, 1}, 0.08f));
        gamePlaySound::Instance->PlayBtnClip(fishLaughClips[i % fishLaughClips.size()]);
        co_await Seconds(0.1f);
    }
    co_await Seconds(1);
}

void FishPatternManager::AnimateCharacterSwim()
{
    auto who = friends[next++ % friends.size()];
    who->object->Show();
    who->object->position = {offScreenX, 0};
    who->Play("swim", true);
    gamePlaySound::Instance->PlayBtnClip(pomboEntryBubbleSound);
    gamePlaySound::Instance->PlayBtnClip(pomboComingPositiveToneSound, 0.1f);
    Move(who->object, {-offScreenX, -20}, 6).By(Linear).Then([who] { who->object->Hide(); });
}
