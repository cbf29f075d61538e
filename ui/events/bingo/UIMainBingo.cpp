#include "engine/sound/Sound.h"
#include "framework/Events.h"
#include "panels/SceneRoot.h"
#include "panels/dialogs/ShowToast.h"
#include "panels/rewards/UIReward.h"
#include "save/events/Bingo.h"
#include "save/events/BingoDraw.h"
#include "ui/events/bingo/BingoProgressBar.h"
#include "ui/events/bingo/BingoRewardBar.h"
#include "ui/events/bingo/CardNumberView.h"
#include "ui/events/pattern/LuckPanel.h"

namespace {
// The page with the card: a ticket draws a number, a light finds it, and full lines are cheered.
class UIMainBingo : public Component {
public:
    Object* listCard = nullptr;  // holds the cells in the order of the card
    BingoRewardBar* bingoRewardBar = nullptr;
    BingoProgressBar* bingoMilestoneReward = nullptr;
    Text* ballText = nullptr;
    Object* subtractText = nullptr;  // what a draw costs
    Object* celebration = nullptr;
    AudioSource* spinningAudioSource = nullptr;
    FIELDS(listCard, bingoRewardBar, bingoMilestoneReward, ballText, subtractText, celebration, spinningAudioSource)
    ACTIONS(GetBingoBall)

    // Draws a number, or deals a new card when this one is done with; or says why not.
    void GetBingoBall() {
        if (Event().Busy) return;
        if (!Event().GetSpec().Window.IsActive()) return ShowToast("End_Event");
        if (Save::Bingo.IsFull()) return ResetBingo();
        if (Event().GetSpec().Ticket.GetCount() == 0) return ShowToast("Not_Enough_Bingo_Ticket");
        Run(PlayAnimationGetBingo());
    }

private:
    static constexpr float ChaseStep = .1f;      // seconds for which the light stays on a cell
    static constexpr float DrawnSeconds = .6f;   // the same for the drawn one
    static constexpr float StampSeconds = .35f;  // for which its stamp is seen before the reward covers it
    static constexpr float SecondCheer = .75f, CelebrationSeconds = 1.9f;

    EventPanel& Event() const { return *Owner().FindInParents<EventPanel>(); }

    void OnWake() override { cells = listCard->FindAllInChildren<CardNumberView>(); }
    void OnEnable() override { ShowCard(); }

    void ResetBingo() {
        if (Save::Bingo.HaveRewardNeedToClaim()) return ShowToast("PleaseClaimReward");
        Save::Bingo.ResetValue();
        Save::MarkChanged();
        ShowCard();
    }

    void ShowCard() {
        Light(nullptr);
        bingoRewardBar->SpawnBingoItem();
        ShowDraws();
    }

    void ShowDraws() {
        for (size_t i = 0; i < cells.size(); i++) cells[i]->Set(Save::Bingo.BingoItems.at(i));
        bingoMilestoneReward->Setup();
        ballText->SetTerm(Save::Bingo.IsFull() ? "Reset" : "Draw");
        subtractText->SetActive(!Save::Bingo.IsFull());
    }

    void Light(const CardNumberView* only) {
        for (CardNumberView* cell : cells) cell->SetLightFrame(cell == only);
    }

    // All is drawn, paid and kept in its first step; the rest shows it.
    Routine PlayAnimationGetBingo() {
        Hold busy = Event().Busy.Acquire();
        std::vector<int> open = Save::Bingo.GetOpenCells();
        BingoDraw draw = BingoDraw::DrawNumber();
        if (open.size() > 1) co_await Chase(open, draw.Cell);
        Light(cells[draw.Cell]);
        co_await Seconds(DrawnSeconds);
        ShowDraws();
        co_await Seconds(StampSeconds);
        for (int line = 0; line < draw.Lines; line++) On::OnGetBingo.Post();
        On::OnGetBingoRewardContainer.Post();

        if (draw.Lines > 0) co_await PlayAnimationBingo();
        GetPanel<UIReward>().ShowReward(draw.Rewards, false, "");
        if (draw.Lines > 0) co_await Until([] { return !GetPanel<UIReward>().IsActive(); });
    }

    // The light runs once over the whole card, then over the open cells as far as the drawn one.
    Routine Chase(std::vector<int> open, int drawn) {
        spinningAudioSource->Play("LuckyWheel/lucky-wheel-intro", true);
        for (int cell = 0; cell < int(cells.size()); cell++) {
            if (cell != drawn && Contains(open, cell)) Light(cells[cell]);
            co_await Seconds(ChaseStep);
        }
        for (int cell : open) {
            if (cell > drawn) break;
            Light(cells[cell]);
            co_await Seconds(ChaseStep);
        }
        spinningAudioSource->Stop();
    }

    Routine PlayAnimationBingo() {
        celebration->SetActive(true);
        Sound::Play("Bingo/Call");
        co_await Seconds(SecondCheer);
        Sound::Play("Bingo/Cheer");
        co_await Seconds(CelebrationSeconds - SecondCheer);
        celebration->SetActive(false);
    }

    std::vector<CardNumberView*> cells;
};
COMPONENT(UIMainBingo)
}  // namespace
