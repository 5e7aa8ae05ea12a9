#include "game/frame/BgmusicChange.h"
#include "game/garden/AudioControlNewCC.h"
#include "game/garden/GardenStateInfo.h"
#include "kit/draw/particles.h"

/// He hops from key to key, there and back, and from each flies a note in another colour.
class PianoActivity : public GardenStateInfo {
    void Bind(Binder& b) override { b("light", light)("note", note)("music", music)("seat", seat); }

    /// Where he begins, and how many keys he hops on from each sound to the next.
    struct Way { int key; std::array<int, 9> hops; };
    static constexpr Way fromLeft = {1, {0, 1, 1, 1, 0, -1, 0, -1, -1}}, fromMiddle = {4, {0, -1, 1, 1, 0, -1, -1, 1, 0}},
        fromRight = {6, fromMiddle.hops};

    Routine Play() override
    {
        auto& rider = *_character->object;
        way = rider.position.x < -100 ? fromLeft : rider.position.x > 100 ? fromRight : fromMiddle;
        StopTweens(rider);
        HopTo(way.key, 0.15f);
        BgmusicChange::Instance->PlayFor(*this,
            AudioControlNewCC::Find(std::exchange(isFirstTune, !isFirstTune) ? "keyboard_music_1" : "keyboard_music_2"));
        music->Play();
        co_await Do("Toy_Garden/Po_Hanging_R");

        for (int round = 0; round < 2; ++round) {
            sounds = 0;
            co_await Do("Toy_Garden/Po_Piano_Jump");
        }
        Reset();
        co_await JumpOff();
    }

    void WhenHappens(const std::string& event) override
    {
        if (event != "Play_Audio") return GardenStateInfo::WhenHappens(event);
        _character->SoundAnyOf("Keyboard_Key_W");
        light->position.x = note->object->position.x = Place(way.key);
        light->Show();
        light->alpha = 1;
        Fade(light, 0.3f, 0.4f);
        note->colors = {NextColor()};
        note->Emit(1);
        if (int keys = way.hops[size_t(sounds++)]) HopTo(way.key += keys, 0.45f);
    }

    void HopTo(int key, float seconds) { MoveInParent(_character->object, {Place(key) / seat->scale.x, 0}, seconds).By(InOutQuart); }
    static float Place(int key) { return 97.0f * float(key - 4); }

    Color NextColor()
    {
        if (colors.empty()) colors = {{0.94f, 1, 0}, {0.66f, 0, 1}, {1, 0, 0.87f}, {1, 0.32f, 0}, {0, 1, 0.22f}, {0, 0.8f, 1}}, Shuffle(colors);
        auto next = colors.back();
        colors.pop_back();
        return next;
    }

    void Reset() override
    {
        BgmusicChange::Instance->EndFor(*this);
        music->Stop();
        light->Hide();
    }

    Ref<Object> light, seat;
    Ref<Particles> note, music;
    Way way = fromMiddle;
    int sounds = 0;                                         // of this round
    bool isFirstTune = false;                               // next time; they take turns
    std::vector<Color> colors;                              // that have not been seen since all were
};
REGISTER(PianoActivity)
