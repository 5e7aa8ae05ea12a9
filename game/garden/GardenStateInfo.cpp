#include "game/garden/GardenStateInfo.h"
#include "game/frame/gamePlaySound.h"
#include "game/garden/AudioControlNewCC.h"
#include "game/garden/BackGroundMoving.h"

void GardenStateInfo::EnterState(CharacterDragControl& character)
{
    _character = &character;
    character.StopRoutines();
    character.toy = this;
    character.CurrentStatus = Status::Activity;
    if (auto seat = object->FindNamed("Seat")) character.Sit(*seat);
    Run(Scene());
}

Routine GardenStateInfo::Scene()
{
    co_await Play();
    auto character = _character;
    ExitState();
    character->StandOn(*object->Parent());
    character->BecomeIdle();
    BackGroundMoving::Instance->ShowWhole(*character->object);
}

void GardenStateInfo::ExitState()
{
    if (!_character) return;
    StopRoutines();
    CancelAll();
    StopTweens(_character->object);
    _character->BeQuiet();
    _character->SetRayCastStatus(true);
    _character->toy = {};
    Reset();
    _character = {};
}

void GardenStateInfo::HighLight(bool on)
{
    StopTweens(object);
    if (on) Scale(object, {1.05f, 1.05f, 1}, 0.3f).Swing();
    else Scale(object, {1, 1, 1}, 0.2f);
}

void GardenStateInfo::ShowItself()
{
    Punch(object, &Object::scale, {0.05f, 0.05f}, 0.6f, 2);
    PlayBeside(*BackGroundMoving::Instance, AudioControlNewCC::Find(object->name));
}

Routine GardenStateInfo::Do(std::string clip) { co_await Seconds(_character->Do(clip)); }

Routine GardenStateInfo::JumpOff(float distance)
{
    auto him = _character;
    him->SetRayCastStatus(false);
    float seconds = him->Do("Toy_Garden/Happy_Jumping");
    co_await Seconds(0.3f);

    static constexpr float wall = 90;
    auto& strip = *object->Parent();
    Vec3 seat = strip.ToWorld().Inverse() * him->object->WorldPosition();
    him->StandOn(strip);
    him->object->position = seat;
    float side = him->characterName == CharacterName::Pombo ? -distance : distance;
    Move(him->object, {std::max(wall, seat.x + side), 0}, 0.5f).By(InOutSine);
    co_await Seconds(seconds - 0.3f);
}

void GardenStateInfo::ReSpawnObjects(Ref<Object> part)
{
    Create("Effects/StarBurst", *part->Parent()).Destroy(2);
    _character->Sound("Ball_Appear_1");
    part->scale = {};
    part->Show();
    Scale(part, {1, 1, 1}, 0.15f).By(Linear);
}
