// What the hero page and the pet page have in common: a list of cards, and the details of one of them.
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
// the strongest. The remaining entries are sorted by the way to get them (for example shop or calendar) and by price.
auto GetSortKey(const CollectionEntry& entry) {
    const ReceiveData cost = entry.GetUnlockMethod();
    return std::tuple(!entry.IsChosen, !entry.IsOwned, entry.Level, entry.StarCount, entry.UnlockMethod.has_value(),
                      cost.Type, cost.Price.Type, cost.Price.Value, cost.Day);
}
}  // namespace

void ShowPrice(Text& priceText, Image& currencyIcon, const CurrencyData& price) {
    priceText.SetText(MathExtension::Show(double(price.Value)));
    currencyIcon.SetPicture("Icon/" + GetEnumName(price.Type));
}

void UICollection::OnWake() {
    RecordView::OnWake();
    Listen(On::PurchaseRewarded, &UICollection::OnPurchaseRewarded);
}

void UICollection::OnEnable() {
    displayedId = GetInitialEntryId();
    RecordView::OnEnable();
}

int UICollection::GetInitialEntryId() const {
    const std::vector<CollectionEntry> entries = GetEntries();
    for (const CollectionEntry& entry : entries)
        if (entry.IsChosen) return entry.Id;
    return entries.front().Id;
}

void UICollection::ShowEntry(int entryId) {
    displayedId = entryId;
    if (GetDisplayedEntry().IsNew) MarkDisplayedEntryAsSeen();
    Redraw();
}

void UICollection::OnSelectedForBattle(int entryId) {
    const bool isSelected = entryId != -1;  // players can also fight without a pet
    if (IsActive() && isSelected) displayedId = entryId;
}

CollectionEntry UICollection::GetDisplayedEntry() const {
    const std::vector<CollectionEntry> entries = GetEntries();
    return *std::ranges::find(entries, displayedId, &CollectionEntry::Id);
}

void UICollection::Redraw() {
    ShowCards();
    ShowDetails();
    ShowAvailableActionButton();
}

void UICollection::ShowCards() {
    std::vector<CollectionEntry> entries = GetEntries();
    std::ranges::stable_sort(entries, {}, GetSortKey);
    FillRows(*content, *prbItem, entries, [this](UICollectionItem& card, const CollectionEntry& entry) {
        card.ShowEntry(entry, /*isHighlighted=*/entry.Id == displayedId);
    });
}

// Shows the button for the next action with the viewed entry, which is to upgrade, select or get it. Hides all other
// buttons.
void UICollection::ShowAvailableActionButton() {
    const CollectionEntry entry = GetDisplayedEntry();
    if (entry.IsChosen) UpdateUpgradePrice();
    else if (!entry.IsOwned) ShowUnlockMethod(entry.GetUnlockMethod());
    const Object* actionButton = FindActionButton(entry);
    for (auto& button : buttons->Children()) button->SetActive(button.get() == actionButton);
}

// Updates the text on the button that GetButtonForUnlockMethod() returns.
void UICollection::ShowUnlockMethod(const ReceiveData& unlockMethod) {
    if (unlockMethod.Type == ReceiveType::Buy) ShowPrice(*txtBuy, *imgBuy, unlockMethod.Price);
    if (unlockMethod.Type == ReceiveType::Purchase)
        txtPurchase->SetText(PurchaseService::FormatPrice(unlockMethod.Product));
    if (unlockMethod.Type == ReceiveType::Daily) txtDaily->SetTerm("From/Daily", {Value(unlockMethod.Day)});
}

Object* UICollection::FindActionButton(const CollectionEntry& entry) const {
    if (entry.IsChosen) return GetUpgradeButton();
    if (entry.IsOwned) return btnSelect;
    return entry.UnlockMethod ? GetButtonForUnlockMethod(*entry.UnlockMethod) : nullptr;
}

Object* UICollection::GetButtonForUnlockMethod(const ReceiveData& unlockMethod) const {
    switch (unlockMethod.Type) {
        case ReceiveType::Buy:
            return btnBuy;
        case ReceiveType::Purchase:
            return btnPurchase;
        case ReceiveType::Daily:
            return btnDaily;
        case ReceiveType::Shop:
            return &btnShop->Owner();
    }
    return nullptr;
}

void UICollection::SetButtonReady(Object& button, Object& notificationDot, bool isReady) {
    Template::ApplyStyle(button, isReady ? "ready" : "unready");
    notificationDot.SetActive(isReady);
}

void UICollection::ShowSkill(const std::string& nameKey, const std::string& descriptionKey,
                             const std::string& picture) {
    txtNameSkill->SetText(Tr(nameKey));
    txtDescSkill->SetText(Tr(descriptionKey));
    imgSkill->SetPicture(picture);
}

void UICollection::Choose() {
    const uint64_t previousPower = Save::Hero.Power;
    SelectDisplayedEntryForBattle();
    SaveGameAndShowPowerGain(previousPower);
    GetPanel<UIHero>().PlayUpgradeAnimation();
}

void UICollection::Buy() {
    const bool isPaid = Pay(GetDisplayedEntry().GetUnlockMethod().Price);
    if (!isPaid) return;
    const uint64_t previousPower = Save::Hero.Power;
    UnlockDisplayedEntry();
    SaveGameAndShowPowerGain(previousPower);
    PlayUpgradeEffect("UICommon/eff_congrat");
}

void UICollection::Purchase() { Checkout::StartPurchase(GetDisplayedEntry().GetUnlockMethod().Product); }

void UICollection::OnPurchaseRewarded(const std::string& productId) {
    const bool isViewingProduct = IsActive() && GetDisplayedEntry().GetUnlockMethod().Product == productId;
    if (!isViewingProduct) return;
    OnDisplayedEntryPurchased();
    content->FindComponentInParents<Scroll>()->ScrollTo(0);  // the purchased entry is now at the top
    PlayUpgradeEffect("UICommon/eff_congrat");
}

// The next functions are called by the buttons for entries that the player cannot buy or upgrade here.
void UICollection::Daily() { OpenPanel("UIDaily"); }
void UICollection::Shop() { GetPanel<UIFixMenu>().ChangeStatus(TabViewStatus::Shop); }
void UICollection::Max() { ShowToast("Maximum upgrade"); }

void UICollection::SaveGameAndPlayUpgradeEffects(uint64_t previousPower) {
    constexpr float levelGrowth = .5f;  // fraction of the normal size
    SaveGameAndShowPowerGain(previousPower);
    PlayUpgradeEffect("UICommon/equipment_upgrade");
    Pulse(txtLevel->Owner(), levelGrowth);
}

void UICollection::PlayUpgradeEffect(const std::string& sound) {
    Sound::Play(sound);
    effUpgrade->Play();
    GetPanel<UIHero>().PlayUpgradeAnimation();
}

void UICollection::SaveGameAndShowPowerGain(uint64_t previousPower) {
    Save::Hero.UpdatePower();
    Save::Hero.Save();
    GetPanel<UIToast>().ShowPowerGain(previousPower);
}

COMPONENT(UICollection);
