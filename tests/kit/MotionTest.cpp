#include "Actor.h"
#include "kit/files/files.h"
#include "kit/motion/skeleton.h"
#include <sstream>

/// A friend on a stage of his own.
struct Stage {
    Play play;
    Skeleton& Add(const std::string& figure, const std::string& clip, bool loops)
    {
        auto& skeleton = play.lion.Add<Skeleton>();
        skeleton.figure = figure;
        skeleton.Play(clip, loops);
        return skeleton;
    }
};

TEST_CASE("the friends stand as the drawings of their motions show them")
{
    auto poses = ReadFile(TEST_FILES "/kit/poses.txt");
    REQUIRE(poses);
    std::map<std::string, std::string> moments;                     // figure, clip and time: lines of parts
    std::istringstream lines(*poses);
    for (std::string figure, clip, time, rest; lines >> figure >> clip >> time && std::getline(lines, rest);) moments[figure + " " + clip + " " + time] += rest + "\n";
    for (auto& [moment, parts] : moments) {
        std::string figure, clip;
        float time = 0;
        std::istringstream(moment) >> figure >> clip >> time;
        Puppet puppet(figure);
        Act act(clip);
        auto pose = [&](float t, float seconds) {
            auto& rules = MotionRules::Get();
            Numbers numbers;
            Dress dress;
            act.At(t, numbers, dress);
            float breath = std::sin(2 * 3.14159265f * t / rules.breathTime);
            numbers.Add(MotionWords()["torso.q"], -rules.breathTorso * (1 + breath) / 2);
            numbers.Add(MotionWords()["head.y"], -rules.breathHead * breath);
            puppet.Pose(numbers, dress, act.HoldsAt(t), act.flip, seconds);
        };
        // springs swing in before: a loop by a whole round, others for a moment
        double now = act.loop ? -act.length : -0.1;
        for (double step; (step = std::min(1 / 60.0, time - now)) > 1e-6;) now += step, pose(act.loop ? float(now) : std::max(0.0f, float(now)), float(step));
        pose(time, 0);
        std::istringstream all(parts);
        for (std::string part; all >> part;) {
            float m[6];
            for (float& v : m) all >> v;
            auto is = puppet.PlaceOf(part);
            INFO(moment << " " << part);
            CHECK(std::abs(is.a - m[0]) < 0.001f);
            CHECK(std::abs(is.b - m[1]) < 0.001f);
            CHECK(std::abs(is.d - m[3]) < 0.001f);
            CHECK(std::abs(is.e - m[4]) < 0.1f);                    // units of a figure 762 high
            CHECK(std::abs(is.f - m[5]) < 0.1f);
        }
    }
    CHECK(moments.size() == 15);
}

TEST_CASE("what is queued follows, and everybody hears of it in order")
{
    Stage stage;
    auto& lion = stage.Add("pombo", "yes", false);                  // 1.5 s
    std::string heard;
    auto note = [&](const char* what) { return [&heard, what](std::string clip) { heard += std::string(what) + " " + clip + ", "; }; };
    Subscription listening[] = {lion.Started.Subscribe(note("start")), lion.Ended.Subscribe(note("end")), lion.Interrupted.Subscribe(note("cut"))};
    lion.Queue("settle");
    lion.Queue("idle", true);
    stage.play.world.Play(1.6f);
    CHECK(heard == "end yes, start settle, ");
    stage.play.world.Play(0.5f);
    CHECK(lion.Current()->name == "idle");
    heard.clear();
    lion.Play("wave");
    CHECK(heard == "cut idle, start wave, ");
    stage.play.world.Play(5);
    CHECK(lion.Current()->name == "wave");                          // and keeps the last pose
    CHECK(heard == "cut idle, start wave, end wave, ");
}

TEST_CASE("a listener may choose the next clip, and the one named last wins")
{
    Stage stage;
    auto& lion = stage.Add("pombo", "yes", false);
    auto listening = lion.Ended.Subscribe([&](std::string clip) { if (clip == "yes") lion.Play("wave"); });
    stage.play.world.Play(1.7f);
    CHECK(lion.Current()->name == "wave");
}

TEST_CASE("no name leaves a friend standing still")
{
    CHECK(Act("Toy_Garden/ZL_Trampoline_Jump").length == Act("bounce").length);
    CHECK(Act("Some_Words_Of_Praise").talks);
    CHECK(HasMotion("wave"));
    CHECK(!HasMotion("Some_Words_Of_Praise"));
}
