/*
 * Runs a round of counting: so many fruits must go into the blender, and their juice then fills
 * the number. Begin or NextRound calls SetUp and then Deal, which opens dragging; FruitItem
 * reports each fruit taken, landed or refused. Once enough have landed, the button starts
 * MakeJuice, which ends by keeping the next number and offering Next. The counters dropped and
 * landed differ while fruits are falling, and canDrag is true only between the end of Deal and the
 * press of the button.
 */
#include "game/modes/juice/JuiceMakingMode_Gameplay.h"
#include "game/content/AssetBundleManager.h"
#include "game/frame/BgmusicChange.h"
#include "game/frame/gameInputController.h"
#include "game/gameplay/CloseAnim.h"
#include "game/gameplay/GameRow.h"
#include "game/gameplay/IdleHint.h"
#include "game/gameplay/LionScriptGamePlay.h"
#include "game/gameplay/LoadingScreen_CC.h"
#include "game/localisation/LocaleManager.h"
#include "game/modes/juice/JuiceMakingTween.h"
#include "kit/files/pack.h"
#include "kit/files/prefs.h"
#include <sstream>

REGISTER(JuiceMakingMode_Gameplay)

static const bool hangs = GameRow::Add({.tile = "JuiceMakingMode", .press = "OnJuiceMakingModeButtonPressed", .screen = "JuiceMakingMode_GamePlay",
    .location = "JuiceMakingMode", .pack = "mode_juicemaking", .openedKey = "JuiceMakingModeBundleDownLoaded", .badgeKey = "IsJuiceMakingModeBadge"});

static constexpr auto numberKey = "JuiceMaking_CurrentNumber", orderKey = "JuiceMaking_FruitOrder", indexKey = "JuiceMaking_FruitIndex",
                      helpKey = "JuiceMaking_HasSeenHelp", buttonKey = "JuiceMaking_BlenderFirstTime";

struct FruitData { const char* name; Color juice; };
// The kept order holds indices into this list, so moving an entry changes what a stored order
// means. Each name is also part of a sprite's path in the pack.
static constexpr FruitData allFruits[] = {
    {"watermelon", {1, 0.416f, 0.416f}}, {"orange", {1, 0.58f, 0.086f}}, {"apple", {0.957f, 0.639f, 0.227f}},
    {"strawberry", {0.957f, 0.314f, 0.431f}},
    {"banana", {1, 0.878f, 0.478f}}, {"grapes", {0.604f, 0.373f, 0.878f}}, {"kiwi", {0.561f, 0.816f, 0.29f}}, {"blueberry", {0.353f, 0.435f, 0.878f}},
    {"peach", {1, 0.69f, 0.478f}}, {"pineapple", {1, 0.816f, 0.18f}}};
static constexpr int kinds = std::size(allFruits);

static bool IsEnglish() { return LocaleManager::Code() == "EN"; }

/// He speaks English only, and only there are his words.
static bool Tell(const std::string& clip, const std::string& line)
{
    auto words = IsEnglish() ? AssetBundleManager::LoadAudioFromAssetBundle("Game/Tallymoons/Juice_Making/" + line) : Clip();
    return LionScriptGamePlay::Instance->Tell("Juice_Making/Vocal/" + clip, words);
}

void JuiceMakingMode_Gameplay::Bind(Binder& b)
{
    b("blender", blender)("blenderDropZone", blenderDropZone)("fruitTray", fruitTray)("fruitTemplate", fruitTemplate)
     ("number", number)("pipeFlowImage", pipeFlowImage)("hand", hand)("fruitEntrySound", fruitEntrySound)
     ("fruitTakenSound", fruitTakenSound)("fruitInBlenderSound", fruitInBlenderSound)
     ("blenderOnButtonSound", blenderOnButtonSound)("blenderOnSound", blenderOnSound)("juiceFlowSound", juiceFlowSound)
     ("bubblesSound", bubblesSound)("numberCompleteSound", numberCompleteSound)("numberChangeSound", numberChangeSound)
     ("wrongSound", wrongSound)("saysNo", saysNo)("confettiSound", confettiSound)
     ("OnBlendButtonPressed", &JuiceMakingMode_Gameplay::OnBlendButtonPressed);
}

void JuiceMakingMode_Gameplay::AtFirstFrame()
{
    // Must come first, because SetUp reads the number, the order and the index.
    LoadProgress();
    Run(Begin());
}

// ---- how far the child has come

static std::vector<int> ShuffledOrder()
{
    std::vector<int> order;
    for (int i = 0; i < kinds; ++i) order.push_back(i);
    Shuffle(order);
    return order;
}

