// The icons for the individual types of rewards.
#include "content/progression/Equipment.h"
#include "engine/device/Language.h"
#include "engine/view/Puppet.h"
#include "framework/Texts.h"
#include "panels/rewards/EquipmentPictures.h"
#include "panels/rewards/UIRewardItem.h"

void UIRewardItemCurrency::ShowReward(const LootData& reward) {
    ShowCurrency(*reward.AsCurrency());
    txtAmount->SetText("X" + MathExtension::Show(double(reward.AsCurrency()->Value)));
}

void UIRewardItemHero::ShowReward(const LootData& reward) {
    const std::string heroId = std::to_string(reward.GetIdOrAmount());
    imgFrame->Owner().SetActive(isSprite);
    imgIcon->Owner().SetActive(isSprite);
    imgIcon->SetPicture("Skin/" + heroId);
    if (isSprite) return;
    Puppet& figure = *graphicContent->GetComponent<Puppet>();
    figure.puppet = Figure::Find("Hero/" + heroId);
    figure.PlayLooping("Idle");
}

void UIRewardItemPet::ShowReward(const LootData& reward) {
    imgIcon->SetPicture("PetReward/" + std::to_string(reward.GetIdOrAmount()));
}

void UIRewardItemExp::ShowReward(const LootData& reward) { txtAmount->SetText(Tr("+{0}% XP", reward.GetIdOrAmount())); }

void UIRewardFragment::ShowReward(const LootData& reward) {
    const FragmentData& fragment = *reward.AsFragment();
    imgIcon->SetPicture("Fragment/Icon" + (fragment.Random ? "Random" : GetEnumName(fragment.Type)));
    txtAmount->SetText(std::to_string(fragment.Amount));
}

void UIRewardItemEquipment::ShowReward(const LootData& reward) {
    const EquipmentData& piece = *reward.AsEquipment();
    const bool isUndetermined = piece.Id == AnyPiece;  // the player receives a random piece of this rarity
    ShowRarity(piece.Rarity);
    if (isUndetermined) imgIcon->SetPicture("IconQuestion/" + GetEnumName(piece.Rarity));
    else imgIcon->SetPicture(EquipmentPictures::GetEquipmentIconName(piece.Id));
    // Pieces that random rewards never contain come only from the hero banner.
    const bool isOnlyFromBanner = !isUndetermined && !Base::Equipment[piece.Id].Random;
    objSuper->SetActive(IsHeroBannerEquipment(reward) || isOnlyFromBanner);
}

void UIRewardItemEquipment::ShowRarity(RarityEquipment rarity) {
    SetFrame(isNewFrame ? EquipmentPictures::GetRoundFramePictureName(rarity)
                        : EquipmentPictures::GetFramePictureName(rarity));
    objBorder->SetActive(rarity == RarityEquipment::Legendary);
    const std::string stepIcon = EquipmentPictures::GetRaritySublevelIconName(rarity);
    const bool hasStepIcon = !stepIcon.empty();
    imgSeed->Owner().SetActive(hasStepIcon);
    if (hasStepIcon) imgSeed->SetPicture(stepIcon);
}

COMPONENT(UIRewardItemCurrency, UIRewardItem);
COMPONENT(UIRewardCurrencyReward, UIRewardItem);
COMPONENT(UIRewardItemHero, UIRewardItem);
COMPONENT(UIRewardItemPet, UIRewardItem);
COMPONENT(UIRewardItemExp, UIRewardItem);
COMPONENT(UIRewardFragment, UIRewardItem);
COMPONENT(UIRewardItemEquipment, UIRewardItem);
