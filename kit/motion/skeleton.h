#pragma once
#include "kit/motion/puppet.h"
#include "kit/ui/painted.h"
#include <deque>

struct Picture;

/// A friend who moves. His clips are asked for by name; no name leaves him standing still.
///     pombo->Play("wave"); pombo->Queue("idle", true);
class Skeleton : public Painted {
public:
    std::string figure = "pombo";
    std::string clip = "idle";                      // what he begins with
    bool loop = true;
    float speed = 1;

    /// One motion on a track. Track 0 moves the whole figure; those above replace only what they name.
    struct Entry { std::string name; std::shared_ptr<const Act> act; bool loop = false; float time = 0; };

    void Play(const std::string& name, bool loops = false, int track = 0);      // at once; what was queued is dropped
    /// Behind what plays; or so many seconds after its start.
    void Queue(const std::string& name, bool loops = false, float afterStart = 0, int track = 0);
    void Clear(int track);
    void ClearAll();

    const Entry* Current(int track = 0) const;
    bool Has(const std::string& name) const { return HasMotion(name); }
    static float LengthOf(const std::string& name) { return Act(name).length; }

    // Handlers may play the next clip; the one named last wins.
    Event<std::string> Started, Ended, Interrupted; // the clip; Ended comes at each loop's end
    Event<std::string> Happened;                    // an event within a clip

    /// His lips follow this voice from now on.
    void Speak(const Clip& voice);

    /// A place on a part, in the object's own space.
    Vec3 On(const std::string& part, Vec3 place = {}) const;
    /// Leads a part by hand, on top of the motion: degrees, and units up and to the right.
    void Lead(const std::string& part, float angle, Vec3 shift = {});

    void Bind(Binder& b) override;
    void Paint(Painter& painter) override { PaintParts(painter, -1e9f, 1e9f); }
    Rect Area() const override { return {-250, 0, 500, 760}; }
    /// Only the parts between two places of the drawing order: other things can stand between them.
    void PaintParts(Painter& painter, float from, float to);
    float front = 1e9f;                             // parts from here on are left to a SkeletonFront

private:
    struct Track { Entry entry; std::deque<std::pair<Entry, float>> queue; bool fresh = true, over = false; };
    friend struct Skeletons;
    void AtCreation() override;
    void WhenEnabled() override;
    void WhenDisabled() override;
    void Step(float seconds);
    void Advance(int track, float seconds);
    void Begin(Track& track, Entry entry);
    void AddLife(Numbers& numbers, Dress& dress);

    std::map<int, Track> tracks;
    std::unique_ptr<Puppet> puppet;
    std::vector<Sprite> sprites;                    // by part
    Numbers last, mixedFrom;                        // what he did before the last change, for going over smoothly
    float life = 0, sinceChange = 1;
    Clip voice;
    double voiceStart = -100;
};

/// The parts of a friend that stand in front of what lies between.
class SkeletonFront : public Painted {
public:
    Ref<Skeleton> skeleton;
    float from = 50;

    void Bind(Binder& b) override { Painted::Bind(b), b("skeleton", skeleton)("from", from); }
    void WhenEnabled() override { skeleton->front = from; }
    void WhenDisabled() override { if (skeleton) skeleton->front = 1e9f; }
    void Paint(Painter& painter) override { skeleton->PaintParts(painter, from, 1e9f); }
};

/// Its object hangs on a part of a friend and goes where that goes.
class HangsOn : public Component {
public:
    Ref<Skeleton> skeleton;
    std::string part;
    Vec3 place;                                     // on the part, in the figure's units, y up

    void Bind(Binder& b) override { b("skeleton", skeleton)("part", part)("place", place); }
    void BeforeDrawing() override;
};