/// What is kept may be of another release, or broken: then the fruits are dealt anew.
static std::vector<int> ReadOrder(const std::string& kept)
{
    std::vector<int> order;
    std::istringstream parts(kept);
    for (std::string part; std::getline(parts, part, ',');)
        for (int i = 0; i < kinds; ++i)
            if (part == std::to_string(i)) order.push_back(i);
    // Parts that match no index are dropped, so a text such as "0,1,x" yields two entries instead
    // of ten and a new order is dealt.
    return order.size() == kinds ? order : ShuffledOrder();
}

void JuiceMakingMode_Gameplay::LoadProgress()
{
    // Ten is the limit because TakePlace has ten places.
    asked = std::clamp(Prefs::GetInt(numberKey, 1), 1, 10);
    fruitOrder = ReadOrder(Prefs::GetText(orderKey));
    fruitIndex = std::clamp(Prefs::GetInt(indexKey), 0, kinds - 1);
}

/// The next number is kept as soon as this one is full, also when nobody presses Next.
void JuiceMakingMode_Gameplay::KeepProgress()
{
    // 4 becomes 5, and 10 becomes 1.
    asked = asked % 10 + 1;
    // Each kind in the order has its turn before the fruits are shuffled again.
    if (++fruitIndex == kinds) {
        fruitOrder = ShuffledOrder();
        fruitIndex = 0;
    }
    std::string order;
    for (int fruit : fruitOrder) order += (order.empty() ? "" : ",") + std::to_string(fruit);
    Prefs::Set(numberKey, asked);
    Prefs::Set(orderKey, order);
    Prefs::Set(indexKey, fruitIndex);
}

// ---- a new number

Routine JuiceMakingMode_Gameplay::Begin()
{
    SetUp();
    co_await LeavesPart();
    co_await Deal();
}

Routine JuiceMakingMode_Gameplay::OnNextButtonClick()
{
    LionScriptGamePlay::Instance->Perform("Idle");
    co_await Seconds(0.3f);
    Run(NextRound());
}

Routine JuiceMakingMode_Gameplay::NextRound()
{
    BgmusicChange::Instance->startGamePlayMusic();
    PlaySound(numberChangeSound);
    Scale(number->object, {}, 0.3f).By(InBack);
    Fade(number->object, 0, 0.25f);
    for (auto& fruit : fruits) Scale(fruit->object, {}, 0.3f).By(InBack);
    // A little longer than the 0.3 seconds of shrinking, so the old fruits are out of sight when
    // SetUp replaces them.
    co_await Seconds(0.35f);

    SetUp();
    Create("Effects/StarBurst", *number->object->Parent()).Destroy(2);
    Scale(number->object, {1, 1, 1}, 0.35f).By(OutBack);
    Fade(number->object, 1, 0.3f);
    co_await Seconds(0.4f);
    co_await Deal();
}

void JuiceMakingMode_Gameplay::SetUp()
{
    LionScriptGamePlay::Instance->userIntract = false;
    // dropped counts fruits let go into the blender, landed those that have arrived; both must
    // start at zero together.
    dropped = landed = 0;
    auto juice = allFruits[fruitOrder[size_t(fruitIndex)]].juice;
    blender->ResetState();
    blender->Pour(juice);
    number->ResetState();
    number->Become(asked, juice);
    pipeFlowImage->color = juice;
    pipeFlowImage->amount = 0;
    LayFruits();
}

