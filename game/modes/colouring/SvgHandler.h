#pragma once
#include "kit/files/pack.h"
#include "kit/kit.h"

/// The pictures of the colouring book.
class SvgHandler {
public:
    static constexpr const char* packName = "mode_lettercoloring";
    static std::shared_ptr<Pack> Book();

    /// Lays "bg_01" or "digit_7" on a sheet, each of its things to be painted by itself.
    static Object& LoadSVG(Object& sheet, const std::string& name);
    /// The number in the picture's middle, in the digits that the games show: one object for each digit.
    static std::vector<Ref<Object>> LoadNumber(Object& sheet, int number);

    /// 1 to 5: the picture on which a number stands.
    static int BackgroundOf(int number);
};
