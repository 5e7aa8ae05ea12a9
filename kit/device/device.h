#pragma once
#include "kit/time/event.h"
#include <cstdint>
#include <map>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <vector>

/// Something the device was asked to do. It may be done at once, later or never: look at it each frame.
struct Errand {
    bool done = false;
    std::string error;                              // when done; empty when it went well
    int code = 0;                                   // of a web server
    std::string reply;
};

/// What tests let the device answer. Facts they leave out are asked of the real one.
struct DeviceAnswers {
    std::optional<std::string> language, country;
    std::optional<std::int64_t> freeSpace;
    std::optional<bool> network;
    bool carDisplay = false, drivenByKeys = false, multiWindow = false, vibrates = true;
    int smallestWidth = 400, systemLevel = 34;
    std::set<std::string> installed;                // apps, by their ids

    /// How errands of a kind ("print", "post", "fetch review" ...) end; those not named go well at once.
    struct End { float seconds = 0; std::string error; int code = 200; std::string reply; bool never = false; };
    std::map<std::string, End> ends;
};

/// What the device that the game runs on has and can do.
class Device {
public:
    static std::string Language();                  // "pt", "zh-CN"; empty when it cannot tell
    static std::string Country();                   // "IN"; empty when it cannot tell
    static std::int64_t FreeSpace();                // bytes, where saved data lies
    static bool HasNetwork();                       // by cable, Wi-Fi or mobile data; whether the internet answers is another matter
    static bool IsCarDisplay();
    static int SystemLevel();                       // of its interfaces, as phones count them; a desktop has new ones
    static bool IsDrivenByKeys();                   // a laptop that runs phone apps

    static inline std::string link;                 // that opened the game or came last; who follows it empties it
    static inline Event<std::string> LinkArrived;   // while it runs
    static inline Event<> RunsShort;                // of memory

    static bool IsInMultiWindow();                  // shares the screen with another app
    static int SmallestWidth();                     // of the screen, in 160ths of an inch: phones have under 500
    static void AllowUpright(bool allowed);         // may the picture turn when the device is held upright?

    static bool HasVibrator();
    static void Vibrate(int milliseconds);
    static void StopVibrating();

    static bool IsInstalled(const std::string& app);
    static bool Launch(const std::string& app);     // false when there is none
    /// Web pages, e-mail addresses and pages of the app store; anything else is refused.
    static bool OpenLink(const std::string& link);

    /// A file to give away, with what is said about it; or only the words. An app's id aims it there.
    struct Parcel { std::string file, title, subject, text, app; };
    static std::shared_ptr<Errand> Share(Parcel parcel);
    static std::shared_ptr<Errand> Print(const std::string& picture, const std::string& title, bool landscape);

    using Form = std::vector<std::pair<std::string, std::string>>;
    static std::shared_ptr<Errand> Post(const std::string& url, const Form& form);

    /// The store's own question for a rating: it is fetched first, and can then be shown once.
    static std::shared_ptr<Errand> FetchReview();
    static std::shared_ptr<Errand> ShowReview();

    /// Whether errands are really run. Tests and stories only take them down.
    static inline bool isReal = false;
    /// The errands since it was last asked, a line each: "vibrate 70".
    static std::string Asked();
    static inline DeviceAnswers answers;

private:
    static std::shared_ptr<Errand> Ask(const std::string& kind, const std::string& details, std::function<Errand()> run);
};
