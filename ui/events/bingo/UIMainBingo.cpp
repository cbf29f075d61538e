#include "engine/sound/Sound.h"
#include "framework/Events.h"
#include "panels/SceneRoot.h"
#include "panels/dialogs/ShowToast.h"
#include "panels/rewards/Rewards.h"
#include "panels/rewards/UIReward.h"
#include "save/events/Bingo.h"
#include "save/events/BingoDraw.h"
#include "ui/events/bingo/BingoProgressBar.h"
#include "ui/events/bingo/BingoRewardBar.h"
#include "ui/events/bingo/CardNumberView.h"
#include "ui/events/pattern/LuckPanel.h"

namespace {
// The page with the bingo card. The player spends a ticket to draw a number. Completed lines earn rewards.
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
    void GetBingoBall() {
        if (Event().Busy) return;
        if (!Event().GetSpec().Window.IsActive()) ShowToast("End_Event");
        else if (Save::Bingo.HasDrawnAllNumbers()) ResetBingo();
        else if (Event().GetSpec().Ticket.GetCount() == 0) ShowToast("Not_Enough_Bingo_Ticket");
        else Run(DrawNumber());
    }

private:
    static constexpr float LightStepDuration = .1f;  // seconds for which the highlight stays on each cell
    static constexpr float DrawnCellDuration = .6f;  // seconds for which the highlight stays on the drawn cell
    static constexpr float StampDuration = .35f;     // seconds between the stamp and the reward pop-up
    static constexpr float CheerDelay = .75f, CelebrationDuration = 1.9f;

    EventPanel& Event() const { return *Owner().FindComponentInParents<EventPanel>(); }

    void OnWake() override { cells = listCard->FindComponentsInChildren<CardNumberView>(); }
    void OnEnable() override { ShowCard(); }

    void ResetBingo() {
        if (Save::Bingo.HaveRewardNeedToClaim()) {
            ShowToast("PleaseClaimReward");
        } else {
            Save::Bingo.ResetValue();
            Save::MarkRecordsChanged();
            ShowCard();
        }
    }

    void ShowCard() {
        HighlightCell(nullptr);
        bingoRewardBar->SpawnBingoItem();
        ShowDraws();
    }

    void ShowDraws() {
        const bool isCardFull = Save::Bingo.HasDrawnAllNumbers();
        for (size_t i = 0; i < cells.size(); i++) cells[i]->ShowCell(Save::Bingo.BingoItems.at(i));
        bingoMilestoneReward->Setup();
        ballText->SetTerm(isCardFull ? "Reset" : "Draw");
        subtractText->SetActive(!isCardFull);
    }

    void HighlightCell(const CardNumberView* highlighted) {
        for (CardNumberView* cell : cells) cell->SetLightFrame(cell == highlighted);
    }

    // Draws a number. DrawBingoNumber() already grants and saves the rewards. The rest only shows the result.
    Routine DrawNumber() {
        ScopedHold busy = Event().Busy.SetTemporarily();
        const std::vector<int> candidateIndices = Save::Bingo.GetRemainingCellIndices();
        const BingoDraw draw = DrawBingoNumber();
        co_await PlayAnimationGetBingo(candidateIndices, draw.CellIndex);
        NotifyAboutDraw(draw);
        const bool hasCompletedLine = draw.CompletedLineCount > 0;
        if (hasCompletedLine) co_await PlayAnimationBingo();
        Rewards::Show(draw.Rewards);
        if (hasCompletedLine) co_await Until([] { return !GetPanel<UIReward>().IsActive(); });
    }

    // Reveals the drawn cell.
    Routine PlayAnimationGetBingo(std::vector<int> candidateIndices, int drawnIndex) {
        if (candidateIndices.size() > 1) co_await MoveLightToCell(candidateIndices, drawnIndex);
        HighlightCell(cells[drawnIndex]);
        co_await Seconds(DrawnCellDuration);
        ShowDraws();
        co_await Seconds(StampDuration);
    }
    static void NotifyAboutDraw(const BingoDraw& draw) {
        for (int line = 0; line < draw.CompletedLineCount; line++) On::OnGetBingo.Post();
        On::OnGetBingoRewardContainer.Post();
    }

    // Moves the highlight once over the whole card. Then starts again and stops at the drawn cell. The first round
    // skips the drawn cell, so that it is not revealed too early.
    Routine MoveLightToCell(std::vector<int> candidateIndices, int drawnIndex) {
        std::vector<int> otherIndices = candidateIndices;
        std::erase(otherIndices, drawnIndex);
        spinningAudioSource->PlayLooping("LuckyWheel/lucky-wheel-intro");
        co_await MoveLightOverWholeCard(otherIndices);
        co_await MoveLightUntil(drawnIndex, candidateIndices);
        spinningAudioSource->Stop();
    }
    // Highlights the given cells. Also waits at all other cells, so that the duration is always the same.
    Routine MoveLightOverWholeCard(std::vector<int> highlightedIndices) {
        for (int index = 0; index < int(cells.size()); index++) {
            if (Contains(highlightedIndices, index)) HighlightCell(cells[index]);
            co_await Seconds(LightStepDuration);
        }
    }
    Routine MoveLightUntil(int lastIndex, std::vector<int> highlightedIndices) {
        for (int index : highlightedIndices) {
            HighlightCell(cells[index]);
            co_await Seconds(LightStepDuration);
            if (index == lastIndex) break;
        }
    }

    // Celebrates a completed line.
    Routine PlayAnimationBingo() {
        celebration->SetActive(true);
        Sound::Play("Bingo/Call");
        co_await Seconds(CheerDelay);
        Sound::Play("Bingo/Cheer");
        co_await Seconds(CelebrationDuration - CheerDelay);
        celebration->SetActive(false);
    }

    std::vector<CardNumberView*> cells;
};
COMPONENT(UIMainBingo);
}  // namespace
