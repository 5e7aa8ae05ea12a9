#include "game/garden/TexturePainter.h"
#include "game/frame/gameInputController.h"
#include "game/frame/gamePlaySound.h"
#include "game/garden/BackGroundMoving.h"
#include "game/savedata/AudioManager.h"
#include "kit/draw/texture.h"
#include "kit/files/files.h"
#include "kit/files/pack.h"
#include "kit/files/prefs.h"
#include <filesystem>

REGISTER(TexturePainter)

static constexpr int pencilRadius = 5, dusterRadius = 25;
static constexpr float brushHardness = 0.8f;                // the share of the radius that paints at full strength
static constexpr float pushedIn = 263, pulledOut = 293, slide = 0.15f;
static constexpr Vec3 besideFinger{100, 50};                // there the duster hides nothing of what it wipes

void TexturePainter::Bind(Binder& b)
{
    b("paper", paper)("pencils", pencils)("ActivePencil", ActivePencil)("Duster", Duster)("DusterResting", DusterResting)
     ("DusterMoving", DusterMoving)("DusterHighlight", DusterHighlight)("rubbing", rubbing)("tick", tick)
     ("CycleToNextColor", &TexturePainter::CycleToNextColor)("LetFriendsClap", &TexturePainter::LetFriendsClap)
     ("ClearTexture", &TexturePainter::ClearTexture)("SaveTexture", &TexturePainter::SaveTexture)
     ("LoadTexture", &TexturePainter::LoadTexture)("DeleteSavedTexture", &TexturePainter::DeleteSavedTexture);
}

// ---- the picture

std::string TexturePainter::savedTextureFile() { return DataFolder() + "paintedTexture.png"; }

void TexturePainter::AtCreation()
{
    dusterHome = Duster->position;
    SetBrush(pencilRadius);
    UpdatePaintColor(Binder::Parse<PaintColor>(ActivePencil->name));
    ActivePencil->position.x = pulledOut;
    std::ranges::fill(pixels.rgba, 255);
    paper->sprite = MakeSprite("paintedTexture", pixels);
    LoadTexture();
}

void TexturePainter::WhenEnabled()
{
    Listen(World::Paused, [this](bool paused) { if (paused) SaveTexture(); });
}

void TexturePainter::WhenDisabled() { SaveTexture(); }

void TexturePainter::LoadTexture()
{
    if (std::error_code error; !std::filesystem::exists(savedTextureFile(), error)) return;
    auto stored = DecodePicture(ReadFile(savedTextureFile()).value_or(""));
    if (!stored || stored->width != textureSize || stored->height != textureSize) {
        Log::Fail("Failed to load texture: it is damaged");
        return void(SetAside(savedTextureFile()));
    }
    pixels = std::move(*stored);
    Upload(0, textureSize);
}

void TexturePainter::SaveTexture()
{
    if (!WriteFile(savedTextureFile(), EncodePng(pixels))) Log::Fail("Failed to save texture: it could not be written");
}

void TexturePainter::ClearTexture()
{
    std::ranges::fill(pixels.rgba, 255);
    Upload(0, textureSize);
    SaveTexture();
}

void TexturePainter::DeleteSavedTexture()
{
    std::error_code error;
    std::filesystem::remove(savedTextureFile(), error);
    if (error) Log::Fail("Failed to delete texture: " + error.message());
}

// ---- what a brush does to it

void TexturePainter::SetBrush(int radius)
{
    if (radius == std::exchange(brushSize, radius)) return;
    brushPattern.clear();
    float r = float(radius), full = brushHardness * r;
    for (int x = -radius; x <= radius; ++x)
        for (int y = -radius; y <= radius; ++y)
            if (float distance = std::hypot(float(x), float(y)); distance <= r)
                brushPattern.push_back({x, y, distance <= full ? 1 : 1 - (distance - full) / (r - full)});
}

void TexturePainter::UpdatePaintColor(PaintColor newColor)
{
    static constexpr std::uint8_t colorMap[][3] = {{255, 0, 0}, {76, 204, 255}, {0, 255, 0}, {255, 255, 0}, {178, 51, 178},
        {0, 0, 0}, {255, 255, 255},
        {255, 128, 0}, {255, 191, 204}, {128, 64, 0}, {128, 128, 128}, {0, 0, 255}};
    std::copy_n(colorMap[int(newColor)], 3, paint.begin());
    paint[3] = 255;
}

