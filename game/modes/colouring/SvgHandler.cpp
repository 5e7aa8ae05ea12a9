#include "game/modes/colouring/SvgHandler.h"
#include "game/content/AssetBundleManager.h"
#include "game/localisation/ConstantData.h"
#include "game/localisation/LocaleManager.h"
#include "game/modes/colouring/IndividualColorPainter.h"
#include <sstream>

std::shared_ptr<Pack> SvgHandler::Book() { return AssetBundleManager::Instance->dictDownloadedBundles.at(packName); }

int SvgHandler::BackgroundOf(int number) { return number > 20 ? (number % 2 ? 4 : 5) : (number - 1) % 5 + 1; }

static Pixels Decoded(std::optional<std::string_view> bytes) { return DecodePicture(bytes.value()).value(); }

Object& SvgHandler::LoadSVG(Object& sheet, const std::string& name)
{
    auto book = Book();
    auto drawn = Decoded(book->Read("colouring/" + name + ".png"));
    std::istringstream places(std::string(book->Read("colouring/" + name + ".places").value()));
    Object& picture = sheet.AddChild(name);
    places >> picture.size.x >> picture.size.y;
    int x, y, width, height, top = drawn.height;
    while (places >> x >> y >> width >> height) {
        top -= height;
        Pixels part(width, height);
        for (int row = 0; row < height; ++row) std::copy_n(drawn.At(0, top + row), size_t(width) * 4, part.At(0, row));
        Object& thing = picture.AddChild("Thing");
        thing.position = {x + (width - picture.size.x) / 2, y + (height - picture.size.y) / 2};
        thing.Add<IndividualColorPainter>().Show(std::move(part));
    }
    return picture;
}

// ---- numbers

static std::string OwnDigit(char digit) { return LocaleManager::Instance->GetTextFromIDByLocaleCode(std::string("txt_") + digit, LocaleManager::Code()); }

bool SvgHandler::HasOwnDigits()
{
    auto& pack = AssetBundleManager::downloadedBundle;
    for (char digit = '0'; digit <= '9'; ++digit)
        if (!pack || !pack->Has(OwnDigit(digit) + "-Shape.bytes")) return false;
    return true;
}

/// Its shape is one region, and a line goes round it.
Object& SvgHandler::LoadCurrentLetter(Object& sheet, const std::string& digit)
{
    static constexpr int line = 6;
    auto shape = Decoded(AssetBundleManager::downloadedBundle->Read(digit + "-Shape.bytes"));
    Pixels drawn(shape.width + 2 * line + 2, shape.height + 2 * line + 2);
    for (int y = 0; y < shape.height; ++y)
        for (int x = 0; x < shape.width; ++x) {
            int alpha = shape.At(x, y)[3];
            if (!alpha) continue;
            drawn.At(x + line + 1, y + line + 1)[0] = 1;
            bool isEdge = alpha < 255 || !x || !y || x == shape.width - 1 || y == shape.height - 1;
            for (int dy = -line; isEdge && dy <= line; ++dy)
                for (int dx = -line; dx <= line; ++dx) {
                    auto& covered = drawn.At(x + dx + line + 1, y + dy + line + 1)[1];
                    covered = std::max(covered, std::uint8_t(255 * std::clamp(line - std::hypot(float(dx), float(dy)), 0.0f, 1.0f)));
                }
        }
    for (int y = 0; y < shape.height; ++y)
        for (int x = 0; x < shape.width; ++x) {
            auto& covered = drawn.At(x + line + 1, y + line + 1)[1];
            covered = std::uint8_t(covered * (255 - shape.At(x, y)[3]) / 255);
        }
    Object& letter = sheet.AddChild(digit);
    letter.size = {float(drawn.width), float(drawn.height)};
    letter.AddChild("Thing").Add<IndividualColorPainter>().Show(std::move(drawn));
    return letter;
}

std::vector<Ref<Object>> SvgHandler::LoadNumber(Object& sheet, int number)
{
    std::vector<Ref<Object>> digits;
    bool inOwn = ConstantData::isGameplayLocalized() && HasOwnDigits();
    float width = 0, height = 0;
    for (char digit : std::to_string(number)) {
        digits.push_back(inOwn ? LoadCurrentLetter(sheet, OwnDigit(digit)) : LoadSVG(sheet, std::string("digit_") + digit));
        width += digits.back()->size.x, height = std::max(height, digits.back()->size.y);
    }
    float scale = inOwn ? std::min(470 / height, 600 / width) : digits.size() > 1 ? 0.76f : 1;
    float gap = inOwn ? 0 : 89;                             // the plain ones have room around them
    float left = -(width * scale - gap * float(digits.size() - 1)) / 2;
    for (auto& digit : digits) {
        digit->scale = {scale, scale, 1};
        digit->position = {left + digit->size.x * scale / 2, 5};
        left += digit->size.x * scale - gap;
    }
    return digits;
}
