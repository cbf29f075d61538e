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
        const TournamentGameManager& duel = *TournamentGameManager::S();
        playerInfo->SetInfor(duel.GetBattleData().Player, duel.GetPlayer());
        botInfo->SetInfor(duel.GetBattleData().Competitor, duel.GetBot());
        iconVSRectt->Scale = {1.5f, 1.5f};
        ScaleTo(*iconVSRectt, {1, 1}, {.Seconds = .5f, .Curve = Ease::InBack});
    }

    void OnUpdate() {
        const TournamentBattleData& data = TournamentGameManager::S()->GetBattleData();
        playerInfo->UpdateHUD(data.Player);
        botInfo->UpdateHUD(data.Competitor);
    }
};
COMPONENT(UITournamentHud)
}  // namespace
