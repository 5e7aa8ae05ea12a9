#include "AtTheGate.h"
#include "game/grownups/ShopController.h"
#include "game/rewards/CertificateScript.h"
#include "game/rewards/CertificatesManager.h"
#include "game/savedata/UserDataManager.h"
#include "kit/draw/camera.h"
#include "kit/motion/skeleton.h"
#include "kit/sound/sound.h"

TEST_CASE("a certificate says when it was earned, whoever wrote it down")
{
    AtTheGate parent("ES", "es");
    for (auto [date, month, year] : {std::tuple{"March/2025", 3, 2025}, {"marzo/2025", 3, 2025}, {"mar 2025", 3, 2025},
                                     {"2025/03/14", 3, 2025}, {"March/2568", 3, 2025},
                                     {"14-03-2025", 3, 2025}, {"1741953600", 3, 2025}, {"14.13.2025", 0, 0},
                                     {"sometime/2025", 0, 2025}, {"", 0, 0}}) {
        INFO(date);
        auto read = MonthAndYear::Of(date);
        CHECK(read.month == month);
        CHECK(read.year == year);
    }
}

TEST_CASE("a certificate comes home, gets a name, and goes to the printer")
{
    AtTheGate family;
    family.world->Play(3);
    CertificatesManager::Instance->updateCertificateStauts(1, "3");
    CHECK(!CertificatesManager::Instance->isCertificateUnlock(1));
    for (int number = 1; number <= 20; ++number) CertificatesManager::Instance->updateCertificateStauts(1, std::to_string(number));
    StackManager::Instance->isBackFromGamePlay = true;
    StackManager::Instance->EventFireForScreenChange();
    family.world->Play(5);
    CHECK(family.Sees("CertificateGotMaskPopup"));
    CHECK(family.Sees("hand_click"));
    family.Do("tap Gift-Sticker");
    family.world->Play(2);
    REQUIRE(StackManager::Instance->GetPeekScreenName() == "CertificateZoomPopup");

    family.Do("tap EditIcon"), family.Do("type एमा😀"), family.Do("key Return");
    family.world->Play(0.5f);
    CHECK(UserDataManager::GetPrefsValueString("CertificateChildName") == "एमा");
    family.Do("tap btnPrint"), family.world->Play(1);
    CHECK(Device::Asked().empty());
    family.Pass();
    CHECK(Device::Asked().ends_with("Tallymoons Certificate\n"));
    family.Do("tap btnShare"), family.world->Play(1);                       // one answer is enough for a visit
    CHECK(Device::Asked().starts_with("share "));

    family.Do("tap btnClose"), family.world->Play(2);
    CHECK(family.Sees("Certificate_1"));
    family.Do("tap Certificate_1/Bn_Share"), family.world->Play(1);
    CHECK(family.Sees("GrownUPScreen"));
    family.Pass();
    CHECK(Device::Asked().starts_with("share "));                           // a card that nobody sees

    CHECK(UserDataManager::Instance->CreateNewUserXML("Ann"));
    CHECK(!CertificatesManager::Instance->isCertificateUnlock(1));
    CHECK(UserDataManager::GetPrefsValueString("CertificateChildName") == "");
}

TEST_CASE("who has shared a certificate is offered our films as the cabinet closes, once")
{
    AtTheGate family;
    family.world->Play(3);
    Prefs::Set("CurrentLaunchCountForInitalHelp", 2);
    ShopController::pages["Youtube"] = "https://example.org/films";
    UserDataManager::SetPrefsValue("CertificateChildName", "Mia");
    for (int number = 1; number <= 20; ++number) CertificatesManager::Instance->updateCertificateStauts(1, std::to_string(number));
    for (bool isOffered : {true, false}) {
        for (auto thing : {"Gift-Sticker", "Btn-Certificate", "Certificate_1/Bn_Share"})
            family.Do(std::string("tap ") + thing), family.world->Play(2);
        family.Pass(), family.world->Play(1);
        family.Do("tap Btn-Close"), family.world->Play(2);
        REQUIRE(family.Sees("YoutubeWatchVideoScreen") == isOffered);
        if (isOffered) family.Do("key Escape"), family.world->Play(1);
    }
    ShopController::pages.clear();
}

TEST_CASE("a certificate is announced to nobody but who earned it")
{
    ChildAtHome family;
    for (int item = 0; item < 20; ++item) CertificatesManager::Instance->updateCertificateStauts(4, "");
    CHECK(UserDataManager::Instance->CreateNewUserXML("Ann"));
    StackManager::Instance->isBackFromGamePlay = true;
    StackManager::Instance->EventFireForScreenChange();
    family.world->Play(5);
    CHECK(!family.Sees("CertificateGotMaskPopup"));
    family.Do("tap Gift-Sticker"), family.world->Play(2);
    family.Do("tap Btn-Certificate"), family.world->Play(1);
    auto first = StackManager::Instance->CanvasUI().FindNamed("Certificate_1");
    CHECK(first->Parent()->Children().front().get() == first.Get());        // for her none is the newest
}

