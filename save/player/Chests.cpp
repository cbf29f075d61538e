#include "save/player/Chests.h"

#include "content/Constant.h"
#include "framework/Draws.h"
#include "framework/UnbiasedTime.h"
#include "save/Loot.h"
#include "save/MissionManager.h"
#include "save/RemoteConfig.h"
#include "save/Search.h"
#include "save/Tuning.h"
#include "save/player/Equipments.h"
#include "save/player/General.h"
#include "save/player/Skins.h"
#include "save/player/Tutorial.h"
#include "save/player/User.h"

ChestsSave Save::Chest;
SBannersSave Save::SBanner;
HeroChestSave Save::HeroChest;

void ChestSave::SetLastOpenTime(int64_t secondsUntilFree) {
    LastOpenTime = UnbiasedTime::UtcNow().AddSeconds(double(secondsUntilFree));
}

ChestSave& ChestsSave::Get(ChestType chestType) {
    if (ChestSave* chest = FindValue(Dictionary, chestType)) return *chest;
    ChestSave& newChest = Dictionary[chestType];
    newChest.Type = chestType;
    const ChestEntity* tableRow = Base::Chest.Find(chestType);
    newChest.SetLastOpenTime(tableRow ? tableRow->TimeFree : 0);
    return newChest;
}

std::vector<StoredTimeReference> ChestsSave::GetTimesToCorrect() {
    std::vector<StoredTimeReference> times;
    for (auto& [type, chest] : Dictionary) {
        const ChestEntity* tableRow = Base::Chest.Find(type);
        if (!tableRow) continue;
        DateTime& nextFreeOpening = chest.LastOpenTime;
        const TimeSpan freeInterval = TimeSpan::FromSeconds(double(tableRow->TimeFree));
        times.push_back({.Time = nextFreeOpening, .Type = StoredTimeReference::GiftTime, .Duration = freeInterval});
    }
    return times;
}

int ChestsSave::GetFreeOpeningsPerDay(ChestType type) {
    return type == ChestType::Silver ? Tuning().GachaSilver_AdsOneDay : Tuning().GachaRoyal_AdsOneDay;
}

int ChestsSave::GetRemainingFreeOpenings(ChestType type) {
    ChestSave& chest = Get(type);
    const int limit = GetFreeOpeningsPerDay(type);
    const bool isLimitReached = chest.CountAds >= limit;
    if (isLimitReached && UnbiasedTime::UtcNow() >= chest.LastOpenTime) chest.ResetCountAds();
    return std::max(0, limit - chest.CountAds);
}

void ChestsSave::UseFreeOpening(ChestType type) {
    Get(type).IncreaseCountAds();
    Get(type).SetLastOpenTime(Base::Chest[type].TimeFree);
}

namespace {
EquipmentData DrawEquipment(const ChestEntity& chances) {
    RandomStream& random = GetPurchaseRandomStream();
    const auto rarity = RarityEquipment(chances.Rarity.PickRandomIndex(random));
    const auto slot = EquipmentType(chances.Equipment.PickRandomIndex(random));
    const auto candidates = Base::GetEquipmentForSlot(slot, Base::EquipmentFilter::Droppable);
    return {.Id = MathExtension::Random(candidates, random)->Id, .Rarity = rarity};
}

// Draws the content of a chest. The chest of the tutorial always contains the same piece, and completes the lesson.
EquipmentData DrawChestContent(const ChestEntity& chances) {
    constexpr int openChestStep = 2;  // step of the lesson in which the player opens the chest
    if (!Save::Tutorial.IsAtStep(Lesson::Chest, openChestStep)) return DrawEquipment(chances);
    Save::Tutorial.FinishLesson(Lesson::Chest);
    return {.Id = Tuning().IdOpenChest, .Rarity = Tuning().RarityOpenChest};
}

// Returns the better chest that replaces every tenth chest of a type. Returns `type` if there is no better one.
ChestType GetSpecialChest(ChestType type) {
    auto* specialType = FindValue(Constant::ChestSpecial, type);
    return specialType ? *specialType : type;
}

void ReportOpening(ChestType type) {
    Save::General.OpenChest(type);
    MissionManager::ReportChestOpened(type);
}
}  // namespace

EquipmentSave& ChestsSave::OpenChest(ChestType type) {
    constexpr int openingsUntilSpecialChest = int(Constant::SpecialChest);
    ChestSave& openedChest = Get(type);
    openedChest.Open();
    const bool isSpecial = openedChest.Count >= openingsUntilSpecialChest;
    const ChestType contentType = isSpecial ? GetSpecialChest(type) : type;
    EquipmentSave& newEquipment = Save::Equipment.Add(DrawChestContent(Base::Chest[contentType]));
    const bool isEpic = newEquipment.Rarity >= RarityEquipment::Epic;
    if (isSpecial || isEpic) openedChest.ResetChest();
    ReportOpening(type);
    Save::MarkRecordsChanged();
    return newEquipment;
}

void SBannerSave::SetLastOpenTime() { LastOpenTime = Save::RemoteConfig.NextDateTimeHeroBannerS(); }

bool FromValue(const Value& value, SBannerSave& result) {
    result.ForEachField([&](const Field& field) {
        if (const Value* member = value.FindMember(field.Name)) field.SetValue(*member);
    });
    const bool isOldFormat = !value.FindMember("Draws");  // stored by a version without the counter `Draws`
    if (isOldFormat) result.Draws = result.GachaNumber;
    return value.AsMap() || value.IsNull();
}

