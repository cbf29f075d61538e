#include "engine/screen/Text.h"
#include "framework/Texts.h"
#include "modes/dailyboss/DailyBossGameManager.h"

namespace {
// The text above the ability cards. It explains the goal in the first round, and shows the round and the remaining time
// in later rounds.
class UIDailyBossBriefing : public Component {
public:
    Text* txtBriefing = nullptr;
    FIELDS(txtBriefing)

private:
    void OnEnable() override { ShowBriefing(); }

    void ShowBriefing() {
        const DailyBossGameManager& hunt = *DailyBossGameManager::GetCurrent();
        const int round = hunt.CurrentRound();
        const int roundCount = DailyBossGameManager::GetRoundCount();
        const std::string timeLeft = MathHelper::FormatMinutesAndSeconds(hunt.GetClock().GetSecondsLeft());
        if (round == 1) txtBriefing->SetTerm("DailyBoss/UI_Goal", {timeLeft});
        else txtBriefing->SetTerm("DailyBoss/UI_NextRound", {round, roundCount, timeLeft});
    }
};
COMPONENT(UIDailyBossBriefing);
}  // namespace
