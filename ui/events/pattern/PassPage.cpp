#include "panels/dialogs/ShowToast.h"
#include "ui/events/pattern/EventPart.h"
#include "ui/events/pattern/PassLadder.h"
#include "ui/shop/Checkout.h"

namespace {
// The page with an event's pass.
class PassPage : public EventPart<PassLadder> {
public:
    // Once the event's shops have closed, he would pay for its next turn; and once its runs are over, for nothing if he
    // has reached no step.
    void Active() override {
        const EventWindow& window = GetSpec().Window;
        bool isOfUse = window.IsActive() || GetTrack().GetProgress().LastReachedStep >= 0;
        if (!window.IsShopOpen() || !isOfUse) return ShowToast("End_Event");
        Checkout::StartPurchase(GetTrack().Product);
    }

private:
    void Redraw() override { ShowTrack(*GetSpec().Track); }
};
COMPONENT(PassPage, PassLadder)

// Says how many steps are left to the next hero or pet of a pass, while that is out of sight.
class PassBox : public EventPart<> {
public:
    Object* content = nullptr;
    Text* txtContent = nullptr;
    Image* imgIcon = nullptr;
    FIELDS(content, txtContent, imgIcon)

private:
    // Beside no list it is always told.
    bool IsAhead() const {
        auto* page = Owner().FindInParents<PassPage>();
        return !page || (page->dsc->GetFirstVisibleIndex() < step && !page->dsc->FindRow(step));
    }

    void Update() override { content->SetActive(step > reached && IsAhead()); }

    void Redraw() override {
        const RewardTrack& track = *GetSpec().Track;
        reached = track.GetProgress().LastReachedStep;
        step = track.FindNextHeroOrPetStep(reached);
        Update();
        if (step < 0) return;
        const LootData& prize = *std::ranges::find_if(track.GetStep(step).Premium, IsHeroOrPet);
        imgIcon->SetPicture((prize.Type == LootType::Hero ? "AvatarSkin/" : "Pet/") + std::to_string(prize.Number()));
        txtContent->SetTerm("more levels left", {step - reached});
    }

    int step = 0, reached = 0;
};
COMPONENT(PassBox)
}  // namespace
