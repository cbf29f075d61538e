#include "save/run/Zone.h"

#include "content/battle/Zone.h"
#include "content/events/NewHero.h"
#include "content/seasonal/Christmas.h"
#include "content/seasonal/Halloween.h"
#include "framework/Constant.h"
#include "save/MissionManager.h"
#include "save/Search.h"
#include "save/player/Hero.h"
#include "save/player/Skins.h"
#include "save/player/User.h"
#include "save/run/Ability.h"

ZoneSave Save::Zone;
ZoneData Live::Zone;

void ZoneModel::SetData(const ZoneModel& runToCopy) {
    for (auto& [type, amount] : runToCopy.Currency) SetCurrency(type, amount);
    const bool canBeContinuedLater = !Constant::IsEventZone(runToCopy.Zone);
    if (!canBeContinuedLater) return;
    const std::map<CurrencyType, uint64_t> mergedCurrency = Currency;
    *this = runToCopy;
    Currency = mergedCurrency;
}

bool ZoneModel::HasCurrency(CurrencyType type, uint64_t amount) const {
    return Currency.contains(type) && GetValueOrDefault(Currency, type) >= amount;
}

void ZoneModel::SubtractCurrency(CurrencyType type, uint64_t amount) {
    uint64_t& ownedAmount = Currency[type];
    ownedAmount -= std::min(amount, ownedAmount);
}

void ZoneModel::Clear() {
    const int currentZone = Zone;
    *this = ZoneModel();
    Zone = currentZone;
}

void ZoneSave::SetPaidEnergy(uint64_t energy) {
    Energy = energy;
    IsFightPending = true;
    Save();
}

void ZoneSave::CountBattleOnce() {
    if (!IsFightPending) return;
    IsFightPending = false;
    MissionManager::AddPlayBattleMission();
    Save();
}

void ZoneSave::CancelInterruptedRun() {
    if (IsFightPending) Save::User.IncreaseCurrency(CurrencyType::Energy, Energy);
    Utils::EndCampaignRun();
}

void ZoneSave::Clear() {
    ZoneModel::Clear();
    Energy = 0;
    IsFightPending = false;
    CardDiamonds = 0;
}

void ZoneSave::AddDiamondsSpentOnCards(uint64_t diamonds) {
    CardDiamonds += int(diamonds);
    Save();
}

void ZoneSave::DisableCardRefund() {
    if (CardDiamonds == 0) return;
    CardDiamonds = 0;
    Save();
}

void ZoneSave::RefundCardsOfUnfinishedLevel() {
    if (CardDiamonds == 0) return;
    const uint64_t refundedDiamonds = uint64_t(CardDiamonds);
    CardDiamonds = 0;
    Save::User.RefundCurrency(CurrencyType::Diamond, refundedDiamonds);
    Save();
}

void ZoneSave::MoveToNextZone() {
    Zone = std::clamp(Save::User.GetNextZone(), 0, Constant::MaxZone - 1);
    Utils::EndCampaignRun();
}

void ZoneSave::CompleteZoneAndEndRun() {
    Save::User.CompleteZone(Zone);
    const bool isLastZone = Zone == Constant::MaxZone - 1;
    if (!isLastZone) Zone++;
    Utils::EndCampaignRun();
}

void ZoneSave::Fix() {
    RefundCardsOfUnfinishedLevel();
    const bool isKnownZone = Zone >= 0 && Zone < Constant::MaxZone;
    if (!isKnownZone) MoveToNextZone();
    Level = std::max(Level, 0);
    const bool isZoneComplete = Level >= Base::Zone[Zone].Level.size();
    if (isZoneComplete) CompleteZoneAndEndRun();
}

void Utils::EndCampaignRun() {
    Save::Zone.Clear();
    Save::Hero.Clear();
    Save::Ability.Clear();
    Save::Zone.Save();
    Save::Hero.Save();
    Save::Ability.Save();
    Save::Skin.SwitchFromStarterToNewHero();
}

bool Utils::CompleteZoneIfBossIsDead() {
    if (Save::Zone.IsWon) Save::User.CompleteZone(Save::Zone.Zone);
    return Save::Zone.IsWon;
}

int Utils::GetIdTrackingEvent() {
    const int zone = Live::Zone.Zone;
    const ZoneEntity* previousZone = Base::Zone.Find(zone - 1);
    const int levelsPerZone = previousZone ? previousZone->Level.size() : 1;
    return Live::Zone.Level + zone * levelsPerZone;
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
    ZoneData clonedRun = *this;
    clonedRun.PlayerRevive = true;
    clonedRun.DropHp = 0;
    return clonedRun;
}
