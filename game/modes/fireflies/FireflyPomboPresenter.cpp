#include "game/modes/fireflies/FireflyPomboPresenter.h"
#include "game/frame/gamePlaySound.h"
#include "game/localisation/LocaleManager.h"

REGISTER(FireflyPomboPresenter)

void FireflyPomboPresenter::WhenEnabled()
{
    Listen(gamePlaySound::Says, [this](Clip voice) { lion->Speak(voice); });
}

void FireflyPomboPresenter::Play(const std::string& clip)
{
    lion->Play(clip);
    lion->Queue("Firefly/Idle_EB", true);
}

/// He hops in once. The nights after that find him where he is.
Routine FireflyPomboPresenter::PlayEntry()
{
    auto place = lion->object;
    if (!place->IsShown()) {
        place->Show();
        Play("Firefly/Screen_Entry");
        Vec3 rest = place->position;
        place->position.x -= 400;
        Move(place, rest, 1.1f).By(Linear);
    }
    co_await Seconds(0.6f);
}

float FireflyPomboPresenter::Tell(const std::string& clip, const Clip& words)
{
    if (LocaleManager::Code() != "EN") return 0;
    Play(clip);
    SayBeside(*this, *lion, words, Skeleton::SpeaksAt(clip));
    return Skeleton::SpeaksAt(clip) + words.seconds;
}

void FireflyPomboPresenter::PlayNoNoNo()
{
    static constexpr const char* ways[] = {"Firefly/Po_N_Round and round it goes 03", "Firefly/Po_N_Table Jingle_01", "Firefly/Saying_No"};
    Play(ways[Random(3)]);
}
