#include "kit/draw/window.h"
#include "kit/files/delivery.h"
#include "kit/files/files.h"
#include "kit/files/pack.h"
#include "kit/kit.h"
#include "kit/motion/skeleton.h"
#include "kit/sound/mixer.h"
#include "kit/sound/sound.h"
#include <cstdio>
#include <filesystem>

// A film of a hundred seconds, made of what the game is made of. It counts on the glockenspiel of score.txt: a bar lasts 2.5 s.

static constexpr float bar = 2.5f, length = 100;

/// Who Pombo, Zuli, Mipsy and Dravo are, and how they count: themselves, apples, balloons and moons. Without a word.
class FourFriends : public Component {
    void Bind(Binder& b) override { b("evening", evening)("day", day)("moon", moon)("cast", cast)("signs", signs)("light", light)("logo", logo); }
    void AtFirstFrame() override { Run(Tell()); }

    Routine Tell();
    Routine OneMoon();
    Routine FourComeTogether();
    Routine FiveApples();
    Routine ThreeBalloons();
    Routine TenMoons();

    Ref<Skeleton> Enter(const std::string& figure, float x, float size = 0.42f);
    Routine Come(Ref<Skeleton> who, std::string gait, float to);
    Routine Throw(Ref<Skeleton> who, int number);
    Routine Eat(Ref<Skeleton> who, Ref<Object> apple);
    Routine Rise(int number, std::string colour, float at);
    Ref<Object> Count(int number, Vec3 place, float size = 120);
    Ref<Object> Put(const std::string& sprite, Vec3 place, Vec3 size);
    void Sound(const std::string& effect) { object->Get<SoundSource>()->PlayOnce(Assets::FindClip(effect)); }
    void Change(bool toEvening);
    void Clear(Object& group) { for (auto& child : group.Children()) child->Destroy(); }

    std::vector<Ref<Object>> evening, day, apples;
    Ref<Object> moon, cast, signs, light, logo, basket;
    std::map<std::string, Ref<Skeleton>> friends;
};
REGISTER(FourFriends)

static const char* const names[] = {"pombo", "zuli", "mipsy", "dravo"};
static constexpr float places[] = {-400, -135, 135, 400};
static constexpr float ground = -236;

/// The beginning of a bar, or a place within it.
static auto Bar(float number) { return Until([number] { return Clock::HasCome(number * bar); }); }

Routine FourFriends::Tell()
{
    Fade(light, 0, 1.2f);
    co_await OneMoon();
    co_await FourComeTogether();
    co_await FiveApples();
    co_await ThreeBalloons();
    co_await TenMoons();
}

// ---- what happens again and again

Ref<Object> FourFriends::Put(const std::string& sprite, Vec3 place, Vec3 size)
{
    auto& thing = signs->AddChild(sprite);
    thing.position = place, thing.size = size;
    thing.Add<Image>().sprite = Assets::FindSprite(sprite);
    return thing;
}

Ref<Object> FourFriends::Count(int number, Vec3 place, float size)
{
    static constexpr Color colours[] = {{1, 0.44f, 0.32f}, {1, 0.62f, 0.12f}, {0.36f, 0.74f, 0.2f}, {0.14f, 0.62f, 0.92f}, {0.55f, 0.38f, 0.9f}};
    auto& sign = signs->AddChild("Number");
    sign.position = place, sign.size = {300, 200}, sign.scale = {0.2f, 0.2f, 1};
    auto& text = sign.Add<Text>();
    text.text = std::to_string(number), text.size = size, text.bold = true, text.wraps = false;
    text.color = colours[size_t(number - 1) % std::size(colours)], text.outline = size * 0.07f, text.outlineColor = {1, 1, 1};
    Scale(sign, {1, 1, 1}, 0.35f).By(OutBackBy(2.6f));
    return sign;
}

Ref<Skeleton> FourFriends::Enter(const std::string& figure, float x, float size)
{
    auto& who = cast->AddChild(figure);
    who.position = {x, ground}, who.scale = {size, size, 1};
    who.Hide();                                             // until it is known who it is
    auto& skeleton = who.Add<Skeleton>();
    skeleton.figure = figure;
    who.Show();
    return friends[figure] = skeleton;
}

