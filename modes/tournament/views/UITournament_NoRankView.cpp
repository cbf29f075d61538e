#include "modes/tournament/views/UITournament_NoRankView.h"

#include "engine/device/Language.h"
#include "engine/screen/FillRows.h"
#include "save/Tuning.h"
#include "save/events/Tournament.h"

COMPONENT(UITournament_Finish_BattleItem)
COMPONENT(UITournament_NoRankView)

void UITournament_NoRankView::SetView() {
    constexpr int notPlayed = -1, won = 1;
    std::vector<int> results = Save::Tournament.Battles;
    results.resize(size_t(Tuning().Tournament_BattleNoRank), notPlayed);
    FillRows(*battleItemRoot, *battleItemPrefab, results, [](UITournament_Finish_BattleItem& marker, int result) {
        marker.toggleOn->SetActive(result == won);
        marker.toggleOff->SetActive(result != won && result != notPlayed);
    });
    txtBattle->SetText(GetRemainingDuelsText());
}

std::string UITournament_NoRankView::GetRemainingDuelsText() {
    int left = Tuning().Tournament_BattleNoRank - int(Save::Tournament.Battles.size());
    return Tr("Tournament/UI_PlayRankUp", Format("<color=#00ff00>{0}</color>", left));
}
