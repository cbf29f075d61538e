#include "panels/rewards/UIRewardItem.h"
#include "ui/events/spec/EventSpec.h"

namespace {
// The medal bears the face of the hero who is on the banner.
struct UIRewardHeroModeMedalItem : UIRewardItem {
    void Set(const LootData& reward) override {
        UIRewardItem::Set(reward);
        imgIcon->SetPicture(EventSpec::Get(GameEvent::NewHero).GetTokenIcon());
    }
};
COMPONENT(UIRewardHeroModeMedalItem, UIRewardItem)
}  // namespace