TEST_CASE("the large pictures of the others are fetched by a grown-up")
{
    AtTheGate family;
    family.world->Play(3);
    for (int item = 0; item < 20; ++item) CertificatesManager::Instance->updateCertificateStauts(4, "");
    family.Do("tap Gift-Sticker"), family.world->Play(2);
    family.Do("tap Btn-Certificate"), family.world->Play(1);
    CHECK(family.Sees("Certificate_4/Btn_Download"));
    CHECK(family.Sees("Certificate_1/Lock_Icon"));
    auto edge = [](const char* part) {
        auto area = Camera::AreaOf(*StackManager::Instance->CanvasUI().FindNamed("Certificate_4")->Find(part));
        return std::pair(area.x, area.x + area.width);
    };
    CHECK(edge("certificate_name").second > edge("Bn_Share").first);        // it has the room of the buttons, too

    Device::answers.network = false;
    family.Do("tap Certificate_4/Btn_Download"), family.world->Play(1);
    CHECK(family.Sees("NoInternetConnectionErrorPopup"));
    Device::answers.network = true;
    family.Do("key Escape"), family.world->Play(1);
    family.Do("tap Certificate_4/Btn_Download"), family.world->Play(1);
    Delivery::courses["certificates_all"].seconds = 8;
    family.Pass();
    CHECK(family.Sees("Certificate_4/Icon_Downloding"));
    family.Do("tap Btn-Close"), family.world->Play(1);                      // they come all the same
    family.Do("tap Gift-Sticker"), family.world->Play(1);
    family.Do("tap Btn-Certificate"), family.world->Play(1);
    CHECK(family.Sees("Certificate_4/Icon_Downloding"));
    family.world->Play(6);
    CHECK(StackManager::Instance->GetPeekScreenName() == "CertificateZoomPopup");
    family.Do("key Escape"), family.world->Play(1);
    CHECK(family.Sees("Certificate_4/Bn_Print"));
    CHECK(!family.Sees("Certificate_4/Btn_Download"));
    CHECK(edge("certificate_name").second <= edge("Bn_Share").first);
}

TEST_CASE("the cabinet shows what was won first, and a shape of the rest")
{
    ChildAtHome child;
    child.world->Play(3);
    for (auto toy : {"7", "9"}) UserDataManager::CollectToyInXml(toy);
    CHECK(child.Sees("Gift-Sticker/badge_animation"));
    child.Do("tap Gift-Sticker"), child.world->Play(4);
    auto toys = StackManager::Instance->CanvasUI().FindNamed("Toy")->Find("Window/Content");
    REQUIRE(toys->Children().size() == 45);
    CHECK(toys->Children()[0]->name == "9");
    CHECK(toys->Children()[1]->name == "7");
    auto isWon = [&](size_t place) { return toys->Children()[place]->Get<Image>("Picture")->material.shader.empty(); };
    CHECK((isWon(1) && !isWon(2)));

    child.Do("tap Btn-Sticker"), child.world->Play(1);
    child.Do("tap Btn-Certificate"), child.world->Play(1);
    child.Do("tap Btn-Close"), child.world->Play(2);
    CHECK(!child.Sees("Gift-Sticker/badge_animation"));
}

TEST_CASE("who looks over the cabinet laughs when touched, and quick taps don't cut him short")
{
    ChildAtHome child;
    child.world->Play(3);
    child.Do("tap Gift-Sticker"), child.world->Play(4);
    auto mipsy = StackManager::Instance->CanvasUI().FindNamed("Mipsy")->Get<Skeleton>();
    Rect ears = Camera::AreaOf(*mipsy->object);
    Sounds::heard.clear();
    for (int touch = 0; touch < 4; ++touch) child.Do("tap " + std::to_string(int(ears.x)) + " 60"), child.world->Play(0.2f);
    CHECK(std::ranges::count(Sounds::heard, "laugh_mipsy", &Sounds::Heard::clip) == 1);
    CHECK(mipsy->Current()->name == "laugh");
    child.world->Play(4);
    CHECK(mipsy->Current()->name == "idle");
    CHECK(mipsy->object->scale.y == mipsy->object->scale.x);
}

TEST_CASE("the older cabinet has a page for every fifteen winnings, and keeps the newest fifty")
{
    ChildAtHome child;
    for (int i = 0; i < 52; ++i) UserDataManager::CollectStickerInXml("", 0, 0, std::to_string(i % 91 + 1));
    UserDataManager::CollectToyInXml("7");
    StackManager::Instance->SpawnUIScreen("ShowCase");
    child.world->Play(4);
    auto pages = [&](const std::string& list) {
        auto content = StackManager::Instance->CanvasUI().FindNamed(list)->Find("Window/Content");
        return std::pair(content->Children().size(), int(content->size.x / 940));
    };
    CHECK(pages("Toy-Scroll") == std::pair(size_t(1), 1));
    child.Do("tap Sticker-Button"), child.world->Play(0.5f);
    CHECK(pages("Sticker-Scroll") == std::pair(size_t(50), 4));
    CHECK(StackManager::Instance->CanvasUI().FindNamed("Sticker-Scroll")->Find("Window/Content")->Children().front()->name == "3");
    child.Do("tap Btn-Close"), child.world->Play(0.5f);
    CHECK(StackManager::Instance->GetPeekScreenName() == "MainScreen");
}
