// The event with the wheel of fortune: its coins, and the prizes that are left on the wheel. WheelSpin.cpp draws the
// prizes.
#include "save/events/Wheel.h"

#include "framework/Events.h"
#include "save/Tuning.h"

WheelOfFortuneSave Save::WheelOfFortuneSave;
WheelOfFortuneMissionSave Save::WheelOfFortuneMissionSave;
WheelOfFortunePackageSave Save::WheelOfFortunePackageSave;
WheelOfFortuneBonusCoinCollectionSave Save::WheelOfFortuneBonusCoinCollectionSave;

void WheelOfFortuneSave::ResetEvent() {
    SetSpinsSinceGrandPrize(0);
    CoinWheelOfFortune = 0;
    Save::WheelOfFortuneMissionSave.ResetMission();
    Save::WheelOfFortunePackageSave.ResetPackage();
    Prizes().clear();
    AddMissingPrizes();
    Save::MarkRecordsChanged();
}

void WheelOfFortuneSave::AddCoins(int coinsToAdd) {
    CoinWheelOfFortune += coinsToAdd;
    On::OnChangeCoinFortune.Post();
}

bool WheelOfFortuneSave::CanRefillPrizes() const {
    return std::ranges::any_of(Base::WheelOfFortuneTable,
                               [this](auto& row) { return Prizes().at(row.Id).WinsLeft() < row.Limit; });
}

int WheelOfFortuneSave::GetPrizeRefillCost() const { return RefillCount() > 0 ? Tuning().DiamondToReset : 0; }

void WheelOfFortuneSave::RefillPrizes() {
    for (auto& row : Base::WheelOfFortuneTable) Prizes()[row.Id].SetWinsLeft(row.Limit);
    CountRefill();
    Save::MarkRecordsChanged();
}

void WheelOfFortuneSave::AddMissingPrizes() {
    for (const WheelOfFortuneEntity& tableRow : Base::WheelOfFortuneTable) {
        const WheelOfFortuneItemSave newPrize{.Change = tableRow.Weight(),
                                              .Limit = tableRow.Limit,
                                              .TableWeight = tableRow.Weight(),
                                              .TableLimit = tableRow.Limit};
        Prizes().try_emplace(tableRow.Id, newPrize);
    }
}

// Keeps how much the player's values differ from the table. For example, a prize with the weight 10 in the table now
// has the weight 14. If the table changes to 20, the new weight is 24.
void WheelOfFortuneItemSave::AdaptToTable(const WheelOfFortuneEntity& tableRow) {
    const bool wasTableReadBefore = TableWeight >= 0;
    if (wasTableReadBefore) {
        Change = std::max(Change + tableRow.Weight() - TableWeight, 0);
        Limit = std::max(Limit + tableRow.Limit - TableLimit, 0);
    }
    TableWeight = tableRow.Weight();
    TableLimit = tableRow.Limit;
}

// Adapts prizes, missions and packages to the current tables.
void WheelOfFortuneSave::BringUpToDate() {
    AddMissingPrizes();
    for (const WheelOfFortuneEntity& tableRow : Base::WheelOfFortuneTable) Prizes()[tableRow.Id].AdaptToTable(tableRow);
    Save::WheelOfFortuneMissionSave.AddMissingMissions();
    Save::WheelOfFortunePackageSave.AddMissingPackages();
}
