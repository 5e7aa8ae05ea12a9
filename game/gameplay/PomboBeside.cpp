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
    LionScriptGamePlay::instance->Perform("Idle");
}

void PomboBeside::WhenDisabled()
{
    std::erase(hosts, Ref<PomboBeside>(this));
    if (!hosts.empty()) return hosts.back()->Have();
    auto& pombo = Pombo();
    StopTweens(pombo);
    LionScriptGamePlay::instance->StandAt(home.place);
    pombo.scale = home.size;
    pombo.Hide();
    pombo.Parent()->SetOrder(home.order);
}

bool PomboBeside::HasHim() const { return !hosts.empty() && hosts.back().Get() == this; }

Vec3 PomboBeside::Place() const
{
    bool narrow = Screen::width < 1.5f * Screen::height;
    return narrow && !(atNarrow == Vec3()) ? atNarrow : at;
}

void PomboBeside::Have()
{
    if (!HasHim()) return;
    auto& pombo = Pombo();
    StopTweens(pombo);
    pombo.Show();
    pombo.scale = {size, size, 1};
    LionScriptGamePlay::instance->StandAt(Place());
    auto &lions = *pombo.Parent(), &screen = Canvas::ScreenOf(*object);
    lions.SetOrder(screen.Order() + (lions.Order() > screen.Order()) - !inFront);
}

void PomboBeside::Stand(Vec3 place, float newSize, bool toFront)
{
    auto& pombo = Pombo();
    Vec3 before = pombo.position, sizeBefore = pombo.scale;
    at = atNarrow = Wish(place, Place());
    size = newSize, inFront = toFront;
    if (!HasHim()) return;
    Have();
    pombo.position = before, pombo.scale = sizeBefore;
    Move(pombo, at, 0.5f).By(InOutQuad);
    Scale(pombo, {size, size, 1}, 0.5f).By(InOutQuad);
}
