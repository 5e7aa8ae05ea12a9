#pragma once
#include "kit/kit.h"
#include "kit/motion/skeleton.h"
#include "kit/sound/sound.h"
#include "kit/ui/pointers.h"
#include <pugixml.hpp>

/// All that can be won, page by page. What the child has leads, the newest first; of the rest one sees the shape alone.
class ShowcasePage : public Component {
protected:
    virtual std::vector<pugi::xml_node> Won() const = 0;
    void Bind(Binder& b) override;

private:
    void AtFirstFrame() override;
    void WhenDisabled() override;
    void Lay(int id, size_t place, bool isWon);
    Routine SpawnHandler();

    void OnClick(Ref<Object> item);

    Ref<Object> Container, item;
    std::string picture;                                    // "toys/toy_"
    int count = 0, columns = 5;
    Vec3 apart;
    Color promise;                                          // of the shapes
    Clip stickerEntry, stickerClick;
    Ref<Skeleton> watcher;                                  // is glad with the child
};

/// With a mouse one sees what a click would touch.
class GrowsUnderMouse : public Component, public HandlesHover {
    void OnEnter(Pointer& finger) override { GrowTo(finger, 1.1f); }
    void OnLeave(Pointer& finger) override { GrowTo(finger, 1); }
    void GrowTo(const Pointer& finger, float size) { if (finger.finger == 0) Scale(object, {size, size, 1}, 0.12f); }
};

class StickerShowcase : public ShowcasePage { std::vector<pugi::xml_node> Won() const override; };
class GiftToysShowcase : public ShowcasePage { std::vector<pugi::xml_node> Won() const override; };
