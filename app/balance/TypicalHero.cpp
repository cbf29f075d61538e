/*
 * Simulates how an average player's hero grows, and derives health, damage, rarity and power from
 * the result. The factory methods start from a new hero; each simulated batch of runs collects
 * rewards into `unspent`, turns the diamonds into chests and then buys upgrades until none can be
 * bought. A purchase only raises a counter such as Level or GearLevel, and the getters compute
 * everything else from these counters, `unspent` and the days played. Equipment is not used up by
 * upgrades: its rarity and number follow from unspent.EquipmentPieces. Zones have to be simulated
 * in order, because each batch builds on what the earlier ones left.
 */
#include "app/balance/TypicalHero.h"

#include <cmath>
#include <numeric>

#include "app/balance/Income.h"
#include "app/balance/SideIncome.h"
#include "app/balance/ZoneEnemyStats.h"
#include "content/battle/Hero.h"
#include "content/progression/Equipment.h"
#include "content/progression/Rarity.h"
#include "content/progression/Upgrade.h"
#include "framework/Constant.h"
#include "save/Tuning.h"
#include "save/player/Strength.h"

namespace {
// Share of the equipment that can be fused. The remaining pieces lack a matching one.
constexpr double FusedShare = 0.6;
constexpr double MaxFirstRarity = 2;  // highest rarity of the equipment from the first days (Rare)
// Zones count from 0, so this is the last zone that CreateForZone(Constant::MaxZone) wins.
constexpr int LastZone = Constant::MaxZone - 1;
// Equipment of a higher rarity has more bonus stats. On average, they increase health and damage by this fraction for
// each step from a rarity to the next one.
constexpr double BonusPerRarity = 0.06;

// Returns the average number of runs that a player needs to win the zone for the first time.
double GetRunsToWin(int zone) { return 1 + zone / 40.; }

const HeroEntity& GetHeroRow() { return Base::Hero[0]; }
// Cuts off the fraction, so 1.5 gives the row of rarity 1. Callers that need a value between two
// rows have to interpolate themselves.
const RarityEntity& GetRarityRow(double rarity) { return Base::Rarity[RarityEquipment(int(rarity))]; }

// Returns the sum of the maximum levels of all artifacts. Each roll raises one artifact by one level.
int GetTotalArtifactLevels() {
    int totalLevels = 0;
    for (const ArtifactEntity& artifact : Base::Artifact) totalLevels += artifact.MaxLevel;
    return totalLevels;
}

// Adds up the first `starCount` stars of the matching type. There is no range check, so the hero
// row needs at least as many stars as Base::UpgradeHero has rows, which is the limit for Stars.
double GetStarBonus(int starCount, StarType type) {
    double totalBonus = 0;
    for (size_t i = 0; i < size_t(starCount); i++) {
        const StarData& star = GetHeroRow().Stars[i];
        if (star.Type == type) totalBonus += star.Value;
    }
    return totalBonus;
}

// Returns the main stat of droppable equipment in this slot, or nullptr if there is no such equipment. All droppable
// pieces for a slot have the same main stat.
const StatData* FindMainStat(EquipmentType slot) {
    const auto pieces = Base::GetEquipmentForSlot(slot, Base::EquipmentFilter::Droppable);
    return pieces.empty() ? nullptr : &pieces.front()->Main;
}

// Returns the amount that equipment in all slots adds to the stat, at level 0 and the lowest rarity.
double GetBaseEquipmentBonus(Stat stat) {
    double totalBonus = 0;
    for (EquipmentType slot : GetEnumValues<EquipmentType>()) {
        const StatData* mainStat = FindMainStat(slot);
        if (mainStat && mainStat->Type == stat) totalBonus += mainStat->Value;
    }
    return totalBonus;
}

// Returns the rarity of the piece that results from fusing this number of common pieces. The result can be between two
// rarities. For example, 1.5 is between Uncommon and Rare.
double InterpolateFusedRarity(double commonPieceCount) {
    // For example, 6 common pieces lie between the 3 for rarity 1 and the 9 for rarity 2, so the
    // result is 1 + (6 - 3) / (9 - 3) = 1.5. The count must be at least 1, or the result would be
    // negative.
    const size_t highestRarity = CommonPiecesForRarity.size() - 1;
    size_t rarity = 0;
    while (rarity < highestRarity && CommonPiecesForRarity[rarity + 1] <= commonPieceCount) rarity++;
    // The highest rarity has no next entry, so the lookup of `rarity + 1` below would read past
    // the end of the array.
    if (rarity == highestRarity) return double(rarity);
    const double countForRarity = CommonPiecesForRarity[rarity];
    const double countForNextRarity = CommonPiecesForRarity[rarity + 1];
    const double progressToNextRarity = (commonPieceCount - countForRarity) / (countForNextRarity - countForRarity);
    return double(rarity) + progressToNextRarity;
}

// Returns the price of an artifact roll. The last price repeats.
auto GetRollPrice(const auto& prices, int previousRollCount) {
    // With 3 prices, the rolls after 0, 1 and 2 earlier ones cost the entries 0, 1 and 2, and
    // every later roll costs entry 2. The list must not be empty, because `size() - 1` would wrap
    // around.
    const size_t priceIndex = std::min(size_t(previousRollCount), prices.size() - 1);
    return prices[priceIndex];
}
}  // namespace

