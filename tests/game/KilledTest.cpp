/*
 * Forks a player process that runs a game, kills it with SIGKILL and starts the next one on the
 * data left behind. What must survive is noted in shared memory, which outlasts the kill. A game's
 * constructor compares the saved data with those notes and takes over what it finds. Step() then
 * mostly saves a change before noting it, so the data may be one change ahead of the notes but not
 * behind; a deletion or a brush stroke is marked beforehand instead.
 */
#include "Family.h"
#include "Garden.h"
#include "game/data/XMLParser.h"
#include "game/garden/TexturePainter.h"
#include "game/grownups/CameraScript.h"
#include "game/modes/colouring/GalleryPopUp.h"
#include "game/rewards/CertificatesManager.h"
#include "kit/draw/window.h"
#include <atomic>
#include <csignal>
#include <sys/mman.h>
#include <sys/wait.h>
#include <unistd.h>

namespace {

// The parent process learns of a failure by the exit status. _exit leaves without the exit
// handlers and destructors that the fork took over from the test program.
[[noreturn]] void Fail(const std::string& reason)
{
    std::fprintf(stderr, "%s\n", reason.c_str());
    _exit(1);
}

/// Starts a game again and again, each time with what the one before has left, and kills it after some steps. What the game must
/// find again is known outside of it.
template <class Game, class Memory>
void KillAgainAndAgain(int starts, int microseconds)
{
    OwnData data;
    // MAP_SHARED lets the parent process read what the player writes after the fork; ordinary
    // memory would give the player a copy of its own.
    void* shared = mmap(nullptr, sizeof(Memory), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
    auto& memory = *new (shared) Memory();
    for (int start = 0; start < starts; ++start) {
        // Asks for 0 to 6 more steps before the kill. With 0, it may fall while the constructor
        // still checks what was left.
        int end = 0, stop = memory.steps + start % 7;
        pid_t player = fork(), gone = 0;
        if (player == 0) {
            SeedRandom(start);
            data.Reopen();
            Game game(memory);
            for (;; ++memory.steps) game.Step();
        }
        while (memory.steps < stop && !gone) usleep(50), gone = waitpid(player, &end, WNOHANG);
        // Scatters the kill: with 1500 microseconds, starts 1, 2 and 3 wait 737, 1474 and 711.
        usleep(start * 3737 % microseconds);
        kill(player, SIGKILL);
        // After Fail() the loop above has already collected the player; end keeps the status from
        // there, and a second wait would find no such process.
        if (!gone) waitpid(player, &end, 0);
        INFO("start " << start);
        // Fail() ends the player with a status and not by a signal, so this stops the test at the
        // first failing start.
        REQUIRE(WIFSIGNALED(end));
    }
    CHECK(memory.steps > 2 * starts);
    munmap(shared, sizeof(Memory));
}

// ---- a family

/// What is known of the children outside the game. Each bears its number in its data, and counts its moons there.
struct Memory {
    // The index is the child's number, from 1 on, so born must stay below 10000. While leaves is
    // set a deletion is under way, and the child may be there or not.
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
            // lives is settled before this mark is taken back. In the other order, a kill in
            // between would have a deleted child reported as gone.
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
            // remove_all returns 0 if nothing stood there, so this case makes the folder and
            // clears it by turns. The inner folder keeps it from being empty, so a plain remove
            // can't take it away.
            if (!std::filesystem::remove_all(full)) std::filesystem::create_directories(full + "/full");
            break;
        default:
            // A kill between saving and counting leaves the file one moon ahead. Counted first,
            // the file could be one behind, which CountChildren() takes for a loss.
            UserDataManager::SetPrefsValue("MazeHunt_Level", std::to_string(child.moons + 1));
            ++child.moons;
        }
    }

private:
    /// All must be there once, at most one change old, and nobody's data may be left for the next child of that name.
    void CountChildren()
    {
        std::map<int, int> found;                           // the moons of each
        auto& names = store->LoadCreatedUserDataFromAddUser();
        for (auto& name : names) {
            auto data = XMLParser::ParseXML(name + ".xml", XMLParser::PersistantResource, true);
            if (!data) Fail(name + " cannot be read");
            auto settings = data->document_element().child("Prefference");
            // A missing entry reads as 0, so number 0 is a child to whom Number() has not yet
            // given one.
            int number = settings.child("CertificateChildName").attribute("Value").as_int(),
                moons = settings.child("MazeHunt_Level").attribute("Value").as_int();
            if (number && !found.try_emplace(number, moons).second) Fail("child " + std::to_string(number) + " is there twice");
        }
        // Looks at files whose child isn't in the list. One without a number is let pass if it can
        // be read; the blocking folder ends in .new and is skipped.
        for (auto& file : std::filesystem::directory_iterator(DataFolder())) {
            auto name = file.path().stem().string();
            if (file.path().extension() != ".xml" || name == "UserData" || std::count(names.begin(), names.end(), name)) continue;
            auto data = XMLParser::ParseXML(name + ".xml", XMLParser::PersistantResource, true);
            if (!data || data->document_element().child("Prefference").child("CertificateChildName").attribute("Value").as_int())
                Fail(name + " left data behind");
        }
        for (int number = 1; number <= memory.born; ++number) {
            auto& child = memory.children[number];
            bool isThere = found.contains(number);
            if (child.lives && !child.leaves && !isThere) Fail("child " + std::to_string(number) + " is gone");
            // With 4 moons noted, 4 or 5 may be found; 3 or 6 fails.
            if (child.lives && isThere && found[number] != child.moons && found[number] != child.moons + 1)
                Fail("child " + std::to_string(number) + " has " + std::to_string(found[number]) + " moons, not " + std::to_string(child.moons));
            // What was found becomes the new note, which also settles a deletion that was cut
            // short.
            child = {isThere, false, isThere ? found[number] : 0};
        }
    }

