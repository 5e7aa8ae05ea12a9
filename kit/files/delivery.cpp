#include "kit/files/delivery.h"
#include "kit/files/prefs.h"
#include "kit/kit.h"
#include <filesystem>

static std::string PathOf(const std::string& pack) { return Delivery::source + "/" + pack + ".pack"; }

/// What leads out of the folder is no name.
static bool IsOffered(const std::string& pack)
{
    std::error_code error;
    return pack.find('/') == pack.npos && std::filesystem::exists(PathOf(pack), error);
}

namespace {

/// What is on its way moves on here, once a frame and whatever the screens do.
class Courier : public Singleton<Courier> {
public:
    struct Way { std::shared_ptr<Delivery::Request> request; Delivery::Course course; double start; };
    std::vector<Way> ways;

private:
    void EachFrame() override
    {
        auto current = std::exchange(ways, {});
        for (auto& way : current)
            if (!Move(way)) ways.push_back(std::move(way));
    }

    /// True when it has arrived, or failed.
    static bool Move(Way& way)
    {
        auto& request = *way.request;
        if (request.waitsForWifi) return way.start = Clock::Now(), false;
        float seconds = way.course.seconds;
        request.progress = seconds > 0 ? std::min(1.0f, float(Clock::Now() - way.start) / seconds) : 1;
        if (request.progress < 1) return false;
        request.error = way.course.error;
        if (request.error == Delivery::Error::None) {
            request.pack = Pack::Open(PathOf(request.name));
            if (request.pack) Prefs::Set("delivered_" + request.name, 1);
            else request.error = Delivery::Error::BundleLoadingError;
        }
        return request.done = true;
    }
};

}

std::shared_ptr<Delivery::Request> Delivery::Fetch(const std::string& name)
{
    auto request = std::make_shared<Request>();
    request->name = name;
    auto course = courses.contains(name) ? courses[name] : courses[""];
    if (IsHere(name)) course = {};
    else if (course.error == Error::None && !IsOffered(name)) course.error = Error::BundleUnavailable;
    request->waitsForWifi = course.waitsForWifi;
    Courier::Instance().ways.push_back({request, course, Clock::Now()});
    return request;
}

bool Delivery::IsHere(const std::string& name)
{
    return Prefs::GetInt("delivered_" + name) && IsOffered(name);
}

void Delivery::Remove(const std::string& name) { Prefs::Delete("delivered_" + name); }

void Delivery::AskForMobileData()
{
    if (!allowsMobileData) return;
    for (auto& way : Courier::Instance().ways) way.request->waitsForWifi = false;
}
