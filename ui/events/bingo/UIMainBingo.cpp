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
        if (!Event().GetSpec().Window.IsActive()) return ShowToast("End_Event");
        if (Save::Bingo.HasDrawnAllNumbers()) return ResetBingo();
        if (Event().GetSpec().Ticket.GetCount() == 0) return ShowToast("Not_Enough_Bingo_Ticket");
        Run(PlayAnimationGetBingo());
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
        if (Save::Bingo.HaveRewardNeedToClaim()) return ShowToast("PleaseClaimReward");
        Save::Bingo.ResetValue();
        Save::MarkRecordsChanged();
        ShowCard();
    }

    void ShowCard() {
        HighlightCell(nullptr);
        bingoRewardBar->SpawnBingoItem();
        ShowDraws();
    }

    void ShowDraws() {
        for (size_t i = 0; i < cells.size(); i++) cells[i]->ShowCell(Save::Bingo.BingoItems.at(i));
        bingoMilestoneReward->Setup();
        ballText->SetTerm(Save::Bingo.HasDrawnAllNumbers() ? "Reset" : "Draw");
        subtractText->SetActive(!Save::Bingo.HasDrawnAllNumbers());
    }

    void HighlightCell(const CardNumberView* highlighted) {
        for (CardNumberView* cell : cells) cell->SetLightFrame(cell == highlighted);
    }

    // Draws a number, grants the rewards and saves them immediately. Then plays the animation.
    Routine PlayAnimationGetBingo() {
        Hold busy = Event().Busy.SetTemporarily();
        std::vector<int> open = Save::Bingo.GetUndrawnCellIndices();
        BingoDraw draw = BingoDraw::DrawNumber();
        if (open.size() > 1) co_await MoveLightToCell(open, draw.CellIndex);
        HighlightCell(cells[draw.CellIndex]);
        co_await Seconds(DrawnCellDuration);
        ShowDraws();
        co_await Seconds(StampDuration);
        for (int line = 0; line < draw.CompletedLineCount; line++) On::OnGetBingo.Post();
        On::OnGetBingoRewardContainer.Post();

        if (draw.CompletedLineCount > 0) co_await PlayAnimationBingo();
        Rewards::Show(draw.Rewards);
        if (draw.CompletedLineCount > 0) co_await Until([] { return !GetPanel<UIReward>().IsActive(); });
    }

    // Moves a highlight once over the whole card, and then over the open cells until it reaches the drawn cell.
    Routine MoveLightToCell(std::vector<int> open, int drawn) {
        spinningAudioSource->Play("LuckyWheel/lucky-wheel-intro", true);
        for (int cell = 0; cell < int(cells.size()); cell++) {
            if (cell != drawn && Contains(open, cell)) HighlightCell(cells[cell]);
            co_await Seconds(LightStepDuration);
        }
        for (int cell : open) {
            if (cell > drawn) break;
            HighlightCell(cells[cell]);
            co_await Seconds(LightStepDuration);
        }
        spinningAudioSource->Stop();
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
COMPONENT(UIMainBingo)
}  // namespace
