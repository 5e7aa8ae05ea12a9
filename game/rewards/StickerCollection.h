#pragma once
#include "game/gameplay/Dragged.h"
#include "game/gameplay/HelpingHand.h"
#include "kit/kit.h"
#include "kit/sound/sound.h"
#include <pugixml.hpp>

/// A surprise between two items: the child chooses a sticker and puts it into its album, where the newest ones are still.
class StickerCollection : public Component {
public:
    void OnTaken();                                         // a sticker is in the hand
    void OnLetGo(Dragged& sticker, bool overAlbum);

private:
    void Bind(Binder& b) override;
    void AtFirstFrame() override;

    void LayAlbum(const std::vector<pugi::xml_node>& newest);
    void LayStrip(const std::vector<pugi::xml_node>& newest);
    Routine Begin();
    void AskAloud(float after = 0);
    void ShowHand();
    void EndHelp();

    Ref<Object> FreePlace(Vec3 near) const;                 // none when the album is full
    void PutInto(Object& place, Dragged& sticker);

    void OnNextButtonClicked() { Turn(-1); }
    void OnPrevButtonClicked() { Turn(1); }
    void Turn(int pages);
    void SetButtonVisibility();

    Ref<Object> ParentObj, place, stickerParent, cloneObjBottom, BottomBoard, NextBtn, PrevBtn;
    Ref<HelpingHand> hand;
    Ref<Running> idleHint;
    Clip StickerDrop;
    float scrollContentSize = 0, pos = 0;
    bool canTurn = false;                                // the strip has come in, and can be turned
    bool isChosen = false;                                  // one sticker is in the album
};

/// A sticker in the strip.
class Draggable : public Dragged {
    void WhenTaken(Pointer&) override;
    void WhenLetGo(Pointer& finger) override;
    void WhenHome() override;
    StickerCollection& Screen() const { return *screen; }
    void AtFirstFrame() override { screen = object->Above<StickerCollection>(); }

    Ref<StickerCollection> screen;
};
