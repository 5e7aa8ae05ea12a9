#include "game/content/AllInOneAssetBundleManager.h"
#include "kit/device/device.h"
#include "kit/files/prefs.h"

REGISTER(AllInOneAssetBundleManager)

bool AllInOneAssetBundleManager::IsInternetAvailable() const { return Device::HasNetwork(); }

Routine AllInOneAssetBundleManager::DownloadBundleFromCache(std::string pack, Answer answer)
{
    if (auto cached = pack + "_hash"; Prefs::Has(cached)) Prefs::Set(cached, "");        // of an earlier release, whose cache is gone
    downloadingProgress = 0;
    co_await Frames(1);

    auto request = Delivery::Fetch(pack);
    Run(ShowProgress(request));
    co_await WaitFor(request);

    if (request->error == Delivery::Error::NetworkError) NoInternet.Raise();
    answer(request->pack);
}

Routine AllInOneAssetBundleManager::LoadDefaultAssetBundle(std::string pack, Answer answer)
{
    auto request = Delivery::Fetch(pack);
    if (pack.ends_with("sound")) Run(ShowProgress(request));        // a voice: somebody may come to wait for it
    co_await WaitFor(request);
    answer(request->pack);
}

static constexpr std::array reasons = {                         // for each Delivery::Error
    "", "the store has none for this version, or not for this user", "there is no network", "the device allows no download now", "the device is full",
    "it came, but can't be read", "somebody has stopped it", "the store failed, and can't say why", "the store's app is missing, or not the official one",
    "mobile data was asked about, but nothing waits for Wi-Fi"};

/// A fetch that waits for Wi-Fi asks the user once; whatever the answer, it goes on waiting.
Routine AllInOneAssetBundleManager::WaitFor(std::shared_ptr<Delivery::Request> request)
{
    for (bool asked = false; !request->done; co_await Frames(1))
        if (request->waitsForWifi && !std::exchange(asked, true)) Delivery::AskForMobileData();
    if (request->error != Delivery::Error::None) Log::Warn("no pack '" + request->name + "': " + reasons[size_t(request->error)]);
}

Routine AllInOneAssetBundleManager::ShowProgress(std::shared_ptr<Delivery::Request> request)
{
    for (; !request->done; co_await Seconds(0.1f)) downloadingProgress = float(Round(request->progress * 100));
}