    // born rises before the number is saved, so a kill in between wastes a number but doesn't give
    // it out twice. lives comes last, so a number that never reached the file isn't missed.
    int Number()
    {
        if (int number = UserDataManager::GetPrefsValueInt("CertificateChildName", 0)) return number;
        int number = ++memory.born;
        UserDataManager::SetPrefsValue("CertificateChildName", std::to_string(number));
        memory.children[number].lives = true;
        return number;
    }

    Memory& memory;
    std::string full = DataFolder() + "UserData.xml.new";   // while it stands there is no room for the list
    Play play;
    UserDataManager* store;
};

// ---- what a child earns and paints

struct Treasures {
    static constexpr int unknown = -1;
    struct Child { int steps[2]; } children[1000];          // towards the third certificate, and then the fourth
    int others, pictures;
    struct Line { int color = unknown, before; double time; } lines[16];              // on the board in the garden
    double now;                                             // seconds of play, of all starts together
    std::atomic<int> steps;
};

/// Children who take turns, and always do something that must be kept.
class BusyArtist : InTheGarden {
public:
    explicit BusyArtist(Treasures& memory) : memory(memory), before(memory.now)
    {
        for (auto late : {"isCertificateUnlockPopupShow", "isCertificateUnlockMaskPopupShow"})
            if (Prefs::GetInt(late)) Fail("a certificate is announced late");
        FindAll(memory.others, UserDataManager::Instance->CheckUsersCount() - 1, "children");
        for (int child = 0; child <= memory.others; ++child) LookAt(child);
        auto pictures = GalleryPopUp::Pictures();
        FindAll(memory.pictures, int(pictures.size()), "pictures");
        if (!pictures.empty() && !DecodePicture(*ReadFile(pictures.front()))) Fail("a broken picture hangs in the gallery");
        for (int line = 0; line < 16; ++line) LookAtLine(line);
        Shows("DrawingBoard"), Pass(0);
    }

    void Step()
    {
        switch (Random(7)) {
        case 0: Photograph(); break;
        case 1: TakeTurns(); break;
        case 2: case 3: case 4: Earn(); break;
        // The step count picks the line, so within one start the same line comes again after 16
        // steps at the earliest.
        default: Paint(memory.steps % 16);
        }
        Pass(0), Pass(float(Random(10)) / 10);
    }

private:
    /// One more may be there than was known: the kill came before it was counted.
    static void FindAll(int& known, int found, const std::string& what)
    {
        if (found != known && found != known + 1) Fail(std::to_string(found) + ' ' + what + ", not " + std::to_string(known));
        known = found;
    }

