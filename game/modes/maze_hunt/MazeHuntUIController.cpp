/*
 * Shows and animates the maze's card, plank, progress, toast and closing box. The preview card
 * hands control back through a callback, and that is what lets the controller begin play. The
 * animated parts slide in to places remembered at creation. Number and progress are kept, so that
 * a change of language can write the texts again without the controller.
 */
#include "game/modes/maze_hunt/MazeHuntUIController.h"
#include "game/localisation/LocaleParts.h"
#include "game/localisation/Words.h"

REGISTER(MazeHuntUIController)

void MazeHuntUIController::Bind(Binder& b)
{
    b("previewCard", previewCard)("previewToken", previewToken)("bannerRect", bannerRect)("bannerText", bannerText)
     ("bannerToken", bannerToken)("progressText", progressText)("toastRect", toastRect)("toastText", toastText)
     ("completeOverlayRoot", completeOverlayRoot)("completeBox", completeBox)("completeTitleText", completeTitleText)
     ("completeSubtitleText", completeSubtitleText);
}

void MazeHuntUIController::AtCreation()
{
    // Read before any animation has moved them; later these are the only record of where the parts
    // belong.
    bannerShownPos = bannerRect->position, toastShownPos = toastRect->position, completeBoxShownPos = completeBox->position;
}

void MazeHuntUIController::WhenEnabled()
{
    auto refresh = [this] {
        // A hidden plank is skipped, because ShowBanner writes its words anyway.
        if (bannerRect->IsShown()) ApplyBannerText();
        ApplyProgress();
    };
    Listen(LocaleManager::OnLocaleChangedEvent, [refresh](Locale) { refresh(); });
    Listen(GameplayLanguageContoller::gameplayLocalization, refresh);
}

void MazeHuntUIController::HideAllImmediate()
{
    for (auto& shown : {previewCard, bannerRect, toastRect, completeOverlayRoot}) {
        // An animation still running would go on moving a part that is hidden.
        StopTweens(shown);
        shown->Hide();
    }
}

void MazeHuntUIController::ShowTargetPreview(int target, const BadgeStyle& look, float holdSeconds, Callback<void()> onClosed)
{
    previewToken->Setup(target, look);
    StopTweens(previewCard);
    previewCard->Show();
    previewCard->scale = {0.25f, 0.25f, 1};
    previewCard->rotation.z = -5;
    // The callback comes after the card is hidden. With a hold of 0.85 seconds that is 0.52 + 0.85
    // + 0.22 = 1.59 seconds after the start.
    Sequence(previewCard)
        .Next(Scale(previewCard, {1, 1, 1}, 0.52f).By(OutBack)).With(Rotate(previewCard, {}, 0.52f).By(OutBack))
        .Pause(holdSeconds)
        .Next(Scale(previewCard, {}, 0.22f).By(InBack))
        .Call([this] { previewCard->Hide(); })
        .Call(std::move(onClosed));
}

// ---- the plank

void MazeHuntUIController::ShowBanner(int target, const BadgeStyle& look)
{
    // The token gets its number first, since the words are written from its value.
    bannerToken->Setup(target, look);
    ApplyBannerText();
    StopTweens(bannerRect);
    bannerRect->Show();
    // The plank starts 60 above the top edge: on a screen 1080 high, at 540 + 60 = 600.
    bannerRect->position.y = object->FullSize().y / 2 + 60;
    Move(bannerRect, bannerShownPos, 0.45f).By(OutBack);
}

void MazeHuntUIController::HideBanner()
{
    Move(bannerRect, {Same, object->FullSize().y / 2 + 60}, 0.35f).By(InBack).Then([this] { bannerRect->Hide(); });
}

/// The number is part of the words, and the token lies on it. So many blanks make room for that as the size of the letters wants.
void MazeHuntUIController::ApplyBannerText()
{
    auto words = LocaleManager::Instance->GetTextFromID("txt_maze_collect");
    auto place = words.find("##");
    // A translation without the mark gets one at its end. For a text of 4 letters the blank lands
    // at 4 and the mark at 5, which is why the place is the size plus one.
    if (place == words.npos) place = words.size() + 1, words += " ##";
    words.replace(place, 2, "###");
    auto covered = WithGameDigits(std::to_string(bannerToken->Value));
    float left = 0, right = 0;
    // Each round adds a blank on both sides and measures again, until the gap is as wide as the
    // token or eight blanks a side are reached. The blanks are non-breaking, so that the line is
    // not broken between them and the number.
    for (int blanks = 1; blanks < 9 && right - left < bannerToken->object->size.x; ++blanks) {
        covered = "\u00a0" + covered + "\u00a0";
        WriteWords(*bannerText, words, covered);
        auto first = bannerText->text.find(covered);
        // Opposite extremes, so that the first letter found sets both edges.
        left = 1000, right = -1000;
        for (auto& letter : bannerText->Layout().letters)
            if (letter.source >= first && letter.source < first + covered.size())
                left = std::min(left, letter.pen.x), right = std::max(right, letter.pen.x + letter.advance);
    }
    // The token is centred on the measured gap, wherever the language puts the number.
    bannerToken->object->position.x = bannerText->object->position.x + (left + right) / 2;
}

void MazeHuntUIController::SetProgress(int collected, int total)
{
    progressCollected = collected, progressTotal = total;
    ApplyProgress();
}

void MazeHuntUIController::ApplyProgress()
{
    // The language is set along with the text, as a change of locale comes through here too.
    progressText->language = LocaleManager::Code();
    progressText->text = WithGameDigits(std::to_string(progressCollected) + '/' + std::to_string(progressTotal));
}

// ---- messages

std::string MazeHuntUIController::Words(const std::string& id, int number)
{
    auto words = LocaleManager::Instance->GetTextFromID(id);
    // Only the first {0} is filled: "Find {0}" with 7 becomes "Find 7". Words without it ignore
    // the number.
    if (auto place = words.find("{0}"); place != words.npos) words.replace(place, 3, std::to_string(number));
    return words;
}

void MazeHuntUIController::ShowToast(const std::string& message, float holdSeconds)
{
    WriteWords(*toastText, message);
    // A toast still showing is cut off, and the new one starts from clear, 18 below its place.
    StopTweens(toastRect);
    toastRect->Show();
    toastRect->alpha = 0;
    toastRect->position = toastShownPos - Vec3{0, 18};
    Sequence(toastRect)
        .Next(Fade(toastRect, 1, 0.22f)).With(Move(toastRect, toastShownPos, 0.22f))
        .Pause(holdSeconds)
        .Next(Fade(toastRect, 0, 0.22f))
        .Call([this] { toastRect->Hide(); });
}

void MazeHuntUIController::ShowCompleteOverlay(int target)
{
    WriteWords(*completeTitleText, Words("txt_mazehunt_greatjob"));
    WriteWords(*completeSubtitleText, FoundAllText(target));
    // Size and place are set back each time, so the box springs up alike however often it is
    // shown.
    StopTweens(completeBox);
    completeOverlayRoot->Show();
    completeBox->scale = {0.65f, 0.65f, 1};
    completeBox->position = completeBoxShownPos - Vec3{0, 30};
    Scale(completeBox, {1, 1, 1}, 0.55f).By(OutBackBy(1.6f));
    Move(completeBox, completeBoxShownPos, 0.55f).By(OutBack);
}
