/*
 * Puts small values and whole files through Prefs, ReadFile and WriteFile, and checks what can
 * still be read after things went wrong. The tests that store values work in the folder of an
 * OwnData, whose Reopen plays the part of a new start, so a check after it sees what reached the
 * disk. Failures are provoked for real: with a torn last line, a limit on file size, and a child
 * process that is killed again and again.
 */
#include "Actor.h"
#include "OwnData.h"
#include "kit/files/prefs.h"
#include <atomic>
#include <csignal>
#include <sys/mman.h>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

TEST_CASE("small values come back as they were, also after a start")
{
    NoOtherErrors atEnd;
    OwnData data;
    const std::string odd = "Zoë\n\"\\\t";
    Prefs::Set("count", 1);
    Prefs::Set("count", -7);
    Prefs::Set("volume", 0.1f);
    Prefs::Set(odd, odd);
    Prefs::Set("none", "");
    Prefs::Set("gone", 3);
    Prefs::Delete("gone");
    // The first round reads what was just set. Reopen then runs as the loop's step, so the second
    // round reads the same values back from disk.
    for (int start = 0; start < 2; ++start, data.Reopen()) {
        CHECK(Prefs::GetInt("count", 5) == -7);
        CHECK(Prefs::GetFloat("volume") == 0.1f);
        CHECK(Prefs::GetText(odd) == odd);
        CHECK(Prefs::Has("none"));
        CHECK(!Prefs::Has("gone"));
        CHECK(Prefs::GetInt("gone", 5) == 5);
        // The key exists but holds text that is no number, so the fallback 5 comes back.
        CHECK(Prefs::GetInt(odd, 5) == 5);
    }
    Prefs::DeleteAll();
    data.Reopen();
    CHECK(!Prefs::Has("count"));
}

TEST_CASE("a line that a power cut broke costs only itself")
{
    NoOtherErrors atEnd;
    OwnData data;
    Prefs::Set("stars", 4);
    auto journal = *ReadFile(data.folder + "/prefs.txt");
    // The added piece has no closing quote, bracket or line end. The old 4 must survive it, and so
    // must "moons", which is written after the broken piece.
    CHECK(WriteFile(data.folder + "/prefs.txt", journal + "\n[\"stars\",\"1"));
    data.Reopen();
    Prefs::Set("moons", 2);
    data.Reopen();
    CHECK(Prefs::GetInt("stars") == 4);
    CHECK(Prefs::GetInt("moons") == 2);
}

TEST_CASE("what a full disk did not take is written with the next change")
{
    OwnData data;
    Prefs::Set("stars", 4);
    // Writing past the limit raises SIGXFSZ, which ends the process by default. Ignored, it lets
    // the write fail with an error instead.
    std::signal(SIGXFSZ, SIG_IGN);
    // Only the soft limit drops to 20 bytes. The hard one stays open, so the usual limit can be
    // set again afterwards.
    rlimit usual, tight{20, RLIM_INFINITY};
    getrlimit(RLIMIT_FSIZE, &usual), setrlimit(RLIMIT_FSIZE, &tight);
    Prefs::Set("moons", 2);
    Prefs::Set("moons", 3);
    setrlimit(RLIMIT_FSIZE, &usual);
    CHECK(Errors().starts_with("cannot write " + data.folder + "/prefs.txt: "));
    CHECK(Prefs::GetInt("moons") == 3);
    Prefs::Set("suns", 1);
    data.Reopen();
    for (auto [key, value] : {std::pair("stars", 4), {"moons", 3}, {"suns", 1}}) CHECK(Prefs::GetInt(key) == value);
}

TEST_CASE("killed at any moment, a start finds the old value or the new one")
{
    OwnData data;
    // A shared mapping stays common to parent and child after fork, and its count outlives the
    // killed child.
    void* shared = mmap(nullptr, sizeof(int), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
    auto& saved = *new (shared) std::atomic<int>(0);
    auto diary = data.folder + "/diary";
    // Twenty thousand equal letters and then the number: day 27 gives 'b' (27 % 26 = 1) and "27".
    // A page mixed from two days equals neither.
    auto page = [](int day) { return std::string(20000, char('a' + day % 26)) + std::to_string(day); };

    auto play = [&] {
        int day = Prefs::GetInt("day");
        auto text = ReadFile(diary);
        // The count rises only after both writes. Killed in between with saved at 7, the child
        // leaves day 7 or 8, and the diary likewise.
        if (day != saved && day != saved + 1) _exit(1);
        if (text && *text != page(saved) && *text != page(saved + 1)) _exit(2);
        for (;; ++saved) {
            Prefs::Set("day", saved + 1);
            if (!WriteFile(diary, page(saved + 1))) _exit(3);
        }
    };
    for (int start = 0; start < 200; ++start) {
        int before = saved, end = 0;
        pid_t player = fork(), gone = 0;
        if (player == 0) play();
        while (saved == before && !gone) usleep(100), gone = waitpid(player, &end, WNOHANG);
        // The delay differs from start to start, between 0 and 999 microseconds: start 30 waits
        // 1110 % 1000 = 110.
        usleep(start * 37 % 1000);
        kill(player, SIGKILL);
        if (!gone) waitpid(player, &end, 0);
        // A child that found a wrong value left by _exit, so its end is no signal and the test
        // stops here.
        REQUIRE(WIFSIGNALED(end));
    }
    munmap(shared, sizeof(int));
}

TEST_CASE("what cannot be read or written is said")
{
    OwnData data;
    CHECK(!ReadFile(data.folder + "/nothing"));
    CHECK(!ReadFile("/"));
    CHECK(!WriteFile("/dev/null/file", "text"));
    CHECK(Errors().starts_with("cannot write /dev/null/file: "));
    CHECK(WriteFile(data.folder + "/empty", ""));
    // An empty file gives an empty text, which is not the same as no result.
    CHECK(ReadFile(data.folder + "/empty") == "");
}
