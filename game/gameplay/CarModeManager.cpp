#include "game/gameplay/CarModeManager.h"
#include "game/content/AssetBundleManager.h"
#include "game/frame/gamePlaySound.h"
#include "kit/files/prefs.h"

REGISTER(CarModeManager)

void CarModeManager::AtCreation()
{
    Singleton::AtCreation();
    for (int number = 1; number <= 20; ++number) upcoming.push_back(number);
    carType = std::clamp(Prefs::GetInt("selectedCar"), 0, 3);
    trackType = std::clamp(Prefs::GetInt("selectedTrack"), 0, 1);
}

void CarModeManager::ChangeBool()
{
    AllowCarSelection = true;
    allowNormalFlow = false;
    numbers.clear(), motivations.clear();
    for (int number = 1; number <= 20; ++number) numbers.push_back(gamePlaySound::NumberWord(number));
    for (auto praise : {"Amazing", "Fantastic!", "Good Job", "You DId It", "Wonderful!"})
        motivations.push_back(AssetBundleManager::LoadAudioFromAssetBundle(praise));
}

void CarModeManager::CalculateData()
{
    if (++count < upcoming.size()) return;
    count = 0;
    Shuffle(upcoming);
}
