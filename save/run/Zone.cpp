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

void ZoneModel::SetData(const ZoneModel& otherRun) {
    for (auto [type, amount] : otherRun.Currency) SetCurrency(type, amount);
    if (Constant::IsEventZone(otherRun.Zone)) return;
    Zone = otherRun.Zone;
    Level = otherRun.Level;
    CanRevive = otherRun.CanRevive;
    PlayerRevive = otherRun.PlayerRevive;
    IsWon = otherRun.IsWon;
    DropHp = otherRun.DropHp;
    Equipment = otherRun.Equipment;
    Pumpkin = otherRun.Pumpkin;
    ChristmasBox = otherRun.ChristmasBox;
    HeroMedal = otherRun.HeroMedal;
}

bool ZoneModel::HasCurrency(CurrencyType type, uint64_t amount) const {
    return Currency.contains(type) && GetValueOrDefault(Currency, type) >= amount;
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

void ZoneSave::CancelRunAndRefundEnergy() {
    Save::User.IncreaseCurrency(CurrencyType::Energy, Energy);
    Utils::EndCampaignRun();
}

void ZoneSave::Clear() {
    ZoneModel::Clear();
    Energy = 0;
    CardDiamonds = 0;
}

void ZoneSave::AddDiamondsSpentOnCards(uint64_t diamonds) {
    CardDiamonds += int(diamonds);
    Save();
}

void ZoneSave::DisableCardRefund() {
    if (std::exchange(CardDiamonds, 0) > 0) Save();
}

void ZoneSave::RefundBoughtCards() {
    const int diamonds = std::exchange(CardDiamonds, 0);
    if (diamonds == 0) return;
    Save::User.RefundCurrency(CurrencyType::Diamond, uint64_t(diamonds));
    Save();
}

void ZoneSave::MoveToNextZone() {
    Zone = std::clamp(Save::User.GetNextZone(), 0, Constant::MaxZone - 1);
    Utils::EndCampaignRun();
}

void ZoneSave::Fix() {
    RefundBoughtCards();
    if (Zone < 0 || Zone >= Constant::MaxZone) MoveToNextZone();
    Level = std::max(Level, 0);
    if (Level < Base::Zone[Zone].Level.size()) return;
    Save::User.CompleteZone(Zone);
    if (Zone < Constant::MaxZone - 1) NextZone();
    Utils::EndCampaignRun();
}

void Utils::EndCampaignRun() {
    for (BaseDataSave* record : std::initializer_list<BaseDataSave*>{&Save::Zone, &Save::Hero, &Save::Ability}) {
        record->Clear();
        record->Save();
    }
    Save::Skin.ReplaceUnupgradedStarterHero();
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

const DifficultyEntity* ZoneData::FindDifficultyRow() const {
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
