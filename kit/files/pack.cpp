#include "kit/files/pack.h"
#include "kit/draw/texture.h"
#include "kit/kit.h"
#include "kit/numbers.h"
#include "kit/sound/decoder.h"
#include <charconv>
#include <cstring>
#include <fcntl.h>
#include <filesystem>
#include <sys/mman.h>
#include <sys/stat.h>
#include <unistd.h>
#include <unordered_map>
#include <zlib.h>

namespace {

/// A file's bytes in memory; the system reads them when they are looked at.
class Mapping {
public:
    explicit Mapping(const std::string& path)
    {
        int file = open(path.c_str(), O_RDONLY | O_CLOEXEC);
        struct stat status = {};
        if (file >= 0 && fstat(file, &status) == 0 && status.st_size > 0) {
            void* start = mmap(nullptr, status.st_size, PROT_READ, MAP_PRIVATE, file, 0);
            if (start != MAP_FAILED) bytes = {static_cast<const char*>(start), size_t(status.st_size)};
        }
        if (file >= 0) close(file);
    }
    Mapping(const Mapping&) = delete;
    ~Mapping() { if (!bytes.empty()) munmap(const_cast<char*>(bytes.data()), bytes.size()); }

    /// Gives the memory back. The system reads the bytes again when somebody looks at them.
    void Rest() const { madvise(const_cast<char*>(bytes.data()), bytes.size(), MADV_DONTNEED); }

    std::string_view bytes;                         // none when there is nothing to read
};

/// Things with a path. Each is found by its whole path or the last part of it, with extension or without, in any letter case;
/// the more exact name wins.
template <class Thing>
class Shelf {
public:
    std::vector<Thing> all;

    void Label()
    {
        std::vector<std::string> paths;
        for (auto& thing : all) paths.push_back(SmallLetters(thing.path));
        auto label = [&](bool whole, bool extension) {
            ++exactness;
            for (size_t i = 0; i < all.size(); ++i) {
                auto last = paths[i].rfind('/') + 1, end = paths[i].find_last_of("./") + 1;
                auto name = paths[i].substr(0, extension || end <= last ? std::string::npos : end - 1);
                auto [known, isNew] = labels.try_emplace(whole ? name : name.substr(last), Place{i, exactness});
                if (!isNew && known->second.exactness == exactness) known->second.isOneOfSeveral = true;
            }
        };
        for (bool extension : {true, false})
            for (bool whole : {true, false}) label(whole, extension);
    }

    bool Has(std::string_view name) const { return labels.contains(SmallLetters(std::string(name))); }

    const Thing* Find(std::string_view name) const
    {
        auto found = labels.find(SmallLetters(std::string(name)));
        if (found == labels.end()) return nullptr;
        auto& thing = all[found->second.index];
        if (found->second.isOneOfSeveral) Log::Fail("there are several '" + std::string(name) + "', one of them " + thing.path);
        return &thing;
    }

private:
    struct Place { size_t index; int exactness; bool isOneOfSeveral = false; };
    std::unordered_map<std::string, Place> labels;
    int exactness = 0;
};

/// Takes the parts off the front of a text, one by one.
class Fields {
public:
    explicit Fields(std::string_view text) : rest(text) {}

    std::string_view Text(char end = '\t')
    {
        auto text = rest.substr(0, rest.find(end));
        rest.remove_prefix(std::min(rest.size(), text.size() + 1));
        return text;
    }

    template <class Number>
    Fields& operator>>(Number& number)
    {
        auto read = NumberIn<Number>(Text());
        number = read.value_or(0);
        broken |= !read;
        return *this;
    }

    std::string_view rest;
    bool broken = false;
};

struct Asset {
    std::string path;
    mutable std::optional<std::string_view> bytes;  // none when they turn out to be damaged
    std::uint32_t checksum = 0;
    mutable bool isRead = false;
    mutable std::unique_ptr<Mapping> loose;
};

std::uint32_t Checksum(std::string_view bytes) { return std::uint32_t(crc32_z(0, reinterpret_cast<const Bytef*>(bytes.data()), bytes.size())); }

template <class Made> struct Row { std::string path; std::string_view fields; mutable std::weak_ptr<const Made> made; };

template <class Made>
void ReadTable(std::string_view table, Shelf<Row<Made>>& shelf)
{
    for (Fields lines(table); !lines.rest.empty();) {
        Fields line(lines.Text('\n'));
        std::string path(line.Text());
        shelf.all.push_back({std::move(path), line.rest, {}});
    }
    shelf.Label();
}

}

struct Pack::Content {
    std::string name;
    std::filesystem::path folder;                   // of a loose pack
    std::unique_ptr<Mapping> file;                  // of a packed one
    Shelf<Asset> assets;
    Shelf<Row<Picture>> pictures;
    Shelf<Row<Recording>> sounds;
    struct Atlas { Vec3 size; std::weak_ptr<Texture> texture; };         // size in pixels of the small form
    std::map<std::string, Atlas, std::less<>> atlases;

