#include "engine/screen/Text.h"
#include "framework/Texts.h"
#include "modes/dailyboss/DailyBossGameManager.h"

namespace {
// What the player picks for: at first what the hunt is about, later which round comes and how much time is left.
class UIDailyBossBriefing : public Component {
public:
    Text* txtBriefing = nullptr;
    FIELDS(txtBriefing)

private:
    void OnEnable() override {
        const DailyBossGameManager& hunt = *DailyBossGameManager::S();
        std::string time = MathHelper::ShowMinutesAndSeconds(hunt.GetClock().GetSecondsLeft());
        if (hunt.CurrentRound() == 1) txtBriefing->SetTerm("DailyBoss/UI_Goal", {time});
        else
            txtBriefing->SetTerm("DailyBoss/UI_NextRound",
                                 {hunt.CurrentRound(), DailyBossGameManager::GetRoundCount(), time});
    }
};
COMPONENT(UIDailyBossBriefing)
}  // namespace
