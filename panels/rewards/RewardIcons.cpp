// The icons for the individual types of rewards.
#include "content/progression/Equipment.h"
#include "engine/device/Language.h"
#include "engine/view/Puppet.h"
#include "framework/Texts.h"
#include "panels/rewards/EquipmentPictures.h"
#include "panels/rewards/UIRewardItem.h"

void UIRewardItemCurrency::Set(const LootData& reward) {
    SetCurrency(*reward.AsCurrency());
    txtAmount->SetText("X" + MathExtension::Show(double(reward.AsCurrency()->Value)));
}

void UIRewardItemHero::Set(const LootData& reward) {
    const std::string heroId = std::to_string(reward.GetIdOrAmount());
    imgFrame->Owner().SetActive(isSprite);
    imgIcon->Owner().SetActive(isSprite);
    imgIcon->SetPicture("Skin/" + heroId);
    txtAmount->SetText("");
    SetGrey(false);
    if (!isSprite) ShowAnimatedFigure(heroId);
}

void UIRewardItemHero::ShowAnimatedFigure(const std::string& heroId) {
    Puppet& figure = *graphicContent->GetComponent<Puppet>();
    figure.puppet = Figure::Find("Hero/" + heroId);
    figure.PlayLooping("Idle");
}

void UIRewardItemPet::Set(const LootData& reward) {
    imgIcon->SetPicture("PetReward/" + std::to_string(reward.GetIdOrAmount()));
    txtAmount->SetText("");
    SetGrey(false);
}

void UIRewardItemExp::Set(const LootData& reward) {
    txtAmount->SetText(Tr("+{0}% XP", reward.GetIdOrAmount()));
    SetGrey(false);
}

void UIRewardFragment::Set(const LootData& reward) {
    const FragmentData& fragment = *reward.AsFragment();
    imgIcon->SetPicture("Fragment/Icon" + (fragment.Random ? "Random" : GetEnumName(fragment.Type)));
    txtAmount->SetText(std::to_string(fragment.Amount));
    SetGrey(false);
}

void UIRewardItemEquipment::Set(const LootData& reward) {
    const EquipmentData& piece = *reward.AsEquipment();
    const bool isUndetermined = piece.Id == AnyPiece;
    ShowRarity(piece.Rarity);
    if (isUndetermined) imgIcon->SetPicture("IconQuestion/" + GetEnumName(piece.Rarity));
    else imgIcon->SetPicture(EquipmentPictures::GetEquipmentIconName(piece.Id));
    txtAmount->SetText("");
    const bool isOnlyFromBanner = !isUndetermined && !Base::Equipment[piece.Id].Random;  // no other reward contains it
    objSuper->SetActive(IsHeroBannerEquipment(reward) || isOnlyFromBanner);
    SetGrey(false);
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
