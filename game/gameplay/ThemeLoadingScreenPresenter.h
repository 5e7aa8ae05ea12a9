#pragma once

/// The one way to a curtain. While there is a season it is made of that season's leaves.
struct ThemeLoadingScreenPresenter {
    static void Show();
};
