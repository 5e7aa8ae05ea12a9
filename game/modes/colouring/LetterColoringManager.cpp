#include "game/modes/colouring/LetterColoringManager.h"
#include "game/content/AssetBundleManager.h"
#include "game/frame/BgmusicChange.h"
#include "game/frame/gamePlaySound.h"
#include "game/gameplay/CloseAnim.h"
#include "game/gameplay/IdleHint.h"
#include "game/gameplay/LoadingScreen_CC.h"
#include "game/grownups/CameraScript.h"
#include "game/localisation/LocaleManager.h"
#include "game/modes/colouring/SvgHandler.h"
#include "game/savedata/AudioManager.h"
#include "kit/draw/order.h"

REGISTER(LetterColoringManager)

static constexpr Vec3 boardPlace{-100, 0}, nextPlace{262, -236}, galleryPlace{-520, -250};
static constexpr float boardSize = 0.97f;

void LetterColoringManager::Bind(Binder& b)
{
    b("letterColoring", letterColoring)("rightColorPanel", rightColorPanel)("sheet", sheet)("NextButton", NextButton)
     ("ArtGalleryButton", ArtGalleryButton)("brushSound", brushSound)("hand", hand)("brushSounds", brushSounds)
     ("bg_music", bg_music)("Goal_Completed_Happy_Kids_Voice", Goal_Completed_Happy_Kids_Voice)
     ("Coloring_Image_Going_to_Gellery", Coloring_Image_Going_to_Gellery)("Picture_Confetti", Picture_Confetti)
     ("OnNextButtonClicked", &LetterColoringManager::OnNextButtonClicked);
}

void LetterColoringManager::WhenEnabled()
{
    Listen(letterColoring->Stroke, [this](bool begins) { OnStroke(begins); });
}

void LetterColoringManager::AtFirstFrame()
{
    BgmusicChange::Instance->PlayFor(*this, bg_music);
    NextButtonShow(false);
    NextButton->position.y = ArtGalleryButton->position.y = Below(60);
    ArtGalleryButton->Hide();                                                   // a window turned higher would show it
    LetterSetup();
    Run(Begin());
}

Routine LetterColoringManager::Begin()
{
    co_await LeavesPart();
    AskAloud();
    StartGameplay();
}

void LetterColoringManager::AskAloud()
{
    bool isTold = LocaleManager::Code() == "EN";
    if (isTold) PlayBeside(*this, AssetBundleManager::LoadAudioFromAssetBundle("Color the Number"));
    gamePlaySound::Instance->numSound(LetterColoringCurrentLetter, isTold ? 1.5f : 0);
}

void LetterColoringManager::StartGameplay()
{
    rightColorPanel->movePanelInside();
    Move(NextButton, nextPlace, 0.5f).By(OutBack);
    AnimateLettersAndBG(2, 2.5f);
    letterColoring->allowPainting = true;
    idleHint = Run(IdleHint([this] { AskAloud(); }, [this] { ShowHand(); }));
}

/// It paints once to and fro across the number.
void LetterColoringManager::ShowHand()
{
    std::vector<Vec3> points;
    for (int turn = 0; turn < 7; ++turn) points.push_back(sheet->ToWorld() * Vec3{-150 + 50.0f * float(turn), turn % 2 ? 90.0f : -90.0f});
    hand->Trace(points, 1);
}

// ---- a picture

void LetterColoringManager::LetterSetup()
{
    if (picture) picture->DestroyNow();
    picture = sheet->AddChild("Picture");
    picture->size = {852, 590};
    picture->Add<Mask>();
    movers.clear();
    Object& background = SvgHandler::LoadSVG(*picture, "bg_0" + std::to_string(SvgHandler::BackgroundOf(LetterColoringCurrentLetter)));
    for (auto& thing : background.Children())
        if (thing->size.x < 400) movers.push_back({*thing, thing->position});
    for (auto& digit : SvgHandler::LoadNumber(*picture, LetterColoringCurrentLetter)) movers.push_back({digit, digit->position});
}

