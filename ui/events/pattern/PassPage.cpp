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
    // Beside no list it is always told.
    bool IsAhead() const {
        auto* page = Owner().GetAbove<PassPage>();
        return !page || (page->dsc->First() < step && !page->dsc->Row(step));
    }

    void Update() override { content->SetActive(step > reached && IsAhead()); }

    void Redraw() override {
        const RewardTrack& track = *Spec().Track;
        reached = track.Stand().Reached;
        LootType kind = reached < track.FirstWith(LootType::Hero) ? LootType::Hero : LootType::Pet;
        step = track.FirstWith(kind);
        Update();
        if (step <= reached) return;
        int64_t id = std::ranges::find(track.Step(step).Premium, kind, &LootData::Type)->Number();
        imgIcon->Set((kind == LootType::Hero ? "AvatarSkin/" : "Pet/") + std::to_string(id));
        txtContent->SetTerm("more levels left", {step - reached});
    }

    int step = 0, reached = 0;
};
COMPONENT(PassBox)
}  // namespace