TypicalHero::TypicalHero() : unspent{.Coins = Constant::InitCoin, .HeroCopies = 1} {}

// Wins the zones from 0 to `zone - 1`, so the hero is as strong as on first entering `zone`. For
// zone 0 it is a new hero.
TypicalHero TypicalHero::CreateForZone(int zone) {
    TypicalHero hero;
    for (int previousZone = 0; previousZone < zone; previousZone++) hero.SimulateZoneUntilWon(previousZone);
    return hero;
}

// Repeats the last zone in small batches, so that the rewards of one batch are spent before the
// next. The hero can pass `lastDay` by less than one batch. It calls SimulateZoneRuns directly,
// because SimulateZoneUntilWon would grant the first-win rewards again.
TypicalHero TypicalHero::CreateAfterCampaign(double daysSinceLastZone) {
    TypicalHero hero = CreateForZone(Constant::MaxZone);
    const double lastDay = hero.GetDaysPlayed() + daysSinceLastZone;
    while (hero.GetDaysPlayed() < lastDay) hero.SimulateZoneRuns(LastZone, GetRunsToWin(LastZone));
    return hero;
}

// Limits only the average rarity of the equipment, to MaxFirstRarity. The number of pieces and all
// upgrades still grow as usual.
TypicalHero TypicalHero::CreateWithStarterGear() {
    TypicalHero hero;
    hero.keepsFirstGear = true;
    return hero;
}

// The first-win rewards come before the runs, so that the purchases at the end of SimulateZoneRuns
// can already use them.
void TypicalHero::SimulateZoneUntilWon(int zone) {
    Income::AddFirstWinRewards(unspent, zone);
    SimulateZoneRuns(zone, GetRunsToWin(zone));
}

// Diamonds are spent before coins, because the pieces from the chests can raise the average
// rarity, which changes both the price of gear levels and the strength that they add.
void TypicalHero::SimulateZoneRuns(int zone, double expectedRunCount, double rewardFraction) {
    CollectRunRewards(zone, expectedRunCount, rewardFraction);
    SpendDiamondsOnChests();
    bool hasBoughtUpgrade = true;
    while (hasBoughtUpgrade) hasBoughtUpgrade = BuyBestUpgrade();
}

// Adds the rewards of the runs, and of the days that pass during these runs.
void TypicalHero::CollectRunRewards(int zone, double expectedRunCount, double rewardFraction) {
    // The day has to be read before and after the run count changes. For example, going from 4 to
    // 12 runs moves it from 0 to 0.5, because the first day of 8 runs does not count, so
    // `dayCount` is 0.5.
    const double previousDay = GetDaysPlayedBeforeToday();
    totalRunCount += expectedRunCount;
    const double currentDay = GetDaysPlayedBeforeToday();
    const double dayCount = currentDay - previousDay;
    // `rewardFraction` reduces only the income from runs. The days pass in full, and so does their
    // income.
    Income::AddRunIncome(unspent, Base::Zone[zone], expectedRunCount * rewardFraction);
    Income::AddDailyIncome(unspent, zone, dayCount);
    SideIncome::AddBattleAndEventIncome(unspent, zone, dayCount);
    Income::AddBeginnerRewards(unspent, previousDay, currentDay);
    // Comes last, so that chests opened with the keys collected above already count. Actions from
    // the purchases that follow are rewarded in the next batch.
    Income::AddAchievementRewards(unspent, claimedActions);
}

