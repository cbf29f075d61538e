// Draws a hero for the hero chest. The chest contains only heroes of which the player still needs copies.
#include "content/battle/Hero.h"
#include "framework/Draws.h"
#include "save/Loot.h"
#include "save/RemoteConfig.h"
#include "save/Search.h"
#include "save/player/HeroChest.h"
#include "save/player/Skins.h"

namespace {
// Returns all heroes: first the banner's hero, then new heroes, then owned heroes. Do not change this order, because it
// determines the results of random draws.
std::vector<int> GetHeroesNewFirst() {
    std::vector<int> heroes = {Save::RemoteConfig.HeroBannerS()};
    for (const HeroEntity& hero : Base::Hero) {
        const bool isOwned = Save::Skin.FindHero(hero.Id) != nullptr;
        if (!isOwned) AddIfMissing(heroes, hero.Id);
    }
    for (int ownedHero : Save::Skin.GetOwnedHeroIds()) AddIfMissing(heroes, ownedHero);
    return heroes;
}

// Draws a hero. `newHeroChance` is the probability of a hero that the player does not own yet.
int DrawNewOrOwnedHero(const std::vector<int>& heroes, float newHeroChance) {
    const bool shouldBeNew = MathExtension::RollChance(newHeroChance, GetPurchaseRandomStream());
    std::vector<int> candidates;
    for (int heroId : heroes) {
        const bool isNew = !Save::Skin.FindHero(heroId);
        if (isNew == shouldBeNew) candidates.push_back(heroId);
    }
    return MathExtension::Random(candidates.empty() ? heroes : candidates, GetPurchaseRandomStream());
}
}  // namespace

std::vector<int> HeroChestSave::GetObtainableHeroes() {
    auto hasAllCopies = [](int heroId) { return Utils::IsDuplicateReward({LootType::Hero, heroId}); };
    std::vector<int> heroes = GetHeroesNewFirst();
    std::erase_if(heroes, hasAllCopies);
    return heroes;
}

int HeroChestSave::DrawHeroId(const HeroChestEntity& chances) {
    const int bannerHero = Save::RemoteConfig.HeroBannerS();
    const std::vector<int> obtainableHeroes = GetObtainableHeroes();
    // If the player has all copies of all heroes, return any hero. The caller then grants a key instead.
    if (obtainableHeroes.empty()) return bannerHero;
    const bool isBannerHeroDrawn = MathExtension::RollChance(chances.HeroBannerRarity, GetPurchaseRandomStream());
    if (isBannerHeroDrawn && Contains(obtainableHeroes, bannerHero)) return bannerHero;
    return DrawNewOrOwnedHero(obtainableHeroes, /*newHeroChance=*/chances.NotOwnHeroRarity);
}
