#pragma once
#include "engine/sound/Sound.h"
#include "save/events/BingoDraw.h"
#include "ui/events/bingo/BingoProgressBar.h"
#include "ui/events/bingo/BingoRewardBar.h"
#include "ui/events/bingo/CardNumberView.h"
#include "ui/events/pattern/EventPanel.h"

// The page with the bingo card.
class UIMainBingo : public Component {
public:
    Object* listCard = nullptr;  // contains the cells in the order of the card
    BingoRewardBar* bingoRewardBar = nullptr;
    BingoProgressBar* bingoMilestoneReward = nullptr;  // progress bar with rewards for the number of draws
    Text* ballText = nullptr;                          // text of the button that draws a number
    Object* subtractText = nullptr;                    // price of a draw
    Object* celebration = nullptr;
    AudioSource* spinningAudioSource = nullptr;
    FIELDS(listCard, bingoRewardBar, bingoMilestoneReward, ballText, subtractText, celebration, spinningAudioSource)
    ACTIONS(GetBingoBall)

    // Draws a number, or starts a new card if the current card is full. Shows a toast if this is not possible.
    void GetBingoBall();

protected:
    void OnWake() override;
    void OnEnable() override { ShowCard(); }

private:
    EventPanel& Event() const { return *Owner().FindComponentInParents<EventPanel>(); }
    void StartNewCard();
    void ResetBingo() { StartNewCard(); }
    void ShowCard();
    void ShowDraws();
    Routine DrawNumber();

    // Moves a light over the card until it stops at the drawn cell, and stamps this cell. `openCells` are the indices
    // of all cells that could have been drawn.
    Routine RevealDrawnCell(std::vector<int> openCells, int drawnCell);
    Routine PlayAnimationGetBingo(std::vector<int> openCells, int drawnCell) {
        return RevealDrawnCell(std::move(openCells), drawnCell);
    }
    Routine MoveLightToCell(std::vector<int> openCells, int drawnCell);
    Routine MoveLightOverWholeCard(std::vector<int> highlightedCells);
    Routine MoveLightUntil(int lastCell, std::vector<int> highlightedCells);
    void HighlightCell(const CardNumberView* highlighted);
    Routine CelebrateLine();
    Routine PlayAnimationBingo() { return CelebrateLine(); }

    std::vector<CardNumberView*> cells;
};
