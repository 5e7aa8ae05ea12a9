#pragma once
#include "kit/scene/object.h"
#include "kit/time/ease.h"
#include <array>
#include <map>
#include <stdexcept>

class Pack;

/// Something a template says that cannot be done; the message names the template and the line.
struct TemplateError : std::runtime_error { using std::runtime_error::runtime_error; };

/// Meets the fields and handlers that a component names in Bind, and sets, copies or calls them by name.
class Binder {
public:
    using Settings = std::map<std::string, std::string, std::less<>>;
    using Twins = std::map<const Tracked*, Tracked*>;

    /// Sets the named fields of a component or object; throws TemplateError for a name that it does not have.
    /// Pictures and sounds are looked for in the given pack first.
    template <class T>
    static void SetFields(T& target, Object& base, Settings settings, const Pack* pack = nullptr)
    {
        Binder binder;
        binder.pack = pack;
        binder.base = &base;
        binder.settings = std::move(settings);
        target.Bind(binder);
        if (!binder.settings.empty()) throw TemplateError("there is no field '" + binder.settings.begin()->first + "'");
    }

    /// Gives a copy the fields of its source. References to something that has a twin in the copy lead there.
    template <class T>
    static void CopyFields(T& source, T& copy, const Twins& twins)
    {
        Binder binder;
        binder.twins = &twins;
        source.Bind(binder);
        copy.Bind(binder);
    }

    /// The named fields with their values, written as in templates: for those who look at the game from outside.
    using Listing = std::vector<std::pair<std::string, std::string>>;
    template <class T>
    static Listing ListFields(T& source)
    {
        Binder binder;
        Listing listing;
        binder.listing = &listing;
        source.Bind(binder);
        return listing;
    }

    /// The numbers behind a name such as "at", "at.y" or "color.a", for who moves them each frame: as many as get a value,
    /// where one may stand for three as in templates. None when the field is not made of numbers.
    template <class T>
    static std::vector<float*> FindNumbers(T& source, std::string_view name, size_t values)
    {
        Binder binder;
        binder.wantedNumbers = name, binder.values = values;
        source.Bind(binder);
        return binder.numbers;
    }

    /// A value as templates write it.
    template <class T> static T Parse(const std::string& text) { return Binder().ReadAs<T>(text); }

    /// Calls the named handler; false when the component has none of that name.
    static bool Call(Component& component, std::string_view handler, const std::string& argument, Object& caller);

    template <class T>
    Binder& operator()(const char* name, T& field)
    {
        if (twins) TakeOver(name, field);
        else if (listing) listing->emplace_back(name, Write(field));
        else if (!wantedNumbers.empty()) PointTo(name, field);
        else if (auto text = Take(name)) Read(*text, field);
        return *this;
    }

    /// One number may stand for three: it is so much of `one`. Thus scale="2" holds for all axes, turn="90" is about z.
    Binder& operator()(const char* name, Vec3& field, Vec3 one);

    template <class T, class... Args>
    Binder& operator()(const char* name, void (T::*handler)(Args...))
    {
        static_assert(sizeof...(Args) <= 1, "a handler takes nothing or one value");
        if (name != wantedHandler) return *this;
        wantedHandler = {};
        (static_cast<T&>(*component).*handler)(ReadAs<std::decay_t<Args>>(argument)...);
        return *this;
    }

    /// "a; b": the items of a list, without the blanks around them.
    static std::vector<std::string> Split(const std::string& text, char between = ';');

private:
    Binder() = default;
    const std::string* Take(const char* name);

    void Read(const std::string& text, bool& value);
    void Read(const std::string& text, int& value);
    void Read(const std::string& text, float& value);
    void Read(const std::string& text, std::string& value) { value = text; }
    void Read(const std::string& text, Vec3& value);
    void Read(const std::string& text, Range& value);
    void Read(const std::string& text, Anchor& value);
    void Read(const std::string& text, Color& value);
    void Read(const std::string& text, Curve::Key& value);
    void Read(const std::string& text, Curve& value) { Read(text, value.keys); }
    void Read(const std::string& text, Sprite& value);
    void Read(const std::string& text, Clip& value);
    void Read(const std::string& text, PackedFile& value);
    void Read(const std::string& text, Ref<Object>& value);

    template <class T> requires std::is_base_of_v<Component, T>
    void Read(const std::string& text, Ref<T>& value)
    {
        value = ReadAs<Ref<Object>>(text)->template Get<T>();
        if (!value) throw TemplateError("'" + text + "' has no component of the type asked for");
    }

