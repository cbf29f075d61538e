// What the icons of all rewards have in common. Spawn() creates an icon if the type of reward has one, and Set() shows
// another reward in it. Both call ShowReward(), which RewardIcons.cpp contains for each type of reward.
#include "panels/rewards/UIRewardItem.h"

#include "engine/base/Format.h"
#include "engine/world/Pool.h"
#include "engine/world/Template.h"
#include "framework/Texts.h"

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

void UIRewardItem::AnimateIcons(Object& parent) {
    constexpr float growthDuration = .15f, interval = .1f;  // seconds
    float delay = 0;
    for (auto* icon : parent.FindComponentsInChildren<UIRewardItem>()) {
        icon->Owner().Scale = {0, 0};
        icon->popAnimation =
            ScaleTo(icon->Owner(), {1, 1},
                    {.Seconds = growthDuration, .Curve = Ease::OutBack, .Delay = delay, .RealTime = true});
        delay += interval;
    }
}

void UIRewardItem::Set(const LootData& reward) {
    txtAmount->SetText("");
    SetGrey(false);
    ShowReward(reward);
}

void UIRewardItem::ShowCurrencyPicture(CurrencyType type) {
    const std::string name = GetEnumName(type);
    const std::string squareFrame = name, roundFrame = Format("new_frame_{0}_currency", name);
    SetFrame("FrameCurrency/" + (HasRoundFrame() ? roundFrame : squareFrame));
    imgIcon->SetPicture("Icon/" + name);
    SetGrey(false);
}

void UIRewardItem::ShowCurrency(const CurrencyData& currency) {
    ShowCurrencyPicture(currency.Type);
    txtAmount->SetText(MathExtension::Show(double(currency.Value)));
}

void UIRewardItem::ShowCurrencyWithText(const CurrencyData& currency, const std::string& text, Color color) {
    ShowCurrencyPicture(currency.Type);
    txtAmount->SetText(TextMeshUtility::ChangeColor(text, color));
}

void UIRewardItem::ShowCurrencyInCurrentFrame(const CurrencyData& currency) {
    imgIcon->SetPicture("Icon/" + GetEnumName(currency.Type));
    txtAmount->SetText(MathExtension::Show(double(currency.Value)));
}

void UIRewardItem::SetSwinging(bool isSwinging) {
    swinging.Stop();
    imgIcon->Owner().Rotation = 0;
    if (isSwinging) StartSwinging();
}

void UIRewardItem::StartSwinging() {
    constexpr float maxAngle = 9;          // degrees to each side
    constexpr float swingDuration = .18f;  // seconds from one side to the other
    Object& icon = imgIcon->Owner();
    swinging = Animate(icon,
                       {.Seconds = swingDuration,
                        .Curve = Ease::InOutSine,
                        .RealTime = true,
                        .Times = ::Motion::Endless,
                        .BackAndForth = true},
                       [&icon](float progress) { icon.Rotation = Lerp(-maxAngle, maxAngle, progress); });
}

void UIRewardItem::OnDisable() {
    SetSwinging(false);
    if (!popAnimation.IsDone()) Owner().Scale = {1, 1};
    popAnimation.Stop();
    for (Object* mark : {objCheck, objLock, objLight}) mark->SetActive(false);
}

COMPONENT(UIRewardItem);
