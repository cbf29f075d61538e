// What the icons of the individual types of rewards show. Each type has a class, and a template that uses this class.
#include "content/progression/Equipment.h"
#include "engine/device/Language.h"
#include "engine/view/Puppet.h"
#include "framework/Texts.h"
#include "panels/rewards/EquipmentPictures.h"
#include "panels/rewards/UIRewardItem.h"

// Some pieces of equipment also exist in a special version ("super"), which only the hero banner contains.
bool IsHeroBannerEquipment(const LootData& reward) {
    auto* piece = std::get_if<EquipmentDataSuper>(&reward.Data);
    return piece && piece->IsSuper;
}

namespace {
// Whether the icon has a mark, because the player can get this piece only on the hero banner. Besides the special
// versions, these are the pieces that random rewards never contain.
bool HasHeroBannerMark(const LootData& equipmentReward) {
    const int pieceId = equipmentReward.AsEquipment()->Id;
    const bool isExcludedFromRandomRewards = pieceId != AnyPiece && !Base::Equipment[pieceId].Random;
    return isExcludedFromRandomRewards || IsHeroBannerEquipment(equipmentReward);
}
}  // namespace

// Shows tokens of an event, such as pumpkins. Their templates use the base class itself.
void UIRewardItem::ShowReward(const LootData& reward) {
    const int64_t tokenCount = reward.GetIdOrAmount();
    imgIcon->SetPicture("Icon/" + GetEnumName(reward.Type));
    SetAmount(tokenCount);
}

// Two icons show currencies. This one writes the amount as "X50", and the next one as "50".
void UIRewardItemCurrency::ShowReward(const LootData& reward) {
    const CurrencyData& currency = *reward.AsCurrency();
    ShowCurrencyPicture(currency.Type);
    txtAmount->SetText("X" + MathExtension::Show(double(currency.Value)));
}

void UIRewardCurrencyReward::ShowReward(const LootData& reward) { ShowCurrency(*reward.AsCurrency()); }

// Shows a hero as a picture in a frame or, if `isSprite` is false, as an animated figure.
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
    objSuper->SetActive(HasHeroBannerMark(reward));
}

void UIRewardItemEquipment::ShowRarity(RarityEquipment rarity) {
    SetFrame(HasRoundFrame() ? EquipmentPictures::GetRoundFramePictureName(rarity)
                             : EquipmentPictures::GetFramePictureName(rarity));
    objBorder->SetActive(rarity == RarityEquipment::Legendary);
    // Some rarities have several steps, such as Epic1 and Epic2.
    Image& stepNumber = *imgSeed;
    const std::string stepPicture = EquipmentPictures::GetRaritySublevelIconName(rarity);
    stepNumber.Owner().SetActive(!stepPicture.empty());
    if (!stepPicture.empty()) stepNumber.SetPicture(stepPicture);
}

COMPONENT(UIRewardItemCurrency, UIRewardItem);
COMPONENT(UIRewardCurrencyReward, UIRewardItem);
COMPONENT(UIRewardItemHero, UIRewardItem);
COMPONENT(UIRewardItemPet, UIRewardItem);
COMPONENT(UIRewardItemExp, UIRewardItem);
COMPONENT(UIRewardFragment, UIRewardItem);
COMPONENT(UIRewardItemEquipment, UIRewardItem);
