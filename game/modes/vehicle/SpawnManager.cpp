#include "game/modes/vehicle/SpawnManager.h"
#include "game/gameplay/CarModeManager.h"
#include "game/localisation/Words.h"
#include "game/modes/vehicle/TrackPieces.h"
#include "game/modes/vehicle/VehicleModeController.h"

REGISTER(SpawnManager)

static constexpr Vec3 inWorld{1 / 64.0f, 1 / 64.0f, 1};     // what is seen of a token is as large as in the canvas

void SpawnManager::Bind(Binder& b)
{
    b("stunts", stunts)("places", places)("bar", bar);
}

void SpawnManager::WhenEnabled()
{
    Listen(VehicleModeController::StartGame, [this] { ResetVariables(); });
    Listen(VehicleModeController::AnimatePickUpTrigger, [this](Ref<Object> seen, Ref<Object> token) {
        bar->AnimateObjectToFillBar(*seen), token->Hide();
    });
    Listen(VehicleModeController::EndGame, [this] { bar->Hide(); });
}

void SpawnManager::ResetVariables()
{
    ShuffleStuntsAndAssign();
    bar->Begin(ShowTokens());
    bar->Show();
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

/// Answers how many there are: of the special ones about half. Behind a ramp or a spring they hang in the air, where the car flies.
int SpawnManager::ShowTokens()
{
    int winCount = 0;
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
    return winCount;
}
