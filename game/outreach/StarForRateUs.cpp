#include "game/outreach/StarForRateUs.h"
#include "game/frame/gamePlaySound.h"
#include "game/localisation/ArabicLanguageController.h"
#include "game/localisation/LocaleManager.h"

REGISTER(StarForRateUs)

void StarForRateUs::Bind(Binder& b)
{
    b("stars", stars)("notes", notes)("lit", lit)("unlit", unlit)("hand", hand)("OnStarPress", &StarForRateUs::OnStarPress);
}

/// The first one stands where reading begins.
void StarForRateUs::WhenEnabled()
{
    if (!ArabicLanguageController::IsFromRight(LocaleManager::Code()) || stars.front()->object->position.x > 0) return;
    for (auto& star : stars) star->object->position.x *= -1;
}

void StarForRateUs::OnDrag(Pointer& finger)
{
    float x = finger.In(*object).x;
    auto away = [x](auto& star) { return std::abs(star->object->position.x - x); };
    Light(1 + int(std::ranges::min_element(stars, {}, away) - stars.begin()));
    Count();
}

void StarForRateUs::OnStarPress(Ref<Object> star)
{
    Light(std::stoi(star->name));
    Count();
}

/// The new ones hop in turn.
void StarForRateUs::Light(int count)
{
    hand->Hide();
    float wait = 0;
    for (int i = 0; i < int(stars.size()); ++i) {
        stars[size_t(i)]->sprite = i < count ? lit : unlit;
        if (i < curr_Star || i >= count) continue;
        Sequence(stars[size_t(i)]->object).Pause(wait).Next(Scale(stars[size_t(i)]->object, {1.15f, 1.15f, 1}, 0.1f))
            .Next(Scale(stars[size_t(i)]->object, {1, 1, 1}, 0.18f));
        gamePlaySound::Instance->PlayBtnClip(notes[size_t(i)], wait);
        wait += 0.07f;
    }
    curr_Star = count;
}

/// Not while a finger still thinks about it.
void StarForRateUs::Count()
{
    Cancel("count");
    CallAfter(2, [this] { Pointers::Touches().empty() ? OnClickEvent.Raise(curr_Star) : Count(); }, "count");
}
