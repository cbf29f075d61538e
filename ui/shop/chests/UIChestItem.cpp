// A chest in the shop. The player opens it with a key, with diamonds or, a few times per day, by watching an ad.
#include "engine/base/Format.h"
#include "framework/UnbiasedTime.h"
#include "panels/Membership.h"
#include "panels/SceneRoot.h"
#include "panels/ads/ButtonFreeTicketStatus.h"
#include "panels/dialogs/ShowToast.h"
#include "panels/rewards/Pay.h"
#include "panels/rewards/RarityName.h"
#include "save/player/Chests.h"
#include "save/player/User.h"
#include "services/ads/AdsManager.h"
#include "ui/shop/JoinWithCommas.h"
#include "ui/shop/chests/UIChest.h"
#include "ui/shop/chests/UIGachaRate.h"
#include "ui/tutorial/HandTutorial.h"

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

// Opens a chest without a price, for example after an ad. The player receives the content even if the menu was closed
// during the ad.
void OpenForFree(ChestType type) {
    Save::Chest.UseFreeOpening(type);
    const EquipmentSave& equipment = Save::Chest.OpenChest(type);
    if (auto* chestPanel = FindPanel<UIChest>()) chestPanel->Show(type, equipment);
}

// Opens a chest after a rewarded ad. Members see this ad, too. OnAdClick() has already checked what replaces it.
void OpenForAd(ChestType type) {
    auto onAdClosed = [type](bool isRewardEarned) {
        if (isRewardEarned) OpenForFree(type);
        else ShowToast("Ads unavailable");
    };
    const char* placement = type == ChestType::Silver ? "R_SilverChest" : "R_RoyalChest";
    AdsManager::ShowRewardedAdEvenToMembers(onAdClosed, placement);
}

class UIChestItem : public RecordView<> {
public:
    ChestType type = ChestType::Silver;
    Object *objKey = nullptr, *objGem = nullptr;  // the price: a key or diamonds
    Text *txtKey = nullptr, *txtGem = nullptr;
    Object* objNoti = nullptr;               // notification dot on the price; visible if the player can pay
    Object* objFree = nullptr;               // button for a free opening
    ButtonFreeTicketStatus* face = nullptr;  // its label with the number of free openings
    Object* iconNoti = nullptr;              // its notification dot
    Text* txtWait = nullptr;                 // time until new free openings; visible if none is left
    Text *txtDesc = nullptr, *txtBonus = nullptr;
    FIELDS(type, objKey, objGem, objFree, objNoti, iconNoti, txtKey, txtGem, txtDesc, txtBonus, face, txtWait)
    ACTIONS(OnClick, OnAdClick, OnClickInfo)

    void OnClick() {
        HandTutorial::Remove();
        const bool isPaid = Pay(GetPrice());
        if (isPaid) GetPanel<UIChest>().Show(type, Save::Chest.OpenChest(type));
    }

    // Opens the chest for free. The player has to watch an ad, unless a membership or a ticket replaces it.
    void OnAdClick() {
        const bool hasAdTicket = Save::User.HasCurrency(CurrencyType::FreeADSTicket, 1);
        if (Save::Chest.GetRemainingFreeOpenings(type) == 0) {
            ShowToast("No_Free_Chest");
        } else if (HasActiveMembership()) {
            OpenForFree(type);
        } else if (hasAdTicket) {
            Save::User.SubtractFreeADSTicket();
            OpenForFree(type);
        } else {
            OpenForAd(type);
        }
    }

    void OnClickInfo() { GetPanel<UIGachaRate>().ShowDropRates(type); }

private:
    void OnEnable() override { RunWhileActive(RedrawEverySecond(), Segment::Real); }

    CurrencyType GetKeyType() const {
        return type == ChestType::Silver ? CurrencyType::SilverKey : CurrencyType::GoldenKey;
    }

    // Returns the price: one key if the player has any, diamonds otherwise.
    CurrencyData GetPrice() const {
        const CurrencyData keyPrice{.Type = GetKeyType(), .Value = 1};
        const CurrencyData diamondPrice{.Type = CurrencyType::Diamond, .Value = uint64_t(Base::Chest[type].Cost)};
        return Save::User.HasCurrency(keyPrice) ? keyPrice : diamondPrice;
    }

    void Redraw() override {
        txtDesc->SetText(ListRarities(type));
        ShowPrice();
        ShowBonus();
        ShowFreeOpenings();
    }

    void ShowPrice() {
        const uint64_t keyCount = Save::User.Currency[GetKeyType()];
        const bool hasKey = keyCount > 0;
        objKey->SetActive(hasKey);
        objGem->SetActive(!hasKey);
        objNoti->SetActive(Save::User.HasCurrency(GetPrice()));
        txtKey->SetText(Format("{0}/1", keyCount));
        txtGem->SetText(std::to_string(Base::Chest[type].Cost));
    }

    // Shows the number of openings until a chest with better content.
    void ShowBonus() {
        const std::string epicName = GetColoredRarityName(RarityEquipment::Epic);
        const int openingCount = Save::Chest.GetOpeningsUntilSpecialChest(type);
        txtBonus->Owner().SetActive(Constant::ChestSpecial.contains(type));
        txtBonus->SetText(Tr("Chest Special Contain", epicName, openingCount));
    }

    void ShowFreeOpenings() {
        const int remainingOpenings = Save::Chest.GetRemainingFreeOpenings(type);
        const bool isFree = remainingOpenings > 0;
        objFree->GetComponent<Box>()->Grey = !isFree;
        iconNoti->SetActive(isFree);
        ShowFreeOpeningCount(remainingOpenings);
        txtWait->Owner().SetActive(!isFree);
        const DateTime nextFreeOpenings = Save::Chest.Get(type).LastOpenTime;
        txtWait->SetText(MathExtension::Show(nextFreeOpenings - UnbiasedTime::UtcNow()));
    }

    void ShowFreeOpeningCount(int remainingOpenings) {
        const int openingsPerDay = ChestsSave::GetFreeOpeningsPerDay(type);
        face->Owner().SetActive(remainingOpenings > 0);
        face->SetLabelForAd(Format("{0}/{1}", remainingOpenings, openingsPerDay));
    }
};
COMPONENT(UIChestItem);
}  // namespace
