// What the hero page and the pet page have in common: a list of cards, and the details of the viewed hero or pet.
// Redraw() shows the order. CollectionActions.cpp contains what the buttons do.
#include "ui/progression/heroes/UICollection.h"

#include <tuple>

#include "engine/base/Format.h"
#include "engine/device/Language.h"
#include "engine/screen/FillRows.h"
#include "framework/Events.h"
#include "framework/Texts.h"
#include "services/store/PurchaseService.h"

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

// Shows the button for the next action with the viewed entry. Hides all other buttons.
void UICollection::ShowAvailableActionButton() {
    const Object* actionButton = PrepareActionButton(GetDisplayedEntry());
    for (auto& button : buttons->Children()) button->SetActive(button.get() == actionButton);
}

Object* UICollection::PrepareActionButton(const CollectionEntry& entry) {
    if (entry.IsChosen) {
        UpdateUpgradePrice();
        return GetUpgradeButton();
    }
    if (entry.IsOwned) return btnSelect;
    return entry.UnlockMethod ? PrepareUnlockButton(*entry.UnlockMethod) : nullptr;
}

Object* UICollection::PrepareUnlockButton(const ReceiveData& unlockMethod) {
    switch (unlockMethod.Type) {
        case ReceiveType::Buy:
            ShowPrice(*txtBuy, *imgBuy, unlockMethod.Price);
            return btnBuy;
        case ReceiveType::Purchase:
            txtPurchase->SetText(PurchaseService::FormatPrice(unlockMethod.Product));
            return btnPurchase;
        case ReceiveType::Daily:
            txtDaily->SetTerm("From/Daily", {Value(unlockMethod.Day)});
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

COMPONENT(UICollection);