/// On his feet, as fast as they carry him.
Routine FourFriends::Come(Ref<Skeleton> who, std::string gait, float to)
{
    Object& body = *who->object;
    float way = to - body.position.x, size = std::abs(body.scale.y);
    body.scale.x = std::copysign(size, way);
    who->Play(gait, true);
    co_await Move(who->object, {to, Same}, std::abs(way) / (Skeleton::TravelOf(gait) * size)).By(Linear);
    who->object->scale.x = size;
}

void FourFriends::Change(bool toEvening)
{
    for (auto& part : evening) part->Show(toEvening);
    for (auto& part : day) part->Show(!toEvening);
}

// ---- bars 0 to 3

Routine FourFriends::OneMoon()
{
    moon->position.y = -130, moon->alpha = 0;
    Move(moon, {0, 0}, 5).By(OutCubic), Fade(moon, 1, 4).By(InQuad);
    auto pombo = Enter("pombo", -760, 0.5f);
    co_await Seconds(1.5f);
    co_await Come(pombo, "walk", -250);
    pombo->Play("look_up"), pombo->Queue("point_up"), pombo->Queue("idle", true);

    co_await Bar(3);
    Count(1, {300, 60}, 170);
    Sound("sparkle");
    co_await Bar(3.72f);

    light->Get<Image>()->color = {1, 1, 1};
    co_await Fade(light, 1, 0.7f);
}

// ---- bars 4 to 15

Routine FourFriends::FourComeTogether()
{
    Clear(*signs), Clear(*cast);
    Change(false);
    auto pombo = Enter("pombo", places[0]);
    pombo->Play("wave"), pombo->Queue("idle", true);
    co_await Fade(light, 0, 0.6f);
    co_await Bar(5);
    Count(1, {places[0], 176});

    struct Arrival { int who; float starts, counted; const char *gait, *greeting, *sound; };
    for (auto& [who, starts, counted, gait, greeting, sound] : {Arrival{1, 5.7f, 7.5f, "skip", "wave", "boing"},
        {2, 8, 9, "run", "clap", "giggle"}, {3, 9.7f, 11, "run", "thumb_up", "yay"}}) {
        co_await Bar(starts);
        auto friendly = Enter(names[who], 780);
        co_await Come(friendly, gait, places[who]);
        friendly->Play(greeting), friendly->Queue("idle", true);
        co_await Bar(counted);
        Count(who + 1, {places[who], 176});
        Sound(sound);
    }

    co_await Bar(12);                                       // and all of them once more
    auto numbers = signs->FindAll<Text>();
    for (int i = 0; i < 4; ++i) {
        co_await Bar(12 + i / 2.0f);
        Punch(numbers[size_t(i)]->object, &Object::scale, {0.35f, 0.35f}, 0.6f, 3);
        Sequence(friends[names[i]]->object).Next(Move(friends[names[i]]->object, {Same, ground + 60}, 0.18f).By(OutQuad))
            .Next(Move(friends[names[i]]->object, {Same, ground}, 0.18f).By(InQuad));
    }
    co_await Bar(14);
    for (auto name : names) friends[name]->Play("cheer"), friends[name]->Queue("idle", true);
    Sound("cheer");
    Create("Effects/Confetti", *signs).position = {0, 330};
    co_await Bar(15.4f);
    for (auto& number : numbers) Fade(number->object, 0, 0.4f), number->object->Destroy(0.5f);
}

// ---- bars 16 to 23

Routine FourFriends::FiveApples()
{
    basket = Put("feed_fruits/basket", {0, -420}, {250, 190});
    basket->MoveUnder(*cast, Keep::Local);
    Move(basket, {0, -196}, 0.4f).By(OutBack);
    Sound("appear");
    static constexpr float apart[] = {-430, -235, 235, 430};
    for (int i = 0; i < 4; ++i) Run(Come(friends[names[i]], "walk", apart[i]));
    co_await Seconds(1);
    for (auto name : names) friends[name]->Play("idle", true);

    for (int number = 1; number <= 5; ++number) {
        co_await Bar(15.5f + float(number) - 0.28f);
        Run(Throw(friends[names[number * 3 % 4]], number));
    }
    co_await Bar(21);
    for (auto name : names) friends[name]->Play("clap"), friends[name]->Queue("idle", true);
    Sound("hooray");

    co_await Bar(22);
    for (int i = 0; i < 4; ++i) Run(Eat(friends[names[i]], apples[size_t(i)]));
    co_await Bar(23.75f);
    light->Get<Image>()->color = {1, 1, 1};
    co_await Fade(light, 1, 0.5f);
}