/// Always some more than the number.
void JuiceMakingMode_Gameplay::LayFruits()
{
    struct Tray { std::vector<int> rows; Vec3 step; float width = 86; };
    static const Tray trays[] = {{{2, 2}, {150, 124}, 120}, {{3, 3, 3}, {116, 84}}, {{4, 3, 4}, {94, 84}}, {{4, 4, 4}, {94, 84}}};
    // These are the sums of the rows above, in the same order, and must rise for the search below
    // to work. A new tray needs its count here.
    static constexpr int counts[] = {4, 9, 11, 12};
    // The first tray with more fruits than asked: 3 gives tray 0, 4 gives tray 1, and 9 or 10
    // gives tray 2. Larger trays may be drawn as well, but the upper bound 4 must stay excluded,
    // since the last index is 3.
    int first = int(std::ranges::upper_bound(counts, asked) - counts);
    auto& tray = trays[Random(first, 4)];

    // The list also holds the fruits that went into the blender and were merely hidden, so last
    // round's juice leaves nothing behind.
    for (auto& fruit : fruits) fruit->object->Destroy();
    fruits.clear();
    // The pack must have been loaded by now, as at does not add a missing entry.
    auto& pack = *AssetBundleManager::Instance->dictDownloadedBundles.at("mode_juicemaking");
    auto picture = pack.FindSprite(std::string("juice/fruit_") + allFruits[fruitOrder[size_t(fruitIndex)]].name);
    for (size_t row = 0; row < tray.rows.size(); ++row)
        for (int i = 0; i < tray.rows[row]; ++i) {
            Object& fruit = Copy(*fruitTemplate, *fruitTray);
            fruit.name = "Fruit_" + std::to_string(fruits.size() + 1);
            // Centres every row and the whole tray: four fruits 94 apart lie at -141, -47, 47 and
            // 141, and of three rows 84 apart the first is at 84 and the last at -84.
            fruit.position = {(float(i) - float(tray.rows[row] - 1) / 2) * tray.step.x, (float(tray.rows.size() - 1) / 2 - float(row)) * tray.step.y};
            // Starts at nothing, so that Deal can let the fruits grow one after another.
            fruit.scale = {};
            fruit.Show();
            fruits.push_back(fruit.Get<FruitItem>());
            fruits.back()->Become(picture, tray.width);
        }
}

Routine JuiceMakingMode_Gameplay::Deal()
{
    for (auto& fruit : fruits) {
        Scale(fruit->object, {1, 1, 1}, 0.25f).By(OutBack);
        PlaySound(fruitEntrySound);
        co_await Seconds(0.06f);
    }
    co_await Seconds(0.25f);
    // The pause is only needed when Tell reports success; otherwise the number is spoken straight
    // away.
    if (Tell("Po_Lets_make_some_juice_together", "Lets_make_some_juice_together")) co_await Seconds(1.5f);
    gamePlaySound::Instance->numSound(asked, 1);
    co_await Seconds(0.5f);

    // Not earlier, or fruits could be taken while they are still being dealt and the task is still
    // being spoken.
    canDrag = true;
    idleHint = Run(IdleHint([this] { gamePlaySound::Instance->numSound(asked); }, [this] { ShowHelpAfter(0); }, 10));
    // Until a fruit has been taken for the first time, the hand comes after two seconds without
    // waiting for the idle hint.
    if (!Prefs::GetInt(helpKey)) ShowHelpAfter(2);
}

// ---- fruits go into the blender

/// In rows of two and three, from below.
Vec3 JuiceMakingMode_Gameplay::TakePlace()
{
    static constexpr Vec3 places[] = {{-32, 16}, {32, 16}, {0, 56}, {-50, 58}, {50, 58}, {-30, 98}, {30, 98}, {0, 136}, {-50, 140}, {50, 140}};
    // Each call uses up a place, so it must be called once per fruit and only after IsBlenderFull
    // has said no. That keeps the index below ten.
    return places[dropped++];
}

void JuiceMakingMode_Gameplay::OnFruitTaken()
{
    PlaySound(fruitTakenSound);
    Prefs::Set(helpKey, 1);
    // The comma ties both calls to the condition: while fruits are still wanted, taking one ends
    // the help.
    if (landed < asked) Cancel("help"), hand->Stop();
    else if (hand->object->IsShown()) ShowHelpAfter(1);     // it points at the button until that is pressed
}

void JuiceMakingMode_Gameplay::OnFruitPlacedInBlender()
{
    PlaySound(fruitInBlenderSound);
    blender->Squash();
    LionScriptGamePlay::Instance->Perform(correctCount++ % 2 ? "Juice_Making/Correct/Po_Good_Luck_Gif" : "Juice_Making/Correct/Enter_With_Board");
    gamePlaySound::Instance->numSound(++landed);
    // Counts landed fruits, not dropped ones, so the button does not light up while the last is
    // still falling.
    if (landed < asked) return;
    blender->HighlightButton();
    // The hand points at the button at once the first time; after that the child has seven seconds
    // to find it alone.
    ShowHelpAfter(Prefs::GetInt(buttonKey, 1) ? 0 : 7);
}

void JuiceMakingMode_Gameplay::OnFruitRefused()
{
    PlaySound(wrongSound);
    PlaySound(saysNo, 0.1f);
    LionScriptGamePlay::Instance->Perform("Juice_Making/Wrong/Po_N_Round_and_round_it_goes_03");
}

// ---- juice

