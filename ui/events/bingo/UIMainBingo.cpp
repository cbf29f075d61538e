// The page with the bingo card. The player spends a ticket to draw a number. Completed lines earn rewards. When the
// card is full, the player starts a new one. DrawAnimation.cpp reveals the drawn number.
#include "ui/events/bingo/UIMainBingo.h"

#include "framework/Events.h"
#include "panels/SceneRoot.h"
#include "panels/dialogs/ShowToast.h"
#include "panels/rewards/Rewards.h"
#include "panels/rewards/UIReward.h"
#include "save/events/Bingo.h"

COMPONENT(UIMainBingo);

namespace {
// Posts On::OnGetBingo for each completed line. The rewards around the card then show which of them are granted.
void NotifyAboutDraw(const BingoDraw& draw) {
    for (int line = 0; line < draw.CompletedLineCount; line++) On::OnGetBingo.Post();
    On::OnGetBingoRewardContainer.Post();
}
}  // namespace

void UIMainBingo::OnWake() { cells = listCard->FindComponentsInChildren<CardNumberView>(); }

void UIMainBingo::GetBingoBall() {
    if (Event().Busy) return;
    if (!Event().GetSpec().Window.IsActive()) ShowToast("End_Event");
    else if (Save::Bingo.HasDrawnAllNumbers()) StartNewCard();
    else if (Event().GetSpec().Ticket.GetCount() == 0) ShowToast("Not_Enough_Bingo_Ticket");
    else Run(DrawNumber());
}

void UIMainBingo::StartNewCard() {
    if (Save::Bingo.HaveRewardNeedToClaim()) {
        ShowToast("PleaseClaimReward");
        return;
    }
    Save::Bingo.ResetValue();
    Save::MarkRecordsChanged();
    ShowCard();
}

void UIMainBingo::ShowCard() {
    HighlightCell(nullptr);
    bingoRewardBar->SpawnBingoItem();
    ShowDraws();
}

void UIMainBingo::ShowDraws() {
    const bool isCardFull = Save::Bingo.HasDrawnAllNumbers();
    for (size_t i = 0; i < cells.size(); i++) cells[i]->ShowCell(Save::Bingo.BingoItems.at(i));
    bingoMilestoneReward->Setup();
    ballText->SetTerm(isCardFull ? "Reset" : "Draw");
    subtractText->SetActive(!isCardFull);
}

// Draws a number. DrawBingoNumber() already grants and saves the rewards. The rest only shows the result.
Routine UIMainBingo::DrawNumber() {
    const ScopedHold busy = Event().Busy.SetTemporarily();
    const std::vector<int> openCells = Save::Bingo.GetRemainingCellIndices();
    const BingoDraw draw = DrawBingoNumber();
    co_await RevealDrawnCell(openCells, draw.CellIndex);
    NotifyAboutDraw(draw);
    const bool hasCompletedLine = draw.CompletedLineCount > 0;
    if (hasCompletedLine) co_await CelebrateLine();
    Rewards::Show(draw.Rewards);
    if (hasCompletedLine) co_await Until([] { return !GetPanel<UIReward>().IsActive(); });
}
