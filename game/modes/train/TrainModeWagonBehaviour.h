#pragma once
#include "game/modes/train/TrainModeCharacterBehaviour.h"
#include "kit/ui/pointers.h"

/// A wagon with its rider. In its turn it shows what it wants, and how many; what falls into it is counted aloud.
class TrainModeWagonBehaviour : public Component {
public:
    Ref<TrainModeCharacterBehaviour> rider;
    Sprite wanted;

    void Init(int itemCount, Sprite item, const std::string& colour, const std::string& who);
    void ShowQuestion(bool shown);
    /// The rider asks, and the number is said; until it comes, so many seconds pass.
    float Ask(TrainModeCharacterBehaviour::Mood mood);
    void AskAgain();                                        // of a child that rests
    void Refuse();
    /// Over it, or over its rider: who asks is who gets.
    bool IsUnder(const Pointer& finger) const;
    /// It falls in. False when no more is wanted then.
    bool Receive(Object& thing);
    /// One more is in it. False when that was the last one.
    bool Count();
    void Rock(bool on) { isRocking = on; }

private:
    void Bind(Binder& b) override;
    void EachFrame() override;
    void SpawnDroppedCountPopup(int count);

    Ref<Image> _topImage, _bottomImage, ItemImage;
    Ref<Object> _questionPart, tick, popup, body, load;
    Ref<Text> _itemCountText;
    std::vector<Ref<Object>> wheels;
    int carried = 0, itemsAtFirst = 0, received = 0;
    bool isRocking = false;
};
