#pragma once
#include "kit/motion/keys.h"
#include "kit/scene/values.h"
#include <optional>

/// What an Animator plays: states, what they move, and the ways between them. kit/motion/animator.h shows how to write one.
struct Machine {
    struct Move {
        std::string what;                           // "Float Image.color"
        std::vector<Keys> numbers;                  // one for each part of its value; none when that is a text
        std::vector<std::pair<double, std::string>> texts;
    };
    struct Condition { std::string name; enum Kind { Holds, HoldsNot, Is, Below, Above } kind = Holds; float value = 0; };
    struct Way { size_t to = 0; std::vector<Condition> conditions; bool atEnd = false; double after = 0, mix = 0; };
    struct State {
        std::string name;
        double length = 0;
        bool loops = false;
        std::vector<Move> moves;
        std::vector<std::pair<double, std::string>> calls;
        std::vector<Way> ways;
    };
    std::vector<State> states;
    std::vector<Way> always;                        // from wherever it is

    std::optional<size_t> Find(const std::string& state) const;

    /// Read once while its pack is open. None, and a line in the log, when it is missing or damaged.
    static std::shared_ptr<const Machine> Read(const PackedFile& file);
};
