// The icons of rewards. Each type of reward has a template, and a class whose ShowReward() fills the icon:
//
//   - CurrencyIcons.cpp contains the classes for currencies, and RewardIcons.cpp all others.
//   - RewardIconAnimations.cpp moves the icons.
#include "panels/rewards/UIRewardItem.h"

#include "engine/world/Pool.h"
#include "engine/world/Template.h"

UIRewardItem* UIRewardItem::Spawn(const LootData& reward, Object& parent, RewardLook look) {
    const std::string templateName = "UIItems/UIRewardItem" + GetEnumName(reward.Type);
    const Template* iconTemplate = Template::Find(templateName + GetEnumName(look));
    if (!iconTemplate) iconTemplate = Template::Find(templateName);  // for example if the look is Plain
    if (!iconTemplate) return nullptr;
    auto* icon = Pool::Spawn<UIRewardItem>(*iconTemplate, parent);
    icon->Set(reward);
    return icon;
}

void UIRewardItem::ReplaceIcons(const std::vector<LootData>& rewards, Object& parent, RewardLook look) {
    RemoveIcons(parent);
    for (const LootData& reward : rewards) Spawn(reward, parent, look);
}

void UIRewardItem::RemoveIcons(Object& parent) {
    for (auto* icon : parent.FindComponentsInChildren<UIRewardItem>()) Pool::Release(icon->Owner());
}

void UIRewardItem::Set(const LootData& reward) {
    txtAmount->SetText("");
    SetGrey(false);
    ShowReward(reward);
}

// The base class shows the tokens of events, such as pumpkins. All other types of rewards have a derived class.
void UIRewardItem::ShowReward(const LootData& reward) {
    const int64_t tokenCount = reward.GetIdOrAmount();
    imgIcon->SetPicture("Icon/" + GetEnumName(reward.Type));
    SetAmount(tokenCount);
}

COMPONENT(UIRewardItem);