/// In a bow into the basket; there it is counted.
Routine FourFriends::Throw(Ref<Skeleton> who, int number)
{
    who->Play("present"), who->Queue("idle", true);
    Vec3 from = who->object->position + Vec3{0, 190}, to{float(number - 3) * 34, -128};
    auto apple = Put("CountObjects/Art/Apple", from, {78, 78});
    apples.push_back(apple);
    Sound("whoosh_short");
    co_await Animate(apple, 0, 1, 0.7f, [apple, from, to](float way) {
        apple->position = from + (to - from) * way + Vec3{0, 620 * way * (1 - way)};
        apple->rotation.z = 360 * way;
    }).By(Linear);
    apple->MoveUnder(*basket->Parent(), Keep::World);
    apple->SetOrder(basket->Order());                       // behind its rim
    Punch(basket, &Object::scale, {0.08f, -0.08f}, 0.4f, 3);
    for (auto& old : signs->FindAll<Text>()) old->object->Destroy();
    Count(number, {0, 60}, 170);
}

Routine FourFriends::Eat(Ref<Skeleton> who, Ref<Object> apple)
{
    apple->SetOrder(int(apple->Parent()->Children().size()));
    Vec3 from = apple->position, to = who->object->position + Vec3{0, 150};
    co_await Animate(apple, 0, 1, 0.5f,
        [apple, from, to](float way) { apple->position = from + (to - from) * way + Vec3{0, 300 * way * (1 - way)}; }).By(Linear);
    apple->Destroy();
    who->Play("eat");
    Sound("munch");
}

// ---- bars 24 to 31

Routine FourFriends::ThreeBalloons()
{
    Clear(*signs);
    if (basket) basket->Destroy();
    for (auto& apple : apples) if (apple) apple->Destroy();
    for (int i = 0; i < 4; ++i)
        friends[names[i]]->object->position.x = places[i], friends[names[i]]->Play("look_up"), friends[names[i]]->Queue("idle", true);
    Run(Rise(3, "touch_number/balloon_pink", 25));
    Run(Rise(2, "touch_number/balloon_green", 26));
    Run(Rise(1, "touch_number/balloon_blue", 27));
    co_await Fade(light, 0, 0.6f);

    co_await Bar(28);
    Create("Effects/Confetti", *signs).position = {0, 330};
    Sound("tada");
    static constexpr const char* steps[] = {"dance_hips", "dance_kick", "dance_hips", "dance_kick"};
    for (int i = 0; i < 4; ++i) friends[names[i]]->speed = 96 / 132.0f, friends[names[i]]->Play(steps[i], true);
    co_await Bar(30);
    for (auto name : names) friends[name]->Play("dance_jump", true);
    co_await Bar(31.75f);
    light->Get<Image>()->color = Color{0.09f, 0.07f, 0.26f};
    co_await Fade(light, 1, 0.6f);
}

/// A balloon that the friend above it pops at its bar.
Routine FourFriends::Rise(int number, std::string colour, float at)
{
    float x = places[number];
    auto balloon = Put(colour, {x, -470}, {176, 264});
    auto label = Count(number, {0, 30}, 96);
    label->MoveUnder(*balloon, Keep::Local);
    co_await Bar(at - 1.2f);
    Ref<Tween> way = Move(balloon, {x, 250}, 5).By(Linear);
    co_await Bar(at - 0.12f);
    auto who = friends[names[number]];
    Sequence(who->object).Next(Move(who->object, {balloon->position.x, ground + 90}, 0.3f).By(OutQuad))
        .Next(Move(who->object, {places[number], ground}, 0.3f).By(InQuad));
    who->Play("jump"), who->Queue("idle", true);
    co_await Bar(at);
    Create("Effects/Burst", *signs).position = balloon->position;
    Sound("pop_big");
    label->MoveUnder(*signs, Keep::World);
    balloon->Destroy();
    Punch(label, &Object::scale, {0.5f, 0.5f}, 0.6f, 3);
    Fade(label, 0, 0.4f).After(1.4f);
}

