/*
 * Checks how figures are posed and how Skeleton plays clips on them. The first part poses a Puppet
 * directly and compares its parts with numbers from a file. The rest puts a Skeleton on a Stage,
 * moves the world on by seconds or single frames, and looks at where parts are and which events
 * were told. The order of events matters as much as the events themselves, so Stage writes all of
 * them into one string, which Heard empties.
 */
#include "Actor.h"
#include "kit/files/files.h"
#include "kit/motion/skeleton.h"
#include <sstream>

/// The figure as the reference has it: it plays from a moment before, so that what hangs loose swings in.
static Puppet PuppetAt(const std::string& figure, const std::string& clip, double time)
{
    Puppet puppet(figure);
    auto& act = Act::Of(clip);
    auto& rules = MotionRules::Get();
    auto pose = [&](double t, double seconds) {
        // Every pose starts again from the stance, so no number is left over from the step before.
        // Only the puppet itself carries its movement on from step to step.
        Numbers numbers = rules.stance;
        Dress dress;
        act.At(t, numbers, dress);
        rules.AddBreath(numbers, t);
        puppet.Pose(numbers, dress, act.HoldsAt(t), act.flip ? -1 : 1, seconds);
    };
    // A clip that goes round starts one whole length early, and its times below zero are passed on
    // as they are. Another starts 0.1 s early and holds its first moment until zero.
    double now = act.loop ? -act.length : -0.1;
    // Steps are at most 1/60 s, and the last is cut to land on the wanted time. For 0.025 in a
    // clip that does not loop, 0.125 s are covered: seven full steps and one of about 0.0083. A
    // rest below a millionth counts as arrived.
    for (double step; (step = std::min(1 / 60.0, time - now)) > 1e-6;) now += step, pose(act.loop ? now : std::max(0.0, now), step);
    // The last pose takes no time, so it sets the exact moment without letting loose parts swing
    // further.
    pose(time, 0);
    return puppet;
}

TEST_CASE("the friends stand where the drawings of their motions have them")     // art/motion/strip.py wrote the file
{
    auto poses = ReadFile(TEST_FILES "/kit/poses.txt");
    REQUIRE(poses);
    std::optional<Puppet> puppet;
    std::string before;
    int compared = 0;
    std::istringstream lines(*poses);
    for (std::string figure, clip, time, part; lines >> figure >> clip >> time >> part; ++compared) {
        auto moment = figure + " " + clip + " " + time;
        // Lines of the same moment that follow each other share one puppet, since each new one has
        // to be played up to its time. Lines in another order would only cost more time.
        if (before != moment) puppet = PuppetAt(figure, clip, std::stod(time)), before = moment;
        auto& m = puppet->PlaceOf(puppet->GetRig().Find(part));
        // These six must keep the order in which the file lists its numbers.
        for (double is : {m.a, m.b, m.c, m.d, m.e, m.f}) {
            double should = 0;
            lines >> should;
            INFO(moment << " " << part);
            CHECK(std::abs(is - should) < 0.0005);
        }
    }
    // Without this, an empty file or one that breaks off early would pass with little or nothing
    // compared.
    CHECK(compared > 150);
}

TEST_CASE("a motion may name parts that no figure has")
{
    Numbers numbers = MotionRules::Get().stance;
    // Makes 500 names, from "feeler0.x" to "feeler499.x". The bee must accept numbers for them,
    // and its torso must stay at zero.
    for (int i = 0; i < 500; ++i) numbers.Set(MotionWords()["feeler" + std::to_string(i) + ".x"], 9);
    Puppet bee("bee");
    bee.Pose(numbers, {}, {}, 1, 0);
    CHECK(bee.PlaceOf(bee.GetRig().Find("torso")).e == 0);
}

namespace {
/// A friend on a stage of his own, and all that he tells.
struct Stage {
    Play play;
    Skeleton& lion = play.lion.Add<Skeleton>();
    std::string heard;
    std::vector<Subscription> listening;
    Stage()
    {
        auto note = [&](Event<std::string>& event, std::string what) {
            // The word is captured by value, because note and its arguments are gone when the
            // events come.
            listening.push_back(event.Subscribe([this, what](std::string name) { heard += what + " " + name + ", "; }));
        };
        note(lion.Started, "start"), note(lion.Ended, "end"), note(lion.Interrupted, "cut"), note(lion.Happened, "event");
    }
    // Taking the text also empties it, so each check sees only what was told since the last one.
    std::string Heard() { return std::exchange(heard, {}); }
    void Go(float seconds) { play.world.Play(seconds); }
};
}