    void ListFolder()
    {
        std::error_code error;
        for (auto& entry : std::filesystem::recursive_directory_iterator(folder, std::filesystem::directory_options::skip_permission_denied, error))
            if (entry.is_regular_file()) assets.all.push_back({entry.path().lexically_relative(folder).generic_string()});
    }

    /// "tallypak", the index's length and checksum, the index, the assets; see tools/pack.py.
    bool ReadIndex()
    {
        constexpr size_t headLength = 16;
        std::uint32_t length = 0, checksum = 0;
        auto all = file->bytes;
        if (!all.starts_with("tallypak") || all.size() < headLength) return false;
        std::memcpy(&length, &all[8], 4), std::memcpy(&checksum, &all[12], 4);
        if (length > all.size() - headLength) return false;
        auto index = all.substr(headLength, length);
        if (Checksum(index) != checksum) return false;
        auto stored = all.substr(std::min(all.size(), headLength + (length + 15) / 16 * 16));
        for (Fields lines(index); !lines.rest.empty();) {
            Fields line(lines.Text('\n'));
            std::string path(line.Text());
            size_t offset = 0, size = 0;
            line >> offset >> size >> checksum;
            if (line.broken || offset > stored.size() || size > stored.size() - offset) return false;
            assets.all.push_back({std::move(path), stored.substr(offset, size), checksum});
        }
        return true;
    }

    std::optional<std::string_view> Bytes(const Asset& asset) const
    {
        if (std::exchange(asset.isRead, true)) return asset.bytes;
        if (!file) {
            asset.loose = std::make_unique<Mapping>(folder / asset.path);
            asset.bytes = asset.loose->bytes;
        } else if (Checksum(*asset.bytes) != asset.checksum) {
            Log::Fail(asset.path + " in " + name + " is damaged");
            asset.bytes.reset();
        }
        Rest();
        return asset.bytes;
    }

    void Rest() const { if (file) file->Rest(); }

    void ReadTables()
    {
        assets.Label();
        if (auto* table = assets.Find("sprites.txt")) ReadTable(Bytes(*table).value_or(""), pictures);
        if (auto* table = assets.Find("clips.txt")) ReadTable(Bytes(*table).value_or(""), sounds);
        for (auto& row : pictures.all)
            if (Fields line(row.fields); row.path == "@") {
                auto& size = atlases[std::string(line.Text())].size;
                line >> size.x >> size.y;
            }
    }
};

Pack::Pack() : content(std::make_unique<Content>()) {}
Pack::~Pack() = default;

std::shared_ptr<Pack> Pack::Open(const std::string& path)
{
    std::shared_ptr<Pack> pack(new Pack);
    auto& content = *pack->content;
    auto place = std::filesystem::path(path).lexically_normal();
    if (!place.has_filename()) place = place.parent_path();
    content.name = place.stem();
    if (std::error_code error; std::filesystem::is_directory(place, error)) {
        content.folder = place;
        content.ListFolder();
    } else {
        content.file = std::make_unique<Mapping>(place);
        if (!content.ReadIndex()) {
            Log::Fail(path + (std::filesystem::exists(place, error) ? " is damaged" : " is missing"));
            return {};
        }
    }
    content.ReadTables();
    return pack;
}

const std::string& Pack::Name() const { return content->name; }
void Pack::Rest() const { content->Rest(); }

std::vector<std::string> Pack::Paths() const
{
    std::vector<std::string> paths;
    for (auto& asset : content->assets.all) paths.push_back(asset.path);
    return paths;
}

bool Pack::Has(std::string_view name) const { return content->assets.Has(name); }
bool Pack::HasClip(std::string_view name) const { return content->sounds.Has(name); }
bool Pack::HasSprite(std::string_view name) const { return content->pictures.Has(name); }

std::optional<std::string_view> Pack::Bytes(std::string_view name) const
{
    auto* asset = content->assets.Find(name);
    return asset ? content->Bytes(*asset) : std::nullopt;
}

/// What a line of a table describes: made when first asked for, shared while somebody holds it.
template <class Made, class Make>
static std::shared_ptr<const Made> Share(const Row<Made>& row, const std::string& pack, Make make)
{
    if (auto known = row.made.lock()) return known;
    auto made = std::make_shared<Made>();
    made->name = row.path;
    Fields line(row.fields);
    make(*made, line);
    if (line.broken) return Log::Fail(pack + " describes '" + row.path + "' wrongly"), nullptr;
    row.made = made;
    return made;
}

static std::string LastPart(const std::string& path) { return path.substr(path.rfind('/') + 1); }

/// Each atlas is one texture, loaded when first drawn: the large form of it for large windows.
std::shared_ptr<Texture> Pack::TextureOf(const std::string& atlas) const
{
    auto& kept = content->atlases.find(atlas)->second.texture;
    if (auto known = kept.lock()) return known;
    auto made = std::make_shared<Texture>([pack = shared_from_this(), atlas]() -> std::optional<Pixels> {
        auto bytes = pack->Read(atlas + (Screen::IsLarge() ? "@2.webp" : "@1.webp"));
        auto pixels = bytes ? DecodePicture(*bytes) : std::nullopt;
        if (bytes && !pixels) Log::Fail(atlas + " in " + pack->Name() + " is damaged");
        pack->content->Rest();
        return pixels;
    });
    kept = made;
    return made;
}

