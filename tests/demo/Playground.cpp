#include "kit/kit.h"
#include "kit/ui/pointers.h"

/// Counts taps, and turns a board when it has counted three.
class Playground : public Component {
    void Bind(Binder& b) override { b("count", count)("board", board)("OnPlus", &Playground::OnPlus); }

    void OnPlus()
    {
        ++taps;
        count->text = std::to_string(taps);
        if (taps == 3) Rotate(board, {}, 0.6f).By(OutBack);
    }

    Ref<Text> count;
    Ref<Object> board;
    int taps = 0;
};
REGISTER(Playground)

/// Follows the finger, and goes home unless a basket takes it.
class Apple : public Component, public HandlesDrag {
public:
    bool taken = false;

private:
    void AtFirstFrame() override { home = object->position; }
    void OnDragBegin(Pointer&) override { object->Get<Image>()->takesTaps = false; }        // what lies under it gets the drop
    void OnDrag(Pointer& finger) override { object->SetWorldPosition(finger.World()); }
    void OnDragEnd(Pointer&) override
    {
        object->Get<Image>()->takesTaps = true;
        if (!taken) Move(object, home, 0.4f).By(OutBack);
    }

    Vec3 home;
};
REGISTER(Apple)

class Basket : public Component, public HandlesDrop {
    void Bind(Binder& b) override { b("apples", apples); }
    void OnDrop(Pointer& finger) override
    {
        auto apple = finger.dragged->Get<Apple>();
        apple->taken = true;
        ++apples;
        Move(apple->object, object->position, 0.2f);
        Scale(apple->object, {0.6f, 0.6f, 1}, 0.2f);
    }

    int apples = 0;
};
REGISTER(Basket)
