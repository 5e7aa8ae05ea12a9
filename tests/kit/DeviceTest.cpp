#include "Actor.h"
#include "OwnData.h"
#include "kit/device/desktop.h"
#include <unistd.h>

static std::string Setting(const char* name) { auto* value = std::getenv(name); return value ? value : ""; }

/// A device that only takes down what it is asked.
struct Pretending {
    Play play;
    Pretending() { Device::answers = {}, Device::Asked(); }
    ~Pretending() { Device::answers = {}; }
};

TEST_CASE("errands are taken down, and end as tests choose")
{
    Pretending p;
    Device::answers.installed = {"com.example.chat"};
    Device::answers.ends = {{"share", {.seconds = 2}}, {"print", {.error = "no paper"}}, {"fetch review", {.never = true}}};
    auto share = Device::Share({"/tmp/lion.png", "Tallymoons", "Look", "at this", "com.example.chat"});
    auto print = Device::Print("/tmp/lion.png", "Certificate", true);
    auto review = Device::FetchReview();
    auto post = Device::Post("https://example.org/form", {{"feedback", "more lions"}, {"language", "EN"}});
    CHECK(Device::Launch("com.example.chat"));
    CHECK(!Device::Launch("com.example.maps"));
    CHECK(Device::Asked() == "share /tmp/lion.png | com.example.chat | Tallymoons | Look | at this\nprint /tmp/lion.png | Certificate\nfetch review\n"
                             "post https://example.org/form | feedback=more lions | language=EN\nlaunch com.example.chat\n");
    CHECK(!post->done);
    p.play.Frames(2);
    CHECK(post->done);
    CHECK(post->code == 200);
    CHECK(print->error == "no paper");
    CHECK(!share->done);
    p.play.world.Play(2);
    CHECK(share->done);
    p.play.world.Play(100);
    CHECK(!review->done);
}

TEST_CASE("language and country are those of the locale")
{
    Pretending p;
    auto usual = Setting("LC_ALL");
    for (auto [locale, language, country] : {std::array{"pt_BR.UTF-8", "pt", "BR"}, {"zh_TW", "zh-TW", "TW"},
        {"sr@latin", "sr", ""}, {"C.UTF-8", "", ""}, {"POSIX", "", ""}}) {
        setenv("LC_ALL", locale, 1);
        CHECK(Device::Language() == language);
        CHECK(Device::Country() == country);
    }
    setenv("LC_ALL", usual.c_str(), 1);                             // an empty one counts as none
}

TEST_CASE("only links that a browser may have are opened")
{
    Pretending p;
    for (auto link : {"https://example.org/a?b=c#d", "http://example.org", "mailto:lion@example.org", "market://details?id=org.example", "samsungapps://ProductDetail/org.example"}) {
        CHECK(Device::OpenLink(link));
        CHECK(Device::Asked() == std::string("open ") + link + "\n");
    }
    for (auto link : {"", "file:///etc/passwd", "javascript:alert(1)", "--help", "https://example.org/a b", "https://example.org/\n", " https://example.org"}) {
        CHECK(!Device::OpenLink(link));
        CHECK(Device::Asked() == "");
        CHECK(Errors().starts_with("refused to open the link"));
    }
}

