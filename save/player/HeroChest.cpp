// The chest that contains heroes: its draws, its guaranteed results, and the round after which the counter starts
// again.
#include "save/player/HeroChest.h"

#include "content/battle/Hero.h"
#include "framework/Draws.h"
#include "framework/UnbiasedTime.h"
#include "save/Loot.h"
#include "save/RemoteConfig.h"
#include "save/Search.h"
#include "save/player/Chests.h"
#include "save/player/Equipments.h"
#include "save/player/Skins.h"

HeroChestSave Save::HeroChest;

namespace {
// The 11th, 21st, 31st, … opening of a round guarantees an epic piece, and the 51st a hero. Then, the round starts
// again.
constexpr int OpeningsBetweenEpics = 10;
constexpr int GuaranteedHeroOpening = 51;

// Adds a piece to the player's gear. Returns a description that contains the ID of the new piece.
EquipmentDataSuper GrantEquipment(const EquipmentData& equipment) {
    const EquipmentSave& newPiece = Save::Equipment.Add(equipment);
    EquipmentDataSuper ownedPiece{{.Id = newPiece.Index, .Rarity = newPiece.Rarity}};
    ownedPiece.IdInSave = newPiece.Id;
    return ownedPiece;
}

// Grants a reward of the hero chest and returns it. If the reward is a piece of gear, the result contains its new ID.
LootData GrantReward(const LootData& reward) {
    if (const EquipmentData* equipment = reward.AsEquipment()) return GrantEquipment(*equipment);
    Utils::Loot({reward});
    return reward;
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

TimeSpan GetRoundDuration() { return TimeSpan::FromSeconds(double(Base::Chest[ChestType::HeroChest].TimeFree)); }
}  // namespace

int HeroChestSave::GetOpeningsUntilGuaranteedEpic() const {
    if (Count == 0) return OpeningsBetweenEpics + 1;
    const int openingsSinceGuarantee = (Count - 1) % OpeningsBetweenEpics;
    return OpeningsBetweenEpics - openingsSinceGuarantee;
}

int HeroChestSave::GetOpeningsUntilGuaranteedHero() const { return GuaranteedHeroOpening - Count; }

LootData HeroChestSave::DrawReward() const {
    const HeroChestEntity& heroChances = Base::GetHeroChestOdds(Count);
    const float heroChance = heroChances.HeroRarity;
    const bool isHero = MathExtension::RollChance(heroChance, GetPurchaseRandomStream());
    if (isHero) return {LootType::Hero, PickRandomHeroId(heroChances)};
    EquipmentData equipment = DrawEquipment(Base::Chest[ChestType::HeroChest]);
    const bool isEpicGuaranteed = GetOpeningsUntilGuaranteedEpic() == 1;
    if (isEpicGuaranteed) equipment.Rarity = RarityEquipment::Epic;
    return equipment;
}

std::vector<int> HeroChestSave::GetObtainableHeroes() {
    auto hasAllCopies = [](int heroId) { return Utils::IsDuplicateReward({LootType::Hero, heroId}); };
    std::vector<int> heroes = GetHeroesNewFirst();
    std::erase_if(heroes, hasAllCopies);
    return heroes;
}

int HeroChestSave::PickRandomHeroId(const HeroChestEntity& chances) {
    const int bannerHero = Save::RemoteConfig.HeroBannerS();
    const std::vector<int> obtainableHeroes = GetObtainableHeroes();
    // If the player has all copies of all heroes, return any hero. The caller then grants a key instead.
    if (obtainableHeroes.empty()) return bannerHero;
    const bool isBannerHeroDrawn = MathExtension::RollChance(chances.HeroBannerRarity, GetPurchaseRandomStream());
    if (isBannerHeroDrawn && Contains(obtainableHeroes, bannerHero)) return bannerHero;
    return DrawNewOrOwnedHero(obtainableHeroes, /*newHeroChance=*/chances.NotOwnHeroRarity);
}

std::vector<LootData> HeroChestSave::Open(int chestCount) {
    std::vector<LootData> rewards;
    for (int i = 0; i < chestCount; i++) {
        rewards.push_back(GrantReward(Utils::ReplaceDuplicateWithResource(DrawReward())));
        Count++;
        const bool wasHeroGuaranteed = Count >= GuaranteedHeroOpening;
        if (wasHeroGuaranteed) Count = 0;
    }
    Save::MarkRecordsChanged();
    return rewards;
}

std::vector<StoredTimeReference> HeroChestSave::GetTimesToCorrect() {
    return {{LastOpenTime, StoredTimeReference::PeriodTime, GetRoundDuration()}};
}

DateTime HeroChestSave::UpdateRoundEndTime() {
    const bool hasRound = LastOpenTime != DateTime();
    if (!hasRound || UnbiasedTime::HasPassedOnTrustedClock(LastOpenTime)) {
        LastOpenTime = UnbiasedTime::UtcNow() + GetRoundDuration();
        Count = 0;
        Save::MarkRecordsChanged();
    }
    return LastOpenTime;
}
