#pragma once
#include "content/progression/Chest.h"
#include "engine/view/Particles.h"
#include "engine/view/Puppet.h"
#include "framework/Events.h"
#include "panels/UIView.h"
#include "ui/shop/chests/UIChestReward.h"

// Plays the opening of a chest. The player already owns the content.
class UIChest : public UIBackableView {
public:
    Puppet* sg = nullptr;
    Object *objOpen = nullptr, *objContinue = nullptr, *flash = nullptr;
    Image *glow = nullptr, *aura = nullptr;         // tinted with the color of the light
    Object *gathering = nullptr, *beam = nullptr;   // light that gathers in the chest, and the beam after the opening
    Particles *rising = nullptr, *burst = nullptr;  // particles when the light changes and when the lid opens
    UIChestReward* reward = nullptr;
    FIELDS_AFTER(UIBackableView, sg, objOpen, objContinue, flash, glow, aura, beam, gathering, rising, burst, reward)
    ACTIONS(Open, Continue)

    using UIBackableView::Show;
    // Shows a closed chest, which opens after a tap.
    void ShowChestWithEquipment(ChestType type, const EquipmentSave& equipment);
    void Show(ChestType type, const EquipmentSave& equipment) { ShowChestWithEquipment(type, equipment); }
    // Opens a chest immediately. `drawnReward` is a hero, a key, or an EquipmentDataSuper with the ID of an owned
    // piece. `isNewHero` is true if it is the player's first copy of a hero.
    void OpenChestWithReward(ChestType type, const LootData& drawnReward, bool isNewHero);
    void ShowBannerS(ChestType type, const LootData& drawnReward, bool isNewHero) {
        OpenChestWithReward(type, drawnReward, isNewHero);
    }
    // Opens a chest for each result, one after the other. If there are several, shows all of them in the reward pop-up
    // at the end.
    void OpenChests(ChestType type, std::vector<LootData> rewards);
    // Opens the closed chest. Called when the player taps it.
    void Open();
    // Closes the panel or, in a batch, continues with the next result.
    void Continue();
    // Whether the opening animation has ended.
    bool IsDone() const { return objContinue->IsSelfActive(); }
    // Ignores the back key until the opening has ended.
    bool AndroidBackClick() override;

protected:
    void OnWake() override;

private:
    Puppet& ChestFigure() const { return *sg; }
    void ShowClosedChest(ChestType type);
    void HideReward();
    void HideEffects();
    // Shows the figure of the chest in its normal state.
    void ResetChestFigure();
    AnimationPlayback PlayChestAnimation(const std::string& name) { return ChestFigure().Play(name); }
    // Put the content into the closed chest.
    void AddReward(const LootData& drawnReward, bool isNewHero);
    void AddEquipment(const EquipmentSave& equipment);
    void AddKey(const LootData& keyReward);
    void AddHero(int heroId, bool isNew);
    static void AnnounceStartOfHeroReveal() { On::OpenChestSCoroutine.Post(true); }
    static void AnnounceEndOfHeroReveal() { On::OpenChestSCoroutine.Post(false); }
    Routine PlayOpening();
    Routine RevealReward();
    Routine RevealHero();
    void ShowRewardCard() { reward->ShowContent(true); }
    void ShowRewardDescription();
    // Called for the events of the opening animation.
    void OnEvent(const std::string& animationEvent);
    void ChangeLightToNextRarity();
    void SetLightColorForRarity(RarityEquipment newRarity);
    void PulseChestAndAura();
    void OpenLid();
    Routine PlayChestOpenings(ChestType type, std::vector<LootData> rewards);
    bool IsRewardBelowEpic() const { return prize.Rarity < RarityEquipment::Epic; }
    void AccelerateOpening();
    bool IsNewHeroPanelOpen() const;
    Routine WaitUntilRewardIsSeen();

    // What the chest contains.
    struct Prize {
        RarityEquipment Rarity = RarityEquipment::Common;
        std::optional<int> HeroId;  // empty if the prize is no hero
        bool IsNewHero = false;     // whether the player did not own the hero before
    };

    // Events of the opening animation.
    static constexpr const char *LightChangesEvent = "rise", *LidOpensEvent = "text_Card", *DescriptionEvent = "text";

    ChestType chestType = ChestType::None;
    Prize prize;
    RarityEquipment lightRarity = RarityEquipment::Common;  // determines the color of the light; rises step by step
    RoutineHandle openingAnimation, batch;
    bool isNextChestRequested = false;  // whether the player has tapped to see the next chest of a batch
};
