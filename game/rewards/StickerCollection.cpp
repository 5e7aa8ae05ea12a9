/*
 * Shows an album of 18 places and a strip of stickers, from which the child drags one into the
 * album. LayAlbum fills places with the latest stickers, LayStrip offers what is not among them,
 * and Begin rolls the strip in and starts the hints. Draggable passes taking and letting go on to
 * the screen, where PutInto stores the choice. pos and scrollContentSize describe the strip;
 * canTurn and isChosen keep it from turning before it has arrived and after the choice.
 */
#include "game/rewards/StickerCollection.h"
#include "game/content/AssetBundleManager.h"
#include "game/frame/BgmusicChange.h"
#include "game/frame/gameInputController.h"
#include "game/frame/gamePlaySound.h"
#include "game/frame/SmallMotions.h"
#include "game/gameplay/CloseAnim.h"
#include "game/gameplay/IdleHint.h"
#include "game/gameplay/LionScriptGamePlay.h"
#include "game/savedata/UserDataManager.h"
#include "kit/files/pack.h"
#include "kit/files/prefs.h"
#include <numeric>
#include <set>

REGISTER(StickerCollection)
REGISTER(Draggable)

static constexpr int stickers = 91, favourites = 77;        // from this one on they lead the strip
static constexpr float apart = 113, page = 7 * apart;

void StickerCollection::Bind(Binder& b)
{
    b("ParentObj", ParentObj)("place", place)("stickerParent", stickerParent)("cloneObjBottom", cloneObjBottom)("BottomBoard", BottomBoard)
     ("NextBtn", NextBtn)("PrevBtn", PrevBtn)("hand", hand)("StickerDrop", StickerDrop)
     ("OnNextButtonClicked", &StickerCollection::OnNextButtonClicked)("OnPrevButtonClicked", &StickerCollection::OnPrevButtonClicked);
}

void StickerCollection::AtFirstFrame()
{
    if (auto& bar = CloseAnim::Instance) bar->Close_Right->Show();         // nothing but a sticker leads on from here, or the way home
    auto newest = UserDataManager::GetStickerArrayData();
    std::reverse(newest.begin(), newest.end());
    // At most 13 of the 18 places are filled, so five or more stay free for the new sticker.
    newest.resize(std::min(newest.size(), size_t(13)));
    LayAlbum(newest);
    LayStrip(newest);
    Run(Begin());
}

// ---- the album

static Sprite PictureOf(const std::string& sticker) { return Assets::FindSprite("stickers/sticker_" + sticker); }

/// Six columns, three rows. The stickers from before lie round the middle, the newest first.
void StickerCollection::LayAlbum(const std::vector<pugi::xml_node>& newest)
{
    for (int i = 0; i < 18; ++i) {
        Object& free = Copy(*place, *ParentObj);
        free.name = "Block" + std::to_string(i + 1);
        // Block1 lies at -272.5, 111 and Block18 at 272.5, -111; i / 6 is a whole number, the row.
        free.position = {109 * (i % 6 - 2.5f), 111 * (1.0f - i / 6)};
        free.Show();
    }
    for (auto sticker : newest) {
        // A missing x or y reads as 0, the middle of the board; when that is taken, the nearest
        // free place serves.
        auto free = FreePlace(ParentObj->ToWorld() * Vec3{sticker.attribute("x").as_float(), sticker.attribute("y").as_float()});
        if (!free) return;
        // A node is a handle, so this writes into the XML document itself, although newest is a
        // list of its own.
        sticker.attribute("parent") = free->name.c_str();
        Object& shown = Copy(*cloneObjBottom, *free);
        shown.Get<Draggable>()->Destroy();
        shown.name = sticker.attribute("name").value();
        shown.scale = {1.16f, 1.16f, 1};
        shown.Get<Image>()->sprite = PictureOf(shown.name);
        shown.Get<Image>()->takesTaps = false;
        shown.Show();
        free->Get<Image>()->Disable();
        if (sticker == newest.front()) Create("Effects/Twinkle", shown).scale = {0.5f, 0.5f, 1};
    }
}

