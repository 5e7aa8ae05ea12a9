#include "game/frame/SmallParts.h"
#include "game/frame/ParticleSpawner.h"
#include "game/frame/gamePlaySound.h"
#include "kit/draw/particles.h"
#include "kit/ui/canvas.h"
#include <numbers>

REGISTER(ChangeSpriteOnEvent)
REGISTER(SetLocalizedImage)
REGISTER(LoadWebpImage)
REGISTER(RepeatingBgMoveSetup)
REGISTER(DeleteObject)
REGISTER(LeafAnim)
REGISTER(DestroyObject)
REGISTER(DisableObject)
REGISTER(EnableContentSize)
REGISTER(TriggerRandomAnimation)
REGISTER(AnimationControlPomboMainScreen)
REGISTER(ChangeScrollSpeed)
REGISTER(MobileUtilsScript)
REGISTER(LocaleWiseFontSizeUpdate)
REGISTER(SlerpTest2)
REGISTER(ScrollHandler)
REGISTER(PomboAndFriendsAutoSliding)
REGISTER(ParticleSpawner)
REGISTER(PageDots)
REGISTER(FitToCanvasWidth)
REGISTER(UIOutline8)
REGISTER(Emitters)
REGISTER(RandomIdleSelector)

void ChangeSpriteOnEvent::Bind(Binder& b)
{
    b("lstofImages", lstofImages)("CurrentIndex", CurrentIndex)("Object", target)("audioSource", audioSource)("Clip", clips)
     ("OnImageChangebuttonClick", &ChangeSpriteOnEvent::OnImageChangebuttonClick)("PlayClip", &ChangeSpriteOnEvent::PlayClip);
}

void ChangeSpriteOnEvent::OnImageChangebuttonClick()
{
    if (lstofImages.empty()) return;
    CurrentIndex = (CurrentIndex + 1) % int(lstofImages.size());
    target->sprite = lstofImages[size_t(CurrentIndex)];
    target->SetNativeSize();
}

void ChangeSpriteOnEvent::PlayClip()
{
    if (!audioSource || clips.empty()) return;
    audioSource->PlayOnce(clips.front());
    std::rotate(clips.begin(), clips.begin() + 1, clips.end());
}

Routine LeafAnim::Rustle()
{
    auto& player = *BgMusicController::_instance;
    player.playAudio(clip_close, BgMusicController::_SFX);
    co_await Seconds(1.2f);

    player.playAudio(clip_open, BgMusicController::_SFX);
    co_await Seconds(1.5f);

    object->Destroy();
}

void SetLocalizedImage::AtFirstFrame()
{
    auto image = object->Get<Image>();
    if (!image) return;
    if (IsUpdateSprite) image->sprite = newSprite;
    if (IsUpdateSize) object->size = newSize;
    if (IsNativeSize) image->SetNativeSize();
}

void LoadWebpImage::WhenEnabled()
{
    auto image = object->Get<Image>();
    if (isCheckedEnable || !AssignSprite || !image) return;
    image->sprite = AssignSprite;
    isCheckedEnable = !isCheckEnableEveryTime;
}

void LoadWebpImage::ResetImagesAfterSet(Sprite sprite)
{
    isCheckedEnable = false;
    if (sprite) AssignSprite = sprite;
    WhenEnabled();
}

void RepeatingBgMoveSetup::WhenEnabled()
{
    std::vector<Ref<Object>> pieces;
    for (auto& piece : UIElements->Children()) pieces.push_back(*piece), piece->Hide();
    Shuffle(pieces);
    for (size_t i : {0, 1}) pieces.at(i)->Show();
}

/// The shared effects let it be seen to its end.
Routine DestroyObject::DespawnObject()
{
    co_await Seconds(Delay);
    if (despawn) {
        ParticleSpawner::ParticlePool->Despawn(object, Delay);
        object->MoveUnder(*ParticleSpawner::PartiplePoolRoot, Keep::World);
        co_return;
    }
    co_await Seconds(Delay);
    object->Destroy();
}

void EnableContentSize::WhenEnabled()
{
    if (!thiscontent) return;
    thiscontent->Disable();
    CallAfter(delay, [this] { thiscontent->Enable(); });
}

void TriggerRandomAnimation::WhenEnabled()
{
    Shuffle(lstTriggerNames);
    if (auto animator = object->Get<Animator>(); animator && !lstTriggerNames.empty()) animator->Fire(lstTriggerNames.front());
}

void AnimationControlPomboMainScreen::Bind(Binder& b)
{
    b("_currentAnimator", _currentAnimator)("setAnimVariable", &AnimationControlPomboMainScreen::setAnimVariable)
     ("ResetAnimVariable", &AnimationControlPomboMainScreen::ResetAnimVariable);
}

void ChangeScrollSpeed::AtFirstFrame()
{
    if (auto view = object->Get<ScrollView>()) view->notch = 30;
}

Routine MobileUtilsScript::Count()
{
    for (;;) {
        auto frame = Clock::Frame();
        auto start = Clock::RealNow();
        co_await Seconds(frequency);
        fpxtext->text = std::to_string(std::lrint((Clock::Frame() - frame) / (Clock::RealNow() - start)));
    }
}

void LocaleWiseFontSizeUpdate::WhenEnabled()
{
    Listen(LocaleManager::OnLocaleChangedEvent, [this](Locale locale) { OnLocaleChanged(locale); });
    OnLocaleChanged(LocaleManager::Instance->currentLocale);
}

