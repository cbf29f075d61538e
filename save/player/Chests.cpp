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

void ChestSave::SetLastOpenTime(int64_t seconds) { LastOpenTime = UnbiasedTime::UtcNow().AddSeconds(double(seconds)); }

ChestSave& ChestsSave::Get(ChestType type) {
    auto [chest, isNew] = Dictionary.try_emplace(type);
    if (isNew) {
        chest->second.Type = type;
        auto* row = Base::Chest.Find(type);
        chest->second.SetLastOpenTime(row ? row->TimeFree : 0);
    }
    return chest->second;
}

std::vector<StoredTime> ChestsSave::GetStoredTimes() {
    std::vector<StoredTime> times;
    for (auto& [type, chest] : Dictionary)
        if (auto* row = Base::Chest.Find(type))
            times.push_back({chest.LastOpenTime, StoredTime::Given, TimeSpan::FromSeconds(double(row->TimeFree))});
    return times;
}

int ChestsSave::GetFreeOpeningsPerDay(ChestType type) {
    return type == ChestType::Silver ? Tuning().GachaSilver_AdsOneDay : Tuning().GachaRoyal_AdsOneDay;
}

int ChestsSave::GetFreeOpeningsLeft(ChestType type) {
    ChestSave& chest = Get(type);
    int most = GetFreeOpeningsPerDay(type);
    if (chest.CountAds >= most && UnbiasedTime::UtcNow() >= chest.LastOpenTime) chest.ResetCountAds();
    return std::max(0, most - chest.CountAds);
}

void ChestsSave::UseFreeOpening(ChestType type) {
    Get(type).IncreaseCountAds();
    Get(type).SetLastOpenTime(Base::Chest[type].TimeFree);
}

namespace {
// The chest that the tutorial leads to always holds the same piece, and ends its lesson.
EquipmentSave& OpenPiece(const ChestEntity& odds) {
    constexpr int opensIt = 2;  // the lesson's step
    if (Save::Tutorial.IsAtStep(Lesson::Chest, opensIt)) {
        Save::Tutorial.FinishLesson(Lesson::Chest);
        return Save::Equipment.Open(Tuning().IdOpenChest, Tuning().RarityOpenChest, 0);
    }
    auto rarity = RarityEquipment(odds.Rarity.DrawIndex(PaidRandom()));
    auto slot = EquipmentType(odds.Equipment.DrawIndex(PaidRandom()));
    auto candidates = Base::GetEquipmentForSlot(slot, Base::Pieces::Random);
    return Save::Equipment.Open(MathExtension::Random(candidates, PaidRandom())->Id, rarity, 0);
}
}  // namespace

EquipmentSave& ChestsSave::Open(ChestType type) {
    ChestSave& chest = Get(type);
    chest.Open();
    ChestType row = type;
    if (chest.Count >= int(Constant::SpecialChest)) {
        chest.ResetChest();
        if (auto special = Constant::ChestSpecial.find(type); special != Constant::ChestSpecial.end())
            row = special->second;
    }
    EquipmentSave& piece = OpenPiece(Base::Chest[row]);
    if (piece.Rarity >= RarityEquipment::Epic) chest.ResetChest();

    Save::General.OpenChest(type);
    MissionManager::AddOpenedChest(type);
    Save::MarkChanged();
    return piece;
}

void SBannerSave::SetLastOpenTime() { LastOpenTime = Save::RemoteConfig.NextDateTimeHeroBannerS(); }

bool FromValue(const Value& value, SBannerSave& result) {
    result.ForEachField([&](const Field& field) {
        if (auto* member = value.Find(field.Name)) field.Read(*member);
    });
    const bool isOlder = !value.Find("Draws");  // written by a version that counted no draws of a period
    if (isOlder) result.Draws = result.GachaNumber;
    return value.AsMap() || value.IsNull();
}

Value ToValue(const SBannerSave& banner) {
    Value members;
    if (banner.Type != ChestType::None)
        banner.ForEachField([&](const Field& field) { members.Set(field.Name, field.Write()); });
    return members;
}

SBannerSave& SBannersSave::GetSBanner(int idHero) {
    if (Banner.Type != ChestType::None && Banner.idHero != idHero) Others.push_back(std::exchange(Banner, {}));
    // Draws of this event period are kept until it ends: its last mission then grants the hero for whom they were made.
    std::erase_if(Others, [](const SBannerSave& other) {
        return UnbiasedTime::HasCertainlyPassed(other.LastOpenTime) && other.Draws == 0;
    });
    auto back = std::ranges::find(Others, idHero, &SBannerSave::idHero);
    if (back != Others.end()) {
        Banner = *back;
        Others.erase(back);
    }
    Banner.Type = ChestType::BannerS;
    Banner.idHero = idHero;
    const DateTime end = Banner.LastOpenTime;
    bool isNextTurn = end <= Save::RemoteConfig.LastDateTimeHeroBannerS();  // else the operator has moved the end
    if (isNextTurn && UnbiasedTime::HasCertainlyPassed(end)) Banner.SetCount(0);
    Banner.SetLastOpenTime();
    return Banner;
}

