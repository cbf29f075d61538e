// What the page of the heroes and the page of the pets have in common: a list of cards, and the details of the viewed
// hero or pet, which is called an entry. Redraw() shows the order. The two pages define which entries there are, their
// details and their upgrades. CollectionActions.cpp contains what the buttons do.
#include "ui/progression/heroes/UICollection.h"

#include <tuple>

#include "engine/base/Format.h"
#include "engine/device/Language.h"
#include "engine/screen/FillRows.h"
#include "framework/Events.h"
#include "framework/Texts.h"
#include "services/store/PurchaseService.h"

namespace {
// Returns a key that sorts the entries in this order:
// 1. the entry that is selected for battle
// 2. the other owned entries, from the weakest to the strongest; the one that all players start with is the first of
//    equally strong ones
// 3. the remaining entries, by the way to get them (for example shop or calendar) and by price or day
auto GetSortKey(const CollectionEntry& entry) {
    const bool isOwnedFromStart = !entry.UnlockMethod;
    const ReceiveData unlockMethod = entry.UnlockMethod.value_or(ReceiveData{});
    const std::tuple strength(entry.Level, entry.StarCount);
    const std::tuple price(unlockMethod.Type, unlockMethod.Price.Type, unlockMethod.Price.Value, unlockMethod.Day);
    return std::tuple(!entry.IsChosen, !entry.IsOwned, strength, !isOwnedFromStart, price);
}
}  // namespace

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

// Views the hero or pet that was selected for battle. The page then redraws itself, because the saved game has changed.
void UICollection::OnSelectedForBattle(int entryId) {
    constexpr int noPet = -1;  // players can also fight without a pet
    if (IsActive() && entryId != noPet) displayedId = entryId;
}

// Returns the viewed hero or pet. The tables always contain it, because the player can view only what the cards show.
CollectionEntry UICollection::GetDisplayedEntry() const {
    const std::vector<CollectionEntry> entries = GetEntries();
    return *std::ranges::find(entries, displayedId, &CollectionEntry::Id);
}

void UICollection::Redraw() {
    ShowCards();
    ShowDetails();
    ShowActionButton(GetDisplayedEntry());
}

void UICollection::ShowCards() {
    std::vector<CollectionEntry> entries = GetEntries();
    std::ranges::stable_sort(entries, {}, GetSortKey);
    FillRows(*content, CardTemplate(), entries, [this](UICollectionItem& card, const CollectionEntry& entry) {
        card.ShowEntry(entry, /*isHighlighted=*/entry.Id == displayedId);
    });
}

// Shows the button for the next action with an entry, and the price on it. Hides all other buttons.
void UICollection::ShowActionButton(const CollectionEntry& entry) {
    if (entry.IsChosen) ShowUpgradePrice();
    else if (!entry.IsOwned && entry.UnlockMethod) ShowUnlockPrice(*entry.UnlockMethod);
    const Object* actionButton = FindActionButton(entry);
    for (auto& button : buttons->Children()) button->SetActive(button.get() == actionButton);
}

const Object* UICollection::FindActionButton(const CollectionEntry& entry) const {
    if (entry.IsChosen) return &GetUpgradeButton();
    if (entry.IsOwned) return btnSelect;
    return entry.UnlockMethod ? &GetUnlockButton(entry.UnlockMethod->Type) : nullptr;
}

const Object& UICollection::GetUnlockButton(ReceiveType unlockType) const {
    switch (unlockType) {
        case ReceiveType::Buy:
            return *btnBuy;
        case ReceiveType::Purchase:
            return *btnPurchase;
        case ReceiveType::Daily:
            return *btnDaily;
        case ReceiveType::Shop:
            break;
    }
    return btnShop->Owner();
}

void UICollection::ShowUnlockPrice(const ReceiveData& unlockMethod) {
    if (unlockMethod.Type == ReceiveType::Buy) ShowPrice(*txtBuy, *imgBuy, unlockMethod.Price);
    if (unlockMethod.Type == ReceiveType::Purchase)
        txtPurchase->SetText(PurchaseService::FormatPrice(unlockMethod.Product));
    if (unlockMethod.Type == ReceiveType::Daily) txtDaily->SetTerm("From/Daily", {Value(unlockMethod.Day)});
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

void UICollection::ShowPrice(Text& priceText, Image& currencyIcon, const CurrencyData& price) {
    priceText.SetText(MathExtension::Show(double(price.Value)));
    currencyIcon.SetPicture("Icon/" + GetEnumName(price.Type));
}

COMPONENT(UICollection);
