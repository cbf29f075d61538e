#include "modes/shared/freeforall/UIPlaceReward.h"

#include "engine/sound/Sound.h"
#include "modes/shared/freeforall/PlaceMedal.h"

COMPONENT(UIPlaceReward, UIBattleReward);

void UIPlaceReward::ShowRankReward(int rank, std::vector<LootData> rewards, int adMultiplier) {
    if (IsActive()) return;
    ShowRewards(std::move(rewards), adMultiplier);
    const bool hasMedal = rank < PlaceMedal::MedalCount;
    // All ranks without a medal share one frame and one description.
    const std::string frameNumber = std::to_string(std::min(rank, PlaceMedal::MedalCount) + 1);
    iconRank->SetPicture("IconRankPvp/khung_hang" + frameNumber);
    txtRank->SetText(std::to_string(rank + 1));
    txtDes->SetTerm("EndGamePvP/Rank" + frameNumber);
    effRank1->SetActive(rank == 0);
    effRank2->SetActive(rank == 1);
    Sound::Play(hasMedal ? "Win game" : "Lose");
}
