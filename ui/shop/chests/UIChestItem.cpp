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
#include "ui/shop/chests/UIChest.h"
#include "ui/shop/chests/UIGachaRate.h"
#include "ui/tutorial/HandTutorial.h"

namespace {
// Returns the rarities that a chest can contain, for example "Common, Uncommon".
std::string ListRarities(ChestType type) {
    std::string text;
    for (RarityEquipment rarity : GetEnumValues<RarityEquipment>()) {
        bool isPossible = Base::Chest[type].Rarity[int(rarity)] > 0;
        if (!isPossible) continue;
        if (!text.empty()) text += ", ";
        text += GetColoredRarityName(rarity);
    }
    return text;
}

// Opens a chest without a price, for example after an ad. The player receives the content even if the menu was closed
// during the ad.
void OpenFree(ChestType type) {
    Save::Chest.UseFreeOpening(type);
    EquipmentSave& piece = Save::Chest.OpenChest(type);
    if (auto* screen = FindPanel<UIChest>()) screen->Show(type, piece);
}

class UIChestItem : public RecordView<> {
public:
    ChestType type = ChestType::Silver;
    Object *objKey = nullptr, *objGem = nullptr, *objFree = nullptr;
    // Notification dots: `objNoti` if the player can pay, `iconNoti` if a free opening is left.
    Object *objNoti = nullptr, *iconNoti = nullptr;
    Text *txtKey = nullptr, *txtGem = nullptr, *txtDesc = nullptr, *txtBonus = nullptr;
    ButtonFreeTicketStatus* face = nullptr;
    // Time until the next free openings. Shown instead of `face` if no free opening is left.
    Text* txtWait = nullptr;
    FIELDS(type, objKey, objGem, objFree, objNoti, iconNoti, txtKey, txtGem, txtDesc, txtBonus, face, txtWait)
    ACTIONS(OnClick, OnAdClick, OnClickInfo)

    void OnClick() {
        HandTutorial::Remove();
        if (!Pay(GetPrice())) return;
        GetPanel<UIChest>().Show(type, Save::Chest.OpenChest(type));
    }

    void OnAdClick() {
        if (Save::Chest.GetRemainingFreeOpenings(type) == 0) return ShowToast("No_Free_Chest");
        if (HasActiveMembership()) return OpenFree(type);
        if (Save::User.HasCurrency(CurrencyType::FreeADSTicket, 1)) {
            Save::User.SubtractFreeADSTicket();
            return OpenFree(type);
        }
        auto onClosed = [type = type](bool isEarned) {
            if (isEarned) OpenFree(type);
            else ShowToast("Ads unavailable");
        };
        AdsManager::ForceRewardedAd(onClosed, type == ChestType::Silver ? "R_SilverChest" : "R_RoyalChest");
    }

    void OnClickInfo() { GetPanel<UIGachaRate>().ShowDropRates(type); }

private:
    void OnEnable() override { RunWhileActive(RedrawEverySecond(), Segment::Real); }

    CurrencyType GetKeyType() const {
        return type == ChestType::Silver ? CurrencyType::SilverKey : CurrencyType::GoldenKey;
    }

    // Returns the price: one key if the player has any, diamonds otherwise.
    CurrencyData GetPrice() const {
        if (Save::User.HasCurrency(GetKeyType(), 1)) return {GetKeyType(), 1};
        return {CurrencyType::Diamond, uint64_t(Base::Chest[type].Cost)};
    }

    void Redraw() override {
        uint64_t keys = Save::User.Currency[GetKeyType()];
        objKey->SetActive(keys > 0);
        objGem->SetActive(keys == 0);
        objNoti->SetActive(Save::User.HasCurrency(GetPrice()));
        txtKey->SetText(Format("{0}/1", keys));
        txtGem->SetText(std::to_string(Base::Chest[type].Cost));
        txtDesc->SetText(ListRarities(type));
        txtBonus->Owner().SetActive(Constant::ChestSpecial.contains(type));
        txtBonus->SetText(Tr("Chest Special Contain", GetColoredRarityName(RarityEquipment::Epic),
                             Save::Chest.GetOpeningsUntilSpecialChest(type)));
        ShowFreeOpenings();
    }

    void ShowFreeOpenings() {
        int remaining = Save::Chest.GetRemainingFreeOpenings(type);
        objFree->GetComponent<Box>()->Grey = remaining == 0;
        iconNoti->SetActive(remaining > 0);
        face->Owner().SetActive(remaining > 0);
        face->SetDefaultText(Format("{0}/{1}", remaining, ChestsSave::GetFreeOpeningsPerDay(type)));
        txtWait->Owner().SetActive(remaining == 0);
        txtWait->SetText(MathExtension::Show(Save::Chest.Get(type).LastOpenTime - UnbiasedTime::UtcNow()));
    }
};
COMPONENT(UIChestItem)
}  // namespace
