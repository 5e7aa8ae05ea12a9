#pragma once
#include "kit/motion/keys.h"
#include <cmath>
#include <limits>
#include <map>
#include <optional>
#include <string>
#include <vector>

// What the figures and their motions are made of lies in the pack "cast" (tools/content/cast.py): motion/clips.json,
// names.json and rules.json, and for each figure cast/FIGURE.json beside its sprites cast/FIGURE/PART. Things that any
// figure can take on are the figure "props".

/// Names of channels, parts and slots as small numbers, so that the moments of a motion are plain lists.
class Words {
public:
    int operator[](const std::string& word);
    const std::string& Text(int number) const { return texts[size_t(number)]; }
    size_t Count() const { return texts.size(); }

private:
    std::map<std::string, int> numbers;
    std::vector<std::string> texts;
};
Words& MotionWords();

/// The numbers of a moment, by channel: angles, shifts and sizes. What a motion does not name stays as it is.
class Numbers {
public:
    int Count() const { return int(values.size()); }
    bool Has(int channel) const { return channel < Count() && !std::isnan(values[size_t(channel)]); }
    double Get(int channel, double otherwise = 0) const { return Has(channel) ? values[size_t(channel)] : otherwise; }
    void Set(int channel, double value)
    {
        if (channel >= Count()) values.resize(MotionWords().Count(), std::numeric_limits<double>::quiet_NaN());
        values[size_t(channel)] = value;
    }
    void Add(int channel, double value) { Set(channel, Get(channel) + value); }

    /// Goes over to other numbers: 0 changes nothing, 1 takes them. What either does not name is at rest there.
    void MixWith(const Numbers& others, double share);
    /// The same, but only what the others name.
    void CoverWith(const Numbers& others, double share = 1);

private:
    std::vector<double> values;
};

/// What a figure wears in its slots, and parts that leave their place in the drawing order. These change at once.
struct Dress { std::map<int, std::string> slots; std::map<int, double> order; };

/// One movement, made for all figures: channels with keys over time.
struct MotionClip {
    struct Channel { int name; double rest; Keys keys; };
    template <class T> struct Steps { int name; std::vector<std::pair<double, std::optional<T>>> keys; bool constant; };

    double length = 1;
    float travel = 0;
    bool loop = false, shadow = true;
    bool calm = false;                              // it moves so little that half as many pictures do
    std::vector<Channel> moves;
    std::vector<Steps<std::string>> wears;
    std::vector<Steps<double>> orders;
    std::vector<std::pair<double, std::string>> events;
    std::map<int, int> holds;                       // a thing, and the hand in which it stays upright

    void At(double time, Numbers& numbers, Dress& dress) const;
};

/// What a name asks for: clips one after the other, perhaps with others over them.
class Act {
public:
    /// Made once for each name, and never missing: a name without a row gets what its words suggest.
    static const Act& Of(const std::string& name);

    double length = 0;
    float travel = 0;
    bool loop = false, flip = false, shadow = true, calm = false;
    std::vector<std::pair<double, std::string>> events;             // in order of time

    /// Who walks on keeps his step: seconds into its round at which this one begins when it follows that one.
    double StepAfter(const Act& before, double place) const;

    /// What it names at this moment. What it does not name is left as it is.
    void At(double time, Numbers& numbers, Dress& dress) const;
    const std::map<int, int>& HoldsAt(double time) const { return spans[SpanAt(time)].clip->holds; }

private:
    size_t SpanAt(double time) const;
    struct Span { double start; const MotionClip* clip; };
    std::vector<Span> spans;
    std::vector<const MotionClip*> over;
};

/// Whether there is a motion of exactly this name, be it another friend's.
bool HasMotion(const std::string& name);

/// What holds for all figures: the rest pose, mixing, breath, blinks, lips and springs.
struct MotionRules {
    struct Spring { double pace, damping, byAngle, byX, byY, most; };
    std::string first;                                              // the figure that moves when a template names none
    std::vector<std::string> marks;                                 // in names of motions, of who moves: his come first
    Numbers stance;
    double mix = 0.18, breathTime = 2.4, breathTorso = 0, breathHead = 0, blinkEvery = 9;
    std::vector<double> blinks;
    double talkFrame = 0.1, quiet = 0, loud = 1;
    std::vector<std::string> soft, shapes;
    std::vector<std::pair<int, double>> talkAdds;
    std::map<std::string, std::vector<std::pair<int, double>>> fits;
    std::map<std::string, std::map<int, Spring>> springs;           // by figure
    std::vector<std::pair<std::string, std::string>> suggestions;   // a word in a name, and the clip for it

    static const MotionRules& Get();
    double Rest(int channel) const;
    /// At this moment of a figure's life.
    void AddBreath(Numbers& numbers, double time) const;
};