TEST_CASE("a desktop hands over what it is asked, never through a shell")
{
    OwnData data;
    auto tools = data.folder + "/bin", taken = data.folder + "/taken", path = Setting("PATH"), home = Setting("HOME");
    for (auto name : {"xdg-open", "xdg-email", "gtk-launch"}) {
        REQUIRE(WriteFile(tools + "/" + name, "#!/bin/sh\nfor word; do echo \"[$word]\"; done >>" + taken + "\n"));
        std::filesystem::permissions(tools + "/" + name, std::filesystem::perms::owner_all);
    }
    setenv("PATH", (tools + ":" + path).c_str(), 1);
    setenv("HOME", data.folder.c_str(), 1);
    setenv("XDG_DATA_HOME", data.folder.c_str(), 1);
    unsetenv("XDG_CONFIG_HOME");
    REQUIRE(WriteFile(data.folder + "/.config/user-dirs.dirs", "# yours\nXDG_PICTURES_DIR=\"$HOME/Bilder\"\n"));
    REQUIRE(WriteFile(data.folder + "/applications/org.example.Maps.desktop", ""));
    REQUIRE(WriteFile(data.folder + "/lion.png", "a lion"));
    auto picture = data.folder + "/Bilder/lion.png", second = data.folder + "/Bilder/lion 2.png";

    CHECK(Desktop::OpenLink("https://example.org/?a=$(reboot)&b=`reboot`;").error == "");
    CHECK(ReadFile(taken) == "[https://example.org/?a=$(reboot)&b=`reboot`;]\n");
    std::filesystem::remove(taken);

    CHECK(Desktop::IsInstalled("org.example.Maps"));
    CHECK(!Desktop::IsInstalled("../applications/org.example.Maps"));
    CHECK(Desktop::Launch("org.example.Maps").error == "");
    std::filesystem::remove(taken);

    CHECK(Desktop::Share({data.folder + "/lion.png", "", "Look", "at 'this'", ""}).error == "");
    CHECK(ReadFile(taken) == "[--utf8]\n[--subject]\n[Look]\n[--body]\n[at 'this']\n[--attach]\n[" + picture + "]\n");
    CHECK(Desktop::Share({data.folder + "/lion.png", "", "", "", ""}).error == "");
    CHECK(ReadFile(picture) == "a lion");
    CHECK(ReadFile(second) == "a lion");                            // the first one stays
    CHECK(Desktop::Share({data.folder + "/nothing.png", "", "", "", ""}).error.starts_with("cannot keep"));
    CHECK(Desktop::Post("http://example.org", {}).error != "");
    setenv("PATH", path.c_str(), 1), setenv("HOME", home.c_str(), 1), unsetenv("XDG_DATA_HOME");
}

TEST_CASE("a form goes to a server that can prove who it is, and to no other")
{
    Pretending p;
    OwnData data;
    auto certificate = data.folder + "/server.pem";
    REQUIRE(std::system(("openssl req -x509 -newkey rsa:2048 -nodes -days 2 -subj /CN=localhost -addext subjectAltName=DNS:localhost -keyout "
                         + certificate + " -out " + certificate + " 2>/dev/null").c_str()) == 0);
    auto* server = popen(("timeout 60 /usr/bin/python3 " TEST_FILES "/kit/form_server.py " + certificate + " 3").c_str(), "r");
    int port = 0;
    REQUIRE(std::fscanf(server, "%d", &port) == 1);
    auto address = "https://localhost:" + std::to_string(port);

    Device::isReal = true;
    auto post = [&](const std::string& path) {
        auto errand = Device::Post(address + path, {{"feedback", "a & b = Zoë?"}, {"language", ""}});
        while (!errand->done) p.play.Frames(1), usleep(1000);
        return *errand;
    };
    auto unknown = post("/200");
    CHECK(unknown.error != "");
    CHECK(unknown.reply == "");
    setenv("SSL_CERT_FILE", certificate.c_str(), 1);
    auto known = post("/200"), refused = post("/500");
    CHECK(known.error == "");
    CHECK(known.code == 200);
    CHECK(known.reply == "feedback=a%20%26%20b%20%3D%20Zo%C3%AB%3F&language=");
    CHECK(refused.error == "the server answered 500");
    unsetenv("SSL_CERT_FILE");
    Device::isReal = false;
    pclose(server);
}

TEST_CASE("a second start hands its link to the game that runs, which takes it once")
{
    OwnData data;
    CHECK(Desktop::NextLink() == "");
    CHECK(Desktop::HandOver("https://example.org/?event=trainmode"));
    CHECK(Desktop::NextLink() == "https://example.org/?event=trainmode");
    CHECK(Desktop::NextLink() == "");
}
