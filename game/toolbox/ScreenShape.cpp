/*
 * Fits objects to the shape of the screen, and one of them to the season. The classes with
 * Follow() choose a place, size or scale by the screen type or ratio that ResolutionDetector
 * holds; ObjectPosition and ObjectScale also run it when they are enabled. The rest do without the
 * detector: they work out their scale at creation, in each frame or before drawing, or read the
 * active theme when enabled. The arrays indexed by screen type rely on the order of that enum.
 */
#include "game/toolbox/ScreenShape.h"
#include "game/localisation/ConstantData.h"
#include "kit/files/pack.h"
#include "kit/ui/canvas.h"

REGISTER(AdjustHightAndWidthRatio)
REGISTER(ObjectPosition)
REGISTER(ObjectScale)
REGISTER(ObjectScaleOnboarding)
REGISTER(ObjectScaleTemp)
REGISTER(ScreenScale)
REGISTER(ParticleScaler)
REGISTER(ScreenScale_Pause)
REGISTER(ResolutionScale)
REGISTER(FitToCanvasWidth)
REGISTER(CustomRectHandler)
REGISTER(CornerNumberInView)

static float ScreenRatio() { return float(Screen::width) / Screen::height; }

void AdjustHightAndWidthRatio::Follow()
{
    for (auto& image : backgroundImages) {
        if (!image || !image->sprite.picture) continue;
        Object& place = *image->object;
        Vec3 now = place.FullSize(), picture = image->sprite.picture->size;
        // A place not yet laid out or a picture without size would spoil the division below, so it
        // is passed over.
        if (now.x <= 0 || picture.x <= 0 || picture.y <= 0) continue;
        // A picture of 1000 by 500 in a place 1200 wide asks for a height of 600; at the lower
        // edge that is cut to 550, at the upper one to 500.
        float height = now.x * picture.y / picture.x;
        bool below = place.anchor.min.y == 0 && place.anchor.max.y == 0, above = place.anchor.min.y == 1 && place.anchor.max.y == 1;
        if (below) height = std::min(height, 550.0f);
        if (above) height = std::clamp(height, 400.0f, 500.0f);
        float grown = height - now.y;
        place.size.y += grown;
        if (below) place.position.y += place.pivot.y * grown;               // the edge at which it hangs stays
        if (above) place.position.y -= (1 - place.pivot.y) * grown;
    }
}

void ObjectPosition::Follow()
{
    Vec3 place = places[size_t(ResolutionDetector::Instance().screenType)];
    object->position.x = place.x;
    if (!updateOnlyX) object->position.y = place.y;
}

void ObjectScale::Follow()
{
    object->scale = Vec3{1, 1, 1} * scales[size_t(ResolutionDetector::Instance().screenType)];
}

void ObjectScaleOnboarding::Follow()
{
    // ExtraTall takes scales[0]; an earlier shape gives a negative number and changes nothing.
    int shape = int(ResolutionDetector::Instance().screenType) - int(ScreenType::ExtraTall);
    if (shape >= 0) object->scale = Vec3{1, 1, 1} * scales[size_t(shape)];
}

void ObjectScaleTemp::Follow()
{
    using enum ScreenType;
    auto shape = ResolutionDetector::Instance().screenType;
    if (shape == Tall || shape == NormalTall) object->scale = TallScreenScale;
    if (shape == Normal || shape == Wide) object->scale = WideScreenScale;
}

void ScreenScale::Follow()
{
    auto& screen = ResolutionDetector::Instance();
    // A screen of 4:3 gives 1.333 / 1.6, about 0.83.
    if (screen.screenType == ScreenType::Tall) object->scale = {screen.AspectRatio / 1.6f, screen.AspectRatio / 1.6f, 1};
    if (screen.screenType == ScreenType::Normal || screen.screenType == ScreenType::Wide) object->scale = wideScreenScale;
}

void ParticleScaler::Follow()
{
    ScreenScale::Follow();
    // The base has to set the scale first, as this hands it down. Every descendant gets the same
    // value in place of its own.
    ResolutionChange(*object, object->scale);
}

void ParticleScaler::ResolutionChange(Object& above, Vec3 scale)
{
    for (auto& below : above.Children()) {
        below->scale = scale;
        ResolutionChange(*below, scale);
    }
}

void ScreenScale_Pause::EachFrame()
{
    object->scale = ScreenRatio() < 1.5f ? Vec3{1, 1, 1} * (ScreenRatio() / 1.6f) : wideScreenScale;
}

void ResolutionScale::AtCreation() { object->scale = Vec3{1, 1, 1} * (ScreenRatio() / 1.5f); }

void FitToCanvasWidth::BeforeDrawing()
{
    auto canvas = object->Above<Canvas>();
    if (!canvas) return;                                    // it stands in a landscape
    float room = canvas->object->FullSize().x, wanted = 2 * margin + object->FullSize().x * designScale;
    // With 800 of room, a panel of 1000 and margins of 16, wanted is 1032 and the scale 0.775. The
    // margins shrink along with the panel, and it never grows beyond designScale.
    float fitted = designScale * std::min(1.0f, room / wanted);
    if (object->scale.x != fitted) object->scale = {fitted, fitted, 1};
}

void CustomRectHandler::Bind(Binder& b)
{
    b("newAnchorPos", newAnchorPos)("newScale", newScale, {1, 1, 1})("onlyMoveX", onlyMoveX)("onlyMoveY", onlyMoveY);
}

void CustomRectHandler::WhenEnabled()
{
    if (ConstantData::ActiveTheme != Themes::Christmas) return;
    // With neither flag both coordinates move; with both flags set, onlyMoveX wins.
    if (onlyMoveX || !onlyMoveY) object->position.x = newAnchorPos.x;
    if (!onlyMoveX) object->position.y = newAnchorPos.y;
    object->scale = newScale;
}

void CornerNumberInView::BeforeDrawing()
{
    auto canvas = object->Above<Canvas>();
    if (!canvas) return;
    auto corners = canvas->object->Corners();
    auto toCircle = circle->ToWorld().Inverse();
    Vec3 a = toCircle * corners[0], b = toCircle * corners[2];
    Rect whole = circle->Area();
    // The ring is kept free at the circle's own edges, but not where the canvas cuts it off.
    float left = std::min(a.x, b.x), right = std::min(std::max(a.x, b.x), whole.x + whole.width - ring);
    float low = std::max(std::min(a.y, b.y), whole.y + ring), high = std::min(std::max(a.y, b.y), whole.y + whole.height - ring);
    // The badge moves only while the left rim of the circle is in view; otherwise it keeps its
    // last place.
    if (left > whole.x + ring || right <= whole.x + ring || high <= low) return;
    // For a circle from -100 to 100, a ring of 14 and a canvas that ends at 40, x is the middle of
    // -86 and 40, so -23.
    object->position = Vec3{(whole.x + ring + right) / 2, (low + high) / 2} - whole.Middle();
}
