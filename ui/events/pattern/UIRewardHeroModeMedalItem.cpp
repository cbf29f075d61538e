#include "panels/rewards/UIRewardItem.h"
#include "ui/events/spec/EventSpec.h"

namespace {
// The icon of a medal with the face of the week's featured hero.
class UIRewardHeroModeMedalItem : public UIRewardItem {
    void ShowReward(const LootData& reward) override {
        UIRewardItem::ShowReward(reward);
        imgIcon->SetPicture(EventSpec::Get(GameEvent::NewHero).GetTokenIcon());
    }
};
COMPONENT(UIRewardHeroModeMedalItem, UIRewardItem);
}  // namespace
