#include "game/modes/colouring/SvgHandler.h"
#include "game/content/AssetBundleManager.h"
#include "game/gameplay/OwnDigits.h"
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

/// Its shape is one region, and a line goes round it.
static Object& LoadCurrentLetter(Object& sheet, char digit)
{
    static constexpr int line = 10;                         // as wide as that of the plain digits
    auto shape = OwnDigits::ShapeOf(digit, line + 1);
    auto covered = OwnDigits::Grown(shape, line);
    Pixels drawn(shape.width, shape.height);
    for (size_t i = 0; i < covered.size(); ++i) {
        int alpha = shape.rgba[4 * i + 3];
        drawn.rgba[4 * i] = alpha > 0;
        drawn.rgba[4 * i + 1] = std::uint8_t(covered[i] * (255 - alpha) / 255);
    }
    Object& letter = sheet.AddChild(OwnDigits::Of(digit));
    letter.size = {float(drawn.width), float(drawn.height)};
    letter.AddChild("Thing").Add<IndividualColorPainter>().Show(std::move(drawn));
    return letter;
}

std::vector<Ref<Object>> SvgHandler::LoadNumber(Object& sheet, int number)
{
    std::vector<Ref<Object>> digits;
    bool inOwn = OwnDigits::AreShown();
    float width = 0, height = 0;
    for (char digit : std::to_string(number)) {
        digits.push_back(inOwn ? LoadCurrentLetter(sheet, digit) : LoadSVG(sheet, std::string("digit_") + digit));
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
