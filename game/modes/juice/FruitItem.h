#pragma once
#include "game/gameplay/Dragged.h"

class JuiceMakingMode_Gameplay;

/// A fruit on the tray. Let go over the blender it drops in; elsewhere, or when that is full, it flies home.
class FruitItem : public Dragged {
public:
    bool isInBlender = false;                               // or falls into it

    void Become(Sprite fruit, float width);
    Routine CrushFruit(float delay);

private:
    void Bind(Binder& b) override { Dragged::Bind(b), b("picture", picture)("shadow", shadow); }
    bool MayBeTaken() override;
    void WhenTaken(Pointer&) override;
    void WhenLetGo(Pointer& finger) override;
    void WhenHome() override { shadow->object->Hide(); }
    Routine Fall(Vec3 place);
    Routine BeRefused();
    Ref<JuiceMakingMode_Gameplay> Game() const;

    Ref<Image> picture, shadow;
};
