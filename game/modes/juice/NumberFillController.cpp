/*
 * Dresses a glass number in sprites and colour, then animates the juice inside it through two
 * values of the juice and crest materials, the level and the height of the waves. Become chooses
 * the shape, FillWithSequence pours, and ResetState empties it again. The motions all run on the
 * controller itself, which is how ResetState can stop them together.
 */
#include "game/modes/juice/NumberFillController.h"
#include "game/content/AssetBundleManager.h"
#include "game/gameplay/OwnDigits.h"
#include "kit/draw/texture.h"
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
    // This has to come before BlowOwnDigits, which takes the size of its canvas from the glass.
    for (auto& picture : {glass, gloss, juice, crest}) picture->SetNativeSize();
    gloss->object->Show(!OwnDigits::AreShown());
    if (OwnDigits::AreShown()) BlowOwnDigits(std::to_string(number));
    inside->object->size = glass->object->size;
    // Goes a quarter of the way to white: 0.2 becomes 0.4, and 1 stays 1.
    auto paler = [](float part) { return part + (1 - part) * 0.25f; };
    juice->color = color;
    crest->color = {paler(color.r), paler(color.g), paler(color.b)};
}

/// Glass in the shape of the language's own digits, as large as the plain ones, with as much room below them.
void NumberFillController::BlowOwnDigits(const std::string& number)
{
    static constexpr int rim = 28, foot = 47, fullHeight = 620, gap = 40;   // pixels; two are a unit
    Pixels written(int(2 * glass->object->size.x), int(2 * glass->object->size.y));
    std::vector<Pixels> shapes;
    // Starting one gap below zero leaves gaps only between digits: two that are 300 wide make 640,
    // not 680.
    int wide = -gap, high = 0;
    for (char digit : number)
        shapes.push_back(OwnDigits::ShapeOf(digit)), wide += shapes.back().width + gap, high = std::max(high, shapes.back().height);
    // The tighter of height and width decides. Digits 800 high and 640 wide together, on a canvas
    // 720 wide, could grow by 1.025 for the width but must shrink to 0.775 for the height. They
    // are then 496 wide and start at 112.
    float size = std::min(float(fullHeight) / float(high), float(written.width - 2 * rim - 8) / float(wide)),
        left = (float(written.width) - float(wide) * size) / 2;
    for (auto& shape : shapes) {
        for (int y = 0; y < int(float(shape.height) * size); ++y)
            for (int x = 0; x < int(float(shape.width) * size); ++x)
                std::copy_n(shape.At(int(float(x) / size), int(float(y) / size)), 4, written.At(int(left) + x, foot + y));
        left += float(shape.width + gap) * size;
    }

    Pixels blown(written.width, written.height);
    auto outside = OwnDigits::Grown(written, rim), edge = OwnDigits::Grown(written, 4);
    for (size_t i = 0; i < outside.size(); ++i) {
        int line = edge[i], hollow = written.rgba[4 * i + 3];
        static constexpr int white[] = {255, 255, 255}, grey[] = {0xa9, 0xcf, 0xdc}, pale[] = {0xe2, 0xf4, 0xf8};
        for (size_t c = 0; c < 3; ++c) {
            // Two blends in turn: white goes to grey near the digit's edge, and that goes to the
            // pale tone inside the digit. Where line is 128 and hollow is 0, red is 255 - 43 =
            // 212.
            int rimmed = white[c] + (grey[c] - white[c]) * line / 255;
            blown.rgba[4 * i + c] = std::uint8_t(rimmed + (pale[c] - rimmed) * hollow / 255);
            // The digit's alpha alone carries the shape from here on, and its colour has to be
            // white for the juice's own colour to show.
            written.rgba[4 * i + c] = 255;
        }
        blown.rgba[4 * i + 3] = outside[i];
    }
    glass->sprite = MakeSprite("number " + number, std::move(blown));
    juice->sprite = crest->sprite = inside->shape = MakeSprite("inside of " + number, std::move(written));
}

/// From the foot of the number to its top, which are not those of the picture.
void NumberFillController::SetLevel(float share)
{
    // Half full is 0.49 and full is 0.915; the crest stays 0.027 higher. Zero is a case of its
    // own, or an empty number would still show juice up to 0.065.
    juice->material.numbers["level"] = share > 0 ? 0.065f + 0.85f * share : 0;
    crest->material.numbers["level"] = share > 0 ? 0.092f + 0.85f * share : 0;
}

void NumberFillController::SetWaves(float height)
{
    for (auto& picture : {juice, crest}) picture->material.numbers["height"] = height;
}

Motion NumberFillController::Fill(float from, float to, float seconds)
{
    return Animate(this, from, to, seconds, [this](float share) { SetLevel(share); });
}
Motion NumberFillController::Wave(float from, float to, float seconds)
{
    return Animate(this, from, to, seconds, [this](float height) { SetWaves(height); });
}

/// Once it is full it runs over a little.
Routine NumberFillController::FillWithSequence(float delay, float seconds)
{
    co_await Seconds(delay);
    bubbles->Play();
    // Not awaited, so the waves grow during the first third or so of the pouring, while the next
    // line waits for the level.
    Wave(calm, pouring, 0.3f * seconds).By(Linear);
    co_await Fill(0, 1, seconds).By(OutCubic);

    // The waves settle in 0.5 seconds beside the pause and the overflow, which take 0.6 together,
    // so they are at rest before the routine ends.
    Wave(pouring, resting, 0.5f).By(Linear);
    co_await Seconds(0.3f);
    co_await Fill(1, 1.04f, 0.12f).By(Linear);
    co_await Fill(1.04f, 1, 0.18f).By(InQuad);
}

void NumberFillController::ResetState()
{
    // Comes first, since a fill still running would write its own level over the zero set below.
    StopTweens(this);
    bubbles->Stop();
    bubbles->Clear();
    SetLevel(0);
    SetWaves(resting);
}
