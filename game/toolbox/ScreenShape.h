#pragma once
#include "game/frame/ResolutionDetector.h"

// For templates: places and sizes that follow the shape of the screen, and the season.

/// Pictures as wide as their place, and as high as their own shape asks.
class AdjustHightAndWidthRatio : public FollowsResolution {
    void Bind(Binder& b) override { b("backgroundImages", backgroundImages); }
    void Follow() override;

    std::vector<Ref<Image>> backgroundImages;
};

/// A place for each shape of screen, from the narrowest to the widest.
class ObjectPosition : public FollowsResolution {
    void Bind(Binder& b) override { b("places", places)("updateOnlyX", updateOnlyX); }
    void WhenEnabled() override { Follow(), FollowsResolution::WhenEnabled(); }
    void Follow() override;

    std::array<Vec3, 8> places;
    bool updateOnlyX = false;
};

/// A size for each shape of screen.
class ObjectScale : public FollowsResolution {
    void Bind(Binder& b) override { b("scales", scales); }
    void WhenEnabled() override { Follow(), FollowsResolution::WhenEnabled(); }
    void Follow() override;

    std::array<float, 8> scales{0.7f, 0.7f, 0.7f, 0.8f, 0.85f, 1, 1, 1};
};

/// A size for each shape of screen from ExtraTall on; on narrower ones it stays as it is.
class ObjectScaleOnboarding : public FollowsResolution {
    void Bind(Binder& b) override { b("scales", scales); }
    void Follow() override;

    std::array<float, 6> scales{0.7f, 0.8f, 0.85f, 1, 1, 1};
};

/// One size for rather square screens and one for the usual ones; on all others it stays as it is.
class ObjectScaleTemp : public FollowsResolution {
    void Bind(Binder& b) override { b("TallScreenScale", TallScreenScale, {1, 1, 1})("WideScreenScale", WideScreenScale, {1, 1, 1}); }
    void Follow() override;

    Vec3 TallScreenScale{1, 1, 1}, WideScreenScale{1, 1, 1};
};

/// Shrinks with the screen where that is rather square, and takes a size of its own where it is wide.
class ScreenScale : public FollowsResolution {
protected:
    void Bind(Binder& b) override { b("wideScreenScale", wideScreenScale, {1, 1, 1}); }
    void Follow() override;

private:
    Vec3 wideScreenScale{1, 1, 1};
};

/// The same for particles: all below it get its size, too.
class ParticleScaler : public ScreenScale {
    void Follow() override;
    static void ResolutionChange(Object& above, Vec3 scale);
};

/// The same for what shows while the game stands still. It looks by itself.
class ScreenScale_Pause : public Component {
    void Bind(Binder& b) override { b("wideScreenScale", wideScreenScale, {1, 1, 1}); }
    void EachFrame() override;

    Vec3 wideScreenScale{1, 1, 1};
};

/// As large as the screen was wide when it came.
class ResolutionScale : public Component {
    void AtCreation() override;
};

/// A panel that is too wide for the canvas becomes smaller, and leaves a margin.
class FitToCanvasWidth : public Component {
    void Bind(Binder& b) override { b("margin", margin)("designScale", designScale); }
    void BeforeDrawing() override;

    float margin = 16, designScale = 1;
};

/// Has another place and size while the Christmas theme is on.
class CustomRectHandler : public Component {
    void Bind(Binder& b) override;
    void WhenEnabled() override;

    Vec3 newAnchorPos, newScale{1, 1, 1};
    bool onlyMoveX = false, onlyMoveY = false;
};

/// A badge in the middle of what can be seen of a circle that runs over the edge of the screen.
class CornerNumberInView : public Component {
    void Bind(Binder& b) override { b("circle", circle)("ring", ring); }
    void AtCreation() override { if (!circle) circle = *object->Parent(); }
    void BeforeDrawing() override;

    Ref<Object> circle;
    float ring = 14;                                        // so far from its edge
};
