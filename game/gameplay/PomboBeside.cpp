#include "game/gameplay/PomboBeside.h"
#include "game/frame/StackManager.h"
#include "game/gameplay/LionScriptGamePlay.h"
#include "kit/ui/canvas.h"

REGISTER(PomboBeside)

static std::vector<Ref<PomboBeside>> hosts;
static struct { Vec3 place, size; int order; } home;

static Object& Pombo() { return *StackManager::Instance->CanvasUI().Find("LionParent/Lion"); }

void PomboBeside::WhenEnabled()
{
    std::erase_if(hosts, [](auto& host) { return !host; });
    auto& pombo = Pombo();
    if (hosts.empty()) home = {pombo.position, pombo.scale, pombo.Parent()->Order()};
    hosts.push_back(this);
    Have();
    LionScriptGamePlay::Instance->Perform("Idle");
}

void PomboBeside::WhenDisabled()
{
    std::erase(hosts, Ref<PomboBeside>(this));
    if (!hosts.empty()) return hosts.back()->Have();
    auto& pombo = Pombo();
    StopTweens(pombo);
    LionScriptGamePlay::Instance->StandAt(home.place);
    pombo.scale = home.size;
    pombo.Hide();
    pombo.Parent()->SetOrder(home.order);
}

bool PomboBeside::HasHim() const { return !hosts.empty() && hosts.back().Get() == this; }

Vec3 PomboBeside::Place() const
{
    bool narrow = Screen::width < 1.5f * Screen::height;
    return narrow && !(spot.atNarrow == Vec3()) ? spot.atNarrow : spot.at;
}

void PomboBeside::Have()
{
    if (!HasHim()) return;
    auto& pombo = Pombo();
    StopTweens(pombo);
    pombo.Show();
    pombo.scale = {spot.size, spot.size, 1};
    LionScriptGamePlay::Instance->StandAt(Place());
    auto &lions = *pombo.Parent(), &screen = Canvas::ScreenOf(*object);
    lions.SetOrder(screen.Order() + (lions.Order() > screen.Order()) - !spot.inFront);
}

void PomboBeside::Stand(Vec3 place, float size, bool inFront)
{
    Vec3 there = Wish(place, Place());
    before = {};
    GlideTo({there, there, size, inFront});
}

void PomboBeside::StepOut(Vec3 place, float times)
{
    if (!before) before = spot;
    GlideTo({place, place, before->size * times});
}

void PomboBeside::ComeBack()
{
    if (before) GlideTo(*std::exchange(before, {}));
}

/// Who was in front goes behind the screen when he has arrived.
void PomboBeside::GlideTo(Spot next)
{
    bool sinks = spot.inFront && !next.inFront;
    spot = next;
    spot.inFront |= sinks;
    Cancel("sink");
    if (sinks) CallAfter(0.5f, [this] { spot.inFront = false, Have(); }, "sink");
    if (!HasHim()) return;
    auto& pombo = Pombo();
    Vec3 place = pombo.position, size = pombo.scale;
    Have();
    pombo.position = place, pombo.scale = size;
    Move(pombo, Place(), 0.5f).By(InOutQuad);
    Scale(pombo, {spot.size, spot.size, 1}, 0.5f).By(InOutQuad);
}