/// From a place on the paper, counted from its middle. It may lie beside the picture.
TexturePainter::Texel TexturePainter::GetTexelPosition(Vec3 onPaper) const
{
    Vec3 size = paper->object->size;
    return {Round((onPaper.x + size.x / 2) / size.x * textureSize), Round((onPaper.y + size.y / 2) / size.y * textureSize)};
}

void TexturePainter::PaintImmediate(Texel middle)
{
    for (auto& dot : brushPattern) {
        int x = middle.x + dot.x, y = middle.y + dot.y;
        if (x < 0 || y < 0 || x >= textureSize || y >= textureSize) continue;
        auto* pixel = pixels.At(x, y);
        for (size_t c = 0; c < 4; ++c) pixel[c] = std::uint8_t(pixel[c] + dot.strength * (paint[c] - pixel[c]));
    }
}

/// A dab at each texel on the way.
void TexturePainter::DrawLine(Texel from, Texel to)
{
    int dx = std::abs(to.x - from.x), dy = std::abs(to.y - from.y), stepX = from.x < to.x ? 1 : -1, stepY = from.y < to.y ? 1 : -1;
    Texel at = from;
    for (int error = dx - dy;;) {
        PaintImmediate(at);
        if (at.x == to.x && at.y == to.y) break;
        int twice = 2 * error;
        if (twice > -dy) error -= dy, at.x += stepX;
        if (twice < dx) error += dx, at.y += stepY;
    }
    Upload(std::min(from.y, to.y) - brushSize, std::max(from.y, to.y) + brushSize + 1);
}

/// These rows have changed.
void TexturePainter::Upload(int from, int to)
{
    from = std::max(0, from), to = std::min(textureSize, to);
    if (from >= to) return;
    Pixels rows(textureSize, to - from);
    std::copy_n(pixels.At(0, from), rows.rgba.size(), rows.rgba.begin());
    paper->sprite.picture->texture->Write(rows, 0, from);
    if (!IsPending("SaveTexture")) CallAfter(1, [this] { SaveTexture(); }, "SaveTexture");       // the game may be killed at any moment
}

// ---- fingers

void TexturePainter::OnPress(Pointer& finger)
{
    if (finger.hit == paper->object) BeginStroke(finger);
    else if (finger.hit == Duster && dusterFinger == nobody) OnDusterPointerDown(finger);
}

void TexturePainter::OnDrag(Pointer& finger)
{
    if (finger.finger == dusterFinger) OnDusterDrag(finger);
    else if (strokes.contains(finger.finger)) GoOn(finger);
}

void TexturePainter::OnRelease(Pointer& finger)
{
    if (finger.finger == dusterFinger) return OnDusterPointerUp();
    if (!strokes.erase(finger.finger)) return;
    if (Prefs::GetInt("DusterHelp") || strokesSinceHelp < 2) return;
    strokesSinceHelp = 0;
    HighlightDuster();
}

void TexturePainter::BeginStroke(Pointer& finger)
{
    Vec3 at = finger.In(*paper->object);
    strokes[finger.finger] = {at, false};
    auto texel = GetTexelPosition(at);
    DrawLine(texel, texel);
}

void TexturePainter::GoOn(Pointer& finger)
{
    auto& stroke = strokes[finger.finger];
    Vec3 at = finger.In(*paper->object);
    DrawLine(GetTexelPosition(stroke.lastPaintPosition), GetTexelPosition(at));
    stroke.lastPaintPosition = at;
    rubbing->volume = 1;
    if (!std::exchange(stroke.isCounted, true)) ++strokesSinceHelp;
    LetFriendsLook(finger);
}

void TexturePainter::EachFrame()
{
    if (!Pointers::IsEnabled()) {                           // nobody tells of the end of a stroke then
        strokes.clear();
        if (dusterFinger != nobody) OnDusterPointerUp();
    }
    if (dusterFinger != nobody) Duster->position = Duster->position + (dusterWish - Duster->position) * 0.5f;
    bool isHeard = AudioManager::IsBtnSound && rubbing->volume > 0.05f && (!strokes.empty() || dusterFinger != nobody);
    if (isHeard != rubbing->IsPlaying()) isHeard ? rubbing->Play() : rubbing->Stop();
    rubbing->volume *= 0.85f;
}

