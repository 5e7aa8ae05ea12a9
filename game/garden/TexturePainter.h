#pragma once
#include "kit/draw/pixels.h"
#include "kit/kit.h"
#include "kit/sound/sound.h"
#include "kit/ui/image.h"
#include "kit/ui/pointers.h"

enum class PaintColor { Red, SkyBlue, Green, Yellow, Purple, Black, White, Orange, Pink, Brown, Gray, Blue };
constexpr auto Names(PaintColor)                            // as the pencils are called
{
    return std::array{"Red", "Skyblue", "Green", "Yellow", "Purple", "Black", "White", "Orange", "Pink", "Brown", "Gray", "Blue"};
}

/// The board in the garden. Fingers paint on it in the colour of the pencil that is out, and a duster wipes. Whoever stands
/// beside it looks on. The picture is there again next time.
class TexturePainter : public Component, public HandlesPress, public HandlesDrag {
public:
    static constexpr int textureSize = 512;

    void CycleToNextColor(Ref<Object> pencil);
    void UpdatePaintColor(PaintColor newColor);
    const Pixels& GetTexture() const { return pixels; }
    Color GetCurrentColor() const { return {float(paint[0]) / 255, float(paint[1]) / 255, float(paint[2]) / 255, 1}; }

    // Buttons can press these, too.
    void ClearTexture();                                    // white paper, also next time
    void SaveTexture();
    void LoadTexture();                                     // as it was kept last
    void DeleteSavedTexture();                              // next time the paper is white
    static std::string savedTextureFile();

private:
    void Bind(Binder& b) override;
    void AtCreation() override;
    void WhenEnabled() override;
    void WhenDisabled() override;
    void EachFrame() override;

    void OnPress(Pointer& finger) override;
    void OnDrag(Pointer& finger) override;
    void OnRelease(Pointer& finger) override;
    void BeginStroke(Pointer& finger);
    void GoOn(Pointer& finger);
    void PullOut(Ref<Object> pencil);

    void LetFriendsLook(Pointer& finger);
    void LetFriendsClap();

    void OnDusterPointerDown(Pointer& finger);
    void OnDusterDrag(Pointer& finger);
    void OnDusterPointerUp();
    void HighlightDuster();

    struct Texel { int x, y; };
    Texel GetTexelPosition(Vec3 onPaper) const;
    void SetBrush(int radius);
    void PaintImmediate(Texel middle);
    void DrawLine(Texel from, Texel to);
    void Upload(int from, int to);

    Ref<Image> paper;
    std::vector<Ref<Object>> pencils;
    Ref<Object> ActivePencil, Duster, DusterResting, DusterMoving, DusterHighlight;
    Ref<SoundSource> rubbing;                               // of lead on paper, as long as something moves there
    Clip tick;

    Pixels pixels{textureSize, textureSize};
    struct Dot { int x, y; float strength; };
    std::vector<Dot> brushPattern;
    int brushSize = 0;
    std::array<std::uint8_t, 4> paint{};

    struct Stroke { Vec3 lastPaintPosition; bool isCounted; };
    std::map<int, Stroke> strokes;                          // one for each finger
    int strokesSinceHelp = 0;                              // strokes since the duster was last pointed out

    int dusterFinger = nobody;                              // that holds it
    static constexpr int nobody = -1;
    Vec3 dusterHome, dusterWish;
    Ref<Tween> sliding;
};