    // The clock goes on from the seconds of earlier starts, so the times of the lines can be
    // compared across a kill.
    void Pass(float seconds) { world->Play(seconds), memory.now = before + Clock::Now(); }

    void Photograph()
    {
        if (hasWindow) return;                              // of the test that ran before: it can't be used from here
        if (CameraScript::CaptureForGallery(*Board().object)) ++memory.pictures;
    }

    void TakeTurns()
    {
        UserDataManager::Instance->Switch(NameOf(Random(memory.others + 1)));
    }

    static std::string NameOf(int child) { return "Child " + std::to_string(child + 1); }

    void Earn()
    {
        // "Child 12" without its first six characters gives 12, and so index 11.
        auto& steps = memory.children[std::stoi(UserDataManager::CurrentUser().substr(6)) - 1].steps;
        // Twenty steps go to certificate 3, the next twenty to certificate 4, and then a new child
        // comes: with others at 0, it is Child 2.
        if (steps[1] == 20) return void(memory.others += UserDataManager::Instance->CreateNewUserXML(NameOf(memory.others + 1)));
        bool isSecond = steps[0] == 20;
        CertificatesManager::Instance->updateCertificateStauts(3 + isSecond, "");
        ++steps[isSecond];
    }

    void LookAt(int child)
    {
        auto data = XMLParser::ParseXML(NameOf(child) + ".xml", XMLParser::PersistantResource, true);
        if (!data) Fail(NameOf(child) + " cannot be read");
        for (int i = 0; i < 2; ++i) {
            auto row = data->document_element().child("CertificateData").find_child_by_attribute("id", i ? "4" : "3");
            FindAll(memory.children[child].steps[i], row.attribute("completeCount").as_int(), "steps of " + NameOf(child));
            // The date must be there at 20 steps and at no other count, so both have to reach the
            // file together.
            if ((memory.children[child].steps[i] == 20) != bool(*row.attribute("completeDate").value()))
                Fail("a certificate hangs with the wrong child");
        }
    }

    void Paint(int line)
    {
        auto& kept = memory.lines[line];
        // Until the stroke is read back its colour is unknown, and a kill in mid-drag makes no
        // demand on the line. before keeps the old colour for a stroke that was finished but not
        // yet saved.
        kept = {Treasures::unknown, kept.color, memory.now};
        Board().UpdatePaintColor(PaintColor(Random(6)));    // white comes later
        Do("drag " + On(line, -100) + " to " + On(line, 100) + " in 0.1");
        kept.color = ColorOf(line);
        if (kept.color == 0xffffff) Fail("no finger reaches the board");
    }

    void LookAtLine(int line)
    {
        auto& kept = memory.lines[line];
        int found = ColorOf(line);
        // If play had come to 30 seconds, a line begun at 28.5 may still show its old colour,
        // while one begun at 27 must be there.
        bool mayMiss = kept.time > before - 2;
        if (kept.color != Treasures::unknown && found != kept.color && !(mayMiss && found == kept.before))
            Fail("line " + std::to_string(line) + " is lost");
        kept = {found, found, 0};
    }

    TexturePainter& Board() { return *garden->FindFirst<TexturePainter>(); }
    static float Height(int line) { return float(line) * 20 - 150; }
    std::string On(int line, float x) { return At(*garden->FindNamed("_texturePainter"), {x, Height(line)}); }
    int ColorOf(int line)
    {
        auto* pixel = Board().GetTexture().At(256, int((Height(line) + 192) / 384 * 512));
        return pixel[0] << 16 | pixel[1] << 8 | pixel[2];
    }

    Treasures& memory;
    double before;                                          // seconds of play until this start
    bool hasWindow = Window::IsOpen();
};

}

TEST_CASE("killed at any moment of a busy minute, also on a full disk, the game finds every child again")
{
    KillAgainAndAgain<BusyMinute, Memory>(400, 1500);
}

TEST_CASE("killed at any moment, the game has every certificate and picture, and lost two seconds of a painting at most")
{
    // The delay doesn't wrap here: the last start waits 39 * 3737 = 145743 microseconds.
    KillAgainAndAgain<BusyArtist, Treasures>(40, 200000);
}
