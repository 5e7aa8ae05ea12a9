#pragma once
#include "game/seasons/EventThemeController.h"

/// A game is played in the dress of its season: from behind the curtain that leads into it until the child is home again.
template <Themes season>
class ThemedSession {
public:
    static bool IsActive() { return active; }
    static void Begin() { active = EventThemeController::IsThemeActive(season); }
    static void End() { active = false; }

private:
    static inline bool active = false;
};
using AutumnThemedSession = ThemedSession<Themes::Autumn>;
using HalloweenThemedSession = ThemedSession<Themes::Halloween>;

/// What is kept about a game may be kept for its seasonal twin apart: that one shows its own help.
struct ThemeProgressScope {
    static std::string Key(const std::string& key) { return AutumnThemedSession::IsActive() ? "Autumn_" + key : key; }
};
