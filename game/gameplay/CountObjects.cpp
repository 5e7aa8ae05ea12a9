#include "game/gameplay/CountObjects.h"
#include "game/content/AssetBundleManager.h"
#include "game/frame/gamePlaySound.h"
#include "game/localisation/LocaleManager.h"
#include "kit/files/pack.h"

struct CountObjects::Item {
    const char *art, *english, *audio;
    const char *oldLabelKey = "", *oldAudio = "";           // elsewhere only some have words and a voice
};

const CountObjects::Item& CountObjects::For(int number)
{
    if (!Current || CurrentNumber != number) Pick(number);
    return *Current;
}

void CountObjects::Pick(int number)
{
    static constexpr Item one{"Apple", "apple", "Apple", "APPLES"};
    static constexpr std::array items = {
        Item{"Apple", "apples", "Apples", "APPLES", "Apples"}, Item{"Ball", "balls", "Balls", "BALLS", "Balls"},
        Item{"Banana", "bananas", "Bananas"}, Item{"Butterfly", "butterflies", "Butterflies"}, Item{"Cat", "cats", "Cats", "CATS", "cats"},
        Item{"Cookie", "cookies", "Cookies"}, Item{"Cupcake", "cupcakes", "Cupcakes"}, Item{"Dog", "dogs", "Dogs"}, Item{"Duck", "ducks", "Ducks"},
        Item{"Elephant", "elephants", "Elephants", "ELEPHANTS", "Elephants"}, Item{"Fish", "fish", "Fish"},
        Item{"Flower", "flowers", "Flowers", "FLOWERS", "FLowers"}, Item{"Frog", "frogs", "Frogs", "FROGS", "Frogs"}, Item{"Kite", "kites", "Kites"},
        Item{"Strawberry", "strawberries", "Strawberries"}, Item{"Teddy bear", "teddy bears", "Teddy Bears"},
        Item{"orange", "oranges", "Oranges", "ORANGES", "Oranges"}};

    CurrentNumber = number;
    if (number == 1) return void(Current = &one);
    if (bag.empty()) {
        for (int i = 0; i < int(items.size()); ++i) bag.push_back(i);
        Shuffle(bag);
        if (bag.front() == lastIndex) std::swap(bag.front(), bag.back());
    }
    lastIndex = bag.front();
    bag.erase(bag.begin());
    Current = &items[lastIndex];
}

static bool IsEnglish() { return LocaleManager::Code() == "EN"; }

CountObjects::Words CountObjects::Label(int number)
{
    auto& item = For(number);
    if (IsEnglish()) return {"", item.english};
    auto both = LocaleManager::Instance->GetTextFromID(std::to_string(number) + " " + item.oldLabelKey);
    auto place = both.find("###");                          // the number's
    return place == both.npos ? Words() : Words{both.substr(0, place), both.substr(place + 3)};
}

Clip CountObjects::Sound(int number)
{
    auto& item = For(number);
    if (IsEnglish()) return Assets::FindClip(std::string("CountObjects/Audio/") + item.audio);
    return *item.oldAudio ? AssetBundleManager::LoadAudioFromAssetBundle(item.oldAudio) : Clip();
}

/// Some languages have one word for number and thing, or another number for each kind.
void CountObjects::SayCounted(int number)
{
    auto& voice = *gamePlaySound::Instance;
    if (IsEnglish()) return voice.soundNumAndObject(number, Sound(number));
    std::string count = std::to_string(number), kind = For(number).oldLabelKey;
    if (auto both = AssetBundleManager::LoadAudioFromAssetBundle(count + " " + kind)) return voice.PlayBtnClip(both);
    voice.soundNumAndObject(number, AssetBundleManager::LoadAudioFromAssetBundle(kind + " after " + count));
}

// ---- as large as the area allows

Object& CountObjects::Lay(Object& parent, int number, Vec3 area, const std::string& each)
{
    auto sprite = Assets::FindSprite(std::string("CountObjects/Art/") + For(number).art);
    Object& group = parent.AddChild("ObjectParent");
    for (int i = 0; i < number; ++i) {
        Object& thing = Create(each, group);
        auto onPlate = thing.Find("Thing");
        if (!onPlate) thing.size = sprite.picture ? sprite.picture->size : Vec3{100, 100};
        (onPlate ? *onPlate : thing).Get<Image>()->sprite = sprite;
        thing.Hide();
    }

    Vec3 size = group.Children().front()->size;
    float best = 0;
    int columns = 1;
    for (int c = 1; c <= number; ++c) {
        int rows = (number + c - 1) / c;
        float fits = std::min(area.x / c * 0.88f / size.x, area.y / rows * 0.88f / size.y);
        if (fits > best) best = fits, columns = c;
    }
    float scale = std::min(best, 320 / std::max(size.x, size.y));
    int rows = (number + columns - 1) / columns;

    for (int i = 0; i < number; ++i) {
        int row = i / columns, inRow = row == rows - 1 ? number - columns * row : columns;
        Object& thing = *group.Children()[i];
        thing.position = {area.x / columns * (i % columns - (inRow - 1) * 0.5f), area.y / rows * ((rows - 1) * 0.5f - row)};
        thing.scale = {scale, scale, 1};
    }
    return group;
}

Routine CountObjects::CountAloud(Ref<Object> things)
{
    int counted = 0;
    for (auto& thing : things->Children()) {
        Vec3 size = thing->scale;
        thing->scale = size * 0.3f;
        thing->Show();
        Scale(*thing, size, 0.45f).By(OutBackBy(2));
        gamePlaySound::Instance->numSound(++counted);
        co_await Seconds(1);
    }
}
