#pragma once
#include "kit/kit.h"
#include "kit/ui/dropdown.h"

/// On the home screen: the name of the child who plays. It shows when there are several, and opens a list of them; another
/// one plays once a grown-up has agreed.
class UserChangebtnMainScreen : public Known<UserChangebtnMainScreen> {
public:
    static inline Event<std::string, bool> OnChangeUser;    // another child plays; the bool is always false

    void LoadUserName();                                    // whenever the children have changed
    void OnEscapedPressed() { DropDownBtn->Close(); }

private:
    void Bind(Binder& b) override;
    void WhenEnabled() override;
    void AtFirstFrame() override { LoadUserName(); }

    void ShowList();
    void LeaveList();
    void OnDropDown_UserChange(int userIndex);
    void Switch(const std::string& name);

    Ref<Dropdown> DropDownBtn;
    Ref<Object> Img_BlackBG, list;
    std::vector<std::string> userName;                      // who plays stands first
};
