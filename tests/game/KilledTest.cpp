#include "Family.h"
#include "game/data/XMLParser.h"
#include <atomic>
#include <csignal>
#include <sys/mman.h>
#include <sys/wait.h>
#include <unistd.h>

namespace {

/// What is known of the children outside the game. Each bears its number in its data, and counts its moons there.
struct Memory {
    struct Child { bool lives, leaves; int moons; } children[10000];
    int born;
    std::atomic<int> steps;
};

/// A family that plays, and whose parent changes everything all the time.
class BusyMinute {
public:
    explicit BusyMinute(Memory& memory) : memory(memory)
    {
        play.scene.AddChild("Languages").Add<LocaleManager>();
        store = &play.scene.AddChild("Store").Add<UserDataManager>();
        CountChildren();
        for (;; ++memory.steps) Step();
    }

private:
    struct Found { std::string name; int moons; };

    [[noreturn]] static void Fail(const std::string& reason)
    {
        std::fprintf(stderr, "%s\n", reason.c_str());
        _exit(1);
    }

    /// All must be there, at most one change old. A renaming that was cut short may have left a child twice.
    void CountChildren()
    {
        std::map<int, Found> found;
        for (auto& name : std::vector(store->LoadCreatedUserDataFromAddUser())) {
            auto data = XMLParser::ParseXML(name + ".xml", XMLParser::PersistantResource, true);
            if (!data) Fail(name + " cannot be read");
            auto settings = data->document_element().child("Prefference");
            int number = settings.child("CertificateChildName").attribute("Value").as_int(), moons = settings.child("MazeHunt_Level").attribute("Value").as_int();
            auto [twin, isNew] = found.try_emplace(number, Found{name, moons});
            if (isNew) continue;
            bool isNewer = moons > twin->second.moons;
            store->OnDeleteXml(isNewer ? twin->second.name : name);
            if (isNewer) twin->second = {name, moons};
        }
        for (int number = 1; number <= memory.born; ++number) {
            auto& child = memory.children[number];
            bool isThere = found.contains(number);
            if (child.lives && !child.leaves && !isThere) Fail("child " + std::to_string(number) + " is gone");
            if (child.lives && isThere && found[number].moons != child.moons && found[number].moons != child.moons + 1)
                Fail("child " + std::to_string(number) + " has " + std::to_string(found[number].moons) + " moons, not " + std::to_string(child.moons));
            child = {isThere, false, isThere ? found[number].moons : 0};
        }
    }

    int Number()
    {
        if (int number = UserDataManager::GetPrefsValueInt("CertificateChildName", 0)) return number;
        int number = ++memory.born;
        UserDataManager::SetPrefsValue("CertificateChildName", std::to_string(number));
        memory.children[number].lives = true;
        return number;
    }

    void Step()
    {
        auto& child = memory.children[Number()];
        auto name = UserDataManager::CurrentUser(), newName = "Child " + std::to_string(Random(100000));
        auto& names = store->LoadCreatedUserDataFromAddUser();
        switch (Random(8)) {
        case 0:
            if (names.size() < 20) store->CreateNewUserXML(newName);
            break;
        case 1:
            store->OnEditUserDetails(newName, name);
            break;
        case 2:
            if (names.size() < 3) break;
            child.leaves = true;
            store->OnDeleteXml(name);
            child.lives = false;
            break;
        case 3:
            Prefs::Set("CurrentActiveFile", names[Random(int(names.size()))]);
            store->LoadCurrentUserData();
            break;
        case 4:
            UserDataManager::SaveReportData("7_0", "EN", "tracing", {std::vector<Vec3>(300)});
            break;
        default:
            UserDataManager::SetPrefsValue("MazeHunt_Level", std::to_string(child.moons + 1));
            ++child.moons;
        }
    }

    Memory& memory;
    Play play;
    UserDataManager* store;
};

}

TEST_CASE("killed at any moment of a busy minute, the game finds every child again")
{
    OwnData data;
    void* shared = mmap(nullptr, sizeof(Memory), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
    auto& memory = *new (shared) Memory();
    for (int start = 0; start < 400; ++start) {
        int end = 0, stop = memory.steps + start % 7;
        pid_t player = fork(), gone = 0;
        if (player == 0) {
            SeedRandom(start);
            data.Reopen();
            BusyMinute minute(memory);
        }
        while (memory.steps < stop && !gone) usleep(50), gone = waitpid(player, &end, WNOHANG);
        usleep(start * 37 % 1500);
        kill(player, SIGKILL);
        if (!gone) waitpid(player, &end, 0);
        INFO("start " << start);
        REQUIRE(WIFSIGNALED(end));
    }
    CHECK(memory.born > 20);
    munmap(shared, sizeof(Memory));
}