TEST_CASE("what is queued follows, and everybody hears of it in order")
{
    Stage stage;
    stage.lion.Play("yes");                         // 1.5 s
    stage.lion.Queue("settle");                     // 0.34 s
    stage.lion.Queue("idle", true);
    // A new Skeleton is already playing "idle", which is why the first Play cuts it. Queued clips
    // tell nothing until they start.
    CHECK(stage.Heard() == "cut idle, start yes, ");
    // After 1.6 s "yes" is over and "settle" has run for 0.1. Another 0.5 reaches 2.1, past its
    // end at 1.84.
    stage.Go(1.6f);
    CHECK(stage.Heard() == "end yes, start settle, ");
    stage.Go(0.5f);
    CHECK(stage.Heard() == "end settle, start idle, ");
    stage.lion.Play("wave");
    CHECK(stage.Heard() == "cut idle, start wave, ");
    stage.Go(5);
    CHECK(stage.Heard() == "event hello, end wave, ");
    CHECK(stage.lion.Current()->IsOver());          // it stays, with its last pose
    // The finished "wave" was already told as ended, so the next clip brings only a start.
    stage.lion.Queue("settle");
    stage.Go(0.1f);
    CHECK(stage.Heard() == "start settle, ");
}

TEST_CASE("a clip can follow so many seconds after the start of one that goes round and round")
{
    Stage stage;
    stage.lion.Play("skate", true);
    float round = Skeleton::LengthOf("skate");
    // The delay counts from the start of "skate". By 2.4 rounds two have ended, and at 2.5 the
    // next clip takes over in the middle of the third.
    stage.lion.Queue("skate_off", false, 2.5f * round);
    stage.Heard();
    stage.Go(2.4f * round);
    CHECK(stage.Heard() == "end skate, end skate, ");
    stage.Go(0.2f * round);
    // The unfinished round is told neither as ended nor as cut.
    CHECK(stage.Heard() == "start skate_off, ");
}

TEST_CASE("clearing tells nobody, and the friend stays as he stands")
{
    Stage stage;
    stage.lion.Play("cheer");
    stage.Go(0.6f);
    Vec3 hand = stage.lion.On("handL");
    stage.Heard();
    stage.lion.ClearAll();
    CHECK(!stage.lion.Current());
    stage.Go(0.5f);
    CHECK((stage.lion.On("handL") - hand).Length() < 12);           // he breathes
    // Shows that the hand was raised when the clips were cleared. A hand at rest would have made
    // the check above mean little.
    CHECK(hand.y > 150);
    stage.lion.Play("idle");
    // Nothing was playing after ClearAll, so there is nothing to cut.
    CHECK(stage.Heard() == "start idle, ");
}

TEST_CASE("a listener may choose the next clip, and the one named last wins")
{
    Stage stage;
    auto& lion = stage.lion;
    // The listener calls Play while the end of "yes" is still being told, and its choice must
    // hold.
    stage.listening.push_back(lion.Ended.Subscribe([&](std::string clip) { if (clip == "yes") lion.Play("wave"); }));
    lion.Play("yes");
    stage.Go(1.7f);
    CHECK(lion.Current()->name == "wave");
    // This runs inside Play("hang"). Its own Play comes later than that call, so "idle" wins and
    // "hang" is never told as started.
    stage.listening.push_back(lion.Interrupted.Subscribe([&](std::string) { lion.ClearAll(), lion.Play("idle"); }));
    stage.Heard();
    lion.Play("hang");                              // he is picked up, and what he was busy with puts him back
    CHECK(lion.Current()->name == "idle");
    CHECK(stage.Heard() == "cut wave, start idle, ");
}

TEST_CASE("listeners who play clips without end are told once, and one who comes and goes keeps nobody busy")
{
    Stage stage;
    auto& lion = stage.lion;
    {
        // Each cut clip is played again and so cuts the other: "wave" cuts "idle", "idle" cuts
        // "wave", and so on. The Skeleton has to break this off and report it once.
        auto quarrel = lion.Interrupted.Subscribe([&](std::string clip) { lion.Play(clip); });
        lion.Play("wave");
        CHECK(Errors() == "a listener: those who hear of 'idle' play another clip each time, without end");
    }
    stage.listening.push_back(lion.Ended.Subscribe([&](std::string) { lion.object->Hide(), lion.object->Show(); }));
    // One frame now covers millions of rounds of "run", while the listener hides and shows the
    // friend at an end. The frame must still finish.
    lion.speed = 1e9f;
    lion.Play("run", true);
    stage.Go(1);
    // Also fails if the place is not a number, since such a comparison is false.
    CHECK(lion.On("head").Length() < 1000);
}

