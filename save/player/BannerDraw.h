#pragma once
#include "content/Loot.h"
#include "content/progression/Banner.h"
#include "save/player/Chests.h"

// The draws on the hero banner that are paid for together. At most one of them is a hero by luck.
class BannerDraw {
public:
    // A super key for each draw if the player has enough for all of them, otherwise diamonds.
    static CurrencyData GetPrice(const SBannerEntity& banner, int times);
    // So many draws, which he has paid for: gives the player what he draws.
    static std::vector<LootData> Open(const SBannerEntity& banner, int times);
    // How many heroes this round of draws can still give by luck.
    static int GetRemainingLuckyHeroes(const SBannerSave& counters);
    // The banner's hero comes within so many draws, whoever else comes meanwhile.
    static int GetDrawsUntilHero(const SBannerEntity& banner, const SBannerSave& counters);
    // An epic piece comes within so many. Where both are due, the hero goes first.
    static int GetDrawsUntilEpic(const SBannerEntity& banner, const SBannerSave& counters);

    BannerDraw(const SBannerEntity& banner, SBannerSave& counters) : entity(banner), save(counters) {}
    // One draw: a hero or an EquipmentDataSuper. It moves the counters, and gives nothing yet.
    LootData OpenChest();

private:
    LootData GetItemOpenChest();
    LootData GetHero(int hero);
    int DrawLuckyHero() const;
    LootData GetEquipmentData(bool isEpicDue);
    RarityEquipment DrawRarity();

    const SBannerEntity& entity;
    SBannerSave& save;
    bool ClaimHero = false;  // this batch has had its hero
};