// ---- who looks on

/// Friends who stand about beside the board.
static std::vector<Ref<CharacterDragControl>> LookingAt(const Object& board)
{
    auto all = BackGroundMoving::Instance->Friends();
    float place = BackGroundMoving::Instance->PlaceOf(board).x;
    std::erase_if(all, [&](auto& one) {
        return one->CurrentStatus != Status::Idle || std::abs(BackGroundMoving::Instance->PlaceOf(*one->object).x - place) > 520;
    });
    return all;
}

void TexturePainter::LetFriendsLook(Pointer& finger)
{
    for (auto& one : LookingAt(*object)) {
        Vec3 way = finger.In(*one->object) - Vec3{0, 150};
        // his figure is mirrored
        one->CharcterSkeleton->Lead("head", std::clamp(-way.x * 0.025f, -9.0f, 9.0f), {0, std::clamp(way.y * 0.06f, -12.0f, 12.0f)});
    }
    Cancel("LetFriendsClap");
    CallAfter(0.7f, "LetFriendsClap");
}

/// As soon as no finger paints any more.
void TexturePainter::LetFriendsClap()
{
    if (!strokes.empty()) return void(CallAfter(0.7f, "LetFriendsClap"));
    for (auto& one : BackGroundMoving::Instance->Friends()) one->CharcterSkeleton->Lead("head");
    for (auto& one : LookingAt(*object)) one->BecomeIdle("clap");
}

// ---- pencils

void TexturePainter::CycleToNextColor(Ref<Object> pencil)
{
    auto& gate = *gameInputController::Instance;
    if (!gate.canInput) return;
    if (dusterFinger != nobody) OnDusterPointerUp();
    gate.DisableInputForDelayKeyboard(0.5f);                // for the other pencils: the finger may paint at once
    ActivePencil = pencil;
    PullOut(pencil);
    UpdatePaintColor(Binder::Parse<PaintColor>(pencil->name));
}

/// Whichever is out goes in first.
void TexturePainter::PullOut(Ref<Object> pencil)
{
    Stop(sliding);
    Sequence slides(this);
    for (auto& each : pencils)
        if (each->position.x > pushedIn) slides.With(Move(each, {pushedIn, Same}, slide).By(Linear));
    if (pencil) slides.Next(Move(pencil, {pulledOut, Same}, slide).By(Linear));
    sliding = slides;
    PlayBeside(*this, tick);
}

// ---- the duster

void TexturePainter::OnDusterPointerDown(Pointer& finger)
{
    DusterHighlight->Hide();
    StopTweens(Duster);
    Duster->rotation = {};
    DusterResting->Hide(), DusterMoving->Show();
    Scale(Duster, {1.06f, 1.06f}, 0.1f);
    SetBrush(dusterRadius);
    UpdatePaintColor(PaintColor::White);
    PullOut({});
    dusterFinger = finger.finger;
    dusterWish = finger.In(*object) + besideFinger;
}

void TexturePainter::OnDusterDrag(Pointer& finger)
{
    if (!Prefs::GetInt("DusterHelp")) Prefs::Set("DusterHelp", 1);
    if (!object->Area().Contains(finger.In(*object))) return;
    dusterWish = finger.In(*object) + besideFinger;
    if (strokes.contains(finger.finger)) GoOn(finger);
    else BeginStroke(finger);
}

void TexturePainter::OnDusterPointerUp()
{
    strokes.erase(std::exchange(dusterFinger, nobody));
    DusterMoving->Hide(), DusterResting->Show();
    Move(Duster, dusterHome, 0.2f);
    Scale(Duster, {1, 1}, 0.2f);
    SetBrush(pencilRadius);
    UpdatePaintColor(Binder::Parse<PaintColor>(ActivePencil->name));
    PullOut(ActivePencil);
}

/// Three times, for who has painted and never wiped.
void TexturePainter::HighlightDuster()
{
    DusterHighlight->Show();
    Animate(Duster, 0, 3, 2.4f, [this](float beat) {
        DusterHighlight->alpha = 0.5f - 0.5f * std::cos(beat * 6.2832f);
        Duster->rotation.z = 6 * std::sin(beat * 12.5664f);
    }).By(Linear).Then([this] { DusterHighlight->Hide(); });
}