// ---- bars 32 to 39

Routine FourFriends::TenMoons()
{
    Clear(*signs);
    Change(true);
    moon->Hide();
    static constexpr float seats[] = {-398, -232, 232, 398};                   // between them comes the name
    for (int i = 0; i < 4; ++i) {
        auto& who = friends[names[i]];
        who->object->position = {seats[i], ground - 30};
        who->speed = 1;
        who->Play("sit", true);
        who->Play("look_up", false, 1);
    }
    co_await Fade(light, 0, 0.8f);

    for (int number = 1; number <= 10; ++number) {
        co_await Bar(33 + float(number - 1) / 4);
        float across = (float(number) - 5.5f) / 4.5f;
        Vec3 place{505 * across, 246 - 170 * across * across};
        auto one = Put("loading/bar_moon", place, {92, 96});
        one->scale = {0.2f, 0.2f, 1};
        Scale(one, {1, 1, 1}, 0.35f).By(OutBackBy(2.6f));
        auto label = Count(number, place + Vec3{0, -66}, 40);
        label->Get<Text>()->color = {1, 0.87f, 0.31f}, label->Get<Text>()->outlineColor = {0.18f, 0.16f, 0.53f};
    }

    co_await Bar(36);
    logo->Show(), logo->scale = {0.4f, 0.4f, 1}, logo->alpha = 0;
    Fade(logo, 1, 0.4f), Scale(logo, {0.62f, 0.62f, 1}, 0.8f).By(OutBack);
    Sound("magic");
    for (auto name : names) friends[name]->Play("arm_wave", false, 1), friends[name]->Queue("arm_wave", false, 0, 1);
    co_await Bar(37.6f);
    friends["zuli"]->Play("yawn", false, 1);
}

// ---- the camera

static constexpr int width = 1280, height = 720, pictures = 25;                 // a second

/// Sound and pictures, one after the other, as somebody would see them.
static int Shoot(World& world, const std::string& out)
{
    auto encoder = "ffmpeg -v error -y -f rawvideo -pix_fmt rgba -s 1280x720 -r 25 -i - -vf vflip -an -pix_fmt yuv420p -c:v libvpx-vp9 -crf 36 -b:v 0 -deadline good -cpu-used 4 -row-mt 1 -threads 4 '"
        + out + ".webm'";
    auto* film = popen(encoder.c_str(), "w");
    auto* sound = std::fopen((out + ".pcm").c_str(), "wb");
    std::vector<float> heard(2 * Mixer::rate / pictures);
    for (int picture = 0; picture < int(length * pictures); ++picture) {
        world.Frame(1.0f / pictures);
        auto shot = Window::Shot();
        std::fwrite(shot.rgba.data(), 1, shot.rgba.size(), film);
        Mixer::Mix(heard.data(), Mixer::rate / pictures);
        std::fwrite(heard.data(), sizeof(float), heard.size(), sound);
    }
    std::fclose(sound);
    return pclose(film);
}

/// A picture of each second, to look at.
static int ShootStills(World& world, const std::string& out)
{
    for (int second = 1; second < int(length); ++second) {
        for (int i = 0; i < pictures; ++i) world.Frame(1.0f / pictures);
        if (!WriteFile(out + std::to_string(100 + second) + ".png", EncodePng(Window::Shot()))) return 1;
    }
    return 0;
}

/// film BUILD STAGE OUT [stills]
int main(int count, char** words)
{
    if (count < 4) return std::fprintf(stderr, "film: art/film/make.py calls it\n"), 2;
    std::string build = words[1], out = words[3];
    SetDataFolder(out + ".data/");
    for (auto& pack : std::filesystem::directory_iterator(build + "/assets")) Assets::Add(Pack::Open(pack.path()));
    Assets::Add(Pack::Open(build + "/packs/mode_feethefruits.pack"));              // has a basket
    Assets::Add(Pack::Open(words[2]));
    SeedRandom(1);
    Screen::Resize(width, height);
    World world;
    if (!Window::Open("film", width, height, true)) return std::fprintf(stderr, "film: nothing can be drawn\n"), 1;
    Mixer::Open(Mixer::For::Asking);
    world.LoadScene("Scenes/Film");
    return count > 4 ? ShootStills(world, out) : Shoot(world, out);
}
