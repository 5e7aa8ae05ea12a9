#include "game/localisation/DirectionParts.h"

REGISTER(LTR_RTL_Arabic)
REGISTER(MirrorDirectionForAllChild)
REGISTER(MirrorDirectionForSingleObject)

static bool IsFromRight() { return ArabicLanguageController::Instance && ArabicLanguageController::Instance->IsArabicLanguage; }

void LTR_RTL_Arabic::Bind(Binder& b) { b("IsTextDirectionChange", IsTextDirectionChange)("IsDirectionChange", IsDirectionChange); }

/// Also when the language changed while it was hidden.
void LTR_RTL_Arabic::Follow()
{
    if (IsFromRight() != isArabic) ChangeAnchor(), isArabic = !isArabic;
}

void LTR_RTL_Arabic::ChangeAnchor()
{
    Object& o = *object;
    if (!(o.anchor.min == o.anchor.max)) return;            // stretched between two points
    if (auto text = o.Get<Text>(); text && IsTextDirectionChange) {
        int column = int(text->align) % 3;
        text->align = TextAlign(int(text->align) - column + 2 - column);
    }
    if (o.anchor.min.x == 0.5f) return;
    o.anchor.min.x = o.anchor.max.x = 1 - o.anchor.min.x;
    o.position.x = -o.position.x;
    if (IsDirectionChange) o.scale.x = -o.scale.x;          // about its pivot, which therefore stays
    else o.pivot.x = 1 - o.pivot.x;
}

void MirrorDirectionForAllChild::ChangeDirection()
{
    if (IsFromRight() == isMirrored) return;
    isMirrored = !isMirrored;
    object->scale.x = -object->scale.x;
    for (auto& child : object->Children()) child->scale.x = -child->scale.x;
}

void MirrorDirectionForSingleObject::ChangeDirection()
{
    if (IsFromRight() == isMirrored) return;
    isMirrored = !isMirrored;
    object->scale.x = -object->scale.x;
    if (isMirrored && !(PositionUpdate == Vec3())) object->position = PositionUpdate;
}
