// A chest in the shop. The player opens it with a key, with diamonds or, a few times per day, for free.
#include "ui/shop/chests/UIChestItem.h"

#include "engine/base/Format.h"
#include "framework/UnbiasedTime.h"
#include "panels/Membership.h"
#include "panels/SceneRoot.h"
#include "panels/dialogs/ShowToast.h"
#include "panels/rewards/Pay.h"
#include "panels/rewards/RarityName.h"
#include "save/player/User.h"
#include "services/ads/AdsManager.h"
#include "ui/shop/JoinWithCommas.h"
#include "ui/shop/chests/UIChest.h"
#include "ui/shop/chests/UIGachaRate.h"
#include "ui/tutorial/HandTutorial.h"

COMPONENT(UIChestItem);

namespace {
// Returns the rarities that a chest can contain, for example "Common, Uncommon".
std::string ListRarities(ChestType type) {
    std::vector<std::string> rarityNames;
    for (RarityEquipment rarity : GetEnumValues<RarityEquipment>()) {
        const float probability = Base::Chest[type].Rarity[int(rarity)];
        if (probability > 0) rarityNames.push_back(GetColoredRarityName(rarity));
    }
    return JoinWithCommas(rarityNames);
}

// Uses one of the free openings. The player receives the content even if the menu was closed during an ad.
void OpenForFree(ChestType type) {
    Save::Chest.UseFreeOpening(type);
    const EquipmentSave& equipment = Save::Chest.OpenChest(type);
    if (auto* chestPanel = FindPanel<UIChest>()) chestPanel->ShowChestWithEquipment(type, equipment);
}

// Whether the player can open a chest without the ad. Members always can. Others use up a free ad ticket. The ad
// service could decide this as well, but it would count a skipped ad, and the chest would not open at once.
bool TrySkipAd() {
    if (HasActiveMembership()) return true;
    const bool hasAdTicket = Save::User.HasCurrency(CurrencyType::FreeADSTicket, 1);
    if (hasAdTicket) Save::User.SubtractFreeADSTicket();
    return hasAdTicket;
}

void OpenAfterAd(ChestType type) {
    const char* const adPlacement = type == ChestType::Silver ? "R_SilverChest" : "R_RoyalChest";
    auto onAdClosed = [type](bool isRewardEarned) {
        if (isRewardEarned) OpenForFree(type);
        else ShowToast("Ads unavailable");
    };
    AdsManager::ShowRewardedAdEvenToMembers(onAdClosed, adPlacement);  // TrySkipAd() has handled the members
}
}  // namespace

void UIChestItem::OnClick() {
    HandTutorial::Remove();  // the hand may point at this button
    const bool isPaid = Pay(GetPrice());
    if (isPaid) GetPanel<UIChest>().ShowChestWithEquipment(type, Save::Chest.OpenChest(type));
}

void UIChestItem::OnAdClick() {
    if (Save::Chest.GetRemainingFreeOpenings(type) == 0) ShowToast("No_Free_Chest");
    else if (TrySkipAd()) OpenForFree(type);
    else OpenAfterAd(type);
}

void UIChestItem::OnClickInfo() { GetPanel<UIGachaRate>().ShowDropRates(type); }

CurrencyType UIChestItem::GetKeyType() const {
    return type == ChestType::Silver ? CurrencyType::SilverKey : CurrencyType::GoldenKey;
}

CurrencyData UIChestItem::GetPrice() const {
    const CurrencyData keyPrice{.Type = GetKeyType(), .Value = 1};
    const CurrencyData diamondPrice{.Type = CurrencyType::Diamond, .Value = uint64_t(Base::Chest[type].Cost)};
    return Save::User.HasCurrency(keyPrice) ? keyPrice : diamondPrice;
}

void UIChestItem::Redraw() {
    txtDesc->SetText(ListRarities(type));
    ShowPrice();
    ShowOpeningsUntilSpecialChest();
    ShowFreeOpenings();
}

void UIChestItem::ShowPrice() {
    const CurrencyData price = GetPrice();
    const bool costsKey = price.Type == GetKeyType();
    objKey->SetActive(costsKey);
    objGem->SetActive(!costsKey);
    PaymentDot().SetActive(Save::User.HasCurrency(price));
    txtKey->SetText(Format("{0}/1", Save::User.Currency[GetKeyType()]));
    txtGem->SetText(std::to_string(Base::Chest[type].Cost));
}

// A special chest contains better gear.
void UIChestItem::ShowOpeningsUntilSpecialChest() {
    const std::string epicName = GetColoredRarityName(RarityEquipment::Epic);
    const int openingCount = Save::Chest.GetOpeningsUntilSpecialChest(type);
    txtBonus->Owner().SetActive(Constant::ChestSpecial.contains(type));
    txtBonus->SetText(Tr("Chest Special Contain", epicName, openingCount));
}

// Updates the button for free openings. It shows their number, or the time until there are new ones.
void UIChestItem::ShowFreeOpenings() {
    const int remainingOpenings = Save::Chest.GetRemainingFreeOpenings(type);
    const bool isFree = remainingOpenings > 0;
    objFree->GetComponent<Box>()->Grey = !isFree;
    FreeOpeningDot().SetActive(isFree);
    FreeOpeningLabel().Owner().SetActive(isFree);
    FreeOpeningLabel().SetLabelForAd(Format("{0}/{1}", remainingOpenings, ChestsSave::GetFreeOpeningsPerDay(type)));
    const TimeSpan timeUntilFree = Save::Chest.GetOrCreate(type).NextFreeTime() - UnbiasedTime::UtcNow();
    txtWait->Owner().SetActive(!isFree);
    txtWait->SetText(MathExtension::Show(timeUntilFree));
}
