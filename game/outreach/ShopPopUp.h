#pragma once
#include "kit/kit.h"

struct Shelf;

/// More from us: games, and videos, books and toys where there are some. A grown-up has to answer before anything opens.
class ShopPopUp : public Component {
    void Bind(Binder& b) override;
    void AtCreation() override;
    void Fill(size_t shelf);
    const Shelf& ShelfOf(Object& thing) const;

    void onGameIconButtonClick(Ref<Object> sign);
    void OnThingPress(Ref<Object> thing);
    void OnVisitButtonClick(Ref<Object> button);
    void OnBtnCloseClick(Ref<Object> button);

    std::vector<Ref<Object>> tabs, shelves;                 // of videos, books and toys
    Ref<Object> card;                                       // the pattern for what stands there
};
