#include "engine/world/Tween.h"
#include "modes/tournament/duel/TournamentGameManager.h"
#include "modes/tournament/duel/screens/UIItemInfoPersontHub.h"

namespace {
// The top of the duel screen, with the information about both sides.
class UITournamentHud : public Component {
public:
    UIItemInfoPersontHub *playerInfo = nullptr, *botInfo = nullptr;
    Object* iconVSRectt = nullptr;
    FIELDS(playerInfo, botInfo, iconVSRectt)

private:
    void OnWake() override {
        Listen(On::EnterTournament, &UITournamentHud::OnEnter);
        Listen(On::UpdateHudInfoTournament, &UITournamentHud::OnUpdate);
    }

    void OnEnter() {
        const TournamentGameManager& duel = *TournamentGameManager::GetCurrent();
        playerInfo->SetInfor(duel.GetBattleData().Player, duel.GetPlayer());
        botInfo->SetInfor(duel.GetBattleData().Competitor, duel.GetBot());
        ShrinkVersusIcon();
    }

    void ShrinkVersusIcon() {
        constexpr Vec startScale{1.5f, 1.5f}, normalScale{1, 1};
        iconVSRectt->Scale = startScale;
        ScaleTo(*iconVSRectt, normalScale, {.Seconds = .5f, .Curve = Ease::InBack});
    }

    void OnUpdate() {
        const TournamentBattleData& duelState = TournamentGameManager::GetCurrent()->GetBattleData();
        playerInfo->UpdateHUD(duelState.Player);
        botInfo->UpdateHUD(duelState.Competitor);
    }
};
COMPONENT(UITournamentHud);
}  // namespace
