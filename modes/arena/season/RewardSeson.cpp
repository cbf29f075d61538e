#include "modes/arena/season/RewardSeson.h"

#include "content/arena/Arena.h"
#include "engine/base/Format.h"
#include "panels/rewards/UIRewardItem.h"

COMPONENT(RewardSeson)

void RewardSeson::Set(int top, const std::string& label) {
    bool hasMedal = medalIcon->SetPicture(Format("IconRank/{0}", top));
    medalIcon->Owner().SetActive(hasMedal);
    txtTop->Owner().SetActive(!hasMedal);
    txtTop->SetText(top < 0 ? "???" : label);
    UIRewardItem::ShowAll(Base::GetSeasonReward(top), *rewardSesonContent);
}
