#include "save/store/PiggyBank.h"

#include "content/store/PiggyBank.h"
#include "framework/UnbiasedTime.h"
#include "save/Loot.h"
#include "save/player/User.h"
#include "save/store/Purchases.h"

PiggyBankCollectionSave Save::PiggyBank;

namespace {
const PiggyBankEntity& Row() { return Base::PiggyBank[0]; }
}  // namespace

void PiggyBankCollectionSave::StartLoopTimePiggyBank() {
    Time_Start_Collect = UnbiasedTime::UtcNow().AddMinutes(Row().Duration);
    isUnlockPiggyBank = true;
    ResetValueDiamond();
}

void PiggyBankCollectionSave::ResetValueDiamond() {
    CurrentDiamond = Row().Diamond_Min;
    Save();
}

void PiggyBankCollectionSave::PlusDiamond(int value) {
    if (Save::User.CompletedZone.size() < 5) return;
    CurrentDiamond = std::min(CurrentDiamond + value, Row().Diamond_Max);
    On::SetValueDiamondPiggyBank.Post();
}

void PiggyBankCollectionSave::PlusDiamondWin() {
    PlusDiamond(Row().Diamond_Win);
    Save();
}

void PiggyBankCollectionSave::PlusDiamondLose() {
    PlusDiamond(Row().Diamond_Lose);
    Save();
}

void PiggyBankCollectionSave::ClaimDiamond() {
    LootData reward(CurrencyType::Diamond, uint64_t(CurrentDiamond));
    Utils::Loot({reward}, "Piggy Bank");
    StartLoopTimePiggyBank();
    On::ClaimDiamondPiggyBank.Post(reward);
    On::ClosePiggyBank.Post();
}

void PiggyBankCollectionSave::CheckReset() {
    bool isOver = isUnlockPiggyBank && UnbiasedTime::UtcNow() > Time_Start_Collect.AddMinutes(1);
    if (isOver && !Purchases::IsUnderWay(Row().Product)) StartLoopTimePiggyBank();
}
