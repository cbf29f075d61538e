// What the icons of heroes, pets, experience, fragments and equipment show. Each type of reward has a class, and the
// template of its icon uses this class. CurrencyIcons.cpp contains the classes for currencies.
#include "content/progression/Equipment.h"
#include "engine/device/Language.h"
#include "engine/view/Puppet.h"
#include "panels/rewards/EquipmentPictures.h"
#include "panels/rewards/HeroBannerEquipment.h"
#include "panels/rewards/UIRewardItem.h"

// Shows a hero as a picture in a frame or as an animated figure, as the template requires.
void UIRewardItemHero::ShowReward(const LootData& reward) {
    const std::string heroId = std::to_string(reward.GetIdOrAmount());
    imgFrame->Owner().SetActive(ShowsPicture());
    imgIcon->Owner().SetActive(ShowsPicture());
    imgIcon->SetPicture("Skin/" + heroId);
    if (ShowsPicture()) return;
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
    GetBannerMark().SetActive(IsOnlyOnHeroBanner(reward));
}

void UIRewardItemEquipment::ShowRarity(RarityEquipment rarity) {
    SetFrame(HasRoundFrame() ? EquipmentPictures::GetRoundFramePictureName(rarity)
                             : EquipmentPictures::GetFramePictureName(rarity));
    objBorder->SetActive(rarity == RarityEquipment::Legendary);
    // Some rarities have several steps, such as Epic1 and Epic2.
    const std::string stepPicture = EquipmentPictures::GetRaritySublevelIconName(rarity);
    GetStepNumber().Owner().SetActive(!stepPicture.empty());
    if (!stepPicture.empty()) GetStepNumber().SetPicture(stepPicture);
}

COMPONENT(UIRewardItemHero, UIRewardItem);
COMPONENT(UIRewardItemPet, UIRewardItem);
COMPONENT(UIRewardItemExp, UIRewardItem);
COMPONENT(UIRewardFragment, UIRewardItem);
COMPONENT(UIRewardItemEquipment, UIRewardItem);
