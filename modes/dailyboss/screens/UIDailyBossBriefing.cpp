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
    void OnEnable() override {
        const DailyBossGameManager& hunt = *DailyBossGameManager::S();
        std::string time = MathHelper::FormatMinutesAndSeconds(hunt.GetClock().GetSecondsLeft());
        if (hunt.CurrentRound() == 1) txtBriefing->SetTerm("DailyBoss/UI_Goal", {time});
        else
            txtBriefing->SetTerm("DailyBoss/UI_NextRound",
                                 {hunt.CurrentRound(), DailyBossGameManager::GetRoundCount(), time});
    }
};
COMPONENT(UIDailyBossBriefing)
}  // namespace
