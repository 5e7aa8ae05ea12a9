#pragma once
#include "game/frame/gamePlaySound.h"
#include "game/gameplay/HelpingHand.h"
#include "game/gameplay/ModeBase.h"
#include "game/modes/game_2048/Game2048InputController.h"
#include "game/modes/game_2048/Sliding.h"

/// 2048: a push slides all tiles to one side of the board, and twins become the next animal. The highest is a unicorn.
class Game2048Mode : public Known<Game2048Mode, ModeBase> {
public:
    void Wear(bool fruits);                                 // or animals
    void ShowCloseBar(bool isActive);
    void StartGameFromPlayButton();
    void Lay(const std::array<int, 16>& values);            // the board, row by row

private:
    void Bind(Binder& b) override;
    void AtCreation() override;
    void WhenEnabled() override;
    void AtFirstFrame() override;
    void WhenDisabled() override;

    // the board
    void Clear();
    void CreateTile(int row, int col, int value);
    void AddPair();
    void SpawnRandomTile(int value);
    void UpdateTileVisuals(Ref<Object> tile, int value);
    Sprite Picture(int value) const;
    int GetHighestTileValueInGrid() const;

    // a push
    void OnSwipe(Direction direction);
    Routine ProcessMove(Direction direction);
    void Hop(Pointer& finger);
    Slide MoveLine(const std::array<int, 4>& cells);        // from the edge that all slide to
    Routine Merge(Ref<Object> tile, Ref<Object> twin, int value);
    void PlayRandomMotivationSound();
    void ShowScore();

    // begin and end
    Routine Begin();
    void RestartGame();
    void ShowHandHelpAnimation();
    void ShowPanel(Ref<Object> panel, const Clip& sound);
    Routine ShowLevelFailPanelDelayed();
    void OnNextButtonClickedFromLevelComplete();
    Routine NextGame();
    void OnRetryButtonClickedFromLevelFail();
    void OnHomeButtonClicked();
    void PlaySFX(const Clip& clip, float delay = 0) { PlayBeside(*this, clip, delay); }

    Ref<Object> board, gridParent, SelectionScreenL, levelCompletePanelParent, levelFailPanelParent, clouds;
    Ref<Text> scoreText, bestScoreText;
    Ref<HelpingHand> ClickHint;
    std::vector<Sprite> numberSprites, numberSprites2;
    Clip tileGenerationSound, tileDragSound, mergeSound, confettiBlastSound, levelCompleteSound, tryAgainSound;
    float failPanelDelay = 2;

    bool hasFruits = false;                        // fruits
    std::array<int, 16> grid{};                             // row by row; 0 is empty
    std::array<Ref<Object>, 16> tileObjects;
    int score = 0, bestScore = 0;
    int swipeWithMergeCount = 0, targetSwipeCount = 7;
    bool isMoving = false, hasGameStartedFromSelection = false;
};
