#pragma once
#include "kit/kit.h"

/// For parents: whether the number shows while it is written, whether the finger may rest, and how often each number comes.
class TraceMode : public Component {
    void Bind(Binder& b) override;
    void AtFirstFrame() override;

    void ShowModel(bool on) { Choose("IsShowMode", on); }
    void AllowStopBtwn(bool on) { Choose("StopBtwn", on); }
    void Choose(const char* setting, bool on);
    void btnAnim(int count);
    void ShowChoices();

    Ref<Object> showModel, dontShowModel, allowBtw, dontAllowBtw, BtnContainer;
};
