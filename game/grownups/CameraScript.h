#pragma once
#include "kit/kit.h"

/// Takes pictures of what is shown, and keeps them as files. None when the device has no room for them.
class CameraScript {
public:
    /// To be shared or printed: with a pixel for each of the thing's own units, however small it is shown. The next one of the
    /// same child takes its place.
    [[nodiscard]] static std::optional<std::string> loadScreenForCapture(Object& shown);
    /// For the gallery of coloured pictures, which keeps them all. The board around it is left out.
    [[nodiscard]] static std::optional<std::string> CaptureForGallery(Object& shown);
};