    /// An enumeration names its values in a function beside it:
    ///     constexpr auto Names(Theme) { return std::array{"Default", "Christmas"}; }
    template <class T> requires std::is_enum_v<T>
    void Read(const std::string& text, T& value)
    {
        const auto names = Names(T());
        for (size_t i = 0; i < names.size(); ++i)
            if (text == names[i]) return void(value = T(i));
        throw TemplateError("'" + text + "' is none of the values");
    }

    template <class T>
    void Read(const std::string& text, std::vector<T>& list)
    {
        list.clear();
        for (auto& item : Split(text)) list.push_back(ReadAs<T>(item));
    }

    template <class T, size_t N>
    void Read(const std::string& text, std::array<T, N>& list)
    {
        auto items = Split(text);
        if (items.size() != N) throw TemplateError("wants " + std::to_string(N) + " values: " + text);
        for (size_t i = 0; i < N; ++i) Read(items[i], list[i]);
    }

    /// "level 0.5; waves 3"
    template <class T>
    void Read(const std::string& text, std::map<std::string, T>& named)
    {
        for (auto& item : Split(text)) {
            auto name = item.substr(0, item.find(' '));
            Read(item.substr(std::min(item.size(), name.size() + 1)), named[name]);
        }
    }

    static std::string Write(bool value) { return value ? "true" : "false"; }
    static std::string Write(int value) { return std::to_string(value); }
    static std::string Write(float value);
    static std::string Write(const std::string& value) { return value; }
    static std::string Write(Vec3 value);
    static std::string Write(Range value) { return Write(value.from) + ' ' + Write(value.to); }
    static std::string Write(Anchor value);
    static std::string Write(Color value);
    static std::string Write(const Curve::Key& value);
    static std::string Write(const Curve& value) { return Write(value.keys); }
    static std::string Write(const Sprite& value) { return value.name; }
    static std::string Write(const Clip& value) { return value.name; }
    static std::string Write(const PackedFile& value) { return value.name; }
    static std::string Write(const Ref<Object>& value) { return value ? value->name : ""; }
    template <class T> requires std::is_base_of_v<Component, T>
    static std::string Write(const Ref<T>& value) { return value ? Write(value->object) : ""; }
    template <class T> requires std::is_enum_v<T>
    static std::string Write(T value) { return Names(value)[size_t(value)]; }
    template <class T> static std::string Write(const std::pair<const std::string, T>& named) { return named.first + ' ' + Write(named.second); }
    template <class List> requires requires(List list) { list.begin(); }
    static std::string Write(const List& list)
    {
        std::string all;
        for (auto&& item : list) all += (all.empty() ? "" : "; ") + Write(item);
        return all;
    }

    template <class T> T ReadAs(const std::string& text) { T value{}; Read(text, value); return value; }

    /// Meets each field twice: first in the source, then in the copy.
    template <class T>
    void TakeOver(const char* name, T& field)
    {
        if (void* source = SourceOf(name, &field)) field = *static_cast<T*>(source), Redirect(field);
    }
    template <class T> void PointTo(std::string_view, T&) {}
    void PointTo(std::string_view name, float& field) { if (wantedNumbers == name) numbers = {&field}; }
    void PointTo(std::string_view name, Vec3& field) { PointTo(name, "xyz", {&field.x, &field.y, &field.z}); }
    void PointTo(std::string_view name, Color& field) { PointTo(name, "rgba", {&field.r, &field.g, &field.b, &field.a}); }
    void PointTo(std::string_view name, std::map<std::string, float>& named);
    void PointTo(std::string_view name, std::string_view letters, std::vector<float*> parts);
    void* SourceOf(const char* name, void* field);
    Tracked* TwinOf(const Tracked* original) const;

    template <class T> void Redirect(const T&) {}
    template <class T> void Redirect(std::vector<T>& list) { for (auto&& item : list) Redirect(item); }
    template <class T, size_t N> void Redirect(std::array<T, N>& list) { for (auto& item : list) Redirect(item); }
    template <class T> void Redirect(Ref<T>& reference)
    {
        if (auto* twin = TwinOf(reference.Get())) reference = static_cast<T*>(twin);
    }

    Object* base = nullptr;            // where paths start
    const Pack* pack = nullptr;        // where pictures and sounds are looked for first
    Settings settings;                 // what is still to be set
    Component* component = nullptr;    // whose handler is wanted
    std::string_view wantedHandler;
    std::string argument;
    const Twins* twins = nullptr;      // while copying: what stands in the copy for what in the source
    std::map<std::string_view, void*> fields;
    Listing* listing = nullptr;        // while the fields are listed
    std::string_view wantedNumbers;    // while numbers are looked for
    size_t values = 0;                 // that they get
    std::vector<float*> numbers;
};
