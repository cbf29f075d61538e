#include "save/store/PiggyBank.h"

#include "content/store/PiggyBank.h"
#include "engine/base/Log.h"
#include "framework/Texts.h"
#include "framework/UnbiasedTime.h"
#include "save/player/User.h"

PiggyBankCollectionSave Save::PiggyBank;

namespace {
constexpr size_t ZonesToOpen = 4, ZonesToFill = 5;

const PiggyBankEntity& Row() { return Base::PiggyBank[0]; }
TimeSpan Cycle() { return TimeSpan::FromMinutes(Row().Duration); }
}  // namespace

void PiggyBankCollectionSave::StartLoopTimePiggyBank() {
    Time_Start_Collect = UnbiasedTime::UtcNow() + Cycle();
    isUnlockPiggyBank = true;
    CurrentDiamond = Row().Diamond_Min;
    Save::MarkChanged();
}

void PiggyBankCollectionSave::UnlockIfDue() {
    if (!isUnlockPiggyBank && Save::User.CompletedZone.size() >= ZonesToOpen) StartLoopTimePiggyBank();
}

void PiggyBankCollectionSave::PlusDiamond(int value) {
    if (Save::User.CompletedZone.size() < ZonesToFill) return;
    CurrentDiamond = std::min(CurrentDiamond + value, Row().Diamond_Max);
    On::SetValueDiamondPiggyBank.Post();
}

void PiggyBankCollectionSave::PlusDiamondWin() {
    PlusDiamond(Row().Diamond_Win);
    Save::MarkChanged();
}

void PiggyBankCollectionSave::PlusDiamondLose() {
    PlusDiamond(Row().Diamond_Lose);
    Save::MarkChanged();
}

LootData PiggyBankCollectionSave::GetContent() const {
    int held = std::max(CurrentDiamond, Row().Diamond_Min);  // a gift code can break it before it has opened
    return {CurrencyType::Diamond, uint64_t(held)};
}

void PiggyBankCollectionSave::ClaimDiamond() {
    Log("Claim");
    LootData held = GetContent();
    StartLoopTimePiggyBank();
    On::ClaimDiamondPiggyBank.Post(held);
    On::ClosePiggyBank.Post();
}

bool PiggyBankCollectionSave::IsFull() const { return CurrentDiamond >= Row().Diamond_Max; }

std::string PiggyBankCollectionSave::GetTimeLeft() const {
    return MathExtension::ShowWithoutSeconds(Time_Start_Collect - UnbiasedTime::UtcNow());
}

std::vector<StoredTime> PiggyBankCollectionSave::GetStoredTimes() {
    return {{Time_Start_Collect, StoredTime::Running, Cycle()}};
}

void PiggyBankCollectionSave::CheckReset() {
    if (isUnlockPiggyBank && UnbiasedTime::HasCertainlyPassed(Time_Start_Collect.AddMinutes(1)))
        StartLoopTimePiggyBank();
}

void PiggyBankCollectionSave::Fix() {
    UnlockIfDue();
    CheckReset();
}
