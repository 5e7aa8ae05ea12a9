#include "game/data/PackData.h"
#include "kit/files/delivery.h"
#include "kit/kit.h"
#include <filesystem>

/// Where the game runs out of its own folder, most languages have no voice yet. It is made when somebody chooses one.
static const bool makesVoices = AtStartUp([] {
    Delivery::MakerOf = [](const std::string& pack) -> std::string {
        auto& all = PackData::Languages();
        auto language = std::find_if(all.begin(), all.end(), [&](auto& one) { return one.LangBundleName == pack; });
        std::error_code error;
        auto build = std::filesystem::path(Delivery::source).parent_path(), script = build.parent_path() / "tools/content.py";
        bool isEmpty = std::filesystem::file_size(build / "packs" / (pack + ".pack"), error) < 1000 && !error;
        if (language == all.end() || !isEmpty || !std::filesystem::exists(script, error)) return {};
        return "IS_AWAITED=1 /usr/bin/python3 '" + script.string() + "' '" + build.string() + "' --also " + language->LangCode;
    };
});