namespace {
struct Waits : Component {
    Routine Wait(float seconds) { co_await Seconds(seconds); Actor::Write("waited"); }
};
}

TEST_CASE("a clip ends in the frame in which its length has passed, before a routine that waited as long")
{
    Stage stage;
    auto& waits = stage.play.lion.Add<Waits>();
    // Clip ends and the routine write into the same record, so their order can be compared.
    stage.listening.push_back(stage.lion.Ended.Subscribe([](std::string clip) { Actor::Write(clip); }));
    for (int frame = 0; frame < 3; ++frame) {
        stage.lion.Play("settle");
        waits.Run(waits.Wait(Skeleton::LengthOf("settle")));
        // Stops 0.01 s short of the length, where neither may have spoken. The next 0.02 s carry
        // both over it.
        stage.Go(Skeleton::LengthOf("settle") - 0.01f);
        CHECK(Actor::Heard() == "");
        stage.Go(0.02f);
        CHECK(Actor::Heard() == "settle, waited");
    }
}

TEST_CASE("a motion goes over into the next without a leap")
{
    Stage stage;
    stage.lion.Play("dance_jump", true);
    // Points away from the hands' own origins are followed too, so a sudden turn shows as well as
    // a sudden shift.
    auto places = [&] {
        return std::array{stage.lion.On("handL", {-84, 180}), stage.lion.On("handR", {84, 180}), stage.lion.On("nose"), stage.lion.On("footL")};
    };
    auto last = places();
    float farthest = 0;
    for (int i = 0; i < 300; ++i) {
        // Changes the clip at frames 36, 73, 110 and so on, eight times in all. Frame 73 gives 73
        // / 37 = 1, which is "cheer".
        if (i % 37 == 36) stage.lion.ClearAll(), stage.lion.Play(std::array{"walk", "cheer", "sit", "wave"}[size_t(i / 37 % 4)]);
        stage.play.world.Frame();
        auto now = places();
        // Keeps the greatest distance that one of the four points went in a single frame.
        for (size_t part = 0; part < now.size(); ++part) farthest = std::max(farthest, (now[part] - last[part]).Length());
        last = now;
    }
    CHECK(farthest < 130);                          // units a frame: what a quick hand does
}

TEST_CASE("who is told to walk on, again and again, keeps his step")
{
    Stage stage;
    // One friend walks in a loop as the measure. The other is told to walk once and then only has
    // it renewed, and his foot must stay within one unit of the first.
    auto &steady = stage.play.scene.AddChild("steady").Add<Skeleton>(), &told = stage.lion;
    steady.Play("walk", true), told.Play("walk");
    for (int frame = 0; frame < 240; ++frame) {
        if (frame % 40 == 0) told.Queue("walk");
        // At frames 99 and 199 the clip is asked for by its other name, which must not begin the
        // step anew.
        if (frame % 100 == 99) told.Play("Common/Walk/Po_Walk_Right");              // the same by another name
        stage.play.world.Frame();
        CHECK((steady.On("footL") - told.On("footL")).Length() < 1);
    }
}

TEST_CASE("a friend turns round where he stands, and is seen all the time")
{
    Stage stage;
    // The distance in x between two points of the nose tells which way he faces by its sign, and
    // how wide he is seen by its size.
    float nose = stage.lion.On("nose", {100}).x - stage.lion.On("nose").x, thinnest = nose;
    stage.lion.Play("Common/Walk/Po_Walk_Left", true);
    float before = nose;
    for (int frame = 0; frame < 20; ++frame) {
        stage.play.world.Frame();
        float now = stage.lion.On("nose", {100}).x - stage.lion.On("nose").x;
        thinnest = std::min(thinnest, std::abs(now));
        // Changes are limited only while the sign stays the same. At the turn itself the value
        // jumps from one side to the other, because he may never get thinner than 40.
        if (now * before > 0) CHECK(std::abs(now - before) < 30);
        before = now;
    }
    CHECK(before < -90);
    CHECK(thinnest > 40);
}

