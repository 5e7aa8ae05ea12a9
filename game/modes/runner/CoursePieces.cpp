#include "game/modes/runner/CoursePieces.h"
#include "game/frame/gamePlaySound.h"
#include "game/gameplay/CarModeManager.h"
#include "game/localisation/Words.h"
#include "game/modes/runner/GameManager.h"
#include "game/modes/runner/PomboCollider.h"
#include "kit/files/prefs.h"

REGISTER(RandomDesignContainer)
REGISTER(PositionHelper)
REGISTER(PickUpListener)
REGISTER(Platform)
REGISTER(PumpkingJump)
REGISTER(BridgeAnimator)
REGISTER(CarHelper)

// ---- what a piece shows

void ShuffleChildren(Object& parent)
{
    std::vector<Ref<Object>> children;
    for (auto& child : parent.Children()) children.push_back(child.get());
    Shuffle(children);
    for (size_t i = 0; i < children.size(); ++i) children[i]->SetOrder(int(i));
}

void RandomDesignContainer::WhenEnabled()
{
    auto& designs = object->Children();
    for (auto& design : designs) design->Hide();
    if (!designs.empty()) designs[count++ % designs.size()]->Show();
}

void PositionHelper::WhenEnabled()
{
    Object& pattern = *Scene().Find("Items/" + dummyObject);
    for (Vec3 place : places) {
        Object& item = Copy(pattern, *object);
        item.name = dummyObject;
        item.position = place;
        if (dummyObject == "PickUp") WriteNumber(*item.FindFirst<Text>(Among::All), CarModeManager::Instance().currentLetter());
        item.Show();
    }
}

void PositionHelper::WhenDisabled()
{
    for (auto& item : object->Children()) item->Destroy();
}

void PickUpListener::WhenEnabled()
{
    Listen(GameManager::winConditionReached, [this] { object->Destroy(); });
}

// ---- what he runs on

void Platform::EachPhysicsStep()
{
    static constexpr float little = 0.05f;                  // he may stand a bit deep
    float top = object->Corners()[1].y, feet = Scene().FindFirst<PomboCollider>()->object->WorldPosition().y;
    object->Get<Solid>()->isTrigger = feet < top - little;
}

void PumpkingJump::OnMeet(Object& other)
{
    if (other.name == "CharacterParent") Punch(object, &Object::scale, {-0.2f, -0.2f, -0.2f}, 0.3f);
}

void BridgeAnimator::WhenEnabled()
{
    Left->rotation.z = raised, Right->rotation.z = -raised;
    Listen(PomboCollider::PauseGame, [this] { Runner_InitialRunComplete(); });
}

void BridgeAnimator::Runner_InitialRunComplete()
{
    PlayBeside(*this, BridgeAudio);
    Rotate(Left, {}, 2).By(Linear);
    Rotate(Right, {}, 2).By(Linear).Then([] { BridgeCLosed.Raise(); });
}

void CarHelper::WhenEnabled()
{
    auto& cars = object->Children();
    size_t chosen = size_t(Prefs::GetInt("selectedCar"));
    for (size_t i = 0; i < cars.size(); ++i) cars[i]->Show(i == (chosen < cars.size() ? chosen : 0));
}
