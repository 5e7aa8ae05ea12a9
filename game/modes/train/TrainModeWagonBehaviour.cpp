#include "game/modes/train/TrainModeWagonBehaviour.h"
#include "game/content/AssetBundleManager.h"
#include "game/frame/gamePlaySound.h"
#include "game/localisation/Words.h"
#include "kit/files/pack.h"

REGISTER(TrainModeWagonBehaviour)

void TrainModeWagonBehaviour::Bind(Binder& b)
{
    b("rider", rider)("_topImage", _topImage)("_bottomImage", _bottomImage)("ItemImage", ItemImage)
     ("_questionPart", _questionPart)("tick", tick)("popup", popup)("body", body)("load", load)
     ("_itemCountText", _itemCountText)("wheels", wheels);
}

void TrainModeWagonBehaviour::Init(int itemCount, Sprite item, const std::string& colour, const std::string& who)
{
    auto& art = *AssetBundleManager::Instance->dictDownloadedBundles.at("trainmode");
    carried = itemsAtFirst = itemCount;
    received = 0;
    for (auto& thing : load->Children()) thing->Destroy();
    wanted = ItemImage->sprite = item;
    _topImage->sprite = art.FindSprite("train/wagon_back_" + colour);
    _bottomImage->sprite = art.FindSprite("train/wagon_front_" + colour);
    WriteNumber(*_itemCountText, itemCount);
    tick->Hide();                                           // of the train before
    rider->Become(who);
}

void TrainModeWagonBehaviour::ShowQuestion(bool shown)
{
    Vec3 full{0.92f, 0.92f, 1};
    if (shown) {
        _questionPart->Show();
        _questionPart->scale = {};
        Scale(_questionPart, full, 0.45f).By(OutBack);
    } else Scale(_questionPart, {}, 0.25f).By(InBack).Then([this] { _questionPart->Hide(); });
}

float TrainModeWagonBehaviour::Ask(TrainModeCharacterBehaviour::Mood mood)
{
    float asks = rider->Feel(mood);
    gamePlaySound::Instance->numSound(itemsAtFirst, asks);
    return asks;
}

void TrainModeWagonBehaviour::AskAgain()
{
    Ask(TrainModeCharacterBehaviour::AreYouThere);
    Punch(_questionPart, &Object::scale, {0.1f, 0.1f}, 0.6f, 3);
}

void TrainModeWagonBehaviour::Refuse() { Punch(_questionPart, &Object::rotation, {0, 0, 10}, 0.5f, 4); }

bool TrainModeWagonBehaviour::IsUnder(const Pointer& finger) const
{
    constexpr float headOfRider = 200;
    Vec3 place = finger.In(*object), half = object->size * 0.5f;
    return std::abs(place.x) <= half.x && place.y >= -half.y && place.y <= headOfRider;
}

/// The first three stay on top, beside the rider.
bool TrainModeWagonBehaviour::Receive(Object& thing)
{
    struct Place { Vec3 at; float lean; };
    static constexpr Place places[] = {{{-72, 80}, 14}, {{74, 80}, -12}, {{-30, 70}, -8}, {{0, 5}, 0}};
    auto& [at, lean] = places[std::min(received, 3)];
    Object& falls = Copy(thing, *load);
    falls.SetWorldPosition(thing.WorldPosition());
    falls.scale = {1, 1, 1};
    Scale(falls, {0.66f, 0.66f, 1}, 0.45f);
    Rotate(falls, {0, 0, lean}, 0.45f);
    Sequence(falls).Next(Move(falls, {at.x, 130}, 0.2f).By(OutQuad)).Next(Move(falls, at, 0.25f).By(InQuad));
    if (received > 2) falls.Destroy(0.6f);
    return ++received < itemsAtFirst;
}

/// Praised are the first, the fourth and the seventh one, and the last two.
bool TrainModeWagonBehaviour::Count()
{
    int dropped = itemsAtFirst - --carried;
    gamePlaySound::Instance->numSound(dropped);
    bool isLast = carried < 2;
    if (isLast || (dropped % 3 == 1 && !rider->IsBusy())) rider->Feel(TrainModeCharacterBehaviour::Happy);
    CallAfter(0.11f, [this, dropped] { SpawnDroppedCountPopup(dropped); });
    Sequence(body).Next(Move(body, {0, -5}, 0.1f)).Next(Move(body, {}, 0.4f).By(OutElastic));
    Punch(_questionPart, &Object::scale, {0.1f, 0.1f}, 0.4f, 2);
    if (carried > 0) return true;
    CallAfter(0.65f, [this] {
        tick->Show();
        tick->scale = {};
        Scale(tick, {1, 1, 1}, 0.35f).By(OutBack);
    });
    return false;
}

/// The number rises and fades.
void TrainModeWagonBehaviour::SpawnDroppedCountPopup(int count)
{
    Object& shown = Copy(*popup, *object);
    WriteNumber(*shown.Get<Text>(), count);
    shown.Show();
    Move(shown, shown.position + Vec3{0, 150}, 0.8f).By(OutSine);
    Animate(shown, 1, 0, 0.48f, [faded = Ref<Object>(shown)](float alpha) { faded->alpha = alpha; }).By(Linear).After(0.32f);
    shown.Destroy(0.9f);
}

/// Wheels turn as far as it has come; on the way it rocks, each wagon at its own time.
void TrainModeWagonBehaviour::EachFrame()
{
    float way = object->WorldPosition().x * 64;
    for (auto& wheel : wheels) wheel->rotation.z = -way / 24 * 57.3f;
    body->rotation.z = isRocking ? std::sin(way / 40) * 0.8f : 0;
}
