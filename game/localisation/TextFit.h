#pragma once
#include "kit/kit.h"
#include "kit/text/layout.h"

class TextCovers;

/// Keeps a text in its place in every language: as large as the design has it, or smaller, or on two lines, so that it
/// stays on the board, ribbon or button behind it and clear of what lies over that. It starts from the design each time.
class TextFit : public Component {
public:
    /// Fits the text now, and again whenever it has come to rest somewhere else. The id names the English text whose height
    /// letters of another script may reach.
    static void Fit(Text& text, const std::string& id = {});

    bool IsFor(const std::string& words) const { return words == fittedWords; }

    struct Plan { int size = 0; bool wraps = false, fits = false; Rect area, rect; };
    /// Decides without changing anything.
    Plan Solve() const;

private:
    void BeforeDrawing() override;
    void Refresh();
    void Apply(int atMost = 0);
    Rect Balanced(const Plan& plan) const;
    Plan Size(Rect box, Rect rect, const TextCovers* covers = nullptr) const;
    bool Fits(int size, bool wraps, Rect area, int maxLines) const;
    bool IsClear(int size, bool wraps, Rect area, const TextCovers* covers) const;
    TextLayout Lay(const std::string& words, const std::string& language, int size, bool wraps, Vec3 room) const;
    Ref<Image> FindPlate() const;
    bool Grows() const;

    Ref<Text> text;
    std::string id, fittedWords;
    float designSize = 0;
    int alone = 0, most = 0;                                // the size that it finds by itself; what others leave it, or 0
    bool designWraps = false, designByInk = false;
    Vec3 designPlace, designExtent, setPlace, setExtent;    // its rectangle, and what was made of it
    Transform fitted, last;                                 // where it stood when it was fitted, and in the last frame
    int still = 0;
};

/// Leaves a text as its template has it.
class KeepOwnTextFit : public Component {};

/// The texts in it that are alike by design look alike in every language: long words make the short ones smaller, too.
class WritesAlike : public Component {};
