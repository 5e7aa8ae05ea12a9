#pragma once
#include "kit/kit.h"

/// The things that are counted: apples, cats, kites. A number's picture, word and voice always belong to the same kind.
class CountObjects {
public:
    /// Chooses a kind for a number anew. All kinds come once before one comes again; a single thing is always an apple.
    static void Pick(int number);

    /// What is written before and after a number: "5 apples", "matofaa 5". Nothing where the language has no word for the kind.
    struct Words { std::string before, after; };
    static Words Label(int number);
    static Clip Sound(int number);                          // the kind alone, before it is counted
    static void SayCounted(int number);                     // "five apples"
    /// Lays so many of them out in rows within an area, hidden. They are its children, in the order of counting. A template
    /// with a size of its own, such as a plate, keeps it and has the picture on its child "Thing".
    static Object& Lay(Object& parent, int number, Vec3 area, const std::string& each = "UI/CountedThing");
    /// They appear one after another, and each is counted.
    static Routine CountAloud(Ref<Object> things);

private:
    struct Item;
    static const Item& For(int number);
    static inline const Item* Current = nullptr;
    static inline int CurrentNumber = 0, lastIndex = -1;
    static inline std::vector<int> bag;
};
