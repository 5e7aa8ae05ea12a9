#pragma once
#include "game/modes/tracing/Strokes.h"
#include "kit/draw/order.h"
#include "kit/draw/texture.h"
#include "kit/kit.h"

/// One digit, to be written. Where a finger follows the stroke, a bright pattern comes to light.
class TracedDigit : public Component {
public:
    /// False, and a line in the log, when something of it is missing or damaged.
    [[nodiscard]] bool Load(const std::string& digit, Sprite pattern, std::optional<float> reachOfNumber);
    void ShowModel(bool on);                                // the rim, and what is still to be written

    DigitLayout layout;
    Vec3 size;                                              // with its rim

    // ---- one stroke after another
    void Begin(int stroke);                                 // from 0
    const Stroke& Current() const { return layout.strokes[current]; }
    /// Whether the finger, in the digit's units, is on the way. Then the digit is uncovered up to there.
    bool Follow(Vec3 finger);
    Vec3 Reached() const { return reached; }                // where on the way the child is
    bool IsBegun() const { return begun; }
    bool IsNear(Vec3 place) const { return std::abs(place.x) < width / 2 + 40 && std::abs(place.y) < height / 2 + 40; }
    bool IsWritten() const;
    void Complete();
    void WipeBack();

    /// One after another, or all at once. Those that are passed vanish.
    Routine ShowDots(Clip sound);
    void ShowAllDots();
    std::vector<Vec3> WayInWorld() const;                   // what is left of the stroke

    void Dance(float after);

private:
    void Bind(Binder& b) override;

    /// The pattern shows through many small pieces, so that a finger changes little of the picture.
    struct Piece { int x, y, width, height; Ref<Object> object; std::shared_ptr<Texture> shape; };

    bool FindStrokes(const Pixels& traced);
    void CutPattern(const Sprite& pattern, const Sprite& gloss);
    void Uncover(Vec3 middle, float radius);
    void FillStroke(std::uint8_t with);
    void Show(int left, int bottom, int right, int top);    // a part of what has changed
    bool IsUncovered(Vec3 place) const;
    void HideDotsNear(Vec3 place);
    void RemoveDots();

    Ref<Image> border;
    Ref<Object> model, lit, dots, dot;
    Ref<Mask> shape;
    std::vector<Piece> pieces;

    int width = 0, height = 0;
    std::vector<std::uint8_t> owners, light;                // of each pixel: its stroke, from 1, and how far it is uncovered

    int current = 0;
    bool begun = false, atEnd = false;
    size_t furthest = 0, uncovered = 0;                     // points of the way
    float reach = 0;                                        // in force
    Vec3 reached;
};
