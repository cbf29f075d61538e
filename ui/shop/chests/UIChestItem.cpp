// A chest of the shop: opened with a key, or diamonds, or so many times a day for an ad.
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
// The rarities that a chest can hold, as "Common, Uncommon".
std::string RaritiesOf(ChestType type) {
    std::string all;
    for (RarityEquipment rarity : GetEnumValues<RarityEquipment>())
        if (Base::Chest[type].Rarity[int(rarity)] > 0) all += (all.empty() ? "" : ", ") + GetColoredRarityName(rarity);
    return all;
}

// The menu may be gone by now: an ad takes its time. What was watched for is given all the same.
void OpenFree(ChestType type) {
    Save::Chest.UseFreeOpening(type);
    EquipmentSave& piece = Save::Chest.Open(type);
    if (auto* screen = FindPanel<UIChest>()) screen->Show(type, piece);
}

class UIChestItem : public RecordView<> {
public:
    ChestType type = ChestType::Silver;
    Object *objKey = nullptr, *objGem = nullptr, *objFree = nullptr;
    Object *objNoti = nullptr, *iconNoti = nullptr;  // it can be paid for; a free opening is left
    Text *txtKey = nullptr, *txtGem = nullptr, *txtDesc = nullptr, *txtBonus = nullptr;
    ButtonFreeTicketStatus* face = nullptr;
    Text* txtWait = nullptr;  // in its place, until the free openings come back
    FIELDS(type, objKey, objGem, objFree, objNoti, iconNoti, txtKey, txtGem, txtDesc, txtBonus, face, txtWait)
    ACTIONS(OnClick, OnAdClick, OnClickInfo)

    void OnClick() {
        HandTutorial::Remove();
        if (!Pay(Price())) return;
        GetPanel<UIChest>().Show(type, Save::Chest.Open(type));
    }

    void OnAdClick() {
        if (Save::Chest.GetFreeOpeningsLeft(type) == 0) return ShowToast("No_Free_Chest");
        if (HasActiveMembership()) return OpenFree(type);
        if (Save::User.HasCurrency(CurrencyType::FreeADSTicket, 1)) {
            Save::User.SubtractFreeADSTicket();
            return OpenFree(type);
        }
        auto answer = [type = type](bool isEarned) {
            if (isEarned) OpenFree(type);
            else ShowToast("Ads unavailable");
        };
        AdsManager::ShowVideo(answer, type == ChestType::Silver ? "R_SilverChest" : "R_RoyalChest");
    }

    void OnClickInfo() { GetPanel<UIGachaRate>().ShowFor(type); }

private:
    void OnEnable() override { RunWhileActive(RedrawEverySecond(), Segment::Real); }

    CurrencyType Key() const { return type == ChestType::Silver ? CurrencyType::SilverKey : CurrencyType::GoldenKey; }

    // A key as long as there is one.
    CurrencyData Price() const {
        if (Save::User.HasCurrency(Key(), 1)) return {Key(), 1};
        return {CurrencyType::Diamond, uint64_t(Base::Chest[type].Cost)};
    }

    void Redraw() override {
        uint64_t keys = Save::User.Currency[Key()];
        objKey->SetActive(keys > 0);
        objGem->SetActive(keys == 0);
        objNoti->SetActive(Save::User.HasCurrency(Price()));
        txtKey->SetText(Format("{0}/1", keys));
        txtGem->SetText(std::to_string(Base::Chest[type].Cost));
        txtDesc->SetText(RaritiesOf(type));
        txtBonus->Owner().SetActive(Constant::ChestSpecial.contains(type));
        txtBonus->SetText(Tr("Chest Special Contain", GetColoredRarityName(RarityEquipment::Epic),
                             Save::Chest.GetOpeningsUntilSpecial(type)));
        StatusADS();
    }

    void StatusADS() {
        int left = Save::Chest.GetFreeOpeningsLeft(type);
        objFree->Get<Box>()->Grey = left == 0;
        iconNoti->SetActive(left > 0);
        face->Owner().SetActive(left > 0);
        face->SetDefaultText(Format("{0}/{1}", left, ChestsSave::GetFreeOpeningsPerDay(type)));
        txtWait->Owner().SetActive(left == 0);
        txtWait->SetText(MathExtension::Show(Save::Chest.Get(type).LastOpenTime - UnbiasedTime::UtcNow()));
    }
};
COMPONENT(UIChestItem)
}  // namespace
