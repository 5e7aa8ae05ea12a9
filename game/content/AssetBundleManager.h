#pragma once
#include "kit/files/pack.h"
#include "kit/kit.h"
#include <set>

/// The content packs that are loaded, and the voice of the current language among them.
class AssetBundleManager : public Known<AssetBundleManager> {
public:
    /// The pack of a language is there, or has failed: then it is none.
    static inline Event<std::shared_ptr<Pack>> OnDownloadAssetBundle;
    /// A pack has set out, has come, or could not be had: IsRequested and isBundleContains tell which.
    static inline Event<std::string> OnPackChanged;
    static inline Event<bool> OnPomboRoomRevampBundleDownload, OnPomboGardenBundleDownload;      // whether it is there now
    static inline Event<std::shared_ptr<Pack>> OnDownloadSpeechAssetBundle;

    static inline std::shared_ptr<Pack> downloadedBundle;           // speaks
    static constexpr const char* defaultsName = "englishsoundold";
    static constexpr const char* PomboRoomRevampBundle = "pomboroomrewamp";
    static constexpr const char* PomboGardenBundle = "pombogarden";

    std::map<std::string, std::shared_ptr<Pack>> dictDownloadedBundles;

    /// A line by its name in the current language, as soon as the game has a voice.
    static Clip LoadAudioFromAssetBundle(const std::string& clip);
    /// Whether a name is a line of the current language.
    static bool CanSay(const std::string& clip);
    /// The line in another language, if its pack has come.
    static Clip LoadAudioIn(const std::string& language, const std::string& clip);
    /// A line or sound of a game's own, out of its pack.
    static Clip LoadModeSpecificAudio(const std::string& clip, const std::string& pack);

    /// Of the language that a family chose on its first start; empty once another was chosen later.
    static std::string FirstLaunchPack();

    void LoadEnglishBundle();
    /// Makes a language's pack speak, fetched first if need be. Who waits for it says so when it can't be had.
    void CacheOrDownloadAssetBundleCall(const std::string& pack);
    bool isBundleContains(const std::string& pack) const { return dictDownloadedBundles.contains(pack); }

    /// At once, for one that is on the device.
    void OpenPack(const std::string& pack);
    enum class For { Later, SomebodyWaiting };
    /// Brings a pack into the registry, unless it is there. For somebody who waits its progress shows, without a network they
    /// are told, and one that is on its way already is waited for. isBundleContains has the outcome.
    Routine LoadPack(std::string pack, For whom = For::Later);
    bool IsRequested(const std::string& pack) const { return requested.contains(pack); }
    /// The same for a game: from then on the key says that its pack has come.
    Routine LoadModeBundle(std::string pack, std::string openedKey);
    Routine LoadPomboRoomRevampBundle();
    Routine LoadPomboGardenBundle();
    Routine LoadSpeechBundle();

private:
    void Bind(Binder& b) override;
    void WhenEnabled() override;

    void LoadSoundBundle();
    void CheckForPatch();
    void LoadPatchSoundBundle();
    Routine Fetch(std::string pack);
    void Speak(std::shared_ptr<Pack> pack);

    std::string wanted;                                             // the voice chosen last
    std::set<std::string> requested;                                // packs on their way
};
