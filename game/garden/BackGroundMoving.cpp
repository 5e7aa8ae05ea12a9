/*
 * Runs a wide meadow that scrolls sideways: a tap on a toy has it show itself, and the view can be
 * brought to a toy or a friend. A place on the meadow plus Content->position.x is its place in the
 * view, and scrolling, visibility and the hills all go by that offset. AtFirstFrame gathers
 * friends and toys once, for EachFrame and ToyAt to go through. Leaving goes over StackManager's
 * Back and the rule added here, which puts a newly spawned room in the garden's place.
 */
#include "game/garden/BackGroundMoving.h"
#include "game/content/AssetBundleManager.h"
#include "game/frame/BgmusicChange.h"
#include "game/frame/StackManager.h"
#include "game/frame/ThroughWhite.h"
#include "game/gameplay/Dragged.h"
#include "kit/ui/scroll.h"

REGISTER(BackGroundMoving)

/// Back to the room from which the child came.
static void ReturnToRoom(Ref<Object> garden)
{
    auto& stack = *StackManager::Instance;
    stack.TakeOut(garden);
    garden->Destroy();
    auto& packs = AssetBundleManager::Instance->dictDownloadedBundles;
    auto pack = packs.find(AssetBundleManager::PomboRoomRevampBundle);
    if (pack == packs.end()) return Log::Fail("there is no room to go back to");
    Object& room = stack.SpawnPrefabFromResources("PomboRoomRewamp", true, pack->second);
    room.name = "PomboRoomRewamp";
    stack.PushScreen(room);
}
static const bool closes = BackRule::Add("NewActivityCC", [](StackManager& stack, Object& screen) {
    Ref<Object> garden = screen;
    stack.Run(ThroughWhite(garden->Find("Beside/Close"), [garden] { ReturnToRoom(garden); }));
    return garden;
});

void BackGroundMoving::Bind(Binder& b)
{
    b("view", view)("Content", Content)("front", front)("strips", strips)("hills", hills)("music", music)
     ("OnBackButtonPressed", &BackGroundMoving::OnBackButtonPressed);
}

void BackGroundMoving::OnBackButtonPressed() { StackManager::Instance->Back(); }

void BackGroundMoving::AtFirstFrame()
{
    friends = Content->FindAll<CharacterDragControl>();
    toys = Content->FindAll<GardenStateInfo>();
    BgmusicChange::Instance->PlayFor(*this, music);
}

// ---- places

Vec3 BackGroundMoving::PlaceOf(const Object& thing) const { return Content->ToWorld().Inverse() * thing.WorldPosition(); }

Object& BackGroundMoving::StripBelow(Vec3 place) const
{
    static constexpr float leftEnd = 320, board = 5000, boardEnd = 5600;    // there nobody stands behind the other things
    auto& all = strips->Children();
    bool isFree = place.x >= leftEnd && !(place.x >= board && place.x <= boardEnd);
    // Takes the first strip lower than the place, so they have to be ordered from high to low: of
    // 100, 0 and -100 a place at 50 gets the one at 0. If none is lower it is the last.
    auto strip = std::find_if(all.begin(), all.end(), [&](auto& strip) { return isFree && strip->position.y < place.y; });
    return strip == all.end() ? *all.back() : **strip;
}

Ref<GardenStateInfo> BackGroundMoving::ToyAt(Pointer& finger) const
{
    // Searched from the end, so where toys overlap the later one in the list is taken.
    auto toy = std::find_if(toys.rbegin(), toys.rend(), [&](auto& toy) {
        return toy->IsactivityFree() && toy->IsActive() && finger.IsOn(*toy->object);
    });
    return toy == toys.rend() ? Ref<GardenStateInfo>() : *toy;
}

/// Toys let fingers through, so that nobody behind them is out of reach. A finger that went farther has moved the meadow.
void BackGroundMoving::OnTap(Pointer& finger)
{
    if (auto toy = ToyAt(finger); toy && HasOnlySlipped(finger, *object)) toy->ShowItself();
}

// ---- the view

bool BackGroundMoving::IsInView(float place, float margin) const
{
    float x = place + Content->position.x;
    return x > -margin && x < object->FullSize().x + margin;
}

void BackGroundMoving::ScrollBy(float way)
{
    // With a view of 1000 and a meadow of 6000 the offset stays between -5000 and 0. A meadow
    // narrower than the view stays at 0.
    Content->position.x = std::clamp(Content->position.x - way, std::min(0.0f, object->FullSize().x - Width()), 0.0f);
}

Ref<Tween> BackGroundMoving::ScrollTo(float place, float seconds)
{
    // The scroll wants a share of the spare width: with 1000 and 6000, place 3000 gives (3000 -
    // 500) / 5000 = 0.5 and comes to the middle. The meadow must be wider than the view.
    float room = object->FullSize().x, spare = Width() - room;
    StopTweens(view);
    return Scroll(view, {std::clamp((place - room / 2) / spare, 0.0f, 1.0f), Same}, seconds).By(InOutSine);
}

void BackGroundMoving::SnapObjectToScreenEdge(Object& toy)
{
    static constexpr float margin = 100;
    float middle = PlaceOf(toy).x, left = middle - toy.size.x / 2, right = middle + toy.size.x / 2, room = object->FullSize().x;
    // A seat may stick out beyond the toy, so 80 to either side of its middle have to be seen,
    // too.
    if (auto seat = toy.FindNamed("Seat")) left = std::min(left, PlaceOf(*seat).x - 80), right = std::max(right, PlaceOf(*seat).x + 80);
    if (IsInView(left) && IsInView(right)) return;
    ScrollTo(IsInView(middle, -room / 2) || left + Content->position.x < 0 ? left - margin + room / 2 : right + margin - room / 2, 0.5f);
}

void BackGroundMoving::ShowWhole(const Object& who)
{
    static constexpr float half = 90;
    // Somebody seen at 40 in a view of 1000 should stand at 90, so the view's middle goes to place
    // - 90 + 500. If a third of the view or more is lacking, or a finger is down, nothing moves.
    float place = PlaceOf(who).x, room = object->FullSize().x, seen = place + Content->position.x, whole = std::clamp(seen, half, room - half);
    if (seen != whole && std::abs(seen - whole) < room / 3 && !Input::IsAnyDown()) ScrollTo(place - whole + room / 2, 0.5f);
}

void BackGroundMoving::RaiseDust(Object& who)
{
    Object& dust = Create("Effects/Dust", who);
    dust.SetLocalPosition({});
    dust.Destroy(2);
}

/// Fingers move it unless somebody is carried or still arrives, or it moves by itself.
void BackGroundMoving::EachFrame()
{
    auto needsIt = [](auto& one) { return one->CurrentStatus == Status::Dragged || one->CurrentStatus == Status::Intro; };
    view->horizontal = !IsMoving(view) && std::none_of(friends.begin(), friends.end(), needsIt);
}

void BackGroundMoving::BeforeDrawing()
{
    static constexpr float tile = 1422.2f, shares[] = {0.2f, 0.45f};
    // The remainder keeps its sign: an offset of -8000 at 0.2 gives -1600 and then -177.8, one
    // tile farther right. There are two shares, so no more than two hills may hang here.
    for (size_t i = 0; i < hills->Children().size(); ++i) hills->Children()[i]->position.x = std::fmod(Content->position.x * shares[i], tile);
}
