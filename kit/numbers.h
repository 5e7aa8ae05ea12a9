#pragma once
#include <charconv>
#include <cmath>
#include <optional>
#include <string_view>

/// The number that a text is, in files and commands; none when it is anything else, or more than a number.
template <class Number>
std::optional<Number> NumberIn(std::string_view text)
{
    Number number{};
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    return error == std::errc() && end == text.data() + text.size() && std::isfinite(number) ? std::optional(number) : std::nullopt;
}