Sprite Pack::Draw(std::string_view name) const
{
    auto* row = content->pictures.Find(name);
    if (!row) return {};
    auto picture = Share(*row, Name(), [&](Picture& picture, Fields& line) {
        auto atlas = content->atlases.find(line.Text());
        if (atlas == content->atlases.end()) return void(line.broken = true);
        Vec3 whole = atlas->second.size;
        picture.texture = TextureOf(atlas->first);
        auto& [x, y, width, height] = picture.uv;
        line >> x >> y >> width >> height;
        picture.uv = {x / whole.x, 1 - (y + height) / whole.y, width / whole.x, height / whole.y};
        line >> picture.size.x >> picture.size.y >> picture.inked.x >> picture.inked.y >> picture.inked.width >> picture.inked.height;
        line >> picture.pivot.x >> picture.pivot.y;
        line >> picture.border.left >> picture.border.bottom >> picture.border.right >> picture.border.top;
    });
    return picture ? Sprite{LastPart(row->path), picture} : Sprite();
}

Clip Pack::Hear(std::string_view name) const
{
    auto* row = content->sounds.Find(name);
    if (!row) return {};
    auto recording = Share(*row, Name(), [&](Recording& recording, Fields& line) {
        auto* file = content->assets.Find(line.Text());
        line >> recording.seconds;
        if (!file) return void(line.broken = true);
        recording.pack = shared_from_this();
        for (auto digits = line.Text(); digits.size() >= 2; digits.remove_prefix(2)) {
            int loudness = 0;
            std::from_chars(digits.data(), digits.data() + 2, loudness, 16);
            recording.loudness.push_back(loudness / 255.0f);
        }
        recording.isMusic = ("/" + file->path).find("/tunes/") != std::string::npos;
        auto bytes = content->Bytes(*file);
        if (bytes && IsSound(*bytes)) recording.bytes = *bytes;
        else if (bytes) Log::Fail("the sound " + file->path + " is damaged");
    });
    return recording ? Clip{LastPart(row->path), recording->seconds, recording} : Clip();
}

// ---- asking one pack, or all that ship with the game

/// Says that there is none, unless it was said just now what is wrong with it.
template <class Find>
static auto OrSay(Find find, std::string_view name, const std::string& where)
{
    auto said = Log::lines.size();
    auto found = find();
    if (!found && Log::lines.size() == said) Log::Fail("there is no '" + std::string(name) + "' in " + where);
    return found;
}

std::optional<std::string_view> Pack::Read(std::string_view name) const { return OrSay([&] { return Bytes(name); }, name, Name()); }
Sprite Pack::FindSprite(std::string_view name) const { return OrSay([&] { return Draw(name); }, name, Name()); }
Clip Pack::FindClip(std::string_view name) const { return OrSay([&] { return Hear(name); }, name, Name()); }

static std::vector<std::shared_ptr<Pack>>& Shipped()
{
    static std::vector<std::shared_ptr<Pack>> packs;
    return packs;
}

static std::vector<std::shared_ptr<Pack>>& Brought()
{
    static std::vector<std::shared_ptr<Pack>> packs;
    return packs;
}

template <class Found>
static Found Search(Found (Pack::*find)(std::string_view) const, std::string_view name, const Pack* first)
{
    auto search = [&] {
        for (auto& pack : Brought())
            if (auto found = (pack.get()->*find)(name)) return found;
        if (first)
            if (auto found = (first->*find)(name)) return found;
        for (auto& pack : Shipped())
            if (auto found = (pack.get()->*find)(name)) return found;
        return Found();
    };
    return OrSay(search, name, first ? first->Name() + " or the game" : "the game");
}

void Assets::Add(std::shared_ptr<Pack> pack) { if (pack) Shipped().push_back(std::move(pack)); }
void Assets::Bring(std::shared_ptr<Pack> pack) { if (pack) Brought().insert(Brought().begin(), std::move(pack)); }

std::shared_ptr<const Pack> Assets::Holder(std::string_view name, std::shared_ptr<const Pack> first)
{
    for (auto& pack : Brought())
        if (pack->Has(name)) return pack;
    if (first && first->Has(name)) return first;
    for (auto& pack : Shipped())
        if (pack->Has(name)) return pack;
    return {};
}

std::optional<std::string_view> Assets::Read(std::string_view name, const Pack* first) { return Search(&Pack::Bytes, name, first); }
Sprite Assets::FindSprite(std::string_view name, const Pack* first) { return Search(&Pack::Draw, name, first); }
Clip Assets::FindClip(std::string_view name, const Pack* first) { return Search(&Pack::Hear, name, first); }
