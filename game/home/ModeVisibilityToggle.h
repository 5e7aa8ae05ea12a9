#pragma once
#include "kit/kit.h"
#include "kit/ui/toggle.h"

/// A switch with which parents show or hide a game on their child's home.
class ModeVisibilityToggle : public Component {
public:
    std::string key;                                        // the game's GameRow::parentsKey

private:
    void Bind(Binder& b) override { b("key", key); }
    void AtCreation() override;
    void WhenEnabled() override;
    void OnChange(bool on);
};

/// The panel with which parents hide the home's extras: the shop, our story, and Pombo's room. A switch that is on hides.
class HideMainScreenButtons : public Component {
    void Bind(Binder& b) override;
    void WhenEnabled() override;

    void IsPomboFriend(bool on) { Hide("IsMoreAppBtn", on); }
    void IsOurStory(bool on) { Hide("IsOurStory", on); }
    void IsPomboRoom(bool on) { Hide("IsPomboRoom", on); }
    void Hide(const std::string& preference, bool hidden);
    void onCloseClick(Ref<Object> button);

    std::array<Ref<Toggle>, 3> options;                     // shop, story, room: each on a sheet of its own
};
