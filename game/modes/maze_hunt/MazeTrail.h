#pragma once
#include "kit/kit.h"
#include <deque>

/// The ribbon under the finger. It stays for a moment after the finger has left, and fades.
class MazeTrail : public Painted {
public:
    MazeTrail() { takesTaps = false; }

    void BeginStroke(Vec3 start);
    void AddPoint(Vec3 point);                                      // too near to the last one it changes nothing
    void EndStroke();
    void Clear();
    /// All of a way at once.
    void Draw(const std::vector<Vec3>& way);
    void FadeOutForGoal(float seconds);                             // at once, without staying

private:
    void Bind(Binder& b) override;
    void EachFrame() override;
    void Paint(Painter& painter) override;
    void PaintPictures(Painter& painter, Color tint) const;

    float coreWidth = 11, glowWidth = 22;
    Color coreColor{0.612f, 0.298f, 1, 0.9f}, glowColor{0.612f, 0.298f, 1, 0.25f};
    float minPointDistance = 6;
    int maxPoints = 110;
    float holdAfterRelease = 0.45f, fadeDuration = 0.25f;
    Sprite lineSprite;                                              // repeated along the way, in place of the two lines
    float lineWidth = 22, lineTileLength = 0;                       // 0: as long as the picture is when it is so wide
    Color lineTint;

    std::deque<Vec3> points;
    float fadeT = 1;                                                // how much of it is still seen
    bool stroking = false;
    double fadesFrom = 0;
    float fadeSeconds = 0;
};
