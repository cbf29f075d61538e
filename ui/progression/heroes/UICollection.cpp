#include "ui/progression/heroes/UICollection.h"

#include <tuple>

#include "engine/base/Format.h"
#include "engine/device/Language.h"
#include "engine/screen/FillRows.h"
#include "engine/screen/Motion.h"
#include "engine/screen/Scroll.h"
#include "engine/sound/Sound.h"
#include "framework/Events.h"
#include "framework/Texts.h"
#include "panels/SceneRoot.h"
#include "panels/UISceneLoader.h"
#include "panels/dialogs/ShowToast.h"
#include "panels/dialogs/UIToast.h"
#include "panels/rewards/Pay.h"
#include "save/player/Hero.h"
#include "save/player/Pets.h"
#include "save/player/Skins.h"
#include "save/player/User.h"
#include "services/store/PurchaseService.h"
#include "ui/menu/UIFixMenu.h"
#include "ui/progression/UIHero.h"
#include "ui/shop/Checkout.h"

namespace {
// Returns the sort key of an entry. The selected entry comes first, followed by the owned entries from the weakest to
// the strongest. The remaining entries are sorted by the way to get them and by their price.
auto GetSortKey(const CollectionEntry& entry) {
    ReceiveData cost = entry.Cost.value_or(ReceiveData{});
    return std::tuple(!entry.IsChosen, !entry.IsOwned, entry.Rank, entry.Cost.has_value(), cost.Type, cost.Price.Type,
                      cost.Price.Value, cost.Day);
}
}  // namespace

void ShowPrice(Text& priceText, Image& currencyIcon, const CurrencyData& price) {
    priceText.SetText(MathExtension::Show(double(price.Value)));
    currencyIcon.SetPicture("Icon/" + GetEnumName(price.Type));
}

void UICollectionItem::ShowEntry(const CollectionEntry& entry, bool isViewed) {
    id = entry.Id;
    img->SetPicture(entry.Picture);
    objSelect->SetActive(isViewed);
    objTick->SetActive(entry.IsChosen);
    objLock->SetActive(!entry.IsOwned);
    objNew->SetActive(entry.IsNew);
    txtRank->Owner().SetActive(entry.IsOwned && !entry.HasStars);
    txtRank->SetTerm("Lv.{0}", {entry.Rank});
    objStar->SetActive(entry.HasStars);
    txtStar->SetText(std::to_string(entry.Rank));
    imgFragment->Owner().SetActive(entry.CopiesForStar > 0);
    txtFragment->SetText(Format("{0}/{1}", entry.Copies, entry.CopiesForStar));
    constexpr bool isAnimated = false;
    imgFragment->SetValue(float(entry.Copies), float(entry.CopiesForStar), isAnimated);
}

void UICollectionItem::OnClick() { Owner().FindComponentInParents<UICollection>()->ShowEntry(id); }

void UICollection::OnWake() {
    RecordView::OnWake();
    Listen(On::PurchaseRewarded, &UICollection::OnPurchaseRewarded);
}

void UICollection::OnEnable() {
    viewedId = -1;
    for (auto& entry : GetEntries())
        if (viewedId == -1 || entry.IsChosen) viewedId = entry.Id;
    RecordView::OnEnable();
}

void UICollection::ShowEntry(int entryId) {
    viewedId = entryId;
    if (GetViewedEntry().IsNew) MarkViewedEntryAsSeen();
    Redraw();
}

void UICollection::OnSelectedForBattle(int entryId) {
    if (IsActive() && entryId != -1) viewedId = entryId;
}

CollectionEntry UICollection::GetViewedEntry() const {
    auto entries = GetEntries();
    return *std::ranges::find(entries, viewedId, &CollectionEntry::Id);
}

void UICollection::Redraw() {
    auto entries = GetEntries();
    std::ranges::stable_sort(entries, {}, GetSortKey);
    FillRows(*content, *prbItem, entries, [this](UICollectionItem& card, const CollectionEntry& entry) {
        card.ShowEntry(entry, entry.Id == viewedId);
    });
    ShowDetails();

    CollectionEntry entry = GetViewedEntry();
    ReceiveData cost = entry.Cost.value_or(ReceiveData{});
    Object* actionButton = GetActionButton(entry);
    for (auto& button : buttons->Children()) button->SetActive(button.get() == actionButton);
    ShowPrice(*txtBuy, *imgBuy, cost.Price);
    if (actionButton == btnPurchase) txtPurchase->SetText(PurchaseService::FormatPriceBeforeDiscount(cost.Product));
    txtDaily->SetTerm("From/Daily", {Value(cost.Day)});
}

Object* UICollection::GetActionButton(const CollectionEntry& entry) {
    if (entry.IsChosen) return UpdateUpgradeButton();
    if (entry.IsOwned) return btnSelect;
    if (!entry.Cost) return nullptr;
    if (entry.Cost->Type == ReceiveType::Buy) return btnBuy;
    if (entry.Cost->Type == ReceiveType::Purchase) return btnPurchase;
    return entry.Cost->Type == ReceiveType::Daily ? btnDaily : &btnShop->Owner();
}

void UICollection::SetButtonReady(Object& button, Object& notificationDot, bool isReady) {
    Template::ApplyStyle(button, isReady ? "ready" : "unready");
    notificationDot.SetActive(isReady);
}

void UICollection::ShowSkill(const std::string& name, const std::string& description, const std::string& picture) {
    txtNameSkill->SetText(Tr(name));
    txtDescSkill->SetText(Tr(description));
    imgSkill->SetPicture(picture);
}

void UICollection::Choose() {
    uint64_t power = Save::Hero.Power;
    SelectViewedEntryForBattle();
    SaveGameAndShowPowerGain(power);
    GetPanel<UIHero>().PlayUpgradeAnimation();
}

void UICollection::Buy() {
    if (!Pay(GetViewedEntry().Cost->Price)) return;
    int power = Save::Hero.Power;
    UnlockViewedEntry();
    SaveGameAndShowPowerGain(power);
    PlayUpgradeEffect("UICommon/eff_congrat");
}

void UICollection::Purchase() { Checkout::StartPurchase(GetViewedEntry().Cost->Product); }

void UICollection::OnPurchaseRewarded(const std::string& productId) {
    if (!IsActive() || GetViewedEntry().Cost.value_or(ReceiveData{}).Product != productId) return;
    OnViewedEntryPurchased();
    content->FindComponentInParents<Scroll>()->ScrollTo(0);  // the purchased entry is now at the top
    PlayUpgradeEffect("UICommon/eff_congrat");
}

void UICollection::Daily() { UISceneLoader::S().LoadUI("UIDaily"); }
void UICollection::Shop() { GetPanel<UIFixMenu>().ChangeStatus(TabViewStatus::Shop); }
void UICollection::Max() { ShowToast("Maximum upgrade"); }

void UICollection::SaveGameAndPlayUpgradeEffects(uint64_t previousPower) {
    SaveGameAndShowPowerGain(previousPower);
    PlayUpgradeEffect("UICommon/equipment_upgrade");
    Pulse(txtLevel->Owner(), .5f);
}

void UICollection::PlayUpgradeEffect(const std::string& sound) {
    Sound::Play(sound);
    effUpgrade->Play();
    GetPanel<UIHero>().PlayUpgradeAnimation();
}

void UICollection::SaveGameAndShowPowerGain(uint64_t previousPower) {
    Save::Hero.Calculator();
    Save::Hero.Save();
    GetPanel<UIToast>().ShowPowerGainSince(previousPower);
}

COMPONENT(UICollectionItem)
COMPONENT(UICollection)
