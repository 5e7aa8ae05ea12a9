#pragma once
#include "kit/draw/painter.h"
#include "kit/sound/sound.h"

// For templates: pictures that change, follow others, or fit their place.

/// Each click shows the next of its pictures; a clip event can sound its clips in turn.
class ChangeSpriteOnEvent : public Component {
    void Bind(Binder& b) override;
    void OnImageChangebuttonClick();
    void PlayClip();

    std::vector<Sprite> lstofImages;
    int CurrentIndex = 0;
    Ref<Image> target;
    Ref<SoundSource> audioSource;
    std::vector<Clip> clips;
};

/// Has another picture or size from its first frame on.
class SetLocalizedImage : public Component {
    void Bind(Binder& b) override
    {
        b("IsUpdateSprite", IsUpdateSprite)("newSprite", newSprite)("IsUpdateSize", IsUpdateSize)("newSize", newSize)("IsNativeSize", IsNativeSize);
    }
    void AtFirstFrame() override;

    bool IsUpdateSprite = false, IsUpdateSize = false, IsNativeSize = false;
    Sprite newSprite;
    Vec3 newSize;
};

/// Puts a picture on its object when it shows: once, or each time. A click can bring another.
class LoadWebpImage : public Component {
    void Bind(Binder& b) override;
    void WhenEnabled() override;
    void ResetImagesAfterSet(Sprite sprite);

    Sprite AssignSprite;
    bool isCheckEnableEveryTime = false, isCheckedEnable = false;
};

/// Shows two of its pieces of scenery, by chance, each time.
class RepeatingBgMoveSetup : public Component {
    void Bind(Binder& b) override { b("UIElements", UIElements); }
    void WhenEnabled() override;

    Ref<Object> UIElements;
};

/// Another picture that always looks like the one on this object.
class ItemTileSkin : public Component {
    void Bind(Binder& b) override { b("art", art); }
    void BeforeDrawing() override;

    Ref<Image> art;
};

/// A tiled picture, of which one tile is as high as its place.
class TiledHeightFill : public Component {
    void WhenEnabled() override { Layout(); }
    void WhenResized() override { Layout(); }
    void Layout();
};

/// A line from one thing to another, and a little beyond.
class UILineBetween : public Component {
    void Bind(Binder& b) override { b("from", from)("to", to)("bottomPad", bottomPad); }
    void BeforeDrawing() override;

    Ref<Object> from, to;
    float bottomPad = 0;
};

/// A rim of eight shifted copies round the picture or text beside it. A coloured picture darkens it; a black one stays black.
class UIOutline8 : public MeshEffect {
public:
    Color effectColor{0, 0, 0, 1};
    float size = 2;

private:
    void Bind(Binder& b) override { b("effectColor", effectColor)("size", size); }
    void Change(MeshBuilder& mesh) override;
};
