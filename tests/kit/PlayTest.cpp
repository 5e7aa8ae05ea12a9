/*
 * Tests how a story file is split into commands, how the program's options are read, and how
 * ScriptPlayer carries commands out. Do() returns an answer, empty when there is nothing to tell,
 * and throws with the reason on failure; objects are named by the end of their path. The device
 * case first sets the answers by command, then makes the requests, lets time pass with wait and
 * looks at the results. Those answers are static, so the case empties them before and after.
 */
#include "Actor.h"
#include "OwnData.h"
#include "kit/device/device.h"
#include "kit/files/delivery.h"
#include "kit/files/pack.h"
#include "kit/play/options.h"
#include "kit/play/player.h"
#include "kit/play/script.h"
#include "kit/sound/sound.h"

TEST_CASE("a story is read command by command, and knows where each stands")
{
    OwnData data;
    auto path = data.folder + "/story.txt";
    REQUIRE(WriteFile(path, "until Main 20      # it comes   late\n\n  # a remark\ntap Yes   tap No\r\ntype #1  \nexpect value Sky Image.color = #ff0000"));
    Script story(path);
    std::string read;
    while (auto command = story.Next(true)) read += story.Place().substr(data.folder.size()) + ' ' + *command + '\n';
    CHECK(read == "/story.txt:1 until Main 20\n/story.txt:4 tap Yes\n/story.txt:4 tap No\n/story.txt:5 type #1\n/story.txt:6 expect value Sky Image.color = #ff0000\n");
    for (auto wrong : {"/nothing", "/"}) CHECK_THROWS(Script(data.folder + wrong));
}

TEST_CASE("a wrong option is told in one line")
{
    auto read = [](std::vector<const char*> words) {
        words.insert(words.begin(), "tallymoons");
        return ProgramOptions::Read(int(words.size()), const_cast<char**>(words.data()));
    };
    auto options = read({"--size", "1024x768", "--at", "2026-12-22T10:00:00Z", "--seed", "7", "--story", "-", "--headless"});
    CHECK(options.width == 1024);
    // Seconds since 1970 in UTC.
    CHECK(options.at == 1797933600);
    CHECK(options.seed == 7);
    // 0x7 has the right form but is refused for its width of 0.
    const std::pair<std::vector<const char*>, const char*> cases[] = {
        {{"--sise", "1x1"}, "there is no option '--sise'; --help lists them all"}, {{"--size"}, "--size wants a value"},
        {{"--size", "1024"}, "'1024' is not a size such as 1280x720"},             {{"--size", "0x7"}, "'0x7' is not a size such as 1280x720"},
        {{"--seed", "x"}, "'x' is not a whole number"},                            {{"--at", "noon"}, "'noon' is not a time such as 2026-12-22T10:00:00Z"}};
    for (auto& [words, told] : cases) CHECK_THROWS_WITH(read(words), told);
}

TEST_CASE("objects go by the end of their path, as long as one active object fits")
{
    OwnData data;
    Play play;
    Object& popup = Create("UIScreens/QuitConformPopup", play.scene);
    ScriptPlayer player;
    // These run in order: expect needs the prefs set just before. find also looks at texts, as
    // 'stop' is in no name but in what the question says.
    const std::pair<const char*, const char*> answers[] = {
        {"text Yes", "Yes"},
        {"text QuitConformPopup/Panel/No", "No"},
        {"value Panel/Yes Image.sprite", "wide_orange"},
        {"value Yes alpha", "1"},
        {"find stop", "Scene/QuitConformPopup(Clone)/Panel/Question: Do you want to stop?\n"},
        {"prefs stars 5", ""},
        {"expect prefs stars = 5", ""},
        {"see Yes/Label", ""},
        {"miss lioness", ""}};
    for (auto& [command, answer] : answers) CHECK(player.Do(command) == answer);

    const std::pair<const char*, const char*> failures[] = {
        {"text Label", "several are called 'Label':\n    Scene/QuitConformPopup(Clone)/Panel/Yes/Label\n    Scene/QuitConformPopup(Clone)/Panel/No/Label"},
        {"see lioness", "there is no 'lioness'"},
        {"miss Yes", "'Yes' is there"},
        {"expect text Yes = No", "it is 'Yes'"},
        {"value Yes Image.colour", "'Yes' has no 'Image.colour'"},
        {"until lioness 3", "after 3 s there is still no 'lioness'"},
        {"drag Yes in 2", "drag WHAT to WHERE in SECONDS"},
        {"release 2", "finger 2 is not down"},
        {"miss", "miss what?"},
        {"wait inf", "'inf' is not a number"},
        {"pause -5", "time only goes forwards"},
        {"dance", "there is no command 'dance'"},
        {"device print breaks", "no device is 'print breaks'"},
        {"device free much", "'much' is no such number"},
        {"device download fails badly", "a download does not fail with 'badly', but with NetworkError and its like"},
        {"bring nothing", "there is no folder 'nothing' beside the story"}};
    Clock::speed = 0;                               // also then no wait is endless
    for (auto& [command, reason] : failures) CHECK_THROWS_WITH(player.Do(command), reason);

    // Yes itself stays switched on; hiding its parent is enough for a tap on it to be refused.
    popup.Find("Panel")->Hide();
    CHECK_THROWS_WITH(player.Do("tap Yes"), "hidden is 'Yes'");
    play.scene.Add<SoundSource>().PlayOnce(Assets::FindClip("right"));
    // Asking takes the answer away, so asking again gives nothing; log and asked do the same.
    CHECK(player.Do("heard").ends_with(" right\n"));
    CHECK(player.Do("heard") == "");
    Log::Fail("a cloud fell down");
    CHECK(player.Do("log error") == "a cloud fell down\n");
    CHECK(player.Do("log error") == "");
    Errors();
}

