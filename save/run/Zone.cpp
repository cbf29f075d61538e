#include "save/run/Zone.h"

#include "content/battle/Zone.h"
#include "content/events/NewHero.h"
#include "content/seasonal/Christmas.h"
#include "content/seasonal/Halloween.h"
#include "framework/Constant.h"
#include "save/Search.h"
#include "save/player/Hero.h"
#include "save/player/Skins.h"
#include "save/player/User.h"
#include "save/run/Ability.h"

ZoneSave Save::Zone;
ZoneData Live::Zone;

void ZoneModel::SetData(const ZoneModel& other) {
    for (auto [type, amount] : other.Currency) SetCurrency(type, amount);
    if (Constant::IsEventZone(other.Zone)) return;
    Zone = other.Zone;
    Level = other.Level;
    CanRevive = other.CanRevive;
    PlayerRevive = other.PlayerRevive;
    IsWon = other.IsWon;
    DropHp = other.DropHp;
    Equipment = other.Equipment;
    Pumpkin = other.Pumpkin;
    ChristmasBox = other.ChristmasBox;
    HeroMedal = other.HeroMedal;
}

bool ZoneModel::HasCurrency(CurrencyType type, uint64_t amount) const {
    return Currency.contains(type) && GetAmount(Currency, type) >= amount;
}

void ZoneModel::SubtractCurrency(CurrencyType type, uint64_t amount) {
    uint64_t& amountOwned = Currency[type];
    amountOwned -= std::min(amount, amountOwned);
}

void ZoneModel::Clear() {
    Currency.clear();
    Equipment.clear();
    Level = 0;
    CanRevive = PlayerRevive = true;
    IsWon = false;
    DropHp = 0;
    Pumpkin = ChristmasBox = HeroMedal = 0;
}

void ZoneSave::CancelRun() {
    Save::User.IncreaseCurrency(CurrencyType::Energy, Energy);
    Utils::EndRun();
}

void ZoneSave::Clear() {
    ZoneModel::Clear();
    Energy = 0;
    CardDiamonds = 0;
}

void ZoneSave::AddCardPrice(uint64_t diamonds) {
    CardDiamonds += int(diamonds);
    Save();
}

void ZoneSave::KeepCards() {
    if (std::exchange(CardDiamonds, 0) > 0) Save();
}

void ZoneSave::RefundCards() {
    const int diamonds = std::exchange(CardDiamonds, 0);
    if (diamonds == 0) return;
    Save::User.RefundCurrency(CurrencyType::Diamond, uint64_t(diamonds));
    Save();
}

void ZoneSave::MoveToNextZone() {
    Zone = std::clamp(Save::User.GetNextZone(), 0, Constant::MaxZone - 1);
    Utils::EndRun();
}

void ZoneSave::Fix() {
    RefundCards();
    if (Zone < 0 || Zone >= Constant::MaxZone) MoveToNextZone();
    Level = std::max(Level, 0);
    if (Level < Base::Zone[Zone].Level.size()) return;
    Save::User.CompleteZone(Zone);
    if (Zone < Constant::MaxZone - 1) NextZone();
    Utils::EndRun();
}

void Utils::EndRun() {
    for (BaseDataSave* record : std::initializer_list<BaseDataSave*>{&Save::Zone, &Save::Hero, &Save::Ability}) {
        record->Clear();
        record->Save();
    }
    Save::Skin.ReplaceFirstHero();
}

bool Utils::CompleteZoneIfBossIsDead() {
    if (Save::Zone.IsWon) Save::User.CompleteZone(Save::Zone.Zone);
    return Save::Zone.IsWon;
}

int Utils::GetIdTrackingEvent() {
    int zone = Live::Zone.Zone, level = Live::Zone.Level;
    auto* previousZone = Base::Zone.Find(zone - 1);
    return level + zone * (previousZone ? previousZone->Level.size() : 1);
}

int Utils::GetIdZone() { return Live::Zone.Zone + 1; }
int Utils::GetIdLevel() { return Live::Zone.Level + 1; }

void ZoneData::Clear() {
    ZoneModel::Clear();
    Difficulty = ::Difficulty::None;
}

const DifficultyEntity* ZoneData::FindDifficulty() const {
    switch (Zone) {
        case Constant::HalloweenZoneId:
            return Base::HalloweenMode.Find(Difficulty);
        case Constant::ChristmasZoneId:
            return Base::ChristmasMode.Find(Difficulty);
        case Constant::NewHeroModeZoneId:
            return Base::NewHeroMode.Find(Difficulty);
        default:
            return nullptr;
    }
}

ZoneData ZoneData::Clone() const {
    ZoneData clone = *this;
    clone.PlayerRevive = true;
    clone.DropHp = 0;
    return clone;
}
