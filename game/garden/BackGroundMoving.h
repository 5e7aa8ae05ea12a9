#pragma once
#include "game/garden/GardenStateInfo.h"

class ScrollView;

/// The meadow: several screens wide, with five strips, one behind the other, on which everything stands. What stands on one of
/// them is in front of all that stands farther back.
class BackGroundMoving : public Known<BackGroundMoving>, public HandlesTap {
public:
    Ref<Object> Content, front;                     // whoever is carried hangs in front of all

    std::vector<Ref<CharacterDragControl>> Friends() const { return friends; }
    /// The free toy at this place of the screen, the foremost if there are several.
    Ref<GardenStateInfo> ToyAt(Pointer& finger) const;

    /// Counted from the left end of the meadow, and from its middle line upwards.
    Vec3 PlaceOf(const Object& thing) const;
    float Width() const { return Content->FullSize().x; }
    /// Where somebody comes down who is let go here.
    Object& StripBelow(Vec3 place) const;

    /// About the feet of whoever lands or stops.
    static void RaiseDust(Object& who);

    /// Until this place is in the middle of the view, or the meadow ends. No finger moves it meanwhile.
    Ref<Tween> ScrollTo(float place, float seconds);
    void ScrollBy(float way);
    bool IsInView(float place, float margin = 0) const;
    /// A toy shows whole, with whoever sits on it.
    void SnapObjectToScreenEdge(Object& toy);
    /// So does whoever has left one, unless the child looks elsewhere by now.
    void ShowWhole(const Object& who);

    void OnBackButtonPressed();

private:
    void Bind(Binder& b) override;
    void AtFirstFrame() override;
    void EachFrame() override;
    void OnTap(Pointer& finger) override;
    void BeforeDrawing() override;

    Ref<ScrollView> view;
    Ref<Object> strips;                             // in their order, the farthest first
    Ref<Object> hills;                              // they move less, each as its name says
    Clip music;
    std::vector<Ref<CharacterDragControl>> friends;
    std::vector<Ref<GardenStateInfo>> toys;
};
