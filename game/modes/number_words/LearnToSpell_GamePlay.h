#pragma once
#include "game/gameplay/Dragged.h"
#include "game/gameplay/HelpingHand.h"
#include "game/gameplay/ModeBase.h"
#include "game/modes/number_words/FishPatternManager.h"
#include "kit/sound/sound.h"

/// Under the sea a child puts the word of a number together out of bubbles. Who can't read matches them by shape. In languages
/// whose words are not written letter by letter the word is one piece.
class LearnToSpell_GamePlay : public ModeBase {
public:
    void EndHelp();                                         // a bubble is in the hand
    void OnLetGo(Dragged& bubble, Pointer& finger);

private:
    void Bind(Binder& b) override;
    void AtFirstFrame() override;

    Routine Questions();
    Routine GenerateQuestion();
    void AskAloud();
    void CreateSlots(const std::vector<std::string>& number, const std::vector<std::string>& word);
    void CreateAnswerPanel(std::vector<std::string> pieces);
    Object& CreateBubble(Object& pattern, Object& row, const std::string& text, float x, float size);
    bool IsComplete() const;
    Routine PlayEndSequence();

    Ref<Object> slotFor(const std::string& text) const;
    Ref<Object> SlotUnder(Pointer& finger) const;
    void ShowHand();
    void Show(const char* clip) { onlooker->Play(clip), onlooker->Queue("idle", true); }
    void PlayHappySound() { PlayBeside(*this, happyClips[size_t(Random(int(happyClips.size())))], 0.3f); }

    Ref<Object> questionContainer, answerContainer, slot, wordSlot, arrow, bubble, wordBox, numberBox;
    Ref<FishPatternManager> fishPatternManager;
    Ref<Skeleton> onlooker;                                 // is glad with the child
    Ref<HelpingHand> hand;
    std::vector<Sprite> colours;                            // of the bubbles: a letter always has the same
    std::vector<Color> rims;
    Clip backgroundMusic, numberEntrySound, bottomNumbersEntrySound, wrongBubbleSound, pomboOopsSound, pomboOauSound,
        rightAnswerSound, endWordCenterSound, bubbleConfettiSound;
    std::vector<Clip> happyClips;

    int currentNumber = 1;
    Ref<Running> idleHint;
    bool playOopsNext = true, isComplete = false;
};

/// A bubble with a letter, a digit or a word.
class LearnToSpell_Draggable : public Dragged {
    void AtFirstFrame() override { game = object->Above<LearnToSpell_GamePlay>(); }
    void WhenTaken(Pointer&) override { game->EndHelp(); }
    void WhenLetGo(Pointer& finger) override { game->OnLetGo(*this, finger); }

    Ref<LearnToSpell_GamePlay> game;
};
