/*
 * Shows won toys or stickers in pages of five columns and three rows. The first frame trims both
 * records and opens the first list that has something in it; the buttons then build either list
 * anew from the saved data, through Press().
 */
#include "game/toolbox/ShowCase.h"
#include "game/frame/StackManager.h"
#include "game/frame/gameInputController.h"
#include "game/frame/gamePlaySound.h"
#include "game/savedata/UserDataManager.h"
#include "kit/files/pack.h"
#include "kit/ui/scroll.h"

REGISTER(ShowCase)

static constexpr int newest = 50, columns = 5, rows = 3;

static std::vector<pugi::xml_node> Won(int list) { return list ? UserDataManager::GetStickerArrayData() : UserDataManager::GetToyArrayData(); }

void ShowCase::Bind(Binder& b)
{
    b("lists", lists)("buttons", buttons)("OnBtnToy", &ShowCase::OnBtnToy)("OnBtnSticker", &ShowCase::OnBtnSticker)
     ("OnBackBtn", &ShowCase::OnBackBtn);
}

/// Old winnings beyond the newest are forgotten with the next change of the child's data.
void ShowCase::AtFirstFrame()
{
    // Won() returns a list of node handles, so each record is removed from the document as well as
    // from that list. The oldest stand in front: of 53, the first three go.
    for (int list : {0, 1})
        for (auto won = Won(list); won.size() > newest; won.erase(won.begin())) won.front().parent().remove_child(won.front());
    for (int list : {0, 1})
        if (!Won(list).empty()) return Build(list);
}

void ShowCase::Press(int list)
{
    if (!gameInputController::Instance->canInput) return;
    gamePlaySound::Click();
    Build(list);
}

void ShowCase::Build(int list)
{
    for (int i : {0, 1}) lists[i]->Show(i == list), buttons[i]->Find("Selectbtn")->Show(i == list);
    Object &content = *lists[list]->Find("Window/Content"), &item = *lists[list]->Find("Item");
    for (auto& old : content.Children()) old->Destroy();
    float page = lists[list]->FullSize().x;
    int place = 0;
    for (auto record : Won(list)) {
        Object& shown = Copy(item, content);
        shown.name = record.attribute("name").value();
        int onPage = place % (columns * rows);
        // Place 22 is number 7 on the second page: column 2, row 1, so x is 1.5 pages and y is 138
        // - 142 = -4.
        shown.position = {(float(place / (columns * rows)) + 0.5f) * page + 180 * (float(onPage % columns) - 2), 138 - 142 * float(onPage / columns)};
        shown.Get<Image>("Picture")->sprite = Assets::FindSprite((list ? "stickers/sticker_" : "toys/toy_") + shown.name);
        shown.Show();
        ++place;
    }
    // Rounds up to whole pages: 15 winnings take one, 16 take two, none take zero.
    content.size.x = page * float((place + columns * rows - 1) / (columns * rows));
    lists[list]->FindFirst<ScrollView>()->SetPlace({0, Same});
}

void ShowCase::OnBackBtn()
{
    if (!gameInputController::Instance->canInput) return;
    gamePlaySound::Click();
    StackManager::Instance->Back();
}
