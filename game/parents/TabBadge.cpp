#include "game/parents/TabBadge.h"
#include "game/grownups/ParentTabs.h"
#include "kit/files/prefs.h"

REGISTER(TabBadge)

bool TabBadge::WasSeen() const { return isForGood ? Prefs::GetInt(key) : seen.contains(key); }

void TabBadge::WhenEnabled()
{
    auto tabs = object->Above<ParentTabs>();
    auto look = [this, tabs] {
        if (WasSeen() || tabs->current != object->Parent()) return;
        isForGood ? Prefs::Set(key, 1) : void(seen.insert(key));
        Fade(object, 0.2f, 0.5f).Then([badge = object] { badge->Hide(); });
    };
    if (WasSeen()) object->Hide();
    Listen(tabs->Opened, look);
    CallAfter(1.2f, look);                                  // it may be the first one
}
