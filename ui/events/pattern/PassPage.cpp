#include "panels/dialogs/ShowToast.h"
#include "ui/events/pattern/EventPart.h"
#include "ui/events/pattern/PassLadder.h"
#include "ui/shop/Checkout.h"

namespace {
// The page that shows an event's pass, which grants rewards for the player's progress in the event.
class PassPage : public EventPart<PassLadder> {
public:
    // Starts the purchase of the premium rewards. Shows a toast instead if the shops have closed, or if the event has
    // ended and the player has not reached any step.
    void OpenPremiumSale() override {
        const EventTimeWindow& window = GetSpec().Window;
        const bool hasReachedStep = GetTrack().GetProgress().LastReachedStep >= 0;
        const bool isPurchaseUseful = window.IsActive() || hasReachedStep;
        if (window.IsShopOpen() && isPurchaseUseful) Checkout::StartPurchase(GetTrack().Product);
        else ShowToast("End_Event");
    }

private:
    void Redraw() override {
        const RewardTrack& track = *GetSpec().Track;
        track.SaveProgress();
        ShowPass(track);
    }
};
COMPONENT(PassPage, PassLadder);

// Shows the number of steps until the pass grants the next hero or pet. Hidden while that step is visible in the list.
class PassBox : public EventPart<> {
public:
    Object* content = nullptr;
    Text* txtContent = nullptr;
    Image* imgIcon = nullptr;
    Object* premiumMark = nullptr;  // visible until the player has bought the premium rewards
    FIELDS(content, txtContent, imgIcon, premiumMark)

private:
    // Whether the step with the next hero or pet is below the visible rows. Always true if there is no list.
    bool IsBelowVisibleRows(int step) const {
        auto* page = Owner().FindComponentInParents<PassPage>();
        if (!page) return true;
        const RowList& list = *page->dsc;
        return list.GetFirstVisibleIndex() < step && !list.FindVisibleRow(step);
    }
    void Update() override { UpdateVisibility(); }
    void UpdateVisibility() { content->SetActive(heroOrPetStep && IsBelowVisibleRows(*heroOrPetStep)); }

    void Redraw() override {
        const RewardTrack& track = *GetSpec().Track;
        const int reachedStep = track.GetProgress().LastReachedStep;
        heroOrPetStep = track.FindNextStepWithHeroOrPet(reachedStep);
        UpdateVisibility();
        if (!heroOrPetStep) return;
        const std::vector<LootData>& premiumRewards = track.GetStep(*heroOrPetStep).Premium;
        ShowPicture(*std::ranges::find_if(premiumRewards, IsHeroOrPet));
        txtContent->SetTerm("more levels left", {*heroOrPetStep - reachedStep});
        premiumMark->SetActive(track.IsPremiumLocked());
    }
    void ShowPicture(const LootData& heroOrPet) {
        const std::string id = std::to_string(heroOrPet.GetIdOrAmount());
        imgIcon->SetPicture((heroOrPet.Type == LootType::Hero ? "AvatarSkin/" : "Pet/") + id);
    }

    std::optional<int> heroOrPetStep;  // next step that grants a hero or a pet
};
COMPONENT(PassBox);
}  // namespace
