#include "modes/tournament/views/UITournament_NoRankView.h"

#include "engine/device/Language.h"
#include "engine/screen/FillRows.h"
#include "save/Tuning.h"
#include "save/events/Tournament.h"

COMPONENT(UITournament_Finish_BattleItem);
COMPONENT(UITournament_NoRankView);

void UITournament_NoRankView::SetView() {
    constexpr int notPlayed = -1, won = 1;
    std::vector<int> results = Save::Tournament.Battles;
    results.resize(size_t(Tuning().Tournament_BattleNoRank), notPlayed);
    FillRows(*battleItemRoot, *battleItemPrefab, results, [](UITournament_Finish_BattleItem& marker, int result) {
        const bool isPlayed = result != notPlayed;
        const bool isWon = result == won;
        marker.toggleOn->SetActive(isWon);
        marker.toggleOff->SetActive(isPlayed && !isWon);
    });
    txtBattle->SetText(GetRemainingDuelsText());
}

std::string UITournament_NoRankView::GetRemainingDuelsText() {
    const int playedDuels = int(Save::Tournament.Battles.size());
    const int remainingDuels = Tuning().Tournament_BattleNoRank - playedDuels;
    return Tr("Tournament/UI_PlayRankUp", Format("<color=green>{0}</color>", remainingDuels));
}