void TypicalHero::SpendDiamondsOnChests() {
    // The number can be a fraction: 450 diamonds at a price of 300 open 1.5 chests. It has to be
    // computed before the diamonds are set to 0.
    const double chestCount = unspent.Diamonds / Base::Chest[ChestType::Royal].Cost;
    unspent.ActionsDone[AchievementType::UseDiamond] += unspent.Diamonds;
    spent.Diamonds += unspent.Diamonds;
    unspent.Diamonds = 0;
    unspent.AddChestContents(ChestType::Royal, chestCount);
}

// Contains at most one upgrade per counter, regardless of whether the player can pay for it. It is
// empty once nothing is left to upgrade.
std::vector<TypicalHero::Upgrade> TypicalHero::GetNextUpgrades() const {
    std::vector<Upgrade> upgrades;
    for (const std::optional<Upgrade>& upgrade :
         {FindHeroUpgrade(), FindGearUpgrade(), FindArtifactUpgrade(), FindPetUpgrade()})
        if (upgrade) upgrades.push_back(*upgrade);
    return upgrades;
}

// Offers either a star or a level, never both. If LevelsPerStar were 10, a hero without stars
// would stop at level 10 until the first star is bought, and then at level 20. With all stars,
// only the length of the price table limits the level.
std::optional<TypicalHero::Upgrade> TypicalHero::FindHeroUpgrade() const {
    const bool hasAllStars = Stars >= Base::UpgradeHero.size();
    const int maxLevelBeforeNextStar = (Stars + 1) * LevelsPerStar;
    const bool needsStar = !hasAllStars && Level == maxLevelBeforeNextStar;
    if (needsStar) return GetNextStarUpgrade();
    const bool hasMaxLevel = Level >= Base::HeroUpgradeCurrency.size();
    if (hasMaxLevel) return std::nullopt;
    return Upgrade{.UpgradedMember = &TypicalHero::Level, .Coins = double(Base::HeroUpgradeCurrency[Level].Value)};
}

// The caller must have checked that a star is left, because row `Stars` holds the price of the
// next one.
TypicalHero::Upgrade TypicalHero::GetNextStarUpgrade() const {
    const UpgradeHeroEntity& starPrice = Base::UpgradeHero[Stars];
    return {.UpgradedMember = &TypicalHero::Stars,
            .Coins = double(starPrice.Currency.Value),
            .HeroCopies = double(starPrice.Fragment)};
}

std::optional<TypicalHero::Upgrade> TypicalHero::FindGearUpgrade() const {
    // One gear level raises the pieces in all slots together, hence the factor SlotCount. The
    // prices and the maximum level belong to the average rarity, rounded down, so they can change
    // when the player finds more equipment.
    const RarityEntity& prices = GetRarityRow(GetAverageEquipmentRarity());
    const auto nextLevel = size_t(GearLevel);
    const bool hasMaxLevel = nextLevel >= prices.Upgrade.size();
    if (hasMaxLevel) return std::nullopt;
    return Upgrade{.UpgradedMember = &TypicalHero::GearLevel,
                   .Coins = SlotCount * prices.Upgrade[nextLevel],
                   .EquipmentFragments = SlotCount * prices.Fragment[nextLevel]};
}

std::optional<TypicalHero::Upgrade> TypicalHero::FindArtifactUpgrade() const {
    const bool hasAllLevels = ArtifactRolls >= GetTotalArtifactLevels();
    if (hasAllLevels) return std::nullopt;
    return Upgrade{.UpgradedMember = &TypicalHero::ArtifactRolls,
                   .Coins = double(GetRollPrice(Tuning().CostCoinArtifact, ArtifactRolls).Value),
                   .Runes = double(GetRollPrice(Tuning().CostRuneArtifact, ArtifactRolls))};
}

std::optional<TypicalHero::Upgrade> TypicalHero::FindPetUpgrade() const {
    // Without a pet there is nothing to upgrade, even if fragments have already been collected. A
    // missing row for the next level means that the pet has reached its maximum.
    const UpgradePetEntity* price = FindPet() ? Base::UpgradePet.Find(PetLevel + 1) : nullptr;
    if (!price) return std::nullopt;
    return Upgrade{.UpgradedMember = &TypicalHero::PetLevel,
                   .Coins = double(price->Currency.Value),
                   .PetFragments = double(price->Fragment)};
}

