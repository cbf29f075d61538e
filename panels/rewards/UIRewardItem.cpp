#include "panels/rewards/UIRewardItem.h"

#include "content/progression/Equipment.h"
#include "engine/base/Format.h"
#include "engine/device/Language.h"
#include "engine/view/Puppet.h"
#include "engine/world/Pool.h"
#include "engine/world/Template.h"
#include "framework/Texts.h"
#include "panels/rewards/EquipmentPictures.h"

UIRewardItem* UIRewardItem::Spawn(const LootData& reward, Object& parent, RewardLook look) {
    std::string path = "UIItems/UIRewardItem" + GetEnumName(reward.Type);
    const Template* iconTemplate = Template::Find(path + GetEnumName(look));
    if (!iconTemplate) iconTemplate = Template::Find(path);
    if (!iconTemplate) return nullptr;
    auto* icon = Pool::Spawn<UIRewardItem>(*iconTemplate, parent);
    icon->Set(reward);
    return icon;
}

void UIRewardItem::ReplaceIcons(const std::vector<LootData>& rewards, Object& parent, RewardLook look) {
    for (auto* icon : parent.FindComponentsInChildren<UIRewardItem>()) Pool::Release(icon->Owner());
    for (const LootData& reward : rewards) Spawn(reward, parent, look);
}

void UIRewardItem::AnimateIcons(Object& parent) {
    float delay = 0;
    for (auto* icon : parent.FindComponentsInChildren<UIRewardItem>()) {
        icon->Owner().Scale = {0, 0};
        icon->popAnimation =
            ScaleTo(icon->Owner(), {1, 1}, {.Seconds = .15f, .Curve = Ease::OutBack, .Delay = delay, .RealTime = true});
        delay += .1f;
    }
}

void UIRewardItem::Set(const LootData& reward) {
    imgIcon->SetPicture("Icon/" + GetEnumName(reward.Type));
    SetAmount(reward.GetIdOrAmount());
    Normal();
}

void UIRewardItem::SetIconCurrency(const CurrencyData& currency) {
    imgIcon->SetPicture("Icon/" + GetEnumName(currency.Type));
    txtAmount->SetText(MathExtension::Show(double(currency.Value)));
    Normal();
}

void UIRewardItem::SetCurrency(const CurrencyData& currency) {
    std::string name = GetEnumName(currency.Type);
    SetFrame("FrameCurrency/" + (isNewFrame ? Format("new_frame_{0}_currency", name) : name));
    SetIconCurrency(currency);
}

void UIRewardItem::SetCurrency(const CurrencyData& currency, const std::string& text, Color color) {
    SetCurrency(currency);
    txtAmount->SetText(TextMeshUtility::ChangeColor(text, color));
}

void UIRewardItem::Motion(bool enabled) {
    constexpr float maxAngle = 9;  // degrees to each side
    Object& icon = imgIcon->Owner();
    ringAnimation.Stop();
    icon.Rotation = 0;
    if (!enabled) return;
    ringAnimation =
        Animate(icon, {.Seconds = .18f, .Curve = Ease::InOutSine, .RealTime = true, .Times = 0, .BackAndForth = true},
                [&icon](float t) { icon.Rotation = Lerp(-maxAngle, maxAngle, t); });
}

void UIRewardItem::OnDisable() {
    Motion(false);
    if (!popAnimation.IsDone()) Owner().Scale = {1, 1};
    popAnimation.Stop();
    for (Object* mark : {objCheck, objLock, objLight}) mark->SetActive(false);
}

void UIRewardItemCurrency::Set(const LootData& reward) {
    SetCurrency(*reward.AsCurrency());
    txtAmount->SetText("X" + MathExtension::Show(double(reward.AsCurrency()->Value)));
}

void UIRewardItemHero::Set(const LootData& reward) {
    std::string id = std::to_string(reward.GetIdOrAmount());
    imgFrame->Owner().SetActive(isSprite);
    imgIcon->Owner().SetActive(isSprite);
    imgIcon->SetPicture("Skin/" + id);
    txtAmount->SetText("");
    Normal();
    if (isSprite) return;
    Puppet& figure = *graphicContent->GetComponent<Puppet>();
    figure.puppet = Figure::Find("Hero/" + id);
    figure.PlayLooping("Idle");
}

void UIRewardItemPet::Set(const LootData& reward) {
    imgIcon->SetPicture("PetReward/" + std::to_string(reward.GetIdOrAmount()));
    txtAmount->SetText("");
    Normal();
}

void UIRewardItemExp::Set(const LootData& reward) {
    txtAmount->SetText(Tr("+{0}% XP", reward.GetIdOrAmount()));
    Normal();
}

void UIRewardFragment::Set(const LootData& reward) {
    const FragmentData& fragment = *reward.AsFragment();
    imgIcon->SetPicture("Fragment/Icon" + (fragment.Random ? "Random" : GetEnumName(fragment.Type)));
    txtAmount->SetText(std::to_string(fragment.Amount));
    Normal();
}

void UIRewardItemEquipment::Set(const LootData& reward) {
    const EquipmentData& item = *reward.AsEquipment();
    bool isSpecificPiece = item.Id != AnyPiece;
    std::string stepIcon = EquipmentPictures::GetRarityStepIconName(item.Rarity);
    SetFrame(isNewFrame ? EquipmentPictures::GetRoundFramePictureName(item.Rarity)
                        : EquipmentPictures::GetFramePictureName(item.Rarity));
    imgSeed->Owner().SetActive(!stepIcon.empty());
    if (!stepIcon.empty()) imgSeed->SetPicture(stepIcon);
    imgIcon->SetPicture(isSpecificPiece ? EquipmentPictures::GetEquipmentIconName(item.Id)
                                        : "IconQuestion/" + GetEnumName(item.Rarity));
    txtAmount->SetText("");
    objBorder->SetActive(item.Rarity == RarityEquipment::Legendary);
    auto* special = std::get_if<EquipmentDataSuper>(&reward.Data);
    objSuper->SetActive((special && special->IsSuper) || (isSpecificPiece && !Base::Equipment[item.Id].Random));
    Normal();
}

COMPONENT(UIRewardItem)
COMPONENT(UIRewardItemCurrency, UIRewardItem)
COMPONENT(UIRewardCurrencyReward, UIRewardItem)
COMPONENT(UIRewardItemHero, UIRewardItem)
COMPONENT(UIRewardItemPet, UIRewardItem)
COMPONENT(UIRewardItemExp, UIRewardItem)
COMPONENT(UIRewardFragment, UIRewardItem)
COMPONENT(UIRewardItemEquipment, UIRewardItem)
