#include "kit/files/delivery.h"
#include "kit/device/device.h"
#include "kit/files/prefs.h"
#include "kit/kit.h"
#include <cstring>
#include <fcntl.h>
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
    struct Way { std::shared_ptr<Delivery::Request> request; Delivery::Course course; double start; std::shared_ptr<std::FILE> maker; };
    std::vector<Way> ways;

private:
    void EachFrame() override
    {
        auto current = std::exchange(ways, {});
        for (auto& way : current)
            if (!Move(way)) ways.push_back(std::move(way));
    }

    /// As far as its last line says.
    static bool IsMade(Way& way)
    {
        char line[200];
        while (std::fgets(line, sizeof line, way.maker.get())) {
            const char* end = std::strstr(line, " of ");
            const char* number = end;
            while (number && number > line && std::isdigit(number[-1])) --number;
            if (number != end) way.request->progress = std::min(0.99f, float(std::atoi(number)) / float(std::max(1, std::atoi(end + 4))));
        }
        bool isOver = std::feof(way.maker.get());
        std::clearerr(way.maker.get());
        if (isOver) way.maker = {}, way.start = Clock::Now();
        return isOver;
    }

    /// True when it has arrived, or failed.
    static bool Move(Way& way)
    {
        auto& request = *way.request;
        if (way.maker && !IsMade(way)) return false;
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

/// It works beside the game, which can end meanwhile.
static std::shared_ptr<std::FILE> Maker(const std::string& pack)
{
    auto command = Delivery::MakerOf && Device::isReal ? Delivery::MakerOf(pack) : "";
    std::shared_ptr<std::FILE> maker(command.empty() ? nullptr : popen((command + " &").c_str(), "r"), [](std::FILE* pipe) { if (pipe) pclose(pipe); });
    if (maker) fcntl(fileno(maker.get()), F_SETFL, O_NONBLOCK);
    return maker;
}

std::shared_ptr<Delivery::Request> Delivery::Fetch(const std::string& name)
{
    auto request = std::make_shared<Request>();
    request->name = name;
    auto course = courses.contains(name) ? courses[name] : courses[""];
    if (IsHere(name)) course = {};
    else if (course.error == Error::None && !IsOffered(name)) course.error = Error::BundleUnavailable;
    request->waitsForWifi = course.waitsForWifi;
    Courier::Instance().ways.push_back({request, course, Clock::Now(), Maker(name)});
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
