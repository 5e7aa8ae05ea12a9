#include "game/content/PicturePack.h"
#include "game/content/AssetBundleManager.h"
#include "kit/draw/painter.h"
#include "kit/draw/texture.h"
#include "kit/files/prefs.h"
#include "kit/ui/screen.h"

bool PicturePack::IsHere() const { return AssetBundleManager::Instance->isBundleContains(pack); }

bool PicturePack::WasWanted(int id) const
{
    return ("," + Prefs::GetText(record, "1") + ",").find("," + std::to_string(id) + ",") != std::string::npos;
}

void PicturePack::NoteWanted(int id) const
{
    if (!WasWanted(id)) Prefs::Set(record, Prefs::GetText(record, "1") + "," + std::to_string(id));
}

void PicturePack::ComeAgain() const
{
    auto& packs = *AssetBundleManager::Instance;
    if (Prefs::GetText(record, "1").find(',') != std::string::npos) packs.Run(packs.LoadPack(pack));
}

std::optional<std::string_view> PicturePack::Read(int id) const
{
    auto name = stem + std::to_string(id) + ".jpg";
    if (Assets::Has(name)) return Assets::Read(name);
    return IsHere() ? AssetBundleManager::Instance->dictDownloadedBundles.at(pack)->Read(name) : std::nullopt;
}

/// Half as wide and high, each pixel the mean of four.
static Pixels Half(const Pixels& whole)
{
    Pixels half(whole.width / 2, whole.height / 2);
    for (int y = 0; y < half.height; ++y)
        for (int x = 0; x < half.width; ++x) {
            auto *below = whole.At(2 * x, 2 * y), *above = whole.At(2 * x, 2 * y + 1);
            for (int c = 0; c < 4; ++c) half.At(x, y)[c] = std::uint8_t((below[c] + below[c + 4] + above[c] + above[c + 4] + 2) / 4);
        }
    return half;
}

/// It leaves the memory with whoever shows it. Fine lines stay whole, however small that is.
Sprite PicturePack::Show(int id) const
{
    if (!Read(id)) return {};
    auto picture = std::make_shared<Picture>();
    picture->name = stem + std::to_string(id);
    picture->size = size;
    picture->inked = {0, 0, size.x, size.y};
    picture->uv = {0, 0, 1, 1};
    picture->texture = std::make_shared<Texture>([pack = *this, id] {
        auto file = pack.Read(id);
        auto picture = file ? DecodePicture(*file) : std::nullopt;
        return picture && pack.isOnlyShown && !Screen::IsLarge() ? Half(*picture) : picture;
    });
    picture->texture->shrinks = true;
    return {picture->name, picture};
}
