#pragma once
#include "content/progression/Chest.h"
#include "engine/view/Particles.h"
#include "engine/view/Puppet.h"
#include "panels/UIView.h"
#include "ui/shop/chests/UIChestReward.h"

// Plays the opening of a chest. What comes out of it is the player's already.
class UIChest : public UIBackableView {
public:
    Puppet* sg = nullptr;
    Object *objOpen = nullptr, *objContinue = nullptr, *flash = nullptr;
    Image *glow = nullptr, *aura = nullptr;         // these take the colour of the light
    Object *gathering = nullptr, *beam = nullptr;   // light runs into the chest, and up out of it
    Particles *rising = nullptr, *burst = nullptr;  // the light climbs; the lid flies up
    UIChestReward* reward = nullptr;
    FIELDS_AFTER(UIBackableView, sg, objOpen, objContinue, flash, glow, aura, beam, gathering, rising, burst, reward)
    ACTIONS(Open, Continue)

    using UIBackableView::Show;
    // Shows the closed chest, which waits for a tap.
    void Show(ChestType type, const EquipmentSave& equipment);
    // Opens it at once on a hero or a key, or on an EquipmentDataSuper that names a piece of the player's. He owns them
    // all by now: so many more of the same hero come `later`.
    void ShowBannerS(ChestType type, const LootData& drawnReward, int remainingCopies = 0);
    // Plays such results one after the other, waiting while a hero is introduced. Several end in the reward pop-up.
    void ShowBatch(ChestType type, std::vector<LootData> results);
    // The tap that it waits for.
    void Open();
    // Closes it; in a batch, goes on to the next result.
    void Continue();
    // The opening has been played to its end.
    bool IsDone() const { return objContinue->IsSelfActive(); }
    // Not before it is done.
    bool AndroidBackClick() override;

protected:
    void OnWake() override;

private:
    void ShowClosedChest(ChestType type);
    Routine PlayOpening();
    void OnEvent(const std::string& event);
    void SetLight(RarityEquipment rarity);
    void RevealReward();
    Routine PlayBatch(ChestType type, std::vector<LootData> results);

    ChestType chestType = ChestType::None;
    RarityEquipment rarity = RarityEquipment::Common;
    RarityEquipment light = RarityEquipment::Common;  // how fine the find looks so far
    std::optional<int> heroId;                        // if a hero comes out
    bool isNew = false;                               // and he was not there before
    RoutineHandle opening, batch;
    bool isHurried = false;
};
