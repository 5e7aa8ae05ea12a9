#pragma once
#include "kit/files/pack.h"
#include <array>
#include <map>

/// Brings packs to the device when the game asks for them. On the desktop they come from a folder.
class Delivery {
public:
    enum class Error { None, BundleUnavailable, NetworkError, AccessDenied, InsufficientStorage, BundleLoadingError, Canceled,
                       InternalError, StoreAppNotFound, NetworkUnrestricted };

    /// A pack on its way. Look at it each frame.
    struct Request {
        std::string name;
        bool done = false;
        Error error = Error::None;
        bool waitsForWifi = false;                  // until the user allows mobile data, or Wi-Fi is there
        float progress = 0;                         // 0 to 1
        std::shared_ptr<Pack> pack;                 // when done without an error
    };

    static std::shared_ptr<Request> Fetch(const std::string& name);
    static bool IsHere(const std::string& name);    // fetched before and not removed: needs no network
    static void Remove(const std::string& name);

    /// Asks the user whether what waits for Wi-Fi may use mobile data. The answer shows in the requests.
    static void AskForMobileData();

    static inline std::string source;               // the folder with "<name>.pack"

    /// How the next fetches go: tests set it. Seconds are the game's.
    struct Course { float seconds = 0; Error error = Error::None; bool waitsForWifi = false; };
    static inline std::map<std::string, Course> courses;            // by pack; "" is all others
    static inline bool allowsMobileData = true;     // what the user answers
};
constexpr auto Names(Delivery::Error)
{
    return std::array{"None", "BundleUnavailable", "NetworkError", "AccessDenied", "InsufficientStorage", "BundleLoadingError", "Canceled",
                      "InternalError", "StoreAppNotFound", "NetworkUnrestricted"};
}
