#include "game/frame/gameInputController.h"
#include "game/garden/BackGroundMoving.h"
#include "game/gameplay/HelpingHand.h"
#include "kit/files/prefs.h"

/// Pombo runs out of his room onto the meadow, where Zuli waits for him. On the first visit a hand shows then how to lift him.
class GardenArrival : public Component {
    void Bind(Binder& b) override { b("backdrop", backdrop)("white", white)("hand", hand); }
    void AtFirstFrame() override;
    Routine Arrive();
    Routine LeaveRoom();
    Routine ComeIn();
    Routine GreetZuli();

    Ref<Object> backdrop, white;                    // the room from which he comes, if he does
    Ref<HelpingHand> hand;
    Ref<CharacterDragControl> pombo, zuli;
};
REGISTER(GardenArrival)

void GardenArrival::AtFirstFrame()
{
    pombo = object->FindNamed("Pombo")->Get<CharacterDragControl>();
    zuli = object->FindNamed("Zuli")->Get<CharacterDragControl>();
    Listen(CharacterDragControl::Lifted, [this] {
        Prefs::Set("IsIntroHandhelp", 1);
        hand->Stop();
    });
    Run(Arrive());
}

Routine GardenArrival::Arrive()
{
    for (auto& one : {pombo, zuli}) one->SetRayCastStatus(false);
    zuli->Do("Look_Right/ZL_N_Look_Right", true);
    white->Show();
    Fade(white, 0, 1.5f).After(0.2f);
    if (backdrop->IsShown()) co_await LeaveRoom();
    co_await ComeIn();
    co_await GreetZuli();

    white->Hide();
    for (auto& one : {pombo, zuli}) {
        one->SetRayCastStatus(true);
        one->BecomeIdle();
    }
    if (!Prefs::GetInt("IsIntroHandhelp")) hand->Carry(pombo->object, object->FindNamed("Tube"));
}

/// Through his room, until a second white covers the way from there to the meadow.
Routine GardenArrival::LeaveRoom()
{
    auto meadow = BackGroundMoving::Instance;
    float edge = meadow->object->FullSize().x / 2;
    pombo->object->MoveUnder(*meadow->front, Keep::World);
    pombo->object->position = {-edge - 100, -200};
    pombo->Sound("lets go_Starting");
    pombo->Do("Toy_Garden/Running_Going_To Garden");
    Move(pombo->object, {0, Same}, 1.5f).By(Linear).After(0.2f);
    co_await Seconds(1.6f);

    StopTweens(white);
    co_await Fade(white, 1, 0.12f);
    backdrop->Hide();
    Fade(white, 0, 0.5f);
}

Routine GardenArrival::ComeIn()
{
    auto strip = Ref(zuli->object->Parent());
    pombo->StandOn(*strip);
    pombo->object->SetOrder(zuli->object->Order());
    pombo->object->position.x = -80;
    co_await pombo->Go("run", 310, 1);
    pombo->Do("Toy_Garden/Po_Arrive");
    Create("Effects/Dust", *pombo->object).Destroy(1.5f);
    co_await Move(pombo->object, {400, Same}, 0.5f);

    BackGroundMoving::Instance->ScrollTo(250 + BackGroundMoving::Instance->object->FullSize().x / 2, 2);
    co_await pombo->Go("Common/Happy_Walk/Po_Happy_Walk_Left", 560, 1.6f);
}

Routine GardenArrival::GreetZuli()
{
    co_await Seconds(pombo->Do("Po_Hi_Im_Pombo"));
    co_await Seconds(pombo->Do("Vocals/Po_Hey_Zuli"));
    pombo->Do("Idle", true);
    co_await Seconds(zuli->Do("Vocals/ZL_yes_Pombo _ZULI"));
}
