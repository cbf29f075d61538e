#include "battle/fight/ResultFanfare.h"
#include "framework/Events.h"
#include "modes/pizza/ZoneBFData.h"
#include "modes/shared/UIBattleReward.h"
#include "save/Tuning.h"

namespace {
// The panel for a won pizza battle. It shows the collected pizzas and the rewards for the stars.
class UIWinBF : public UIBattleReward {
public:
    Object* listStarEnable = nullptr;  // has one child for each star
    Text* textScore = nullptr;
    FIELDS_AFTER(UIBattleReward, listStarEnable, textScore)

private:
    void OnWake() override { Listen(On::WinGame, &UIWinBF::OnWinGame); }

    void OnWinGame() {
        if (IsActive()) return;
        ShowRewards(Live::ZoneBF.GetReward(), Tuning().XValueWinBF);
        textScore->SetText(std::to_string(Live::ZoneBF.Pizza));
        PlayVictoryFanfare();
        Run(LightStars(), Segment::Real);
    }

    Routine LightStars() {
        constexpr float starInterval = .25f;  // seconds between two stars
        for (int star = 0; star < Live::ZoneBF.GetEarnedStarCount(); star++) {
            co_await Seconds(starInterval);
            listStarEnable->Children().at(size_t(star))->SetActive(true);
        }
    }
};
COMPONENT(UIWinBF, UIBattleReward);
}  // namespace
