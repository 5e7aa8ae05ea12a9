/*
 * Components of a scene to play with: greetings on a board that turns, stars that light up, a name
 * field with ways to the other scenes, and toys to drag into a box. Toy and Gift meet through the
 * drag: the box hangs the toy under its child Inside, and at the end of the drag the toy looks at
 * its parent's name to decide whether to fly home. This needs OnDrop to come before OnDragEnd.
 */
#include "kit/files/pack.h"
#include "kit/kit.h"
#include "kit/text/rtl.h"
#include "kit/ui/field.h"

namespace {

struct Greeting { const char *language, *code, *words; bool fromRight = false; };
constexpr Greeting greetings[] = {
    {"English", "EN", "Hello!"}, {"العربية", "AR", "مرحبًا!", true}, {"हिन्दी", "HI", "नमस्ते!"}, {"ไทย", "TH", "สวัสดีจ้ะ"},
    {"Español", "ES", "¡Hola!"},
    {"中文", "ZHsi", "你好!"}, {"Русский", "RU", "Привет!"}, {"தமிழ்", "TA", "வணக்கம்!"}, {"日本語", "JA", "こんにちは!"}, {"বাংলা", "BN", "নমস্কার!"}};

/// Says hello in the language that was chosen: the board turns over and shows the words.
class Greetings : public Component {
    void Bind(Binder& b) override { b("board", board)("OnChoose", &Greetings::OnChoose); }

    void AtCreation() override
    {
        for (auto& greeting : greetings) {
            Object& row = Create("UI/LanguageRow", *object);
            row.name = greeting.code;
            row.anchor = {{0.5f, 1}, {0.5f, 1}};
            // Measured down from the top edge: row 2 stands at -44 - 172 = -216.
            row.position = {0, -44 - 86.0f * row.Order()};
            Write(*row.Get<Text>("Name"), greeting.language, greeting);
        }
        // The rows hang from the top, so the height has to grow with the table: ten greetings make
        // 864.
        object->size.y = 86.0f * std::size(greetings) + 4;
        Write(*board->Get<Text>("Greeting"), greetings[0].words, greetings[0]);
    }

    static void Write(Text& text, const std::string& words, const Greeting& greeting)
    {
        text.language = greeting.code;
        text.text = greeting.fromRight ? ToUtf8(TurnRound(JoinLetters(ToUtf32(words), Digits::Arabic))) : words;
    }

    // A turn still under way is stopped first, or two coroutines would turn the board and write on
    // it at once.
    void OnChoose(Ref<Object> row) { Stop("turn"), Run(TurnTo(row->Order()), "turn"); }

    Routine TurnTo(int choice)
    {
        // At 90 degrees the board is seen edge-on, so the words change while nobody can read them.
        co_await Rotate(board, {90, 0, 0}, 0.2f).By(InQuad);
        Write(*board->Get<Text>("Greeting"), greetings[choice].words, greetings[choice]);
        co_await Rotate(board, {}, 0.5f).By(OutBack);
    }

    Ref<Object> board;
};
REGISTER(Greetings)

/// Five stars that light up one by one.
class Stars : public Component {
public:
    int lit = 0;

    void More()
    {
        // lit is both the count and the index of the next star, so at 5 there is none left; the
        // object needs five children with an Image.
        if (lit == 5) return;
        auto star = object->Children()[lit++]->Get<Image>();
        star->sprite = Assets::FindSprite("ui/star");
        Punch(star->object, &Object::scale, {0.5f, 0.5f}, 0.5f, 4);
        Create("Effects/StarBurst", *star->object).Destroy(2);
    }

private:
    void Bind(Binder& b) override { b("lit", lit); }
};
REGISTER(Stars)

class Playground : public Component {
    void Bind(Binder& b) override
    {
        b("name", name)("whom", whom)("OnMore", &Playground::OnMore)("OnName", &Playground::OnName)
         ("OnLetters", &Playground::OnLetters)("OnFair", &Playground::OnFair);
    }
    void OnMore() { object->FindFirst<Stars>()->More(); }
    void OnName() { whom->text = name->label->text; }
    // The number is a place in World::scenes, counted from 0: 1 is Letters and 2 is Fair, so the
    // order in main matters here.
    void OnLetters() { World::Current().LoadScene(1); }
    void OnFair() { World::Current().LoadScene(2); }

    Ref<InputField> name;
    Ref<Text> whom;
};
REGISTER(Playground)

/// Follows the finger, and goes home unless a box takes it.
class Toy : public Component, public HandlesDrag {
    void AtFirstFrame() override { home = object->WorldPosition(); }
    void OnDragBegin(Pointer&) override
    {
        object->Get<Image>()->takesTaps = false;                    // what lies under it gets the drop
        Scale(object, {1.1f, 1.1f, 1}, 0.15f);
    }
    void OnDrag(Pointer& finger) override { object->SetWorldPosition(finger.World()); }
    void OnDragEnd(Pointer&) override
    {
        Scale(object, {1, 1, 1}, 0.15f);
        // A toy in the box keeps takesTaps off, so fingers pass through it from now on.
        if (object->Parent()->name == "Inside") return;
        object->Get<Image>()->takesTaps = true;
        MoveInWorld(object, home, 0.5f).By(OutBack);
    }

    Vec3 home;
};
REGISTER(Toy)

/// A box that closes over the toy it is given.
class Gift : public Component, public HandlesDrop {
    void Bind(Binder& b) override { b("isFull", isFull); }
    void OnDrop(Pointer& finger) override
    {
        // The exchange sets the mark and gives back the old one, so a second toy is not taken and
        // flies home by its own OnDragEnd.
        if (std::exchange(isFull, true)) return;
        // The toy keeps its place in the world under the new parent, so Close moves it on from
        // where it was dropped.
        finger.dragged->MoveUnder(*object->Find("Inside"), Keep::World);
        Run(Close(finger.dragged));
    }
    Routine Close(Ref<Object> toy)
    {
        // The toy's rise is awaited, its fall is not: the lid comes down at the same time. The lid
        // needs 0.35 seconds against 0.3 for the fall, so the box gives its jolt when both are
        // done.
        co_await Move(toy, {0, 20}, 0.25f).By(OutQuad);
        Move(toy, {0, -60}, 0.3f).By(InQuad);
        Rotate(object->Find("Lid"), {}, 0.3f);
        co_await Move(object->Find("Lid"), {0, 24}, 0.35f).By(OutBounce);
        Punch(object, &Object::scale, {0.08f, -0.08f}, 0.4f, 4);
    }

    bool isFull = false;
};
REGISTER(Gift)

}
