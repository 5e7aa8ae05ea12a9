#pragma once
#include "kit/kit.h"

/// What the games that are scenes of their own share, and what lasts from one visit to the next: the number that is
/// practised, how it sounds, and what the child has chosen.
class CarModeManager : public Singleton<CarModeManager> {
public:
    bool allowNormalFlow = true;                            // false once such a game was entered: the home is no new start then
    bool AllowCarSelection = true;                          // the child has not chosen yet on this visit
    int carType = 0, trackType = 0;
    std::string tile;                                       // by which it was entered: there the keys go on at home

    void ChangeBool();                                      // one is entered
    void CalculateData();                                   // the number is done: 1 to 20, then all of them shuffled, again and again
    int currentLetter() const { return upcoming[count]; }
    Clip NumberAudio() const { return numbers[currentLetter() - 1]; }
    Clip motivationReutrn() const { return motivations[Random(int(motivations.size()))]; }

private:
    void AtCreation() override;

    std::vector<int> upcoming;
    size_t count = 0;
    std::vector<Clip> numbers, motivations;                 // taken along, since the voices stay at home
};
