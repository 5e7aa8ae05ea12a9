#include "game/garden/CharacterDragControl.h"
#include "game/garden/AudioControlNewCC.h"
#include "game/frame/gamePlaySound.h"
#include "game/savedata/AudioManager.h"

REGISTER(CharacterDragControl)

void CharacterDragControl::Bind(Binder& b) { b("name", characterName)("figure", CharcterSkeleton); }

// ---- what he does

float CharacterDragControl::Do(const std::string& clip, bool loops)
{
    auto own = clip;
    if (auto prefix = own.find("Po_"); characterName == CharacterName::Zuli && prefix != own.npos) own.replace(prefix, 3, "ZL_");
    CharcterSkeleton->Play(own, loops);
    return Skeleton::LengthOf(own);
}

void CharacterDragControl::Sound(const std::string& name) { SayBeside(*this, *CharcterSkeleton, AudioControlNewCC::Find(name, characterName)); }
void CharacterDragControl::SoundAnyOf(const std::string& name) { SayBeside(*this, *CharcterSkeleton, AudioControlNewCC::AnyOf(name, characterName)); }

void CharacterDragControl::SoundLoop(const std::string& name)
{
    auto& source = *object->Get<SoundSource>();
    if (!AudioManager::IsBtnSound) return;
    source.clip = AudioControlNewCC::Find(name, characterName);
    source.loop = true;
    source.Play();
}

void CharacterDragControl::BeQuiet()
{
    StopRoutines();
    object->Get<SoundSource>()->Stop();
    CharcterSkeleton->Speak({});
}

void CharacterDragControl::SetRayCastStatus(bool canBeLifted) { mayBeLifted = canBeLifted; }

// ---- where he is

void CharacterDragControl::Sit(Object& seat)
{
    object->MoveUnder(seat, Keep::World);
    object->scale = {1, 1, 1};
    MoveInParent(object, {0, 0, 0}, 0.15f);
}

void CharacterDragControl::StandOn(Object& strip)
{
    object->MoveUnder(strip, Keep::World);
    object->rotation = {};
    object->scale = strip.Find("Size")->scale;
    object->position.y = 0;
}

void CharacterDragControl::BecomeIdle()
{
    CurrentStatus = Status::Idle;
    Do("idle", true);
}
