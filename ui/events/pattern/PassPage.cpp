#include "engine/base/Format.h"
#include "engine/screen/ProgressBar.h"
#include "panels/Tell.h"
#include "services/store/PurchaseService.h"
#include "ui/events/pattern/EventPart.h"
#include "ui/events/pattern/PassRow.h"
#include "ui/shop/Till.h"

namespace {
// The page with an event's pass: how far he is, what opens its premium side, and all its steps.
class PassPage : public EventPart<>, public PassHolder {
public:
    RowList* dsc = nullptr;
    ProgressBar* pgb = nullptr;
    Text *txtProgress = nullptr, *txtPrevLevel = nullptr, *txtNextLevel = nullptr, *txtCaption = nullptr;
    Text* txtPrice = nullptr;
    Object *objActive = nullptr, *objActived = nullptr, *objByAd = nullptr;
    Image* pgTitle = nullptr;  // the line on its way to the first step
    Object *objBlackTitleFree = nullptr, *objBlackTitlePremium = nullptr;
    FIELDS(dsc, pgb, txtProgress, txtPrevLevel, txtNextLevel, txtCaption, txtPrice, objActive, objActived, objByAd,
           pgTitle, objBlackTitleFree, objBlackTitlePremium)
    ACTIONS(Active, Actived)

    const RewardTrack& Track() const override { return *Spec().Track; }

    // Nobody pays for a pass that is about to be wiped.
    void Active() {
        if (!Spec().Window.IsShopOpen()) return Tell("End_Event");
        Till::Pay(Track().Product);
    }
    void Actived() { Tell("You have run out of purchases"); }

private:
    bool IsBought() const { return Track().BoughtPremium && *Track().BoughtPremium; }

    void OnEnable() override {
        Redraw();
        RunWhileLive(Scroll(), Segment::Real);
    }

    // To the last step that is dealt with, once the list is laid out.
    Routine Scroll() {
        co_await NextStep();
        int taken = Track().Received(true);
        if (IsBought() || !Track().BoughtPremium) taken = std::min(taken, Track().Received(false));
        dsc->ScrollTo(std::clamp(taken, 0, Track().Steps() - 1));
    }

    void Redraw() override {
        const RewardTrack& track = Track();
        track.Note();
        RewardTrack::Standing standing = track.Stand();
        txtCaption->SetTerm(track.Caption, {standing.Cost});
        txtProgress->Set(Format("{0}/{1}", standing.Value, standing.Cost));
        pgb->Set(standing.Share());
        txtPrevLevel->Set(std::to_string(standing.Next));
        txtNextLevel->Set(std::to_string(standing.Next + 1));

        bool isSold = track.BoughtPremium;
        objActive->SetActive(isSold && !IsBought());
        objActived->SetActive(IsBought());
        objByAd->SetActive(!isSold);
        if (isSold) txtPrice->Set(PurchaseService::GetPrice(track.Product));

        pgTitle->Amount = standing.Reached >= 0 ? 1 : std::min(2 * standing.Share(), 1.f);
        objBlackTitleFree->SetActive(!isSold && track.Received(true) >= 0);
        objBlackTitlePremium->SetActive(!isSold && track.Received(false) >= 0);
        dsc->SetCount(track.Steps());
    }
};
COMPONENT(PassPage)

// Says how many steps are left to the first hero of a pass, then to its first pet, while that is out of sight.
class PassBox : public EventPart<> {
public:
    Object* content = nullptr;
    Text* txtContent = nullptr;
    Image* imgIcon = nullptr;
    FIELDS(content, txtContent, imgIcon)

private:
    static constexpr int RowsInSight = 3;

    // Beside no list it is always told.
    int LastSeen() const {
        auto* page = Owner().GetAbove<PassPage>();
        return page ? page->dsc->First() + RowsInSight : 0;
    }

    void Update() override {
        if (LastSeen() != lastSeen) Redraw();
    }

    void Redraw() override {
        const RewardTrack& track = *Spec().Track;
        int reached = track.Stand().Reached;
        LootType kind = reached < track.FirstWith(LootType::Hero) ? LootType::Hero : LootType::Pet;
        int step = track.FirstWith(kind);
        lastSeen = LastSeen();
        content->SetActive(step > reached && step > lastSeen);
        if (!content->IsOn()) return;
        int64_t id = std::ranges::find(track.Step(step).Premium, kind, &LootData::Type)->Number();
        imgIcon->Set((kind == LootType::Hero ? "AvatarSkin/" : "Pet/") + std::to_string(id));
        txtContent->SetTerm("more levels left", {step - reached});
    }

    int lastSeen = 0;
};
COMPONENT(PassBox)
}  // namespace
