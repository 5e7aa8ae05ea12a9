#include "game/gameplay/OwnDigits.h"
#include "game/content/AssetBundleManager.h"
#include "game/localisation/ConstantData.h"
#include "game/localisation/LocaleManager.h"
#include "kit/files/pack.h"

std::string OwnDigits::Of(char digit)
{
    return LocaleManager::Instance->GetTextFromIDByLocaleCode(std::string("txt_") + digit, LocaleManager::Code());
}

bool OwnDigits::AreHere(const std::string& form)
{
    auto& pack = AssetBundleManager::downloadedBundle;
    for (char digit = '0'; digit <= '9'; ++digit)
        if (!pack || !pack->Has(Of(digit) + form)) return false;
    return true;
}

bool OwnDigits::AreShown() { return ConstantData::isGameplayLocalized() && AreHere(); }

Pixels OwnDigits::ShapeOf(char digit, int room)
{
    auto drawn = DecodePicture(AssetBundleManager::downloadedBundle->Read(Of(digit) + "-Shape.bytes").value()).value();
    Pixels shape(drawn.width + 2 * room, drawn.height + 2 * room);
    for (int y = 0; y < drawn.height; ++y) std::copy_n(drawn.At(0, y), size_t(drawn.width) * 4, shape.At(room, y + room));
    return shape;
}

std::vector<std::uint8_t> OwnDigits::Grown(const Pixels& shape, int by)
{
    std::vector<std::uint8_t> covered(size_t(shape.width) * size_t(shape.height));
    for (size_t i = 0; i < covered.size(); ++i) covered[i] = shape.rgba[4 * i + 3];
    auto alpha = [&](int x, int y) { return x < 0 || y < 0 || x >= shape.width || y >= shape.height ? 0 : int(shape.At(x, y)[3]); };
    for (int y = 0; y < shape.height; ++y)
        for (int x = 0; x < shape.width; ++x) {
            if (!alpha(x, y) || std::min({alpha(x - 1, y), alpha(x + 1, y), alpha(x, y - 1), alpha(x, y + 1)}) == 255) continue;
            for (int otherY = std::max(0, y - by); otherY <= std::min(shape.height - 1, y + by); ++otherY)
                for (int otherX = std::max(0, x - by); otherX <= std::min(shape.width - 1, x + by); ++otherX) {
                    auto& other = covered[size_t(otherY) * size_t(shape.width) + size_t(otherX)];
                    if (other < 255)
                        other = std::max(other, std::uint8_t(255 * std::clamp(by - std::hypot(float(otherX - x), float(otherY - y)), 0.0f, 1.0f)));
                }
        }
    return covered;
}
