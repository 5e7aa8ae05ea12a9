#include "game/modes/fishing/FishingShelf.h"
#include "game/frame/gamePlaySound.h"
#include "game/localisation/Words.h"

REGISTER(FishingShelf)

static constexpr float above = 150, length = 328;
static constexpr Color pale{0.839f, 0.565f, 0.518f}, collected{0.502f, 0, 1};

void FishingShelf::Bind(Binder& b)
{
    b("CollectdlettersObject", CollectdlettersObject)("ProgressPanel", ProgressPanel)("fillObject", fillObject)
     ("imgFish", imgFish)("ProgressAquarium", ProgressAquarium)("filImage", filImage)("shellSound", shellSound)
     ("barSound", barSound)("fullSound", fullSound);
}

// ---- shells

void FishingShelf::SetCollectedLetters(int number)
{
    nextShell = 0;
    for (auto& shell : CollectdlettersObject->Children()) {
        auto text = shell->Get<Text>("Text");
        text->color = pale;
        WriteNumber(*text, number);
        shell->Find("Full")->alpha = 0;
        shell->Find("shell_rays")->Hide();
    }
}

void FishingShelf::ShowShells(bool shown) { Fade(CollectdlettersObject->Parent(), shown ? 1 : 0, 0.5f); }

void FishingShelf::SetColorWhileCollecting()
{
    Object& shell = *CollectdlettersObject->Children().at(nextShell++);
    auto text = shell.Find("Text");
    shell.Find("shell_rays")->Show();
    PlayBeside(*this, shellSound);
    text->Get<Text>()->color = collected;
    Fade(shell.Find("Full"), 1, 0.2f);
    const Vec3 size = shell.scale;
    Sequence(shell).Next(Scale(shell, size * 1.2f, 0.2f)).Next(Scale(shell, size * 1.4f, 0.15f)).Next(Scale(shell, size, 0.1f));
    Sequence(text).Next(Scale(text, {1.5f, 1.5f, 1}, 0.2f)).Next(Scale(text, {1.7f, 1.7f, 1}, 0.15f)).Next(Scale(text, {1, 1, 1}, 0.1f));
}

// ---- the bar of a fun level

void FishingShelf::ResetProgressBar()
{
    ProgressAquarium->MoveUnder(*ProgressPanel, Keep::Local);
    ProgressAquarium->position = {200, 0};
    ProgressAquarium->scale = {0.62f, 0.62f, 1};
    ProgressAquarium->Show();
    imgFish->MoveUnder(*fillObject, Keep::Local);
    imgFish->position = {};
    imgFish->scale = {0.3f, 0.3f, 1};
    fillObject->position.x = -length / 2 - 20;
    filImage->amount = 0;
}

void FishingShelf::ShowProgress()
{
    ResetProgressBar();
    ProgressPanel->position.y = above;
    ProgressPanel->Show();
    Move(ProgressPanel, {Same, 0}, 0.3f).By(OutBack);
}

Routine FishingShelf::UpdateProgressBar(int caught, int wanted)
{
    const float fill = float(caught) / float(wanted);
    PlayBeside(*this, barSound);
    Animate(filImage, filImage->amount, fill, 1, [bar = filImage](float amount) { bar->amount = amount; });
    co_await Move(fillObject, {-length / 2 + fill * length - 15, Same}, 1);
}

Routine FishingShelf::OnFunLevelCompleted(Ref<Object> aquarium)
{
    imgFish->MoveUnder(*ProgressAquarium, Keep::World);
    Sequence(imgFish).Next(Move(imgFish, {-20, 70}, 0.25f)).Next(Move(imgFish, {0, -8}, 0.25f).By(InQuad));
    co_await Seconds(0.5f);

    PlayBeside(*this, fullSound);
    ProgressAquarium->MoveUnder(*object, Keep::World);
    Move(ProgressPanel, {Same, above}, 0.3f);
    Move(ProgressAquarium, {0, -300}, 1).By(OutBack);
    Scale(ProgressAquarium, {2.4f, 2.4f, 1}, 0.7f).By(OutBack);
    Object& stars = Create("Effects/StarBurst", *ProgressAquarium);
    stars.Destroy(2);
    co_await Seconds(1.5f);

    MoveInWorld(ProgressAquarium, aquarium->WorldPosition(), 1).By(InOutSine);
    co_await Scale(ProgressAquarium, {0.95f, 0.95f, 1}, 1);
    ProgressAquarium->Hide();
    ProgressPanel->Hide();
}