void JuiceMakingMode_Gameplay::OnBlendButtonPressed()
{
    // The button does nothing until enough fruits have landed, and clearing canDrag below makes a
    // second press fail here too.
    if (!gameInputController::Instance->canInput || !canDrag || landed < asked) return;
    canDrag = false;
    // A hint still waiting would otherwise bring the hand back while the juice is being made.
    Cancel("help"), Stop(idleHint);
    hand->Stop();
    PlaySound(blenderOnButtonSound);
    LionScriptGamePlay::Instance->userIntract = true;
    Run(MakeJuice());
}

Routine JuiceMakingMode_Gameplay::MakeJuice()
{
    // The delay matches the 0.27 seconds StartBlending spends on button and lid before the shaking
    // begins.
    PlaySound(blenderOnSound, 0.27f);
    LionScriptGamePlay::Instance->Perform("Clapping");
    co_await blender->StartBlending();

    // Not awaited, so jar, pipe and number run side by side. The 2.6 seconds equal the pipe's 1.3
    // of filling and 1.3 of staying full, so the jar is empty just as the pipe starts to drain.
    blender->Drain(2.6f);
    Run(RunThroughPipe());
    co_await number->FillWithSequence(1.3f, 5);

    PlaySound(numberCompleteSound);
    Create("Effects/StarBurst", *number->object->Parent()).Destroy(2);
    co_await Praise();
    gamePlaySound::Instance->numSound(asked);
    co_await JuiceMakingTween::PunchScale(number->object, 0.08f, 0.4f);
    co_await Seconds(0.25f);

    Create("Effects/Confetti", *object).Destroy(7);
    PlaySound(confettiSound);
    co_await Seconds(Random(0.8f, 1.2f));
    // Changes asked, so it must follow the last naming of the finished number, and it comes before
    // Next is offered because SetUp then reads the new values.
    KeepProgress();
    CloseAnim::Instance->OfferNext(11.35f);
}

/// It fills from the blender on, and empties from there.
Routine JuiceMakingMode_Gameplay::RunThroughPipe()
{
    PlaySound(juiceFlowSound);
    PlaySound(bubblesSound, 1.6f);
    PlaySound(bubblesSound, 3.6f);
    pipeFlowImage->fill = Image::Fill::Right;
    co_await JuiceMakingTween::FillAmountWithWobble(pipeFlowImage, 0, 1, 1.3f, 0.04f, 3);
    co_await Seconds(1.3f);
    pipeFlowImage->fill = Image::Fill::Left;
    co_await JuiceMakingTween::FillAmountWithWobble(pipeFlowImage, 1, 0, 1.3f, 0.04f, 3);
}

Routine JuiceMakingMode_Gameplay::Praise()
{
    if (!IsEnglish()) {
        // Returns without waiting, so the number is spoken and bounces before the dance begins.
        CallAfter(1.5f, [this] { Dance(); });
        co_return;
    }
    bool isBest = timesGlad++ % 2 == 0;
    if (isBest) Tell("Po_Best_juice_ever", "Best_juice_ever");
    else Tell("Po_Yummy1", "Thanks_for_the_yummy_juice");
    // Slightly later than the two seconds awaited below, so the dance starts just after MakeJuice
    // has gone on.
    CallAfter(isBest ? 2.11f : 2.17f, [this] { Dance(); });
    co_await Seconds(2);
}

void JuiceMakingMode_Gameplay::Dance()
{
    LionScriptGamePlay::Instance->OnCompleteAnimation();
    CallAfter(0.5f, [] { BgmusicChange::Instance->TaskComplete("Common"); });
}

// ---- a hand shows how: fruits into the blender, and then its button

void JuiceMakingMode_Gameplay::ShowHelpAfter(float seconds)
{
    // At most one help is pending: a new call replaces the old one and its delay.
    Cancel("help");
    hand->Stop();
    if (!MayHint()) return;
    CallAfter(seconds, [this] {
        // While a fruit is held, the help puts itself off by a second, again and again.
        if (Dragged::Taken()) return ShowHelpAfter(1);      // busy
        if (landed == asked) {
            // Remembers that the button has been shown, which turns the immediate hint in
            // OnFruitPlacedInBlender into the one after seven seconds.
            Prefs::Set(buttonKey, 0);
            return void(hand->Tap(blender->button));
        }
        // Searches from the end, so the hand picks the last fruit laid that is at home and not in
        // the blender.
        auto fruit = std::ranges::find_if(fruits.rbegin(), fruits.rend(), [](auto& one) { return one->IsHome() && !one->isInBlender; });
        // When the blender is full but the last fruit has not landed, no hand appears; the landing
        // asks for help anew.
        if (!IsBlenderFull()) hand->Carry((*fruit)->object, blender->collar);
    }, "help");
}