void LocaleWiseFontSizeUpdate::OnLocaleChanged(const Locale& locale)
{
    auto text = object->Get<Text>();
    auto own = FontSizeSettings.find(Capitals(locale.languageLocale));
    if (own != FontSizeSettings.end()) {
        text->minSize = own->second.from;
        text->size = text->maxSize = own->second.to;
        return;
    }
    bool hasManyStrokes = Capitals(locale.languageLocale).starts_with("ZH") || locale.languageLocale == "JA";
    text->size = text->maxSize;
    text->minSize = hasManyStrokes ? std::min(text->maxSize, 30.0f) : 2;
}

void SlerpTest2::startAnimation(Vec3 from, Vec3 to, float seconds)
{
    if (seconds) timeToTravel = seconds;
    Vec3 bend{Random(-0.2f, 0.2f), Random(-1.0f, 2.0f)};
    Animate(object, 0, 1, timeToTravel, [this, from, to, bend](float t) {
        object->SetWorldPosition(from + (to - from) * t + bend * std::sin(std::numbers::pi_v<float> * t));
    }).By(Linear);
}

// ---- a strip within a page

void ScrollHandler::DoForParents(Pointer& finger, void (HandlesDrag::*phase)(Pointer&))
{
    for (Object* above = object->Parent(); above; above = above->Parent())
        for (auto& component : std::vector<std::shared_ptr<Component>>(above->Components()))
            if (auto* drags = dynamic_cast<HandlesDrag*>(component.get())) (drags->*phase)(finger);
}

void ScrollHandler::OnTouched(Pointer& finger)
{
    DoForParents(finger, &HandlesDrag::OnTouched);
    ScrollView::OnTouched(finger);
}

void ScrollHandler::OnDragBegin(Pointer& finger)
{
    float across = std::abs(finger.step.x), upright = std::abs(finger.step.y);
    routeToParent = (!horizontal && across > upright) || (!vertical && across < upright);
    if (routeToParent) DoForParents(finger, &HandlesDrag::OnDragBegin);
    else ScrollView::OnDragBegin(finger);
}

void ScrollHandler::OnDrag(Pointer& finger)
{
    if (routeToParent) DoForParents(finger, &HandlesDrag::OnDrag);
    else ScrollView::OnDrag(finger);
}

void ScrollHandler::OnDragEnd(Pointer& finger)
{
    if (std::exchange(routeToParent, false)) DoForParents(finger, &HandlesDrag::OnDragEnd);
    else ScrollView::OnDragEnd(finger);
}

void PageDots::BeforeDrawing()
{
    Object& content = *scroll->content;
    int pages = std::max(1, int(std::ceil((content.size.x * content.scale.x - 1) / std::max(1.0f, scroll->object->FullSize().x))));
    int current = pages < 2 ? 0 : Round(std::clamp(scroll->Place().x, 0.0f, 1.0f) * float(pages - 1));
    while (int(object->Children().size()) < pages) object->AddChild("Dot").Add<Image>().takesTaps = false;
    for (int i = 0; i < int(object->Children().size()); ++i) {
        Object& dot = *object->Children()[size_t(i)];
        auto image = dot.Get<Image>();
        dot.Show(i < pages && pages > 1);
        image->sprite = i == current ? activeDot : inactiveDot;
        image->SetNativeSize();
        dot.position.x = (float(i) - float(pages - 1) / 2) * (dot.size.x + spacing);
    }
}

void FitToCanvasWidth::BeforeDrawing()
{
    float room = object->Above<Canvas>()->object->FullSize().x, wanted = 2 * margin + object->FullSize().x * designScale;
    float fitted = designScale * std::min(1.0f, room / wanted);
    if (object->scale.x != fitted) object->scale = {fitted, fitted, 1};
}

void UIOutline8::Change(MeshBuilder& mesh)
{
    static constexpr Vec3 ways[] = {{1, 0}, {-1, 0}, {0, 1}, {0, -1}, {0.7071f, 0.7071f}, {-0.7071f, 0.7071f}, {0.7071f, -0.7071f}, {-0.7071f, -0.7071f}};
    if (size <= 0) return;
    auto own = std::exchange(mesh, {});
    auto add = [&](const std::vector<Vertex>& corners) {
        auto first = mesh.corners.size();
        mesh.corners.insert(mesh.corners.end(), corners.begin(), corners.end());
        for (auto corner : own.triangles) mesh.triangles.push_back(std::uint16_t(first + corner));
    };
    for (Vec3 way : ways) {
        auto copy = own.corners;
        for (auto& corner : copy) corner.place = corner.place + way * size, corner.color = {effectColor.r, effectColor.g, effectColor.b, effectColor.a * corner.color.a};
        add(copy);
    }
    add(own.corners);
}

static void ForEachSpray(Object& spray, void (Particles::*what)())
{
    if (auto own = spray.Get<Particles>()) ((*own).*what)();
    for (auto& below : spray.Children())
        if (auto other = below->Get<Particles>()) ((*other).*what)();
}

void Emitters::startEmmit(Ref<Object> spray) { ForEachSpray(*spray, &Particles::Play); }
void Emitters::stopEmmit(Ref<Object> spray) { ForEachSpray(*spray, &Particles::Stop); }

void RandomIdleSelector::OnEnter(Animator& machine, const std::string& entered)
{
    if (entered == state) machine.Set("RandomIdleIndex", float(Random(1, numberOfIdles + 1)));
}