Ref<Object> StickerCollection::FreePlace(Vec3 near) const
{
    Ref<Object> nearest;
    float distance = 1e9f;
    for (auto& block : ParentObj->Children()) {
        float way = (block->WorldPosition() - near).Length();
        // A block with a child is taken. The margin of 0.001 lets the earlier block win a tie: for
        // the middle of an empty board Block9 and Block10 are equally far, and Block9 is chosen.
        if (block->Children().empty() && way < distance - 0.001f) nearest = *block, distance = way;
    }
    return nearest;
}

// ---- the strip

/// What is in the album is not offered again. Four favourites lead, so that the first page always has some.
void StickerCollection::LayStrip(const std::vector<pugi::xml_node>& newest)
{
    std::vector<int> offered(stickers);
    std::iota(offered.begin(), offered.end(), 1);
    for (auto sticker : newest) std::erase(offered, sticker.attribute("name").as_int());
    Shuffle(offered);
    int led = 0;
    // The list is already mixed, so the four are random ones. led grows for favourites alone, and
    // the fifth, with led at 5, stays with the rest.
    std::stable_partition(offered.begin(), offered.end(), [&](int id) { return id >= favourites && ++led <= 4; });

    for (int id : offered) {
        Object& sticker = Copy(*cloneObjBottom, *stickerParent);
        sticker.name = std::to_string(id);
        // At size 0 a sticker stands at -339, at size 678 on 339: seven fill a page round the
        // middle.
        sticker.position.x = scrollContentSize - 3 * apart;
        sticker.Get<Image>()->sprite = PictureOf(sticker.name);
        sticker.Show();
        scrollContentSize += apart;
    }
    SetButtonVisibility();
}

/// The strip comes up, and the stickers roll in.
Routine StickerCollection::Begin()
{
    BgmusicChange::Instance->ChangeTo(gamePlaySound::Instance->BGSoundStickerAndToy, 0.9f, 1.1f);
    stickerParent->position.x = -1032;
    co_await Seconds(0.9f);

    Move(stickerParent, {0, Same}, 2).By(OutCubic);
    co_await Seconds(0.1f);

    LionScriptGamePlay::Instance->Run(LionScriptGamePlay::Instance->StickerScreen());
    AskAloud(0.1f);
    co_await Seconds(1.9f);

    // The strip's move of 2 seconds ends here, 0.1 + 1.9 after its start; turning earlier would
    // set a second move against it.
    canTurn = true;
    idleHint = Run(IdleHint([this] { AskAloud(); }, [this] { ShowHand(); }));
    if (UserDataManager::GetPrefsValueInt("stickerHint", 0)) co_return;
    co_await Seconds(1.5f);
    // Asked again, since taking a sticker or turning the strip during the pause ends the help.
    if (!UserDataManager::GetPrefsValueInt("stickerHint", 0)) ShowHand();
}

void StickerCollection::AskAloud(float after)
{
    PlayBeside(*this, AssetBundleManager::LoadAudioFromAssetBundle("Pick a sticker"), after);
}

/// It takes the first one that is seen.
void StickerCollection::ShowHand()
{
    // pos is 0 or negative: at -791 the index is 791 / 113 = 7, the first sticker of the second
    // page.
    hand->Carry(*stickerParent->Children()[size_t(-pos / apart)], FreePlace(ParentObj->WorldPosition()));
}

void StickerCollection::EndHelp()
{
    UserDataManager::SetPrefsValue("stickerHint", "1");
    hand->Stop();
}