TEST_CASE("of several objects with one name each has its number")
{
    Play play;
    ScriptPlayer player;
    for (auto name : {"Apple", "Pear", "Apple(Clone)", "Apple(Clone)"}) play.scene.AddChild(name).AddChild("Stalk");
    CHECK(player.Do("find Stalk") == "Scene/Apple/Stalk\nScene/Pear/Stalk\nScene/Apple(Clone)[1]/Stalk\nScene/Apple(Clone)[2]/Stalk\n");
    // (Clone) may be left out, but the number stays that of the full name: Apple[2] is
    // Apple(Clone)[2]. The plain Apple is not counted with them, so there is no Apple[3], and
    // Pear, being alone, has no number.
    for (auto known : {"Apple(Clone)[2]", "Apple[2]/Stalk", "Scene/Pear"}) CHECK(player.Do(std::string("see ") + known) == "");
    for (auto unknown : {"Apple[3]", "Pear[1]", "[1]"}) CHECK_THROWS(player.Do(std::string("see ") + unknown));
}

TEST_CASE("a story says what the device is like, and sees what it was asked to do")
{
    OwnData data;
    Play play;
    Device::answers = {}, Device::Asked();
    ScriptPlayer player;
    // A later command overrides an earlier one about the same thing: maps is lacking in the end,
    // and 'post works' lifts the 8 s, so the post is done after 4. For the download, time and
    // error go together: nothing after 4 s, the error after 6.
    for (auto command : {"device offline", "device country IN", "device free 20", "device has chat", "device has maps", "device lacks maps",
                         "device print fails there is no printer", "device post takes 8", "device post works", "device share never ends",
                         "device download takes 5", "device download fails NetworkError"}) player.Do(command);
    CHECK(!Device::HasNetwork());
    CHECK(Device::Country() == "IN");
    // The command counts in units of 1 << 20 bytes, so 20 gives 20971520.
    CHECK(Device::FreeSpace() == 20 << 20);
    CHECK(Device::IsInstalled("chat"));
    CHECK(!Device::IsInstalled("maps"));

    auto print = Device::Print("lion.png", "Lion", true), post = Device::Post("https://example.org", {{"stars", "5"}}),
        share = Device::Share({"lion.png"});
    auto pack = Delivery::Fetch("mode_fishing");
    player.Do("wait 4");
    CHECK(print->error == "there is no printer");
    CHECK(post->done);
    CHECK(!share->done);
    CHECK(!pack->done);
    player.Do("wait 2");
    CHECK(pack->error == Delivery::Error::NetworkError);
    // What was asked is listed whatever became of it: print failed and share never ended.
    CHECK(player.Do("asked") == "print lion.png | Lion\npost https://example.org | stars=5\nshare lion.png |  |  |  | \n");
    CHECK(player.Do("asked") == "");
    Device::answers = {}, Delivery::courses = {};
}

TEST_CASE("a story holds a key, and hears of a link")
{
    Play play;
    ScriptPlayer player;
    player.Do("key Left down");
    player.Do("wait 1");
    CHECK(Input::IsDown("Left"));
    player.Do("key Left up");
    CHECK(!Input::IsDown("Left"));
    std::string arrived;
    auto listening = Device::LinkArrived.Subscribe([&](std::string link) { arrived = link; });
    player.Do("link https://example.org/gift");
    CHECK(arrived == "https://example.org/gift");
    // Device::link is static and outlasts this case.
    Device::link.clear();
}
