#pragma once
#include "game/gameplay/HelpingHand.h"
#include "game/profiles/ProfilePopups.h"
#include "kit/ui/scroll.h"

/// The parents' list of the children, the newest on top. From here children are added, renamed and deleted.
class AddUpdateUserDetails : public Known<AddUpdateUserDetails, ProfileScreen> {
public:
    // False when the device has no room for the change; then all stays as it was.
    bool OnCreateNewUserProfile(const std::string& name);
    bool Delete(Ref<Object> row);

private:
    void Bind(Binder& b) override;
    void WhenEnabled() override;
    void AtFirstFrame() override;

    void AddRow(const std::string& name);
    void ShowChildren();
    void LinkKeys();
    void ShowWhoPlays();
    void OnAddBtnCLicked();
    void DestroyHelp() { HintImage->Stop(); }

    Ref<ScrollView> scrollContainer;
    Ref<Object> Addbtn, maxchildText;
    Ref<HelpingHand> HintImage;
};