// Whether the player has everything that the upgrade costs, except for the coins.
bool TypicalHero::HasMaterialsFor(const Upgrade& upgrade) const {
    return upgrade.EquipmentFragments <= unspent.EquipmentFragments && upgrade.HeroCopies <= unspent.HeroCopies &&
           upgrade.Runes <= unspent.Runes && upgrade.PetFragments <= unspent.PetFragments;
}

double TypicalHero::GetStrengthPerCoin(const Upgrade& upgrade) const {
    // Tries the upgrade on a copy, so nothing is paid and this hero stays as it is.
    TypicalHero upgradedHero = *this;
    (upgradedHero.*upgrade.UpgradedMember)++;
    // A star also raises the hero's maximum level by `LevelsPerStar`. The player has to buy these levels separately, so
    // only half of them count as a benefit of the star.
    const bool isStar = upgrade.UpgradedMember == &TypicalHero::Stars;
    if (isStar) upgradedHero.Level += LevelsPerStar / 2;
    // The logarithm makes small and large upgrades comparable. A factor of 1.21 for 200 coins
    // rates the same as 1.1 for 100 coins, because buying the latter twice also gives 1.21.
    const double strengthFactor = upgradedHero.GetHp() * upgradedHero.GetDamage() / (GetHp() * GetDamage());
    return std::log(strengthFactor) / upgrade.Coins;
}

// Upgrades without enough material are skipped, but a lack of coins makes the player save. With
// 100 coins, if the best upgrade costs 150 and another costs 50, nothing is bought and the result
// is false, which ends the loop in SimulateZoneRuns.
bool TypicalHero::BuyBestUpgrade() {
    std::vector<Upgrade> upgrades = GetNextUpgrades();
    std::erase_if(upgrades, [this](const Upgrade& upgrade) { return !HasMaterialsFor(upgrade); });
    const auto bestUpgrade =
        std::ranges::max_element(upgrades, {}, [this](const Upgrade& upgrade) { return GetStrengthPerCoin(upgrade); });
    const bool canBuy = bestUpgrade != upgrades.end() && bestUpgrade->Coins <= unspent.Coins;
    if (canBuy) BuyUpgrade(*bestUpgrade);
    return canBuy;
}

// Buys everything that is left on a copy, without checking whether the player can pay, so the
// copy's unspent amounts may become negative. Only its `spent` matters, which is cleared first and
// then collects coins and runes. Equipment and days stay fixed, so gear is priced at today's
// rarity and a pet that has not arrived yet is left out.
PlayerResources TypicalHero::GetRemainingUpgradeCosts() const {
    TypicalHero upgradedHero = *this;
    upgradedHero.spent = {};
    std::vector<Upgrade> upgrades = upgradedHero.GetNextUpgrades();
    while (!upgrades.empty()) {
        // The upgrades in one list raise different counters, so buying one does not change the
        // price of the others.
        for (const Upgrade& upgrade : upgrades) upgradedHero.BuyUpgrade(upgrade);
        upgrades = upgradedHero.GetNextUpgrades();
    }
    return upgradedHero.spent;
}

// Does not check the price; BuyBestUpgrade does that before the call. The member pointer selects
// the counter to raise by one.
void TypicalHero::BuyUpgrade(const Upgrade& upgrade) {
    DeductPrice(upgrade);
    RecordAchievementProgress(upgrade);
    int& upgradedValue = this->*upgrade.UpgradedMember;
    upgradedValue++;
}

// Deducts the price from the unspent resources. Adds only the coins and runes to the spent resources, because no report
// shows how many fragments and hero copies the player has spent.
void TypicalHero::DeductPrice(const Upgrade& upgrade) {
    spent.Coins += upgrade.Coins;
    spent.Runes += upgrade.Runes;
    unspent.Coins -= upgrade.Coins;
    unspent.EquipmentFragments -= upgrade.EquipmentFragments;
    unspent.HeroCopies -= upgrade.HeroCopies;
    unspent.Runes -= upgrade.Runes;
    unspent.PetFragments -= upgrade.PetFragments;
}

