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
    [[noreturn]] static void Fail(const std::string& reason)
    {
        std::fprintf(stderr, "%s\n", reason.c_str());
        _exit(1);
    }

    /// All must be there once, at most one change old, and nobody's data may be left for the next child of that name.
    void CountChildren()
    {
        std::map<int, int> found;                           // the moons of each
        auto& names = store->LoadCreatedUserDataFromAddUser();
        for (auto& name : names) {
            auto data = XMLParser::ParseXML(name + ".xml", XMLParser::PersistantResource, true);
            if (!data) Fail(name + " cannot be read");
            auto settings = data->document_element().child("Prefference");
            int number = settings.child("CertificateChildName").attribute("Value").as_int(), moons = settings.child("MazeHunt_Level").attribute("Value").as_int();
            if (number && !found.try_emplace(number, moons).second) Fail("child " + std::to_string(number) + " is there twice");
        }
        for (auto& file : std::filesystem::directory_iterator(DataFolder())) {
            auto name = file.path().stem().string();
            if (file.path().extension() != ".xml" || name == "UserData" || std::count(names.begin(), names.end(), name)) continue;
            auto data = XMLParser::ParseXML(name + ".xml", XMLParser::PersistantResource, true);
            if (!data || data->document_element().child("Prefference").child("CertificateChildName").attribute("Value").as_int()) Fail(name + " left data behind");
        }
        for (int number = 1; number <= memory.born; ++number) {
            auto& child = memory.children[number];
            bool isThere = found.contains(number);
            if (child.lives && !child.leaves && !isThere) Fail("child " + std::to_string(number) + " is gone");
            if (child.lives && isThere && found[number] != child.moons && found[number] != child.moons + 1)
                Fail("child " + std::to_string(number) + " has " + std::to_string(found[number]) + " moons, not " + std::to_string(child.moons));
            child = {isThere, false, isThere ? found[number] : 0};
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
        switch (Random(9)) {
        case 0:
            if (names.size() < 20) store->CreateNewUserXML(newName);
            break;
        case 1:
            store->OnEditUserDetails(newName, name);
            break;
        case 2:
            if (names.size() < 3) break;
            child.leaves = true;
            child.lives = !store->OnDeleteXml(name);
            child.leaves = false;
            break;
        case 3:
            store->Switch(std::string(names[Random(int(names.size()))]));
            break;
        case 4:
            UserDataManager::SaveReportData("7_0", "EN", "tracing", {std::vector<Vec3>(300)});
            break;
        case 5:
            if (!std::filesystem::remove_all(full)) std::filesystem::create_directories(full + "/full");
            break;
        default:
            UserDataManager::SetPrefsValue("MazeHunt_Level", std::to_string(child.moons + 1));
            ++child.moons;
        }
    }

    Memory& memory;
    std::string full = DataFolder() + "UserData.xml.new";   // while it stands there is no room for the list
    Play play;
    UserDataManager* store;
};

}

TEST_CASE("killed at any moment of a busy minute, also on a full disk, the game finds every child again")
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
