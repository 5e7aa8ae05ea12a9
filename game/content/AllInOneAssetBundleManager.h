#pragma once
#include "kit/files/delivery.h"
#include "kit/kit.h"

/// Turns the name of a content pack into the pack, or into one failure.
class AllInOneAssetBundleManager : public Known<AllInOneAssetBundleManager> {
public:
    static inline Event<> NoInternet;                               // the user has to hear of it
    using Answer = Callback<void(std::shared_ptr<Pack>)>;           // none when it could not be had

    float downloadingProgress = 0;                                  // 0 to 100, of the fetch that runs now

    bool IsInternetAvailable() const;
    /// Answers once. Without a network it says so to the user.
    Routine DownloadBundleFromCache(std::string pack, Answer answer);
    /// The same without a word, and without progress.
    Routine LoadDefaultAssetBundle(std::string pack, Answer answer);

private:
    Routine WaitFor(std::shared_ptr<Delivery::Request> request);
    Routine ShowProgress(std::shared_ptr<Delivery::Request> request);
};
