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
    auto [chest, isNew] = Dictionary.try_emplace(chestType);
    if (isNew) {
        chest->second.Type = chestType;
        auto* row = Base::Chest.Find(chestType);
        chest->second.SetLastOpenTime(row ? row->TimeFree : 0);
    }
    return chest->second;
}

std::vector<StoredTime> ChestsSave::GetStoredTimes() {
    std::vector<StoredTime> times;
    for (auto& [type, chest] : Dictionary)
        if (auto* row = Base::Chest.Find(type))
            times.push_back({chest.LastOpenTime, StoredTime::GiftTime, TimeSpan::FromSeconds(double(row->TimeFree))});
    return times;
}

int ChestsSave::GetFreeOpeningsPerDay(ChestType type) {
    return type == ChestType::Silver ? Tuning().GachaSilver_AdsOneDay : Tuning().GachaRoyal_AdsOneDay;
}

int ChestsSave::GetRemainingFreeOpenings(ChestType type) {
    ChestSave& chest = Get(type);
    int limit = GetFreeOpeningsPerDay(type);
    if (chest.CountAds >= limit && UnbiasedTime::UtcNow() >= chest.LastOpenTime) chest.ResetCountAds();
    return std::max(0, limit - chest.CountAds);
}

void ChestsSave::UseFreeOpening(ChestType type) {
    Get(type).IncreaseCountAds();
    Get(type).SetLastOpenTime(Base::Chest[type].TimeFree);
}

namespace {
// Draws the content of a chest and grants it. The chest of the tutorial always contains the same piece, and completes
// the lesson.
EquipmentSave& DrawAndGrantPiece(const ChestEntity& chances) {
    constexpr int OpenChestStep = 2;  // step of the lesson in which the player opens the chest
    if (Save::Tutorial.IsAtStep(Lesson::Chest, OpenChestStep)) {
        Save::Tutorial.FinishLesson(Lesson::Chest);
        return Save::Equipment.Open(Tuning().IdOpenChest, Tuning().RarityOpenChest, 0);
    }
    auto rarity = RarityEquipment(chances.Rarity.PickRandomIndex(GetPurchaseRandom()));
    auto slot = EquipmentType(chances.Equipment.PickRandomIndex(GetPurchaseRandom()));
    auto candidates = Base::GetEquipmentForSlot(slot, Base::EquipmentFilter::Droppable);
    return Save::Equipment.Open(MathExtension::Random(candidates, GetPurchaseRandom())->Id, rarity, 0);
}
}  // namespace

EquipmentSave& ChestsSave::OpenChest(ChestType type) {
    ChestSave& chest = Get(type);
    chest.Open();
    ChestType drawnType = type;
    if (chest.Count >= int(Constant::SpecialChest)) {
        chest.ResetChest();
        if (auto special = Constant::ChestSpecial.find(type); special != Constant::ChestSpecial.end())
            drawnType = special->second;
    }
    EquipmentSave& piece = DrawAndGrantPiece(Base::Chest[drawnType]);
    if (piece.Rarity >= RarityEquipment::Epic) chest.ResetChest();

    Save::General.OpenChest(type);
    MissionManager::ReportChestOpened(type);
    Save::MarkRecordsChanged();
    return piece;
}

void SBannerSave::SetLastOpenTime() { LastOpenTime = Save::RemoteConfig.NextDateTimeHeroBannerS(); }

