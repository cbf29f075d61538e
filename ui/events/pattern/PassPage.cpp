#include "panels/dialogs/Tell.h"
#include "ui/events/pattern/EventPart.h"
#include "ui/events/pattern/PassLadder.h"
#include "ui/shop/Till.h"

namespace {
// The page with an event's pass.
class PassPage : public EventPart<PassLadder> {
public:
    // Nobody pays for a pass that is about to be wiped.
    void Active() override {
        if (!Spec().Window.IsShopOpen()) return Tell("End_Event");
        Till::Pay(Track().Product);
    }

private:
    void Redraw() override { Draw(*Spec().Track); }
};
COMPONENT(PassPage, PassLadder)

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