// Only counts the actions. Their rewards follow at the next call of Income::AddAchievementRewards.
// One gear level counts as SlotCount upgrades, one for each slot.
void TypicalHero::RecordAchievementProgress(const Upgrade& upgrade) {
    ActionCounts& actionCounts = unspent.ActionsDone;
    actionCounts[AchievementType::UseCoin] += upgrade.Coins;
    const bool isGearUpgrade = upgrade.UpgradedMember == &TypicalHero::GearLevel;
    if (isGearUpgrade) actionCounts[AchievementType::UpgradeEquipment] += SlotCount;
}

double TypicalHero::GetDaysPlayed() const { return totalRunCount / Income::RunsPerDay; }

// Leaves out the first day: 12 runs are 1.5 days and give 0.5, while anything up to 8 runs gives
// 0.
double TypicalHero::GetDaysPlayedBeforeToday() const { return std::max(GetDaysPlayed() - 1, 0.); }

// Growth is linear, not compound. With Hp 100 and PerHp 0.1, level 5 gives 100 * (1 + 0.5) = 150.
double TypicalHero::GetBaseHp() const { return GetHeroRow().Hp * (1 + Level * GetHeroRow().PerHp); }
double TypicalHero::GetBaseDamage() const { return GetHeroRow().Dmg * (1 + Level * GetHeroRow().PerDmg); }

double TypicalHero::GetHp() const {
    double bonusFactor =
        GetStarBonus(Stars, StarType::Hp) + GetArtifactBonus(ArtifactBuffType::Hp) + GetPetBonus(Stat::PerHp);
    return GetStatWithBonuses(GetBaseHp(), Stat::Hp, bonusFactor);
}

double TypicalHero::GetDamage() const {
    double bonusFactor =
        GetStarBonus(Stars, StarType::Dmg) + GetArtifactBonus(ArtifactBuffType::Damage) + GetPetBonus(Stat::PerDmg);
    return GetStatWithBonuses(GetBaseDamage(), Stat::Dmg, bonusFactor);
}

double TypicalHero::GetTournamentRankingPower() const {
    const double artifactHp = GetHeroRow().Hp * GetArtifactBonus(ArtifactBuffType::Hp);
    const double artifactDamage = GetHeroRow().Dmg * GetArtifactBonus(ArtifactBuffType::Damage);
    const double hp = GetBaseHp() + artifactHp + GetEquipmentBonus(Stat::Hp);
    const double damage = GetBaseDamage() + artifactDamage + GetEquipmentBonus(Stat::Dmg);
    return hp + Tuning().Tournament_PlayerPowerMul * damage;
}

// Multiplies the damage of enemies: a reduction of 0.1 gives 0.9.
double TypicalHero::GetDamageTakenFactor() const { return 1 - GetArtifactBonus(ArtifactBuffType::ReduceTakeDamage); }

// Rounds down to whole pieces: 8 common pieces * 0.6 = 4.8 fill 4 slots, if there are that many.
int TypicalHero::GetEquippedPieceCount() const {
    return int(std::min(unspent.EquipmentPieces * FusedShare, SlotCount));
}

// The result is 1 for a usual fight and rises with the difficulty. If an enemy takes 2.9 hits
// instead of 1.45 and the hero falls after 20 hits instead of 40, it is sqrt(2 * 2) = 2.
double TypicalHero::GetDifficulty(const ZoneEnemyStats& enemies) const {
    constexpr double usualHitsToKillEnemy = 1.45, usualHitsToKillHero = 40;
    const double hitsToKillEnemy = enemies.AverageHp / GetDamage();
    const double hitsToKillHero = GetHp() / (enemies.AverageDamage * GetDamageTakenFactor());
    return std::sqrt(hitsToKillEnemy / usualHitsToKillEnemy * usualHitsToKillHero / hitsToKillHero);
}

double TypicalHero::GetPower() const {
    const double levelPower = Constant::CofLevelEquipment * (GearLevel + 1);
    const double rarityPower = Constant::CofRatiryEquipment * GetAverageEquipmentRarity();
    const double powerPerPiece = levelPower + rarityPower;
    // Levels are stored from 0 but count from 1 here, so a pet at level 0 already adds one level,
    // and a missing pet adds none.
    const int petLevels = FindPet() ? PetLevel + 1 : 0;
    const double heroAndPetLevels = Level + 1 + petLevels;
    return GetHeroRow().Power + Constant::CofLevelHero * heroAndPetLevels + GetEquippedPieceCount() * powerPerPiece;
}

double TypicalHero::GetAverageEquipmentRarity() const {
    const double availableRarity = GetAverageRarityAfterFusing();
    return keepsFirstGear ? std::min(availableRarity, MaxFirstRarity) : availableRarity;
}

