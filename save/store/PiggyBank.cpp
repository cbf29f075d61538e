// The piggy bank. It collects diamonds in battles, which the player can buy until the end of a cycle.
#include "save/store/PiggyBank.h"

#include "content/store/PiggyBank.h"
#include "engine/base/Log.h"
#include "framework/Texts.h"
#include "framework/UnbiasedTime.h"
#include "save/player/User.h"

PiggyBankCollectionSave Save::PiggyBank;

namespace {
// The piggy bank appears with its minimum content after four zones, and starts to fill after the fifth.
constexpr size_t ZonesToUnlock = 4;
constexpr size_t ZonesToFill = 5;

const PiggyBankEntity& GetRow() { return Base::PiggyBank[0]; }
TimeSpan GetCycleDuration() { return TimeSpan::FromMinutes(GetRow().Duration); }
}  // namespace

void PiggyBankCollectionSave::StartNewCycle() {
    Time_Start_Collect = UnbiasedTime::UtcNow() + GetCycleDuration();
    isUnlockPiggyBank = true;
    CurrentDiamond = GetRow().Diamond_Min;
    Save::MarkRecordsChanged();
}

void PiggyBankCollectionSave::UnlockIfEnoughZonesCompleted() {
    if (!isUnlockPiggyBank && Save::User.CompletedZone.size() >= ZonesToUnlock) StartNewCycle();
}

void PiggyBankCollectionSave::PlusDiamond(int count) {
    if (Save::User.CompletedZone.size() >= ZonesToFill) {
        CurrentDiamond = std::min(CurrentDiamond + count, GetRow().Diamond_Max);
        On::SetValueDiamondPiggyBank.Post();
    }
    Save::MarkRecordsChanged();
}

void PiggyBankCollectionSave::PlusDiamondWin() { PlusDiamond(GetRow().Diamond_Win); }
void PiggyBankCollectionSave::PlusDiamondLose() { PlusDiamond(GetRow().Diamond_Lose); }

LootData PiggyBankCollectionSave::GetDiamondReward() const {
    // A gift code can contain the piggy bank before it is unlocked. It then grants the minimum number of diamonds.
    const int diamonds = std::max(CurrentDiamond, GetRow().Diamond_Min);
    return {CurrencyType::Diamond, uint64_t(diamonds)};
}

void PiggyBankCollectionSave::ClaimDiamond() {
    Log("Claim");
    const LootData claimedDiamonds = GetDiamondReward();
    StartNewCycle();
    On::ClaimDiamondPiggyBank.Post(claimedDiamonds);
    On::ClosePiggyBank.Post();
}

bool PiggyBankCollectionSave::IsFull() const { return CurrentDiamond >= GetRow().Diamond_Max; }

TimeSpan PiggyBankCollectionSave::GetTimeLeft() const { return Time_Start_Collect - UnbiasedTime::UtcNow(); }

std::string PiggyBankCollectionSave::FormatTimeLeft() const {
    return MathExtension::FormatDurationWithoutSeconds(GetTimeLeft());
}

std::vector<StoredTimeReference> PiggyBankCollectionSave::GetTimesToCorrect() {
    return {{Time_Start_Collect, StoredTimeReference::PeriodTime, GetCycleDuration()}};
}

void PiggyBankCollectionSave::CheckReset() {
    // The displayed time has no seconds, so the cycle continues for a minute after the display has reached zero.
    const bool hasCycleEnded = UnbiasedTime::HasPassedOnTrustedClock(Time_Start_Collect.AddMinutes(1));
    if (isUnlockPiggyBank && hasCycleEnded) StartNewCycle();
}

void PiggyBankCollectionSave::Fix() {
    UnlockIfEnoughZonesCompleted();
    CheckReset();
}
