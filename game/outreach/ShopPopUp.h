#pragma once
#include "game/grownups/ShopShelf.h"

/// More from us: games, and videos, clothes, books and toys where there are some. A grown-up has to answer before anything opens.
class ShopPopUp : public Component {
    void Bind(Binder& b) override;
    void AtCreation() override;
    void onGameIconButtonClick(Ref<Object> sign);
    void OnBtnCloseClick(Ref<Object> button);

    std::vector<Ref<Object>> tabs;                          // of videos, our shop and toys
    std::vector<Ref<ShopShelf>> shelves;
};
