/*
 * Four components for a scene of moving things: a walker, a speaker, a film and a ball game. The
 * walker and the speaker run endless coroutines from the first frame, while the film and the ball
 * go round by answering an event.
 */
#include "kit/kit.h"
#include "kit/motion/skeleton.h"
#include "kit/physics/physics.h"
#include "kit/sound/sound.h"
#include "kit/video/film.h"

namespace {

/// Walks there and back, as fast as his feet go.
class Stroller : public Component {
    void Bind(Binder& b) override { b("to", to); }
    void AtFirstFrame() override { from = object->position.x, Run(Stroll()); }

    Routine Stroll()
    {
        // The goal flips between the two ends: with from 100 and to 400 it runs 400, 100, 400.
        for (float goal = to;; goal = goal == to ? from : to) {
            object->Get<Skeleton>()->Play(goal < object->position.x ? "Common/Walk/Po_Walk_Left" : "Common/Walk/Po_Walk_Right", true);
            // The pace is the walk's own travel times the figure's height, so at half the scale he
            // covers half the ground and his steps still fit it.
            co_await Move(object, {goal, Same}, Speed(Skeleton::TravelOf("walk") * object->scale.y)).By(Linear);
        }
    }

    float from = 0, to = 0;
};
REGISTER(Stroller)

/// Tells a story again and again; lips follow.
class Storyteller : public Component {
    void Bind(Binder& b) override { b("story", story); }
    void AtFirstFrame() override { Run(Tell()); }

    Routine Tell()
    {
        for (;; co_await Seconds(story.seconds + 1)) {
            object->Get<SoundSource>()->PlayOnce(story);
            object->Get<Skeleton>()->Speak(story);
        }
    }

    Clip story;
};
REGISTER(Storyteller)

/// Shows its film again and again.
class Cinema : public Component {
    void Bind(Binder& b) override { b("shows", shows); }
    void AtFirstFrame() override
    {
        auto film = object->Get<Film>();
        // The film is started again from its own Finished event, so shows counts the showings that
        // ended.
        Listen(film->Finished, [this, film] { ++shows, film->Play(); });
        film->Play();
    }

    int shows = 0;
};
REGISTER(Cinema)

/// Is glad of each ball, and throws it back on the plank.
class Goal : public Component, public HandlesContact {
    void Bind(Binder& b) override { b("star", star)("ball", ball)("balls", balls); }
    void AtFirstFrame() override { start = ball->position; }
    void OnMeet(Object&) override
    {
        ++balls;
        star->Fire("In");
        // Speed and spin are cleared along with the place, or the ball would leave the start with
        // the motion it had gathered.
        CallAfter(1.5f, [this] { ball->position = start, ball->Get<Body>()->SetSpeed({}), ball->Get<Body>()->SetSpin(0); });
    }

    Ref<Animator> star;
    Ref<Object> ball;
    Vec3 start;
    int balls = 0;
};
REGISTER(Goal)

}
