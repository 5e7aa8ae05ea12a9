#pragma once
#include "kit/scene/values.h"
#include <memory>
#include <optional>
#include <string_view>
#include <vector>

class Texture;

/// A picture as the game uses it. Sizes are in canvas units and untrimmed, whatever the resolution of its texture.
struct Picture {
    std::string name;                               // "home/tile_touch"
    Vec3 size, pivot{0.5f, 0.5f};                   // the pivot in fractions from the lower left corner
    struct { float left = 0, bottom = 0, right = 0, top = 0; } border;     // what stays unstretched of a sliced picture
    Rect inked;                                     // the part of `size` that the texture holds
    std::shared_ptr<Texture> texture;               // loads when first drawn, goes with its last picture
    Rect uv;                                        // where it stands in the texture, in fractions from the lower left corner
};

/// A packaged sound: its bytes as they lie in the pack, and how loud it is for those who speak it.
struct Recording {
    std::string name;
    float seconds = 0;
    std::string_view bytes;                         // Opus; none when damaged: it is silent, but as long
    std::vector<float> loudness;                    // 0 to 1, one value each 0.04 s; empty unless it is a voice
    bool isMusic = false;
    std::shared_ptr<const class Pack> pack;         // keeps the bytes
};

/// Templates, pictures, sounds, texts, films and scenes in one file, used without unpacking.
/// An asset is found by its bare name, its name with extension, or its full path, without regard to letter case.
class Pack : public std::enable_shared_from_this<Pack> {
public:
    /// A pack file, or a folder with the same content; none and a log line when it is missing or damaged.
    static std::shared_ptr<Pack> Open(const std::string& path);
    ~Pack();

    const std::string& Name() const;                // "mode_fishing"
    std::vector<std::string> Paths() const;
    bool Has(std::string_view name) const;
    bool HasClip(std::string_view name) const;
    bool HasSprite(std::string_view name) const;

    /// Gives back the memory of all that was looked at. It is read anew when somebody looks again.
    void Rest() const;

    /// None and a log line when there is no such asset.
    std::optional<std::string_view> Read(std::string_view name) const;
    Sprite FindSprite(std::string_view name) const;
    Clip FindClip(std::string_view name) const;

private:
    friend class Assets;
    Pack();
    /// The same, but silent.
    std::optional<std::string_view> Bytes(std::string_view name) const;
    Sprite Draw(std::string_view name) const;
    std::shared_ptr<Texture> TextureOf(const std::string& atlas) const;
    Clip Hear(std::string_view name) const;

    struct Content;
    std::unique_ptr<Content> content;
};

/// What ships with the game itself, open from start to end. A screen from a pack looks there first.
class Assets {
public:
    static void Add(std::shared_ptr<Pack> pack);
    /// What it has takes the place of all else of that name, also in packs that are asked first: stories bring tables of their own.
    static void Bring(std::shared_ptr<Pack> pack);
    static bool Has(std::string_view name) { return Holder(name) != nullptr; }
    /// Which pack has it; empty when none does.
    static std::shared_ptr<const Pack> Holder(std::string_view name, std::shared_ptr<const Pack> first = {});
    /// None and a log line when there is no such asset.
    static std::optional<std::string_view> Read(std::string_view name, const Pack* first = nullptr);
    static Sprite FindSprite(std::string_view name, const Pack* first = nullptr);
    static Clip FindClip(std::string_view name, const Pack* first = nullptr);
};
