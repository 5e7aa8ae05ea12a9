/*
 * Turns the text of templates into values and back, and does the other jobs for which a component
 * names its fields in Bind. What is set in the Binder beforehand (twins, listing, wantedNumbers,
 * settings or wantedHandler) decides what happens to a field or handler when Bind names it. The
 * Read functions throw TemplateError for text they cannot take; the Write functions serve
 * listings. Same is a NaN that marks a number as not given, and Wish fills such gaps from a second
 * value.
 */
#include "kit/files/pack.h"
#include "kit/kit.h"
#include <charconv>
#include <sstream>

// A matching handler clears wantedHandler before it runs, so an empty name afterwards means that
// it was called. Fields named in the same Bind stay untouched, since there are no settings to
// take.
bool Binder::Call(Component& component, std::string_view handler, const std::string& argument, Object& caller)
{
    Binder binder;
    // An argument that names an object is looked up from the caller, not from the component's own
    // object.
    binder.base = &caller;
    binder.component = &component;
    binder.wantedHandler = handler;
    binder.argument = argument;
    component.Bind(binder);
    return binder.wantedHandler.empty();
}

/// The text that the template gives this field, if any; each is used once.
const std::string* Binder::Take(const char* name)
{
    // Erasing what is used leaves the unknown names behind, which SetFields then reports. The text
    // moves to `argument`, so the returned pointer holds only until the next Take.
    auto given = settings.find(name);
    if (given == settings.end()) return nullptr;
    argument = std::move(given->second);
    settings.erase(given);
    return &argument;
}

Binder& Binder::operator()(const char* name, Vec3& field, Vec3 one)
{
    if (twins) TakeOver(name, field);
    else if (listing) listing->emplace_back(name, Write(field));
    else if (wantedNumbers == name && values == 1) {
        // A single moving number drives just the axes that `one` has: with 0 0 1 that is z alone.
        if (one.x) numbers.push_back(&field.x);
        if (one.y) numbers.push_back(&field.y);
        if (one.z) numbers.push_back(&field.z);
    } else if (!wantedNumbers.empty()) PointTo(name, field);
    else if (auto text = Take(name)) {
        Vec3 given{Same, Same, Same};
        Read(*text, given);
        // A y that is still Same means that one number was given. With `one` as 1 1 1, "2" becomes
        // 2 2 2, while "2 3" sets x and y and keeps the field's z.
        field = std::isnan(given.y) ? one * given.x : Wish(given, field);
    }
    return *this;
}

/// "color" is all of its parts, or as many as get a value; "color.a" is one.
void Binder::PointTo(std::string_view name, std::string_view letters, std::vector<float*> parts)
{
    if (!wantedNumbers.starts_with(name)) return;
    // For "color.a" the part is ".a", found at 3 in "rgba", hence parts[3]. A longer name that
    // merely begins alike, such as "colorful", leaves "ful" and matches nothing.
    auto part = wantedNumbers.substr(name.size());
    if (part.empty()) numbers.assign(parts.begin(), parts.begin() + long(std::min(values, parts.size())));
    else if (auto at = part.size() == 2 && part[0] == '.' ? letters.find(part[1]) : letters.npos; at != letters.npos) numbers = {parts[at]};
}

/// "numbers.level": that of a shader.
void Binder::PointTo(std::string_view name, std::map<std::string, float>& named)
{
    // A number not yet in the map is added as 0. Pointers into a std::map stay valid when others
    // are added.
    if (wantedNumbers.starts_with(name) && wantedNumbers.size() > name.size() + 1 && wantedNumbers[name.size()] == '.')
        numbers = {&named[std::string(wantedNumbers.substr(name.size() + 1))]};
}

/// Where the source has the field of this name; nothing while it is the source itself that names it.
void* Binder::SourceOf(const char* name, void* field)
{
    // CopyFields binds the source first, which fills `fields`; the copy's Bind then finds each
    // name taken and gets the source's address. A name must stand for the same type in both, as
    // TakeOver casts the address back.
    auto [known, isNew] = fields.emplace(name, field);
    return isNew ? nullptr : known->second;
}

Tracked* Binder::TwinOf(const Tracked* original) const
{
    // Without a twin the copied reference goes on pointing to the original.
    auto twin = twins->find(original);
    return twin == twins->end() ? nullptr : twin->second;
}

/// Numbers separated by blanks; the decimal sign is a point in every language. What is left out stays as it is.
template <class... T>
static void Numbers(const std::string& text, T&... values)
{
    const char *at = text.data(), *end = at + text.size();
    auto skip = [&] { while (at < end && std::isspace(static_cast<unsigned char>(*at))) ++at; };
    auto read = [&](auto& value) {
        skip();
        if (at == end) return;
        auto [next, error] = std::from_chars(at, end, value);
        // from_chars also accepts "nan" and "inf"; a NaN let through would pass for Same.
        if (error != std::errc() || !std::isfinite(value)) throw TemplateError("'" + text + "' is not a number");
        at = next;
    };
    (read(values), ...);
    skip();
    // Leftovers are an error: "1.5" for an int stops at ".5", and a fourth number is too many for
    // a Vec3.
    if (text.empty() || at != end) throw TemplateError("'" + text + "' is not a number");
}

void Binder::Read(const std::string& text, int& value) { Numbers(text, value); }
void Binder::Read(const std::string& text, float& value) { Numbers(text, value); }
void Binder::Read(const std::string& text, Vec3& value) { Numbers(text, value.x, value.y, value.z); }
void Binder::Read(const std::string& text, Curve::Key& value) { Numbers(text, value.time, value.value, value.slopeIn, value.slopeOut); }

