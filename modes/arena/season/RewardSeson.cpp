#include "modes/arena/season/RewardSeson.h"

#include "content/arena/Arena.h"
#include "engine/base/Format.h"
#include "panels/rewards/UIRewardItem.h"

COMPONENT(RewardSeson);

void RewardSeson::Set(int rank, const std::string& rankLabel) {
    const bool hasMedal = medalIcon->SetPicture(Format("IconRank/{0}", rank));
    const bool isRankKnown = rank >= 0;
    medalIcon->Owner().SetActive(hasMedal);
    txtTop->Owner().SetActive(!hasMedal);
    txtTop->SetText(isRankKnown ? rankLabel : "???");
    UIRewardItem::ReplaceIcons(Base::GetSeasonReward(rank), *rewardSesonContent);
}
