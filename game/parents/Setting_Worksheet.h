#pragma once
#include "kit/kit.h"

/// The tab with worksheets and colouring pages. One that was fetched opens by itself, unless somebody has gone elsewhere meanwhile.
class Setting_Worksheet : public Component {
protected:
    void WhenEnabled() override;
};
