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
    void Active() override {
        const EventTimeWindow& window = GetSpec().Window;
        bool isUseful = window.IsActive() || GetTrack().GetProgress().LastReachedStep >= 0;
        if (!window.IsShopOpen() || !isUseful) return ShowToast("End_Event");
        Checkout::StartPurchase(GetTrack().Product);
    }

private:
    void Redraw() override { ShowPass(*GetSpec().Track); }
};
COMPONENT(PassPage, PassLadder)

// Shows the number of steps until the pass grants the next hero or pet. Hidden while that step is visible in the list.
class PassBox : public EventPart<> {
public:
    Object* content = nullptr;
    Text* txtContent = nullptr;
    Image* imgIcon = nullptr;
    FIELDS(content, txtContent, imgIcon)

private:
    // Whether the step with the next hero or pet is below the visible rows. Always true if there is no list.
    bool IsBelowVisibleRows() const {
        auto* page = Owner().FindComponentInParents<PassPage>();
        return !page || (page->dsc->GetFirstVisibleIndex() < step && !page->dsc->FindVisibleRow(step));
    }

    void Update() override { content->SetActive(step > reached && IsBelowVisibleRows()); }

    void Redraw() override {
        const RewardTrack& track = *GetSpec().Track;
        reached = track.GetProgress().LastReachedStep;
        step = track.FindNextHeroOrPetStep(reached);
        Update();
        if (step < 0) return;
        const LootData& heroOrPet = *std::ranges::find_if(track.GetStep(step).Premium, IsHeroOrPet);
        imgIcon->SetPicture((heroOrPet.Type == LootType::Hero ? "AvatarSkin/" : "Pet/") +
                            std::to_string(heroOrPet.GetIdOrAmount()));
        txtContent->SetTerm("more levels left", {step - reached});
    }

    int step = 0, reached = 0;
};
COMPONENT(PassBox)
}  // namespace
