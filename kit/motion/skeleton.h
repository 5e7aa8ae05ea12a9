#pragma once
#include "kit/motion/puppet.h"
#include "kit/ui/painted.h"
#include <deque>
#include <memory>

template <class T> class Moved;

/// A friend who moves. His clips are asked for by name; no name leaves him standing still.
///     lion->Play("wave"); lion->Queue("idle", true);
class Skeleton : public Painted {
public:
    std::string figure = MotionRules::Get().first;
    std::string clip = "idle";                      // what he begins with
    bool loop = true;
    float speed = 1;                                // 0 stands still, and costs nothing; nobody goes backwards
    bool hasShadow = true;                          // on the ground between his feet
    float mix = 0.18f;                              // seconds in which a motion goes over into the one that follows

    /// A motion on a track. Played once it stays when it has ended, and so does its last pose.
    struct Entry {
        std::string name;
        bool loops = false;
        float mix = 0;
        const Act* act = nullptr;
        double age = 0;                             // seconds since it began

        bool IsOver() const { return !loops && rounds > 0; }
        /// Seconds into the motion that is seen. An endless one goes on while the next takes over.
        double Place() const { return loops || (act->loop && gone >= 0) ? std::fmod(ahead + age, act->length) : ahead + std::min(age, act->length); }

    private:
        friend Skeleton;
        double ahead = 0;                           // seconds into its round at which it began
        double began = 0;                           // on the clock
        double gone = -1;                           // seconds since another took its place, or since it was cleared
        double heard = -1;                          // up to here the events of this round were told
        int rounds = 0;                             // that have ended
        long id = 0;
    };

    /// At once; what was queued is dropped. Track 0 moves the whole figure, those above replace only what they name.
    void Play(const std::string& name, bool loops = false, int track = 0);
    /// When what plays has come to an end, or to the end of a round; or so many seconds after it began.
    void Queue(const std::string& name, bool loops = false, float afterStart = 0, int track = 0);
    /// Nothing plays any more, and he stays as he stands. Nobody is told.
    void Clear(int track);
    void ClearAll();

    const Entry* Current(int track = 0) const;      // none when it was cleared
    static bool Has(const std::string& name) { return HasMotion(name); }
    static float LengthOf(const std::string& name) { return float(Act::Of(name).length); }
    /// Seconds into the motion at which its words begin.
    static float SpeaksAt(const std::string& name) { return Act::Of(name).events.empty() ? 0 : float(Act::Of(name).events.front().first); }
    /// How fast he must be moved so that his feet do not slide, in his own units a second: times his scale.
    static float TravelOf(const std::string& name) { return Act::Of(name).travel; }

    // Handlers may play the next clip; the one named last wins.
    Event<std::string> Started, Ended;              // the clip; the end comes with each round
    Event<std::string> Interrupted;                 // the clip, from inside Play
    Event<std::string> Happened;                    // an event within a clip

    /// His lips follow this voice from now on; an empty one ends it.
    void Speak(const Clip& voice);

    /// A place on a part, in the object's own space.
    Vec3 On(const std::string& part, Vec3 place = {}) const;
    /// Leads a part by hand, on top of the motion: degrees, and units to the right and up. Nothing given sets it free.
    void Lead(const std::string& part, float angle = 0, Vec3 shift = {});

    void Bind(Binder& b) override;
    void Paint(Painter& painter) override { PaintParts(painter, -1e9, front); }
    Rect Area() const override { return {-250, 0, 500, 760}; }

private:
    struct Track {
        std::vector<Entry> entries;                 // the last one counts; those before go over into it
        std::deque<std::pair<Entry, float>> queue;
        bool IsPlaying(long id = 0) const { return !entries.empty() && entries.back().gone < 0 && (!id || entries.back().id == id); }
    };
    friend class Moved<Skeleton>;
    friend class SkeletonFront;
    void AtCreation() override;
    void WhenEnabled() override;
    Entry Make(const std::string& name, bool loops) const;
    long Begin(Track& track, Entry entry);
    void Step();
    bool TellEvents(const Track& track, Entry& entry, double until);
    void Advance(Track& track, double seconds);
    bool IsCalm() const;
    void Pose(double seconds);
    void Cover(const Entry& entry, Numbers& numbers, Dress& dress) const;
    void AddLife(Numbers& numbers, Dress& dress);
    void PaintParts(Painter& painter, double from, double to);
    void PaintShadow(Painter& painter) const;

    std::map<int, Track> tracks;
    std::unique_ptr<Puppet> puppet;
    std::vector<Sprite> sprites;                    // by part
    double front = 1e9;                             // parts from here on are left to a SkeletonFront
    double life = 0, last = 0;                      // seconds that he breathes; the clock at the last step
    double unseen = 0;                              // seconds since he took his pose
    bool isChanged = false;                         // since then, though no time has passed
    int nested = 0;                                 // clips played by those who hear of a clip
    Clip voice;
    double voiceStart = 0;
};

/// Those parts of a friend that stand in front of what lies between, by their place in the drawing order (data-z in art/cast).
class SkeletonFront : public Painted {
public:
    Ref<Skeleton> skeleton;
    float from = 42;                                // the arms, and all that lies over them

    void Bind(Binder& b) override;
    void Paint(Painter& painter) override { skeleton->PaintParts(painter, from, 1e9); }

private:
    void WhenEnabled() override { skeleton->front = from; }
    void WhenDisabled() override { if (skeleton) skeleton->front = 1e9; }
};

/// Its object hangs on a part of a friend and goes where that goes. Switched off it is free.
class HangsOn : public Component {
public:
    Ref<Skeleton> skeleton;
    std::string part;
    Vec3 place;                                     // on the part, in the figure's units, y up
    bool turns = false;                             // with the part

    void Bind(Binder& b) override { b("skeleton", skeleton)("part", part)("place", place)("turns", turns); }
    void WhenEnabled() override { if (skeleton) BeforeDrawing(); }  // the first picture may be made before the first frame
    void BeforeDrawing() override;
};
