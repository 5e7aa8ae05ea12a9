#pragma once
#include "kit/device/device.h"
#include "kit/kit.h"

/// From where something is shared.
enum class nativeSharePlace { settingScreen, addEditUser = 4, ourStory = 6, certificate, workSheet, letterColoring };

/// Shares and prints. Only screens behind the grown-ups' gate may ask for it. What fails is told by a notice.
class NativeShareController : public Singleton<NativeShareController> {
public:
    /// What is shown, as a sharp picture.
    void Share(Object& shown, nativeSharePlace from);
    void Print(Object& shown, const std::string& screenType);       // "Certificate", "Worksheet"

    /// A picture that is kept already; without one the friends are shown. It goes to the app of this name if the device has it, or
    /// where the user wants.
    void onNativeShare(const std::string& ApplicationName, nativeSharePlace from, const std::string& filePath);
    void PrintButtonClicked(const std::string& screenType, const std::string& filePath, bool landscape = true);

private:
    void AtFirstFrame() override { ForgetOld(); }
    static void ForgetOld();
    static std::string Copy(const std::string& filePath);
    Routine ShareFriends(std::string ApplicationName, nativeSharePlace from);
    Routine TellFailure(std::shared_ptr<Errand> errand, std::string notice);
};

/// A round button behind the gate: it tells others of the game.
class ShareButton : public Component {
    void Bind(Binder& b) override { b("OnPress", &ShareButton::OnPress); }
    void AtCreation() override;
    void OnPress();
};
