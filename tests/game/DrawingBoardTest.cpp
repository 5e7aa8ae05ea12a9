#include "Garden.h"
#include "game/frame/gameInputController.h"
#include "game/garden/TexturePainter.h"

namespace {

struct Painting : InTheGarden {
    Painting() { Shows("DrawingBoard"); }
    TexturePainter& Board() { return *garden->FindFirst<TexturePainter>(); }
    /// A place on the paper, in units from its middle.
    std::string On(float x, float y) { return At(*garden->FindNamed("_texturePainter"), {x, y}); }
    void Line(float x, float y, float toX, float toY) { Do("drag " + On(x, y) + " to " + On(toX, toY) + " in 0.2"), world->Play(0.1f); }
    std::string ColorAt(float x, float y)
    {
        auto* p = Board().GetTexture().At(int((x + 192) / 384 * 512), int((y + 192) / 384 * 512));
        return std::to_string(p[0]) + ' ' + std::to_string(p[1]) + ' ' + std::to_string(p[2]);
    }
};

}

TEST_CASE("each pencil paints its own colour, two fingers two lines, and the meadow stands still meanwhile")
{
    struct Lead { const char *pencil, *color; };
    static constexpr Lead leads[] = {{"Left/Orange", "255 128 0"}, {"Left/Yellow", "255 255 0"}, {"Left/Green", "0 255 0"},
        {"Left/Skyblue", "76 204 255"}, {"Left/Blue", "0 0 255"},
        {"Right/Purple", "178 51 178"}, {"Right/Pink", "255 191 204"}, {"Right/Brown", "128 64 0"}, {"Right/Black", "0 0 0"},
        {"Right/Gray", "128 128 128"}, {"Right/White", "255 255 255"},
        {"Left/Red", "255 0 0"}};
    Painting child;
    float place = child.Meadow().Content->position.x;
    child.Line(-60, 150, 60, 150);
    CHECK(child.ColorAt(0, 150) == "255 0 0");              // one pencil is out from the start
    for (auto& [pencil, color] : leads) {
        CAPTURE(pencil);
        child.Do("tap DrawingBoard/" + std::string(pencil));
        child.Line(-60, 0, 60, 0);                          // at once, while the pencil still comes out
        CHECK(child.ColorAt(0, 0) == color);
        child.world->Play(0.6f);
    }
    child.Do("press 1 " + child.On(-100, -50)), child.Do("press 2 " + child.On(100, -50));
    child.Do("move 1 " + child.On(-100, -100) + " 0.1"), child.Do("move 2 " + child.On(100, -100) + " 0.1");
    child.Do("release 1"), child.Do("release 2");
    CHECK(child.ColorAt(-100, -75) == "255 0 0");
    CHECK(child.ColorAt(100, -75) == "255 0 0");
    CHECK(child.ColorAt(0, -75) == "255 255 255");
    CHECK(child.Meadow().Content->position.x == place);
}

TEST_CASE("the duster is pointed out to who paints and never wipes, and the colour comes back after it")
{
    Painting child;
    child.Line(-60, 0, 60, 0);
    CHECK(!child.Sees("DusterHighlight"));
    child.Line(-60, 50, 60, 50);
    CHECK(child.Sees("DusterHighlight"));

    child.Do("press 1 " + child.On(110, -204)), child.Do("move 1 " + child.On(-80, 0) + " 0.2"), child.Do("move 1 " + child.On(80, 0) + " 0.2");
    CHECK(child.Sees("DusterMoving"));
    CHECK(!child.Sees("DusterHighlight"));
    child.Do("release 1"), child.world->Play(0.6f);
    CHECK(!child.Sees("DusterMoving"));
    CHECK(child.ColorAt(0, 0) == "255 255 255");
    CHECK(child.ColorAt(0, 50) == "255 0 0");
    child.Line(-60, -50, 60, -50), child.Line(-60, -80, 60, -80);
    CHECK(child.ColorAt(0, -50) == "255 0 0");
    CHECK(!child.Sees("DusterHighlight"));                  // she knows it now

    child.Do("press 1 " + child.On(110, -204)), child.Do("move 1 " + child.On(0, -50) + " 0.2");
    gameInputController::Instance->DisableInputForDelay(0.1f);
    child.world->Play(0.5f);
    CHECK(!child.Sees("DusterMoving"));                     // the finger is lost, not the duster
}

TEST_CASE("a drawing is there again after a kill, and a damaged one is kept aside and makes an empty board")
{
    Painting child;
    child.Line(-60, 0, 60, 0), child.world->Play(1);
    auto stored = ReadFile(TexturePainter::savedTextureFile());
    REQUIRE(stored);
    child.Line(-60, 50, 60, 50);
    child.Leaves();
    CHECK(ReadFile(TexturePainter::savedTextureFile()) != stored);

    REQUIRE(WriteFile(TexturePainter::savedTextureFile(), *stored));        // the second line was never saved
    child.Enters(), child.Shows("DrawingBoard");
    CHECK(child.ColorAt(0, 0) == "255 0 0");
    CHECK(child.ColorAt(0, 50) == "255 255 255");
    child.Leaves();

    REQUIRE(WriteFile(TexturePainter::savedTextureFile(), stored->substr(0, 100)));
    child.Enters();
    CHECK(ReadFile(TexturePainter::savedTextureFile() + ".kept1") == stored->substr(0, 100));
    CHECK(child.ColorAt(0, 0) == "255 255 255");
    CHECK(LastError() == "Failed to load texture: it is damaged");
    child.Leaves();

    std::filesystem::remove(TexturePainter::savedTextureFile());
    std::filesystem::create_directory(TexturePainter::savedTextureFile());  // nobody can read that
    child.Enters(), child.Leaves();
    CHECK(std::filesystem::exists(TexturePainter::savedTextureFile() + ".kept2"));
    CHECK(LastError() == "Failed to load texture: it is damaged");
    child.errorsBefore = CountErrors();
}

TEST_CASE("whoever stands beside the board claps when the finger has gone, and nobody else")
{
    Painting child;
    auto clip = [&](const char* who) { return child.Friend(who).CharcterSkeleton->Current()->name; };
    auto& zuli = child.Friend("Zuli");
    zuli.StandOn(*child.Toy("Piano").object->Parent()), zuli.object->position.x = 5670, zuli.BecomeIdle();
    child.Do("press 1 " + child.On(-60, 0)), child.Do("move 1 " + child.On(60, 0) + " 0.2"), child.world->Play(2);
    CHECK(clip("Zuli") != "clap");
    child.Do("release 1"), child.world->Play(1);
    CHECK(clip("Zuli") == "clap");
    CHECK(clip("Pombo") != "clap");
}

TEST_CASE("a template's buttons clear, keep, fetch and forget a picture")
{
    Painting child;
    auto& board = child.Board();
    child.Line(-60, 0, 60, 0);
    board.SaveTexture(), board.UpdatePaintColor(PaintColor::Blue);
    CHECK(board.GetCurrentColor() == Color{0, 0, 1, 1});
    child.Line(-60, 0, 60, 0);
    CHECK(child.ColorAt(0, 0) == "0 0 255");
    board.LoadTexture();
    CHECK(child.ColorAt(0, 0) == "255 0 0");
    board.DeleteSavedTexture(), board.LoadTexture();        // nothing to fetch: the paper stays as it is
    CHECK(child.ColorAt(0, 0) == "255 0 0");
    board.ClearTexture();
    CHECK(child.ColorAt(0, 0) == "255 255 255");
}