void StickerCollection::Turn(int pages)
{
    auto& gate = *gameInputController::Instance;
    if (!gate.canInput || !canTurn || isChosen || Dragged::Taken()) return;
    EndHelp();
    gate.DisableInputForDelay(0.6f);
    gamePlaySound::Click();
    // The - 1 spares an empty last page: 14 stickers are 1582 wide, floor(1581 / 791) is 1, so the
    // strip stops at -791.
    pos = std::clamp(pos + float(pages) * page, -std::floor((scrollContentSize - 1) / page) * page, 0.0f);
    Move(stickerParent, {pos, Same}, 0.5f).By(InOutQuad);
    SetButtonVisibility();
}

void StickerCollection::SetButtonVisibility()
{
    for (auto [button, leads] : {std::pair{PrevBtn, pos < 0}, std::pair{NextBtn, scrollContentSize + pos > page}}) {
        button->Get<Button>()->interactable = leads;
        button->alpha = leads ? 1 : 0.45f;
    }
}

// ---- a sticker is chosen

void Draggable::WhenTaken(Pointer&)
{
    Screen().OnTaken();
    Create("Effects/Trail", *object).name = "sticker_trail";
}

void Draggable::WhenHome()
{
    if (auto trail = object->Find("sticker_trail")) trail->Destroy();
}

// The finger decides whether the album was hit; the place is then sought from the sticker's own
// position.
void Draggable::WhenLetGo(Pointer& finger) { Screen().OnLetGo(*this, finger.IsOn(*Screen().object->FindNamed("MainBoard"))); }

void StickerCollection::OnTaken()
{
    EndHelp();
    for (auto& block : ParentObj->Children()) Punch(*block, &Object::scale, {0.06f, 0.06f}, 0.6f, 2);
}

void StickerCollection::OnLetGo(Dragged& sticker, bool overAlbum)
{
    // This stays empty off the album, after a choice or with no place left, and then the sticker
    // goes home.
    auto free = overAlbum && !isChosen ? FreePlace(sticker.object->WorldPosition()) : Ref<Object>();
    if (free) PutInto(*free, sticker);
    else sticker.GoHome();
}

/// It slaps down and is the child's own from now on. One is enough: the strip leaves.
void StickerCollection::PutInto(Object& free, Dragged& sticker)
{
    Object& kept = *sticker.object;
    // From here on Turn and OnLetGo refuse, so a second sticker cannot go in.
    isChosen = true;
    Stop(idleHint);
    gameInputController::Instance->DisableInputForDelay(0.5f);
    sticker.StayIn(free);
    if (auto trail = kept.Find("sticker_trail")) trail->Destroy(0.5f);
    kept.Get<Image>()->takesTaps = false;
    free.Get<Image>()->Disable();
    UserDataManager::CollectStickerInXml(free.name, 0, 0, kept.name);
    if (!Prefs::GetInt("isStickerUnlockMaskPopupShow")) {
        Prefs::Set("isStickerUnlockMaskPopupShow", 1);
        UserDataManager::SetPrefsValue("isStickerOpen", "0");
    }

    // The goal {} is the middle of the block, so StayIn has to come first.
    Move(kept, {}, 0.12f).By(InQuad);
    Rotate(kept, {}, 0.12f);
    // It ends at 1.16, the size LayAlbum gives to the stickers from before.
    Sequence(kept).Next(Scale(kept, {1.06f, 1.06f, 1}, 0.12f).By(InQuad)).Next(Scale(kept, {1.16f, 1.16f, 1}, 0.3f).By(OutBackBy(3)));
    PlayBeside(*this, StickerDrop, 0.1f);
    Object& stars = Create("Effects/StarBurst", free);
    stars.SetOrder(0);                                      // behind the sticker: the slap is to be seen
    stars.Destroy(2);
    LionScriptGamePlay::Instance->StickeCollect();
    Move(BottomBoard, {Same, -220}, 0.5f).By(InBack).After(0.3f);
    CallAfter(0.8f, [] { CloseAnim::Instance->OfferNext(); });
}
