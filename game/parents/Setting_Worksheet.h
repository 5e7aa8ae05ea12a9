#pragma once
#include "kit/kit.h"

/// Shows pages to print. One that was fetched opens by itself, unless somebody has gone elsewhere meanwhile.
class WorksheetList : public Component {
protected:
    void WhenEnabled() override;
};

/// The tab with worksheets and colouring pages.
class Setting_Worksheet : public WorksheetList {};

/// All of them in one list, on a screen of its own.
class worksheetScreen : public WorksheetList {
    void Bind(Binder& b) override;
    void onPintrestBtnClick(Ref<Object> button);
};
