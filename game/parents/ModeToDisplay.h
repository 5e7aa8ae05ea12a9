#pragma once
#include "kit/kit.h"
#include "kit/ui/toggle.h"

/// With these switches parents take games off their child's home. One of the older games always stays.
class ModeToDisplay : public Component {
private:
    void Bind(Binder& b) override { b("grid", grid)("cell", cell); }
    void AtFirstFrame() override;
    void WhenResized() override;
    void AddCell(Object& tile);
    void LockLastToggle();

    Ref<Object> grid, cell;
    std::vector<Ref<Toggle>> older;
};