double TypicalHero::GetAverageRarityAfterFusing() const {
    // Spreads the pieces evenly over the slots. If SlotCount were 6, 60 common pieces would give
    // 60 * 0.6 / 6 = 6 per slot, which is rarity 1.5. The minimum of 1 below keeps the
    // interpolation from going under rarity 0.
    const double fusedPiecesPerSlot = unspent.EquipmentPieces * FusedShare / SlotCount;
    return InterpolateFusedRarity(std::max(fusedPiecesPerSlot, 1.));
}

// Spreads the rolls by rarity weight, then evenly among the artifacts of that rarity. With 40
// rolls, the weights 3 and 1, and 5 artifacts of the second rarity, each of these has 40 * 0.25 /
// 5 = 2 levels.
double TypicalHero::GetExpectedArtifactLevel(const ArtifactEntity& artifact) const {
    const std::vector<float>& rarityWeights = Tuning().ListRateRollArtifact;
    const double totalWeight = std::accumulate(rarityWeights.begin(), rarityWeights.end(), 0.);
    const double rarityProbability = rarityWeights[size_t(artifact.Rarity)] / totalWeight;
    const auto artifactsOfRarity = double(std::ranges::count(Base::Artifact, artifact.Rarity, &ArtifactEntity::Rarity));
    const double averageRollCount = ArtifactRolls * rarityProbability / artifactsOfRarity;
    return std::min(averageRollCount, double(artifact.MaxLevel));
}

const PetEntity* TypicalHero::FindPet() const {
    // Calendar days count from 1, so a pet of day 7 arrives after 6 full days, or 48 runs. The
    // first matching row of the table wins.
    const double currentDay = GetDaysPlayed() + 1;
    for (const PetEntity& pet : Base::Pet) {
        const bool isFromCalendar = pet.Cost && pet.Cost->Type == ReceiveType::Daily;
        if (isFromCalendar && pet.Cost->Day <= currentDay) return &pet;
    }
    return nullptr;
}

double TypicalHero::GetArtifactBonus(ArtifactBuffType buff) const {
    const ArtifactEntity& artifact = Base::GetArtifact(buff);
    const double averageLevel = GetExpectedArtifactLevel(artifact);
    const int lowerLevel = int(averageLevel);
    // An average level of 2.25 takes a quarter of the way from the bonus of level 2 to that of
    // level 3. At the maximum level the progress is 0, so the bonus of the level above has no
    // weight, but GetBonus is still called for it.
    const double progressToNextLevel = averageLevel - std::floor(averageLevel);
    return std::lerp(artifact.GetBonus(lowerLevel), artifact.GetBonus(lowerLevel + 1), progressToNextLevel);
}

double TypicalHero::GetPetBonus(Stat stat) const {
    const PetEntity* pet = FindPet();
    return pet ? PetUtils::GetStatMul(pet->Id, PetLevel, stat) : 0;
}

double TypicalHero::GetEquipmentBonus(Stat stat) const {
    const double averageRarity = GetAverageEquipmentRarity();
    const double lowerBonus = GetRarityRow(std::floor(averageRarity)).Bonus;
    // For a whole rarity, floor and ceil give the same row, so the highest rarity does not need a
    // row above it. With the bonuses 0.2 and 0.4, rarity 1.5 gives a factor of 1.3.
    const double higherBonus = GetRarityRow(std::ceil(averageRarity)).Bonus;
    const double rarityFactor = 1 + std::lerp(lowerBonus, higherBonus, averageRarity - std::floor(averageRarity));
    const double levelFactor = 1 + GearLevel * Constant::CofLevelStat;
    // Empty slots reduce the bonus in proportion, as if each slot contributed equally.
    return GetBaseEquipmentBonus(stat) * rarityFactor * GetEquippedPieceCount() / SlotCount * levelFactor;
}

// The bonuses are added to each other before they multiply the sum of base and equipment. Rarity 2
// gives 0.06 * 2 = 0.12, and with a `bonusFactor` of 0.18 the total is a factor of 1.3.
double TypicalHero::GetStatWithBonuses(double baseValue, Stat stat, double bonusFactor) const {
    return (baseValue + GetEquipmentBonus(stat)) * (1 + BonusPerRarity * GetAverageEquipmentRarity() + bonusFactor);
}
