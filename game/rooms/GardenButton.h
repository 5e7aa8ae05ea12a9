#pragma once
#include "kit/kit.h"

/// Leads out of Pombo's rooms onto the meadow. When that is not here yet, it is fetched, and its mark tells how far that is.
class GardenButton : public Component {
public:
    void OnClickToyGarden();

private:
    void Bind(Binder& b) override { b("isNew", isNew)("missing", missing)("comes", comes); }
    void WhenEnabled() override;
    void AtFirstFrame() override;
    void ShowMarks();
    void Fetch();
    void GoOut();

    Ref<Object> isNew, missing, comes;
};
