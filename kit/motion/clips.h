#pragma once
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

/// Names of channels, parts and slots as small numbers, so that poses are plain lists.
class Words {
public:
    int operator[](const std::string& word);
    const std::string& Text(int number) const { return texts[size_t(number)]; }
    int Count() const { return int(texts.size()); }

private:
    std::map<std::string, int> numbers;
    std::vector<std::string> texts;
};

/// The numbers of a moment, by channel. What is not known stands at rest.
struct Numbers {
    std::vector<float> values;
    std::vector<char> known;

    bool Has(int channel) const { return size_t(channel) < known.size() && known[size_t(channel)]; }
    float Get(int channel, float otherwise = 0) const { return Has(channel) ? values[size_t(channel)] : otherwise; }
    void Set(int channel, float value);
    void Add(int channel, float value) { Set(channel, Get(channel) + value); }
};

/// What a figure wears in its slots and the order of its parts: they change at once.
struct Dress { std::map<int, std::string> slots; std::map<int, float> order; };

/// One movement, made for all figures: channels with keys over time.
struct MotionClip {
    struct Key { float time, value; int ease; };    // ease -1: flows through the keys
    struct Channel { int name; bool constant; std::vector<Key> keys; };
    template <class T> struct Steps { int name; bool constant; std::vector<std::pair<float, std::optional<T>>> keys; };

    float length = 1, travel = 0;
    bool loop = false, talks = false, shadow = true;
    std::vector<Channel> moves;
    std::vector<Steps<std::string>> wears;
    std::vector<Steps<float>> orders;
    std::vector<std::pair<float, std::string>> events;
    std::map<int, int> holds;                       // a thing and the hand that carries it

    void At(float time, Numbers& numbers, Dress& dress) const;
};

/// What a name asks for: clips one after the other, others over them, a voice.
class Act {
public:
    /// Never fails: a name without a row gets what its words suggest.
    explicit Act(const std::string& name);

    float length = 0;
    bool loop = false, flip = false, talks = false, shadow = true;
    std::vector<std::pair<float, std::string>> events;              // in order of time
    std::string voice;                              // the event at which it begins bears its name
    float voiceStart = 0;

    /// All channels but breath, voice and blinks, which go on through all acts.
    void At(float time, Numbers& numbers, Dress& dress) const;
    const std::map<int, int>& HoldsAt(float time) const;

private:
    size_t SpanAt(float time) const;
    struct Span { float start; const MotionClip* clip; };
    std::vector<Span> spans;
    std::vector<const MotionClip*> over;
};

/// What holds for all figures: the rest pose, mixing, breath, blinks, lips and springs. Read once.
struct MotionRules {
    struct Spring { float pace, damping, byAngle, byX, byY, most; };
    Numbers stance;
    float mix = 0.18f, breathTime = 2.4f, breathTorso = 0, breathHead = 0, blinkEvery = 9;
    std::vector<float> blinks;
    float talkFrame = 0.1f, quiet = 0, loud = 1;
    std::vector<std::string> soft, shapes;
    std::vector<std::pair<int, float>> talkAdds;
    std::map<std::string, std::vector<std::pair<int, float>>> fits;
    std::map<std::string, std::map<int, Spring>> springs;           // by figure

    static const MotionRules& Get();
    float Rest(int channel) const;
};

/// The words of all channels and parts.
Words& MotionWords();
/// Whether there is a clip or a row of exactly this name.
bool HasMotion(const std::string& name);
float SmoothStep(float u);
