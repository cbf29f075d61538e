/*
 * Turns a reward into a pooled icon. Spawn picks the template by the reward's type, and the
 * virtual Set of the component on it fills in the pictures and the amount. Because icons are
 * reused, each Set writes the amount text again, even if it is empty, and ends with Normal to
 * remove the grey, while OnDisable clears the marks.
 */
#include "panels/UIRewardItem.h"

#include "content/progression/Equipment.h"
#include "engine/base/Format.h"
#include "engine/world/Pool.h"
#include "engine/world/Template.h"
#include "framework/Texts.h"
#include "panels/EquipmentPictures.h"

UIRewardItem* UIRewardItem::Spawn(const LootData& reward, Object& parent) {
    const Template* from = Template::Find("UIItems/UIRewardItem" + NameOf(reward.Type));
    if (!from) return nullptr;
    auto* icon = Pool::Spawn<UIRewardItem>(*from, parent);
    icon->Set(reward);
    return icon;
}

void UIRewardItem::ShowAll(const std::vector<LootData>& rewards, Object& parent) {
    // This gives back all reward icons below the parent, not only those from an earlier call.
    for (auto* icon : parent.AllBelow<UIRewardItem>()) Pool::GiveBack(icon->Owner());
    for (const LootData& reward : rewards) Spawn(reward, parent);
}

void UIRewardItem::Set(const LootData& reward) {
    imgIcon->Set("Icon/" + NameOf(reward.Type));
    txtAmount->Set("X" + MathExtension::Show(double(reward.Number())));
    Normal();
}

// Clears the marks when the icon is switched off, so that it does not carry them into its next
// use. Callers therefore set marks after Spawn, as RewardList does with the light.
void UIRewardItem::OnDisable() {
    for (Object* mark : {objCheck, objLock, objLight}) mark->SetActive(false);
}

void UIRewardItemCurrency::Set(const LootData& reward) {
    const CurrencyData& currency = *reward.Currency();
    imgFrame->Set("FrameCurrency/" + NameOf(currency.Type));
    imgIcon->Set("Icon/" + NameOf(currency.Type));
    txtAmount->Set("X" + MathExtension::Show(double(currency.Value)));
    Normal();
}

void UIRewardItemHero::Set(const LootData& reward) {
    imgIcon->Set("Skin/" + std::to_string(reward.Number()));
    txtAmount->Set("");
    Normal();
}

void UIRewardItemPet::Set(const LootData& reward) {
    imgIcon->Set("PetReward/" + std::to_string(reward.Number()));
    txtAmount->Set("");
    Normal();
}

void UIRewardItemExp::Set(const LootData& reward) {
    txtAmount->Set(Format("+{0}% Exp", reward.Number()));
    Normal();
}

void UIRewardFragment::Set(const LootData& reward) {
    const FragmentData& fragment = *reward.Fragment();
    // A random fragment uses the fixed picture Fragment/IconRandom instead of one named after its
    // type.
    imgIcon->Set("Fragment/Icon" + (fragment.Random ? "Random" : NameOf(fragment.Type)));
    txtAmount->Set(std::to_string(fragment.Amount));
    Normal();
}

void UIRewardItemEquipment::Set(const LootData& reward) {
    const EquipmentData& item = *reward.Equipment();
    std::string seed = EquipmentPictures::Seed(item.Rarity);
    imgFrame->Set(EquipmentPictures::Frame(item.Rarity));
    // The seed can be empty. A reused icon may still show the seed of its last item, so the image
    // is switched on or off each time.
    imgSeed->Owner().SetActive(!seed.empty());
    if (!seed.empty()) imgSeed->Set(seed);
    // With Id -1 there is no particular item to look up, so the picture depends on the rarity
    // alone.
    imgIcon->Set(item.Id == -1 ? "IconQuestion/" + NameOf(item.Rarity) : EquipmentPictures::Icon(item.Id));
    txtAmount->Set("");
    objBorder->SetActive(item.Rarity == RarityEquipment::Legendary);
    auto* special = std::get_if<EquipmentDataSuper>(&reward.Data);
    // The mark appears if the reward's own data asks for it, or if the item's table entry is not
    // Random. The comparison with -1 comes first, so that -1 is not used as an index.
    objSuper->SetActive((special && special->IsSuper) || (item.Id != -1 && !Base::Equipment[item.Id].Random));
    Normal();
}

COMPONENT(UIRewardItem)
COMPONENT(UIRewardItemCurrency, UIRewardItem)
COMPONENT(UIRewardItemHero, UIRewardItem)
COMPONENT(UIRewardItemPet, UIRewardItem)
COMPONENT(UIRewardItemExp, UIRewardItem)
COMPONENT(UIRewardFragment, UIRewardItem)
COMPONENT(UIRewardItemEquipment, UIRewardItem)
