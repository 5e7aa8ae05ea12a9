#include "game/modes/ascending_order/AscendingOrderMode_Gameplay.h"
#include "game/content/AssetBundleManager.h"
#include "game/frame/BgmusicChange.h"
#include "game/gameplay/GameRow.h"
#include "game/gameplay/IdleHint.h"
#include "game/gameplay/LionScriptGamePlay.h"
#include "game/gameplay/LoadingScreen_CC.h"
#include "game/localisation/Words.h"
#include "game/savedata/UserDataManager.h"

REGISTER(AscendingOrderMode_Gameplay)
REGISTER(AscendingOrderNumberCard)

static const bool hangs = GameRow::Add({.tile = "AscendingOrderMode", .press = "OnAscendingOrderModeButtonPressed",
    .screen = "AscendingOrderMode_GamePlay", .location = "AscendingOrderMode", .pack = "mode_ascendingorder",
    .openedKey = "AscendingOrderModeBundleDownLoaded", .badgeKey = "IsAscendingOrderModeBadge",
    .isNew = [] { return UserDataManager::GetPrefsValueString("IsAscendingOrderModeBadge") == "0"; }});

static constexpr auto levelKey = "AscendingOrderLevel", helpSeenKey = "AscendingOrderHelpSeen";

void AscendingOrderMode_Gameplay::Bind(Binder& b)
{
    b("slots", slots)("cards", cards)("hand", hand)("rightAnswerClip", rightAnswerClip)("wrongPlaceClip", wrongPlaceClip)
     ("allTaskDoneClip", allTaskDoneClip)("rocketActiveClip", rocketActiveClip)("bgMusicClip", bgMusicClip)
     ("minNumber", minNumber)("maxNumber", maxNumber)("fixedFirstLevel", fixedFirstLevel);
}

void AscendingOrderMode_Gameplay::AtFirstFrame()
{
    for (auto& card : cards) card->object->Hide();
    LionScriptGamePlay::Instance->userIntract = true;       // the game cheers the child on itself
    BgmusicChange::Instance->PlayFor(*this, bgMusicClip);
    _level = std::max(1, UserDataManager::GetPrefsValueInt(levelKey, 1));
    Run(Begin());
}

Routine AscendingOrderMode_Gameplay::Begin()
{
    co_await LeavesPart();
    co_await StartRound();
}

void AscendingOrderMode_Gameplay::WhenDisabled() { gamePlaySound::Instance->MakeDefaultSoundPool(); }

// ---- five numbers

void AscendingOrderMode_Gameplay::BuildLevel()
{
    cardValues = _level == 1 && fixedFirstLevel.size() == slots.size() ? fixedFirstLevel : GenerateLevel();
    lastValues = inOrder = cardValues;
    std::sort(inOrder.begin(), inOrder.end());
    std::sort(lastValues.begin(), lastValues.end());
}

/// Never in order already, and never the same five again.
std::vector<int> AscendingOrderMode_Gameplay::GenerateLevel() const
{
    auto [lowest, highest] = std::minmax({minNumber, maxNumber});
    std::vector<int> pool;
    for (int number = lowest; number <= std::max(highest, lowest + int(slots.size())); ++number) pool.push_back(number);
    for (;;) {
        Shuffle(pool);
        std::vector<int> values(pool.begin(), pool.begin() + int(slots.size())), sorted = values;
        std::sort(sorted.begin(), sorted.end());
        if (values != sorted && sorted != lastValues) return values;
    }
}

Routine AscendingOrderMode_Gameplay::StartRound()
{
    isRoundOpen = false;
    nextSlot = 0;
    BuildLevel();
    for (size_t i = 0; i < slots.size(); ++i) {
        slots[i]->ResetForRound();
        slots[i]->PlayEntry(0.12f * i);
        cards[i]->SetValue(cardValues[i], 0.08f * i);
    }
    co_await Seconds(1.18f);

    slots.front()->SetHighlight(true);
    if (!std::exchange(hasExplained, true)) Instruct();
    isRoundOpen = true;
    idleHint = Run(IdleHint([this] { Remind(); }, [this] { PlayHand(); }, 7, 10));
    if (_level != 1 || UserDataManager::GetPrefsValueInt(helpSeenKey, 0)) co_return;
    co_await Seconds(0.65f);
    if (Dragged::Taken() || nextSlot > 0) co_return;
    handKeepsGoing = true;
    PlayHand();
}

