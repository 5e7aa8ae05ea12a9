#pragma once
#include "kit/kit.h"
#include "kit/ui/field.h"

/// A screen of the children's list. Its close button takes it off the screen stack.
class ProfileScreen : public Component {
protected:
    void Bind(Binder& b) override { b("OnCloseBtnClick", &ProfileScreen::OnCloseBtnClick); }
    void OnCloseBtnClick();
    void CloseInvoke();
};

/// Asks for a child's name. Its button can be pressed once something is written.
class NamePopup : public ProfileScreen {
protected:
    void Bind(Binder& b) override;
    void AtCreation() override;
    void AtFirstFrame() override { field->Select(); }       // one can write at once
    void OnStartInputField();
    /// Says for a second that another child has this name.
    Routine ShowErrorMsg();

    Ref<InputField> field;
    Ref<Button> button;
    Ref<Object> ErrorMsg;
};

class AddUser : public NamePopup {
    void Bind(Binder& b) override;
    void OnCreateNewUserBtnPressed();
};

class UpdateUser : public NamePopup {
public:
    /// A child was to get a new name, and not its old one.
    static inline Event<std::string, std::string> OnEditUserDetails;

    void Ask(const std::string& name);

private:
    void Bind(Binder& b) override;
    void OnSaveBtnClick();

    std::string OldName;
};

/// Asks whether a child is really to go.
class DeleteUserDataPopup : public ProfileScreen {
public:
    void Ask(Ref<Object> row);

private:
    void Bind(Binder& b) override;
    void OnYesBtnClick();

    Ref<Object> doomed;
    Ref<Text> question;
};