/// It comes alive, with the paint on it: all hop and lean, each to its own side.
void LetterColoringManager::AnimateLettersAndBG(float liveliness, float seconds)
{
    Rest();
    float side = 1;
    for (auto& [thing, rest] : movers) {
        side = -side;
        Animate(thing, 0, 1, seconds, [thing, rest, side, seconds, liveliness](float way) {
            float swing = std::sin(way * seconds * 5) * std::sin(way * 3.1416f) * liveliness;
            thing->rotation.z = side * swing;
            thing->position = rest + Vec3{0, 2 * std::abs(swing)};
        }).By(Linear);
    }
}

void LetterColoringManager::Rest()
{
    for (auto& [thing, rest] : movers) StopTweens(thing), thing->position = rest, thing->rotation = {};
}

void LetterColoringManager::NextButtonShow(bool on)
{
    paintedSomething = on;
    NextButton->alpha = on ? 1 : 0.45f;
}

void LetterColoringManager::OnStroke(bool begins)
{
    hand->Stop();
    if (!begins) return brushSound->Stop();
    if (!paintedSomething) {
        NextButtonShow(true);
        Punch(NextButton, &Object::scale, {0.15f, 0.15f}, 0.6f, 4);
    }
    brushSound->clip = brushSounds[count++ % brushSounds.size()];
    if (AudioManager::IsBtnSound) brushSound->Play();
}

// ---- it is done

void LetterColoringManager::ShowKnob(bool on)
{
    if (CloseAnim::Instance) CloseAnim::Instance->Close_Right->Show(on);
}

void LetterColoringManager::OnNextButtonClicked()
{
    if (!paintedSomething || !letterColoring->allowPainting) return;
    letterColoring->allowPainting = false;
    Stop(idleHint);
    hand->Stop();
    gamePlaySound::Click();
    Run(Celebrate());
}

Routine LetterColoringManager::Celebrate()
{
    ShowKnob(false);
    Rest();
    rightColorPanel->movePanelOutside();
    Move(NextButton, {Same, Below(60)}, 0.5f).By(InBack);
    bool isKept = CameraScript::CaptureForGallery(*picture).has_value();
    Move(sheet, {0, 0}, 0.4f).By(OutBack);
    Scale(sheet, {1.01f, 1.01f, 1}, 0.4f).By(OutBack);
    co_await Seconds(0.4f);

    PlayBeside(*this, Picture_Confetti);
    PlayBeside(*this, Goal_Completed_Happy_Kids_Voice, 0.3f);
    Create("Effects/Confetti", *object).Destroy(8);
    AnimateLettersAndBG(9, 3.4f);
    co_await Seconds(2.6f);

    ArtGalleryButton->Show(isKept);
    if (isKept) Move(ArtGalleryButton, galleryPlace, 0.5f).By(OutBack);
    co_await Seconds(0.8f);

    for (float lean : {3, -3, 2, 0}) co_await Rotate(sheet, {0, 0, lean}, 0.15f);
    Scale(sheet, {0.05f, 0.05f, 1}, 0.5f).By(InQuad);
    co_await Move(sheet, isKept ? galleryPlace : Vec3{0, 500}, 0.5f).By(InQuad);

    PlayBeside(*this, Coloring_Image_Going_to_Gellery);
    if (isKept) {
        Create("Effects/StarBurst", *ArtGalleryButton).Destroy(2);
        Punch(ArtGalleryButton, &Object::scale, {0.25f, 0.25f}, 0.6f, 4);
    }
    LetterColoringCurrentLetter = LetterColoringCurrentLetter % letterColoringMaxNumbersAllowed + 1;
    LetterSetup();
    sheet->position = boardPlace;
    sheet->scale = {boardSize * 0.9f, boardSize * 0.9f, 1};
    sheet->alpha = 0;
    Fade(sheet, 1, 0.4f);
    co_await Scale(sheet, {boardSize, boardSize, 1}, 0.4f).By(OutBack);

    Move(ArtGalleryButton, {Same, Below(60)}, 0.5f).By(InBack).After(0.3f).Then([this] { ArtGalleryButton->Hide(); });
    gamePlaySound::Instance->numSound(LetterColoringCurrentLetter);
    NextButtonShow(false);
    ShowKnob(true);
    StartGameplay();
}
