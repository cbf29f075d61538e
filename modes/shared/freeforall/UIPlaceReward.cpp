#include "modes/shared/freeforall/UIPlaceReward.h"

#include "battle/fight/ResultFanfare.h"
#include "modes/shared/freeforall/PlaceMedal.h"

COMPONENT(UIPlaceReward, UIBattleReward);

void UIPlaceReward::ShowRankReward(int rank, std::vector<LootData> rewards, int adMultiplier) {
    if (IsActive()) return;
    ShowRewards(std::move(rewards), adMultiplier);
    const int place = rank + 1;
    const bool countsAsWin = place <= PlaceMedal::MedalCount;
    txtRank->SetText(std::to_string(place));
    effRank1->SetActive(place == 1);
    effRank2->SetActive(place == 2);
    winner->SetActive(countsAsWin);
    loser->SetActive(!countsAsWin);
    ShowFrameAndDescription(place);
    if (countsAsWin) PlayVictoryFanfare();
    else PlayDefeatFanfare();
}

void UIPlaceReward::ShowFrameAndDescription(int place) {
    constexpr const char* framePictures = "IconRankPvp/khung_hang";
    constexpr const char* descriptions = "EndGamePvP/Rank";
    constexpr int sharedDesign = PlaceMedal::MedalCount + 1;  // for all places without a medal
    const std::string design = std::to_string(std::min(place, sharedDesign));
    iconRank->SetPicture(framePictures + design);
    txtDes->SetTerm(descriptions + design);
}
