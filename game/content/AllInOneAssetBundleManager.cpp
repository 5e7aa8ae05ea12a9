#include "game/content/AllInOneAssetBundleManager.h"
#include "game/content/AssetBundleManager.h"
#include "kit/device/device.h"
#include "kit/files/prefs.h"

REGISTER(AllInOneAssetBundleManager)

bool AllInOneAssetBundleManager::IsInternetAvailable() const { return Device::HasNetwork(); }

Routine AllInOneAssetBundleManager::DownloadBundleFromCache(std::string pack, Answer answer)
{
    // An earlier release kept packs in a cache of its own, which is gone. What it noted there leads nowhere, once.
    if (!Prefs::GetText(pack + "_hash").empty()) {
        Prefs::Set(pack + "_hash", "");
        answer({});
        co_return;
    }
    downloadingProgress = 0;
    co_await Frames(1);

    Prefs::Set("DownloadingProgress", "Bundle");
    auto request = Delivery::Fetch(pack);
    Run(ShowProgress(request));
    co_await WaitFor(request);

    if (request->error == Delivery::Error::NetworkError && !AssetBundleManager::isLanguagePatchBundleDownloading)
        NoInternet.Raise();
    answer(request->pack);
}

Routine AllInOneAssetBundleManager::LoadDefaultAssetBundle(std::string pack, Answer answer)
{
    auto request = Delivery::Fetch(pack);
    if (pack.ends_with("sound")) Run(ShowProgress(request));        // a voice: somebody may come to wait for it
    co_await WaitFor(request);
    answer(request->pack);
}

/// A fetch that waits for Wi-Fi asks the user once; whatever the answer, it goes on waiting.
Routine AllInOneAssetBundleManager::WaitFor(std::shared_ptr<Delivery::Request> request)
{
    for (bool asked = false; !request->done; co_await Frames(1))
        if (request->waitsForWifi && !std::exchange(asked, true)) Delivery::AskForMobileData();
}

Routine AllInOneAssetBundleManager::ShowProgress(std::shared_ptr<Delivery::Request> request)
{
    for (; !request->done; co_await Seconds(0.1f)) downloadingProgress = float(Round(request->progress * 100));
}