bool AscendingOrderMode_Gameplay::Instruct()
{
    return LionScriptGamePlay::Instance->Tell("65/Po_Arrange_the_numbers",
        AssetBundleManager::LoadAudioFromAssetBundle("Game/Tallymoons/65/Arrange_the_numbers"));
}

/// What is to be done, and a kind word, in turn.
void AscendingOrderMode_Gameplay::Remind()
{
    if (!std::exchange(explains, !explains) || !Instruct()) gamePlaySound::Instance->MotivationalAudio();
}

// ---- card onto pad

void AscendingOrderMode_Gameplay::OnCardDropped(AscendingOrderNumberCard& card, Pointer& finger)
{
    NotifyInteraction();
    bool isOverPad = isRoundOpen && nextSlot < slots.size() && slots[nextSlot]->IsUnder(finger);
    if (isOverPad && card.Value == inOrder[nextSlot]) return OnCorrect(card);
    Erred(), explains = true;                               // the help begins with the task
    if (!isOverPad) return void(card.GoHome(0.25f));
    PlaySfx(wrongPlaceClip);
    card.Run(card.Refuse());
}

void AscendingOrderMode_Gameplay::OnCorrect(AscendingOrderNumberCard& card)
{
    card.MarkUsed();
    slots[nextSlot]->Fill(card.Value);
    PlaySfx(rightAnswerClip);
    auto& voice = *gamePlaySound::Instance;
    voice.numSound(card.Value, std::max(0.15f, voice.UntilQuiet()));        // after a word of praise
    LionScriptGamePlay::Instance->AscendingOrderMode_CorrectReaction();
    Stop("praise");
    if (++nextSlot == slots.size()) return void(Run(CompleteRound()));
    if (nextSlot % 2 == 0) Run(PlayPraiseAfterNumber(), "praise");
    slots[nextSlot]->SetHighlight(true);
    opensAt = Clock::Now() + 0.25;
}

Routine AscendingOrderMode_Gameplay::PlayPraiseAfterNumber()
{
    co_await Seconds(1.05f);
    gamePlaySound::Instance->PlayBtnClip(gamePlaySound::PraiseWord());
}

/// One rocket after another.
Routine AscendingOrderMode_Gameplay::CompleteRound()
{
    isRoundOpen = false;
    Stop(idleHint);
    hand->Stop();
    UserDataManager::SetOrAddPrefsValue(levelKey, std::to_string(++_level));
    co_await Seconds(0.5f);

    PlaySfx(allTaskDoneClip);
    co_await Seconds(std::max(1.2f, allTaskDoneClip.seconds));

    PlaySfx(rocketActiveClip);
    for (auto& slot : slots) {
        slot->PlayLiftOff();
        if (slot != slots.back()) co_await Seconds(0.25f);
    }
    co_await Seconds(AscendingOrderRocketSlot::ignitionTime + AscendingOrderRocketSlot::liftDuration + 0.3f);
    Run(StartRound());
}

// ---- help for who rests

void AscendingOrderMode_Gameplay::NotifyInteraction()
{
    hand->Stop();
    if (std::exchange(handKeepsGoing, false)) UserDataManager::SetOrAddPrefsValue(helpSeenKey, "1");
}

void AscendingOrderMode_Gameplay::PlayHand()
{
    for (auto& card : cards)
        if (!card->isUsed && card->Value == inOrder[nextSlot]) hand->Carry(card->object, slots[nextSlot]->Pad(), handKeepsGoing ? Endless : 1);
}

// ---- one card

void AscendingOrderNumberCard::SetValue(int value, float after)
{
    Value = value;
    isUsed = false;
    WriteNumber(*numberText, value);
    object->Show();
    face->scale = {};
    Scale(face, {1, 1, 1}, 0.35f).By(OutBack).After(after);
}

void AscendingOrderNumberCard::MarkUsed()
{
    isUsed = true;
    GoHome(0.01f);
    object->Hide();
}

bool AscendingOrderNumberCard::MayBeTaken() { return AscendingOrderMode_Gameplay::Instance->IsOpen(); }
void AscendingOrderNumberCard::WhenTaken(Pointer&) { AscendingOrderMode_Gameplay::Instance->NotifyInteraction(); }
void AscendingOrderNumberCard::WhenLetGo(Pointer& finger) { AscendingOrderMode_Gameplay::Instance->OnCardDropped(*this, finger); }

Routine AscendingOrderNumberCard::Refuse()
{
    co_await GoHome(0.25f);
    Shake(face, &Object::position, {15, 0}, 0.4f, 14, 0);
}
