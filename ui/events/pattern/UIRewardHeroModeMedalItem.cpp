#include "panels/rewards/UIRewardItem.h"
#include "ui/events/spec/EventSpec.h"

namespace {
// The icon of a medal with the face of the week's featured hero.
struct UIRewardHeroModeMedalItem : UIRewardItem {
    void Set(const LootData& reward) override {
        UIRewardItem::Set(reward);
        imgIcon->SetPicture(EventSpec::Get(GameEvent::NewHero).GetTokenIcon());
    }
};
COMPONENT(UIRewardHeroModeMedalItem, UIRewardItem);
}  // namespace
