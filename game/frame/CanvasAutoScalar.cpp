#include "game/frame/CanvasAutoScalar.h"
#include "game/frame/DeviceTypeDetector.h"
#include "game/localisation/ConstantData.h"
#include "kit/draw/camera.h"
#include "kit/ui/canvas.h"

REGISTER(CanvasAutoScalar)

float CanvasHeight(float ratio, float narrowest, bool fixedWhenNarrow)
{
    if (ratio >= 1.775f) return 640;
    if (ratio <= narrowest && fixedWhenNarrow) return 850;
    return 1136 / std::max(ratio, narrowest);
}

void CanvasAutoScalar::UpdateCanvasScale()
{
    bool split = DeviceTypeDetector::IsInMultiWindow() && !loadingScene;
    bool fixed = split ? !ConstantData::isNotchDevice : DeviceTypeDetector::MayTurnUpright();
    auto& view = Camera::viewport;                          // of a letterboxed picture only what is seen counts
    float ratio = view.width * Screen::width / (view.height * Screen::height);
    object->Get<Canvas>()->SetHeight(CanvasHeight(ratio, split ? 1.2f : 1.05f, fixed));
}
