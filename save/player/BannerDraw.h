#pragma once
#include "content/Loot.h"
#include "content/progression/Banner.h"
#include "engine/base/RandomStream.h"
#include "save/player/Banners.h"

// A batch of draws on the hero banner that are paid for together. A batch contains at most one hero that is not
// guaranteed.
class BannerDraw {
public:
    // Returns the price of a batch: super keys if the player has enough for all draws, otherwise diamonds.
    static CurrencyData GetPrice(const SBannerEntity& banner, int drawCount);
    // Draws `drawCount` results and grants them to the player. The caller deducts the price.
    static std::vector<LootData> DrawAndGrantRewards(const SBannerEntity& banner, int drawCount);
    // Returns how many more heroes the player can draw by chance in the current round of draws.
    static int GetRandomHeroesLeftInRound(const BannerCounters& counters);
    // Returns the number of draws until the banner's hero is guaranteed. 1 = the next draw.
    static int GetDrawsUntilGuaranteedHero(const SBannerEntity& banner, const BannerCounters& counters);
    // Returns the number of draws until an epic piece is guaranteed. If a hero is guaranteed for the same draw, the
    // epic piece follows one draw later.
    static int GetDrawsUntilGuaranteedEpic(const SBannerEntity& banner, const BannerCounters& counters);

    BannerDraw(const SBannerEntity& banner, BannerCounters& counters) : banner(banner), counters(counters) {}
    // Draws a hero or an EquipmentDataSuper and updates the counters. Does not grant the result.
    LootData DrawReward();

private:
    // Whether this batch already contains a hero.
    bool HasDrawnHero() const { return ClaimHero; }
    void MarkHeroDrawn() { ClaimHero = true; }
    LootData DrawHeroOrEquipment();
    LootData GetItemOpenChest() { return DrawHeroOrEquipment(); }
    // Randomly decides whether this draw grants a hero although no hero is guaranteed.
    bool RollForRandomHero();
    int DrawHeroId();
    // Draws a rarity by the weights of the banner. The player keeps an epic piece only if a second roll confirms it.
    // Otherwise, draws one of the other rarities.
    RarityEquipment DrawRarity();
    // Updates the counters that depend on the result of the draw.
    void CountResult(const LootData& reward);
    // Draws a piece of gear with this rarity. An epic piece can be one that only the banner contains.
    LootData DrawEquipmentPiece(RarityEquipment rarity);
    LootData GetEquipmentData(RarityEquipment rarity) { return DrawEquipmentPiece(rarity); }

    const SBannerEntity& banner;
    BannerCounters& counters;
    RandomStream& random = GetPurchaseRandomStream();  // because the player pays for the draws
    bool ClaimHero = false;
};