Value ToValue(const SBannerSave& banner) {
    Value members;
    if (banner.Type != ChestType::None)
        banner.ForEachField([&](const Field& field) { members.SetMember(field.Name, field.GetValue()); });
    return members;
}

namespace {
// Removes the banners of heroes whose time on the banner has ended. If the player has made draws on a banner, keeps it
// until the end of the new-hero event, because the last mission of this event grants the hero with the most draws.
void RemoveObsoleteBanners(std::vector<SBannerSave>& banners) {
    std::erase_if(banners, [](const SBannerSave& banner) {
        return UnbiasedTime::HasPassedOnTrustedClock(banner.LastOpenTime) && banner.Draws == 0;
    });
}
}  // namespace

void SBannersSave::SwitchToHero(int heroId) {
    const bool showsOtherHero = Banner.Type != ChestType::None && Banner.idHero != heroId;
    if (showsOtherHero) {
        Others.push_back(Banner);
        Banner = {};
    }
    RemoveObsoleteBanners(Others);
    const auto earlierBanner = std::ranges::find(Others, heroId, &SBannerSave::idHero);
    if (earlierBanner != Others.end()) {
        Banner = *earlierBanner;
        Others.erase(earlierBanner);
    }
    Banner.Type = ChestType::BannerS;
    Banner.idHero = heroId;
}

SBannerSave& SBannersSave::GetSBanner(int heroId) {
    SwitchToHero(heroId);
    const DateTime previousEnd = Banner.LastOpenTime;
    // If false, the remote configuration has only moved the end of the current period.
    const bool isNewPeriod = previousEnd <= Save::RemoteConfig.GetBannerPeriodStart();
    if (isNewPeriod && UnbiasedTime::HasPassedOnTrustedClock(previousEnd)) Banner.SetCount(0);
    Banner.SetLastOpenTime();
    return Banner;
}

bool SBannerSave::WasOpenAfter(DateTime time) const {
    const bool wasEverOpen = Type != ChestType::None;
    const DateTime bannerEnd = LastOpenTime;
    return wasEverOpen && bannerEnd > time;
}

std::optional<int> SBannersSave::FindHeroOfMostUsedBanner(DateTime periodStart) const {
    std::vector<SBannerSave> allBanners = Others;
    allBanners.push_back(Banner);
    const SBannerSave* mostDrawnBanner = nullptr;
    for (const SBannerSave& banner : allBanners) {
        const bool isHeroKnown = Base::Hero.Find(banner.idHero) != nullptr;
        if (!isHeroKnown || !banner.WasOpenAfter(periodStart)) continue;
        if (!mostDrawnBanner || banner.Draws > mostDrawnBanner->Draws) mostDrawnBanner = &banner;
    }
    return mostDrawnBanner ? std::optional(mostDrawnBanner->idHero) : std::nullopt;
}

void SBannersSave::ResetDrawCounts() {
    Banner.Draws = 0;
    for (SBannerSave& other : Others) other.Draws = 0;
}

// Calls GetSBanner() to update the counters for a new period, even if the player does not open the banner.
void SBannersSave::Fix() {
    const bool isCurrentBanner = Banner.Type != ChestType::None && Banner.idHero == Save::RemoteConfig.HeroBannerS();
    if (isCurrentBanner) GetSBanner(Banner.idHero);
}

namespace {
// Number of openings before an epic piece or a hero is guaranteed.
constexpr int OpeningsBeforeEpic = 10;
constexpr int OpeningsBeforeHero = 50;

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
    const int startedTens = std::max(1, (Count + OpeningsBeforeEpic - 1) / OpeningsBeforeEpic);
    const int openingsBeforeNextEpic = startedTens * OpeningsBeforeEpic;
    return openingsBeforeNextEpic - Count + 1;
}

int HeroChestSave::GetOpeningsUntilGuaranteedHero() const { return OpeningsBeforeHero - Count + 1; }

LootData HeroChestSave::DrawReward() const {
    const HeroChestEntity& heroChances = Base::GetHeroChestOdds(Count);
    const bool isHero = MathExtension::RollChance(heroChances.HeroRarity, GetPurchaseRandomStream());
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
    const float bannerHeroChance = chances.HeroBannerRarity;
    const float newHeroChance = chances.NotOwnHeroRarity;
    const std::vector<int> obtainableHeroes = GetObtainableHeroes();
    // If the player has all copies of all heroes, return any hero. The caller then grants a key instead.
    if (obtainableHeroes.empty()) return bannerHero;
    const bool isBannerHeroDrawn = MathExtension::RollChance(bannerHeroChance, GetPurchaseRandomStream());
    if (isBannerHeroDrawn && Contains(obtainableHeroes, bannerHero)) return bannerHero;
    return DrawNewOrOwnedHero(obtainableHeroes, newHeroChance);
}

std::vector<LootData> HeroChestSave::Open(int chestCount) {
    std::vector<LootData> rewards;
    for (int i = 0; i < chestCount; i++) {
        rewards.push_back(GrantReward(Utils::ReplaceDuplicateWithResource(DrawReward())));
        const bool wasHeroGuaranteed = Count >= OpeningsBeforeHero;
        Count = wasHeroGuaranteed ? 0 : Count + 1;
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
