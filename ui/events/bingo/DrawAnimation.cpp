// The animation of a draw on the bingo card. A light moves over the card once, starts again, and stops at the drawn
// cell. RevealDrawnCell() shows the order.
#include "engine/sound/Sound.h"
#include "save/Search.h"
#include "ui/events/bingo/UIMainBingo.h"

namespace {
constexpr float LightStepDuration = .1f;  // seconds for which the light stays on each cell
}

Routine UIMainBingo::RevealDrawnCell(std::vector<int> openCells, int drawnCell) {
    constexpr float drawnCellDuration = .6f;  // seconds for which the light stays on the drawn cell
    constexpr float stampDuration = .35f;     // seconds between the stamp and the reward pop-up
    const bool isLastOpenCell = openCells.size() == 1;
    if (!isLastOpenCell) co_await MoveLightToCell(openCells, drawnCell);
    HighlightCell(cells[drawnCell]);
    co_await Seconds(drawnCellDuration);
    ShowDraws();  // stamps the drawn cell
    co_await Seconds(stampDuration);
}

Routine UIMainBingo::MoveLightToCell(std::vector<int> openCells, int drawnCell) {
    std::vector<int> otherCells = openCells;
    std::erase(otherCells, drawnCell);  // the first round must not reveal the drawn cell
    spinningAudioSource->PlayLooping("LuckyWheel/lucky-wheel-intro");
    co_await MoveLightOverWholeCard(otherCells);
    co_await MoveLightUntil(drawnCell, openCells);
    spinningAudioSource->Stop();
}

// Highlights the given cells. Also waits at all other cells, so that the duration is always the same.
Routine UIMainBingo::MoveLightOverWholeCard(std::vector<int> highlightedCells) {
    for (int cell = 0; cell < int(cells.size()); cell++) {
        if (Contains(highlightedCells, cell)) HighlightCell(cells[cell]);
        co_await Seconds(LightStepDuration);
    }
}

Routine UIMainBingo::MoveLightUntil(int lastCell, std::vector<int> highlightedCells) {
    for (int cell : highlightedCells) {
        HighlightCell(cells[cell]);
        co_await Seconds(LightStepDuration);
        if (cell == lastCell) break;
    }
}

void UIMainBingo::HighlightCell(const CardNumberView* highlighted) {
    for (CardNumberView* cell : cells) cell->SetLightFrame(cell == highlighted);
}

// Celebrates a completed line.
Routine UIMainBingo::CelebrateLine() {
    constexpr float cheerDelay = .75f, totalDuration = 1.9f;  // seconds
    celebration->SetActive(true);
    Sound::Play("Bingo/Call");
    co_await Seconds(cheerDelay);
    Sound::Play("Bingo/Cheer");
    co_await Seconds(totalDuration - cheerDelay);
    celebration->SetActive(false);
}
