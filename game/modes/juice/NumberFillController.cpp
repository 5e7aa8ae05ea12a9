#include "game/modes/juice/NumberFillController.h"
#include "game/content/AssetBundleManager.h"
#include "kit/files/pack.h"

REGISTER(NumberFillController)

static constexpr float calm = 0.01f, resting = 0.015f, pouring = 0.025f;   // how high its waves are, in fractions of the picture

void NumberFillController::Become(int number, Color color)
{
    auto& pack = *AssetBundleManager::Instance->dictDownloadedBundles.at("mode_juicemaking");
    auto name = "juice/number_" + std::to_string(number);
    glass->sprite = pack.FindSprite(name);
    gloss->sprite = pack.FindSprite(name + "_gloss");
    juice->sprite = crest->sprite = inside->shape = pack.FindSprite(name + "_mask");
    for (auto& picture : {glass, gloss, juice, crest}) picture->SetNativeSize();
    inside->object->size = glass->object->size;
    auto paler = [](float part) { return part + (1 - part) * 0.25f; };
    juice->color = color;
    crest->color = {paler(color.r), paler(color.g), paler(color.b)};
}

/// From the foot of the number to its top, which are not those of the picture.
void NumberFillController::SetLevel(float share)
{
    juice->material.numbers["level"] = share > 0 ? 0.065f + 0.85f * share : 0;
    crest->material.numbers["level"] = share > 0 ? 0.092f + 0.85f * share : 0;
}

void NumberFillController::SetWaves(float height)
{
    for (auto& picture : {juice, crest}) picture->material.numbers["height"] = height;
}

Motion NumberFillController::Fill(float from, float to, float seconds) { return Animate(this, from, to, seconds, [this](float share) { SetLevel(share); }); }
Motion NumberFillController::Wave(float from, float to, float seconds) { return Animate(this, from, to, seconds, [this](float height) { SetWaves(height); }); }

/// Once it is full it runs over a little.
Routine NumberFillController::FillWithSequence(float delay, float seconds)
{
    co_await Seconds(delay);
    bubbles->Play();
    Wave(calm, pouring, 0.3f * seconds).By(Linear);
    co_await Fill(0, 1, seconds).By(OutCubic);

    Wave(pouring, resting, 0.5f).By(Linear);
    co_await Seconds(0.3f);
    co_await Fill(1, 1.04f, 0.12f).By(Linear);
    co_await Fill(1.04f, 1, 0.18f).By(InQuad);
}

void NumberFillController::ResetState()
{
    StopTweens(this);
    bubbles->Stop();
    bubbles->Clear();
    SetLevel(0);
    SetWaves(resting);
}
