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
    BingoProgressBar* bingoMilestoneReward = nullptr;
    Text* ballText = nullptr;
    Object* subtractText = nullptr;  // price of a draw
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
        else Run(PlayAnimationGetBingo());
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

    Routine PlayAnimationGetBingo() { return DrawAndRevealNumber(); }

    // Draws a number, grants the rewards and saves them immediately. Then plays the animation.
    Routine DrawAndRevealNumber() {
        Hold busy = Event().Busy.SetTemporarily();
        const std::vector<int> cellsBeforeDraw = Save::Bingo.GetUndrawnCellIndices();
        const BingoDraw draw = DrawBingoNumber();
        co_await RevealDrawnCell(cellsBeforeDraw, draw.CellIndex);
        NotifyAboutDraw(draw);
        const bool hasCompletedLine = draw.CompletedLineCount > 0;
        if (hasCompletedLine) co_await PlayAnimationBingo();
        Rewards::Show(draw.Rewards);
        if (hasCompletedLine) co_await Until([] { return !GetPanel<UIReward>().IsActive(); });
    }
    Routine RevealDrawnCell(std::vector<int> undrawnCells, int drawnCell) {
        if (undrawnCells.size() > 1) co_await MoveLightToCell(undrawnCells, drawnCell);
        HighlightCell(cells[drawnCell]);
        co_await Seconds(DrawnCellDuration);
        ShowDraws();
        co_await Seconds(StampDuration);
    }
    static void NotifyAboutDraw(const BingoDraw& draw) {
        for (int line = 0; line < draw.CompletedLineCount; line++) On::OnGetBingo.Post();
        On::OnGetBingoRewardContainer.Post();
    }

    // Moves the highlight once over the whole card. Then starts again and stops at the drawn cell.
    Routine MoveLightToCell(std::vector<int> undrawnCells, int drawnCell) {
        spinningAudioSource->PlayLooping("LuckyWheel/lucky-wheel-intro");
        co_await MoveLightOverCard(undrawnCells, drawnCell);
        for (int cell : undrawnCells) {
            HighlightCell(cells[cell]);
            co_await Seconds(LightStepDuration);
            if (cell == drawnCell) break;
        }
        spinningAudioSource->Stop();
    }
    // Highlights the undrawn cells except for `drawnCell`, which is revealed later. Also waits at the other cells, so
    // that the duration is always the same.
    Routine MoveLightOverCard(std::vector<int> undrawnCells, int drawnCell) {
        for (int cell = 0; cell < int(cells.size()); cell++) {
            const bool isHighlighted = cell != drawnCell && Contains(undrawnCells, cell);
            if (isHighlighted) HighlightCell(cells[cell]);
            co_await Seconds(LightStepDuration);
        }
    }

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