bool FromValue(const Value& value, SBannerSave& result) {
    result.ForEachField([&](const Field& field) {
        if (auto* member = value.FindMember(field.Name)) field.SetValue(*member);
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

SBannerSave& SBannersSave::GetSBanner(int heroId) {
    const bool showsOtherHero = Banner.Type != ChestType::None && Banner.idHero != heroId;
    if (showsOtherHero) {
        Others.push_back(Banner);
        Banner = {};
    }
    // Keep heroes with draws until the event period ends, because its last mission grants the hero with the most draws.
    std::erase_if(Others, [](const SBannerSave& other) {
        return UnbiasedTime::HasCertainlyPassed(other.LastOpenTime) && other.Draws == 0;
    });
    auto returning = std::ranges::find(Others, heroId, &SBannerSave::idHero);
    if (returning != Others.end()) {
        Banner = *returning;
        Others.erase(returning);
    }
    Banner.Type = ChestType::BannerS;
    Banner.idHero = heroId;
    const DateTime end = Banner.LastOpenTime;
    // If false, the remote configuration has only moved the end of the current period.
    bool isNewPeriod = end <= Save::RemoteConfig.GetBannerPeriodStart();
    if (isNewPeriod && UnbiasedTime::HasCertainlyPassed(end)) Banner.SetCount(0);
    Banner.SetLastOpenTime();
    return Banner;
}

std::optional<int> SBannersSave::FindMostDrawnHero(DateTime periodStart) const {
    std::vector<SBannerSave> banners = Others;
    banners.push_back(Banner);
    std::erase_if(banners, [periodStart](const SBannerSave& banner) {
        const bool wasSeenInPeriod = banner.Type != ChestType::None && banner.LastOpenTime > periodStart;
        return !wasSeenInPeriod || !Base::Hero.Find(banner.idHero);
    });
    if (banners.empty()) return {};
    return std::ranges::max_element(banners, {}, &SBannerSave::Draws)->idHero;
}

void SBannersSave::ResetDrawCounts() {
    Banner.Draws = 0;
    for (SBannerSave& other : Others) other.Draws = 0;
}

// Updates the counters even if the player does not open the banner.
void SBannersSave::Fix() {
    bool isCurrent = Banner.Type != ChestType::None && Banner.idHero == Save::RemoteConfig.HeroBannerS();
    if (isCurrent) GetSBanner(Banner.idHero);
}

namespace {
// Number of openings before an epic piece or a hero is guaranteed.
constexpr int OpeningsBeforeEpic = 10, OpeningsBeforeHero = 50;

TimeSpan GetRoundDuration() { return TimeSpan::FromSeconds(double(Base::Chest[ChestType::HeroChest].TimeFree)); }
}  // namespace

int HeroChestSave::GetOpeningsUntilGuaranteedEpic() const {
    int guaranteed = std::max(1, (Count + OpeningsBeforeEpic - 1) / OpeningsBeforeEpic) * OpeningsBeforeEpic;
    return guaranteed - Count + 1;
}

int HeroChestSave::GetOpeningsUntilGuaranteedHero() const { return OpeningsBeforeHero - Count + 1; }

LootData HeroChestSave::DrawReward() const {
    const HeroChestEntity& chances = Base::GetHeroChestOdds(Count);
    RandomStream& random = GetPurchaseRandom();
    bool isHero = MathExtension::RandomInRange(chances.HeroRarity, random);
    if (isHero) return {LootType::Hero, DrawHero(chances)};

    const ChestEntity& chest = Base::Chest[ChestType::HeroChest];
    auto rarity = RarityEquipment(chest.Rarity.PickRandomIndex(random));
    auto slot = EquipmentType(chest.Equipment.PickRandomIndex(random));
    bool isEpicGuaranteed = GetOpeningsUntilGuaranteedEpic() == 1;
    auto* piece = MathExtension::Random(Base::GetEquipmentForSlot(slot, Base::EquipmentFilter::Droppable), random);
    return EquipmentData{piece->Id, isEpicGuaranteed ? RarityEquipment::Epic : rarity};
}

std::vector<int> HeroChestSave::GetObtainableHeroes() {
    std::vector<int> heroes;
    auto add = [&heroes](int hero) {
        if (!Utils::IsDuplicateReward({LootType::Hero, hero})) AddIfMissing(heroes, hero);
    };
    add(Save::RemoteConfig.HeroBannerS());
    for (auto& hero : Base::Hero)
        if (!Save::Skin.FindHero(hero.Id)) add(hero.Id);
    for (int hero : Save::Skin.GetOwnedHeroIds()) add(hero);
    return heroes;
}

int HeroChestSave::DrawHero(const HeroChestEntity& chances) {
    const int featured = Save::RemoteConfig.HeroBannerS();
    std::vector<int> heroes = GetObtainableHeroes();
    // If the player needs none of the heroes, returns the hero on the banner. The caller replaces it by a key.
    if (heroes.empty()) return featured;
    RandomStream& random = GetPurchaseRandom();
    bool isFeatured = MathExtension::RandomInRange(chances.HeroBannerRarity, random);
    if (isFeatured && heroes.front() == featured) return featured;
    bool isNew = MathExtension::RandomInRange(chances.NotOwnHeroRarity, random);
    auto isUnwanted = [isNew](int hero) { return isNew == bool(Save::Skin.FindHero(hero)); };
    if (!std::ranges::all_of(heroes, isUnwanted)) std::erase_if(heroes, isUnwanted);
    return MathExtension::Random(heroes, random);
}

std::vector<LootData> HeroChestSave::Open(int chestCount) {
    std::vector<LootData> drawn;
    for (int i = 0; i < chestCount; i++) {
        LootData result = Utils::ConvertDuplicateReward(DrawReward());
        if (auto* item = result.AsEquipment()) {
            EquipmentSave& piece = Save::Equipment.Open(*item);
            result = EquipmentDataSuper{{piece.Index, piece.Rarity}, piece.Id};
        } else {
            Utils::Loot({result}, "");
        }
        drawn.push_back(result);
        Count = Count >= OpeningsBeforeHero ? 0 : Count + 1;
    }
    Save::MarkRecordsChanged();
    return drawn;
}

std::vector<StoredTime> HeroChestSave::GetStoredTimes() {
    return {{LastOpenTime, StoredTime::PeriodTime, GetRoundDuration()}};
}

DateTime HeroChestSave::UpdateRoundEndTime() {
    if (LastOpenTime == DateTime() || UnbiasedTime::HasCertainlyPassed(LastOpenTime)) {
        LastOpenTime = UnbiasedTime::UtcNow() + GetRoundDuration();
        Count = 0;
        Save::MarkRecordsChanged();
    }
    return LastOpenTime;
}
