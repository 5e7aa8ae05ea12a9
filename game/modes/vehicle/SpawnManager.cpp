#include "game/modes/vehicle/SpawnManager.h"
#include "game/gameplay/CarModeManager.h"
#include "game/localisation/Words.h"
#include "game/modes/vehicle/TrackPieces.h"
#include "game/modes/vehicle/VehicleModeController.h"

REGISTER(SpawnManager)

static constexpr Vec3 inWorld{1 / 64.0f, 1 / 64.0f, 1};     // what is seen of a token is as large as in the canvas

void SpawnManager::Bind(Binder& b)
{
    b("stunts", stunts)("places", places)("fillBar", fillBar)("blueButton", blueButton)("Panel_1", Panel_1)("spawnParticle", spawnParticle);
}

void SpawnManager::WhenEnabled()
{
    Listen(VehicleModeController::StartGame, [this] { ResetVariables(); });
    Listen(VehicleModeController::AnimatePickUpTrigger, [this](Ref<Object> seen, Ref<Object> token) { AnimateObjectToFillBar(seen, token); });
    Listen(VehicleModeController::EndGame, [this] { Panel_1->Hide(); });
}

void SpawnManager::ResetVariables()
{
    fillBar->amount = 0;
    StopTweens(blueButton->Parent());
    blueButton->Parent()->position.x = 24;
    collectCount = 0;
    Panel_1->Show();
    ShuffleStuntsAndAssign();
    ShowTokens();
}

void SpawnManager::ShuffleStuntsAndAssign()
{
    std::vector<Ref<Object>> all;
    for (auto& stunt : Scene().FindAll<Stunt>(Among::All)) all.push_back(stunt->object);
    for (auto& stunt : all) stunt->Hide(), stunt->MoveUnder(*stunts, Keep::Local);
    Shuffle(all);
    for (size_t i = 0; i < places->Children().size(); ++i) {
        all[i]->MoveUnder(*places->Children()[i], Keep::Local);
        all[i]->position = {};
        all[i]->Show();
    }
}

/// Of the special ones about half. Behind a ramp or a spring they hang in the air, where the car flies.
void SpawnManager::ShowTokens()
{
    winCount = 0;
    for (auto& place : places->Children()) {
        auto& heights = place->FindFirst<Stunt>()->tokens;
        size_t next = 0;
        for (auto& token : place->Children()) {
            if (token->name != "pickUp") continue;
            Object& seen = *token->Children().front();
            StopTweens(seen);
            seen.position = {}, seen.scale = inWorld;
            seen.Show();
            WriteNumber(*seen.FindFirst<Text>(Among::All), CarModeManager::Instance().currentLetter());
            if (token->tag == "PickUp") token->position.y = heights[next++ % heights.size()];
            token->Show(token->tag == "PickUp" || Random(2));
            winCount += token->IsShown();
        }
    }
}

void SpawnManager::AnimateObjectToFillBar(Ref<Object> seen, Ref<Object> token)
{
    auto& game = *VehicleModeController::Instance;
    int now = ++collectCount;
    float way = std::min(380.0f, float(352 / std::max(1, winCount - 1) * now)), part = float(now) / float(winCount);
    Create("Effects/StarBurst", *spawnParticle).Destroy(2);
    spawnParticle->SetWorldPosition(seen->WorldPosition());

    Object& flying = Copy(*seen, *blueButton);              // the token itself is ready for the next ride
    auto there = blueButton->ToWorld().Inverse() * seen->ToWorld();
    flying.SetLocalPosition(there.origin), flying.scale = there.Scale();
    token->Hide();
    game.PlaySoundClip(game.numberTransition);
    MoveInParent(flying, {}, 1).By(InOutQuad);
    Scale(flying, {0.6f, 0.6f, 1}, 1).By(InQuad);
    flying.Destroy(1);
    CallAfter(1, [this, way, part] {
        auto& game = *VehicleModeController::Instance;
        game.PlaySoundClip(game.numberBar);
        Glide(Move(blueButton->Parent(), {24 + way, Same}, 0.5f));
        Glide(Approach(fillBar, "amount", fillBar->amount, part, 0.5f));
        Punch(blueButton, &Object::scale, {0.25f, 0.25f}, 0.4f, 4);
    }, "arrives");
}
