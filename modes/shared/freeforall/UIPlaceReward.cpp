#include "modes/shared/freeforall/UIPlaceReward.h"

#include "engine/sound/Sound.h"
#include "modes/shared/freeforall/PlaceMedal.h"

COMPONENT(UIPlaceReward, UIBattleReward)

void UIPlaceReward::ShowPlace(int place, std::vector<LootData> rewards, int timesForAd) {
    if (IsActive()) return;
    ShowRewards(std::move(rewards), timesForAd);
    std::string kind = std::to_string(std::min(place, PlaceMedal::Podium) + 1);
    iconRank->SetPicture("IconRankPvp/khung_hang" + kind);
    txtRank->SetText(std::to_string(place + 1));
    txtDes->SetTerm("EndGamePvP/Rank" + kind);
    effRank1->SetActive(place == 0);
    effRank2->SetActive(place == 1);
    Sound::Play(place < PlaceMedal::Podium ? "Win game" : "Lose");
}