TEST_CASE("what plays over a motion moves only its own parts, and goes when it has ended")
{
    Stage stage;
    stage.lion.Play("idle", true);
    // The last argument puts the clip on a layer above "idle", which goes on below it.
    stage.lion.Play("arm_wave", false, 1);
    Vec3 left = stage.lion.On("handL"), right = stage.lion.On("handR");
    stage.Go(0.7f);
    // The greater and the smaller way are compared, so this holds whichever hand waves: one goes
    // more than 100, the other less than 20.
    float farthest = std::max((stage.lion.On("handL") - left).Length(), (stage.lion.On("handR") - right).Length());
    CHECK(farthest > 100);
    CHECK(std::min((stage.lion.On("handL") - left).Length(), (stage.lion.On("handR") - right).Length()) < 20);
    stage.Go(Skeleton::LengthOf("arm_wave"));
    // The layer's clip is over by now, so the hand is back near where "idle" has it.
    CHECK((stage.lion.On("handR") - right).Length() < 20);
}

TEST_CASE("no name leaves a friend standing still")
{
    CHECK(Skeleton::LengthOf("Toy_Garden/ZL_Trampoline_Jump") == Skeleton::LengthOf("bounce"));
    // An unknown name still gets a clip to play, though Has says below that it is not known.
    CHECK(Skeleton::LengthOf("Some_Words_Of_Praise") == Skeleton::LengthOf("talk_a"));
    CHECK(Skeleton::Has("wave"));
    CHECK(Skeleton::Has("Common/Walk/ZL_Walk_Left"));               // he walks as Pombo does
    CHECK(!Skeleton::Has("Some_Words_Of_Praise"));
}

TEST_CASE("things hang on parts, also on a part that is led by hand")
{
    Stage stage;
    Object& hat = stage.play.lion.AddChild("hat");
    auto& hangs = hat.Add<HangsOn>();
    hangs.skeleton = &stage.lion, hangs.part = "head", hangs.place = {0, 600}, hangs.turns = true;
    stage.play.Frames(2);
    Vec3 before = hat.position;
    CHECK(before.y > 500);
    // At speed 0 the motion stands still, so what moves the hat is the head that is led.
    stage.lion.speed = 0;
    stage.lion.Lead("head", 20);                    // to the right
    stage.play.Frames(1);
    CHECK(hat.position.x > before.x + 50);
    // Led to the right by 20, the head turns the hat by -20 about z. It hangs far above the head,
    // so it also moves to the side.
    CHECK(hat.rotation.z == doctest::Approx(-20).epsilon(0.2));
}

TEST_CASE("a friend who is not there is told once, and the game goes on")
{
    Stage stage;
    stage.lion.figure = "nobody";
    // Many frames pass in 0.2 s, yet the message must be there only once.
    stage.Go(0.2f);
    CHECK(Errors() == "there is no 'cast/nobody.json' in the game");
    stage.lion.figure = "broken";
    stage.Go(0.2f);
    CHECK(Errors() == "the figure 'broken' is damaged: there is no part 'neck' for 'head' to hang on");
}

TEST_CASE("a motion is found whoever plays it")
{
    for (auto name : {"Juice_Making/Vocal/Po_Yummy1", "Juice_Making/Vocal/B1_N_Yummy1", "Juice_Making/Vocal/Mi_Yummy1"}) CHECK(Skeleton::Has(name));
    CHECK(Skeleton::LengthOf("Fish/ZL_Right") == Skeleton::LengthOf("Fish/Po_N_Right"));
    CHECK(Skeleton::LengthOf("Room_Game/N/ZL_N_This is Zuli the Rabbit") == Skeleton::LengthOf("wave"));         // his own row comes first
}

TEST_CASE("who has left to one side and comes back from there is not seen in between")
{
    Stage stage;
    stage.lion.Play("Side_Step_R");
    stage.Go(1);
    // The clip is over by now or nearly so, and he stays out at the side where it took him.
    CHECK(stage.lion.On("torso").x < -850);
    stage.lion.Play("Side_Step");
    for (int frame = 0; frame < 12; ++frame) {
        stage.play.world.Frame();
        // Going over softly from the old pose could draw him through the middle. For the first
        // twelve frames he must stay far out, and only then come in to about zero.
        CHECK(stage.lion.On("torso").x < -500);
    }
    stage.Go(1);
    CHECK(std::abs(stage.lion.On("torso").x) < 30);
}
