#pragma once
#include "kit/device/device.h"

/// How a Linux desktop does what phones do by themselves. All but the questions may take long.
namespace Desktop {

bool HasVibrator();
Errand Vibrate(int milliseconds);

bool IsInstalled(const std::string& app);
Errand Launch(const std::string& app);
Errand OpenLink(const std::string& link);

/// A link always starts the program. When it runs already with the same data, the second start hands its link over and ends.
[[nodiscard]] bool HandOver(const std::string& link);
/// One that was handed over; empty when there is none.
std::string NextLink();

/// Keeps the file among the user's pictures and opens a letter with it; without a mail program it shows the picture.
Errand Share(const Device::Parcel& parcel);
Errand Print(const std::string& picture, const std::string& title, bool landscape);
Errand Post(const std::string& url, const Device::Form& form);

}
