/*
 * Works out one line of a push; the board itself is not touched.
 */
#include "game/modes/game_2048/Sliding.h"

Slide Push(const std::array<int, 4>& line)
{
    Slide slide;
    int next = 0;
    bool mayMerge = false;                                  // with the one before, unless that has merged already
    for (int i = 0; i < 4; ++i) {
        if (!line[i]) continue;
        // {2, 2, 4, 0} gives values {4, 4, 0, 0} and to {0, 0, 1, -1}: the new 4 may not merge
        // again.
        bool merges = mayMerge && slide.values[next - 1] == line[i];
        slide.to[i] = merges ? next - 1 : next++;
        slide.values[slide.to[i]] += line[i];
        slide.merges |= merges;
        mayMerge = !merges;
    }
    slide.changes = slide.values != line;
    return slide;
}