std::optional<int> SBannersSave::MostDrawnHero(DateTime periodStart) const {
    std::vector<SBannerSave> banners = Others;
    banners.push_back(Banner);
    std::erase_if(banners, [periodStart](const SBannerSave& banner) {
        const bool isSeen = banner.Type != ChestType::None && banner.LastOpenTime > periodStart;
        return !isSeen || !Base::Hero.Find(banner.idHero);
    });
    if (banners.empty()) return {};
    return std::ranges::max_element(banners, {}, &SBannerSave::Draws)->idHero;
}

void SBannersSave::ResetDraws() {
    Banner.Draws = 0;
    for (SBannerSave& other : Others) other.Draws = 0;
}

// His turn goes on though nobody looks.
void SBannersSave::Fix() {
    bool isThere = Banner.Type != ChestType::None && Banner.idHero == Save::RemoteConfig.HeroBannerS();
    if (isThere) GetSBanner(Banner.idHero);
}

namespace {
constexpr int OpeningsToEpic = 10, OpeningsToHero = 50;  // that come before the sure one

TimeSpan Round() { return TimeSpan::FromSeconds(double(Base::Chest[ChestType::HeroChest].TimeFree)); }
}  // namespace

int HeroChestSave::GetOpeningsUntilEpic() const {
    int sure = std::max(1, (Count + OpeningsToEpic - 1) / OpeningsToEpic) * OpeningsToEpic;
    return sure - Count + 1;
}

int HeroChestSave::GetOpeningsUntilHero() const { return OpeningsToHero - Count + 1; }

LootData HeroChestSave::DrawReward() const {
    const HeroChestEntity& odds = Base::GetHeroChestOdds(Count);
    RandomStream& chance = PaidRandom();
    if (!MathExtension::RandomInRange(odds.HeroRarity, chance)) {
        const ChestEntity& chest = Base::Chest[ChestType::HeroChest];
        auto rarity = RarityEquipment(chest.Rarity.DrawIndex(chance));
        auto slot = EquipmentType(chest.Equipment.DrawIndex(chance));
        bool isSure = GetOpeningsUntilEpic() == 1;
        auto* piece = MathExtension::Random(Base::GetEquipmentForSlot(slot, Base::Pieces::Random), chance);
        return EquipmentData{piece->Id, isSure ? RarityEquipment::Epic : rarity};
    }
    return {LootType::Hero, DrawHero(odds)};
}

std::vector<int> HeroChestSave::GetObtainableHeroes() {
    std::vector<int> heroes;
    auto add = [&heroes](int hero) {
        if (!Utils::IsAlreadyOwned({LootType::Hero, hero})) AddIfMissing(heroes, hero);
    };
    add(Save::RemoteConfig.HeroBannerS());
    for (auto& hero : Base::Hero)
        if (!Save::Skin.Find(hero.Id)) add(hero.Id);
    for (int hero : Save::Skin.GetOwnedIds()) add(hero);
    return heroes;
}

int HeroChestSave::DrawHero(const HeroChestEntity& odds) {
    const int featured = Save::RemoteConfig.HeroBannerS();
    std::vector<int> heroes = GetObtainableHeroes();
    if (heroes.empty()) return featured;  // for whom he gets a key
    RandomStream& chance = PaidRandom();
    bool isFeatured = MathExtension::RandomInRange(odds.HeroBannerRarity, chance);
    if (isFeatured && heroes.front() == featured) return featured;
    bool isNew = MathExtension::RandomInRange(odds.NotOwnHeroRarity, chance);
    auto isOther = [isNew](int hero) { return isNew == bool(Save::Skin.Find(hero)); };
    if (!std::ranges::all_of(heroes, isOther)) std::erase_if(heroes, isOther);
    return MathExtension::Random(heroes, chance);
}

std::vector<LootData> HeroChestSave::Open(int times) {
    std::vector<LootData> drawn;
    for (; times > 0; times--) {
        LootData result = Utils::ReplaceIfOwned(DrawReward());
        if (auto* item = result.Equipment()) {
            EquipmentSave& piece = Save::Equipment.Open(*item);
            result = EquipmentDataSuper{{piece.Index, piece.Rarity}, piece.Id, false};
        } else {
            Utils::Loot({result}, "");
        }
        drawn.push_back(result);
        Count = Count >= OpeningsToHero ? 0 : Count + 1;
    }
    Save::MarkChanged();
    return drawn;
}

std::vector<StoredTime> HeroChestSave::GetStoredTimes() { return {{LastOpenTime, StoredTime::Running, Round()}}; }

DateTime HeroChestSave::CheckReset() {
    if (LastOpenTime == DateTime() || UnbiasedTime::HasCertainlyPassed(LastOpenTime)) {
        LastOpenTime = UnbiasedTime::UtcNow() + Round();
        Count = 0;
        Save::MarkChanged();
    }
    return LastOpenTime;
}