void Binder::Read(const std::string& text, Range& value)
{
    value.to = Same;
    Numbers(text, value.from, value.to);
    if (std::isnan(value.to)) value.to = value.from;
}

/// As fractions, or as "#rrggbb" and "#rrggbbaa".
void Binder::Read(const std::string& text, Color& value)
{
    if (text[0] != '#') return Numbers(text, value.r, value.g, value.b, value.a);
    // Checked before std::stoi, which would take "0g" for 0.
    bool digits = std::all_of(text.begin() + 1, text.end(), [](unsigned char c) { return std::isxdigit(c); });
    if (!digits || (text.size() != 7 && text.size() != 9)) throw TemplateError("'" + text + "' is not a colour");
    // With six digits part(7) lies beyond the text and gives 1, so "#ff0000" is opaque.
    auto part = [&](size_t at) { return at < text.size() ? std::stoi(text.substr(at, 2), nullptr, 16) / 255.0f : 1; };
    value = {part(1), part(3), part(5), part(7)};
}

/// Two numbers are a point, four an area. Of several words each narrows the one before.
void Binder::Read(const std::string& text, Anchor& value)
{
    static const std::map<std::string, Anchor> places = {
        {"center", {}}, {"fill", {{0, 0}, {1, 1}}}, {"left", {{0, Same}, {0, Same}}}, {"right", {{1, Same}, {1, Same}}},
        {"bottom", {{Same, 0}, {Same, 0}}}, {"top", {{Same, 1}, {Same, 1}}}};
    value = {};
    if (!std::isalpha(static_cast<unsigned char>(text[0]))) {
        value.max = {Same, Same};
        Numbers(text, value.min.x, value.min.y, value.max.x, value.max.y);
        // "0.5 1" leaves max unset, so it takes min's values and the area shrinks to a point.
        value.max = Wish(value.max, value.min);
        return;
    }
    std::istringstream words(text);
    for (std::string word; words >> word;) {
        auto place = places.find(word);
        if (place == places.end()) throw TemplateError("'" + word + "' is no place on a rectangle");
        // A word changes only the sides it speaks of: "top left" sets y to 1, then x to 0. "fill"
        // has no gaps and replaces all that came before.
        value = {Wish(place->second.min, value.min), Wish(place->second.max, value.max)};
    }
}

void Binder::Read(const std::string& text, bool& value)
{
    if (text != "true" && text != "false") throw TemplateError("'" + text + "' is neither true nor false");
    value = text == "true";
}

/// A missing picture keeps its name: it is drawn as nothing, not as a plain rectangle.
void Binder::Read(const std::string& text, Sprite& value)
{
    value = text.empty() ? Sprite() : Assets::FindSprite(text, pack);
    if (!value) value.name = text;
}

void Binder::Read(const std::string& text, Clip& value) { value = text.empty() ? Clip() : Assets::FindClip(text, pack); }

void Binder::Read(const std::string& text, PackedFile& value)
{
    value = PackedFile(text.c_str());
    // shared_from_this needs a pack that a shared_ptr already owns.
    if (pack) value.pack = pack->shared_from_this();
}

void Binder::Read(const std::string& text, Ref<Object>& value)
{
    // Needs `base`, which SetFields and Call set but Parse does not.
    value = base->Find(text);
    if (!value) throw TemplateError("there is no object '" + text + "' below '" + base->name + "'");
}

std::vector<std::string> Binder::Split(const std::string& text, char between)
{
    std::vector<std::string> items;
    std::istringstream in(text);
    // An item of nothing but blanks becomes empty, as npos + 1 is 0. "a;;b" gives three items, yet
    // "a; b;" only two, because nothing is left to read after the last separator.
    for (std::string item; std::getline(in >> std::ws, item, between);) items.push_back(item.substr(0, item.find_last_not_of(" \n\t") + 1));
    return items;
}

// ---- and the same values written

std::string Binder::Write(float value)
{
    char text[32];
    // Tiny remainders of calculations, and -0, are written as 0. to_chars adds no terminator, so
    // the string is made from both ends.
    auto end = std::to_chars(text, std::end(text), std::abs(value) < 1e-5f ? 0 : value, std::chars_format::general, 6).ptr;
    return {text, end};
}

std::string Binder::Write(Vec3 value)
{
    // At least two numbers are written, so the text is not mistaken for one number that stands for
    // three.
    return Write(value.x) + ' ' + Write(value.y) + (value.z ? ' ' + Write(value.z) : "");
}

std::string Binder::Write(Anchor value)
{
    auto point = Write(value.min);
    return value.min == value.max ? point : point + ' ' + Write(value.max);
}

std::string Binder::Write(Color value)
{
    char text[10];
    // Clamping keeps a part within two digits, which `text` has just enough room for: 2.0 would
    // otherwise give 510, or 1fe.
    auto part = [](float fraction) { return unsigned(Round(std::clamp(fraction, 0.0f, 1.0f) * 255)); };
    std::snprintf(text, sizeof text, "#%02x%02x%02x%02x", part(value.r), part(value.g), part(value.b), part(value.a));
    return text;
}

std::string Binder::Write(const Curve::Key& value)
{
    // The order must match the one in which Read takes the four numbers.
    return Write(value.time) + ' ' + Write(value.value) + ' ' + Write(value.slopeIn) + ' ' + Write(value.slopeOut);
}
