// The piggy bank. It collects diamonds in battles, and the player can buy its content with money. After the purchase,
// or when the cycle ends, a new cycle starts with the minimum content.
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

void PiggyBankCollectionSave::UnlockIfEnoughZonesCompleted() {
    if (!IsUnlocked() && Save::User.CompletedZone.size() >= ZonesToUnlock) StartNewCycle();
}

void PiggyBankCollectionSave::StartNewCycle() {
    isUnlockPiggyBank = true;
    CurrentDiamond = GetRow().Diamond_Min;
    Time_Start_Collect = UnbiasedTime::UtcNow() + GetCycleDuration();  // the end of the cycle, see CycleEnd()
    Save::MarkRecordsChanged();
}

void PiggyBankCollectionSave::AddDiamondsForVictory() { AddDiamonds(GetRow().Diamond_Win); }
void PiggyBankCollectionSave::AddDiamondsForDefeat() { AddDiamonds(GetRow().Diamond_Lose); }

void PiggyBankCollectionSave::AddDiamonds(int count) {
    if (Save::User.CompletedZone.size() < ZonesToFill) return;
    const int filledContent = std::min(CurrentDiamond + count, GetRow().Diamond_Max);
    CurrentDiamond = std::max(CurrentDiamond, filledContent);  // an update may have lowered the maximum
    On::SetValueDiamondPiggyBank.Post();
    Save::MarkRecordsChanged();
}

bool PiggyBankCollectionSave::IsFull() const { return CurrentDiamond >= GetRow().Diamond_Max; }

LootData PiggyBankCollectionSave::GetDiamondReward() const {
    // A gift code can contain the piggy bank before it is unlocked. It then grants the minimum number of diamonds.
    const int diamonds = std::max(CurrentDiamond, GetRow().Diamond_Min);
    return {CurrencyType::Diamond, uint64_t(diamonds)};
}

void PiggyBankCollectionSave::RestartAfterPurchase() {
    Log("Claim");  // the established text
    const LootData boughtDiamonds = GetDiamondReward();
    StartNewCycle();
    On::ClaimDiamondPiggyBank.Post(boughtDiamonds);
    On::ClosePiggyBank.Post();
}

TimeSpan PiggyBankCollectionSave::GetTimeLeft() const { return CycleEnd() - UnbiasedTime::UtcNow(); }

std::string PiggyBankCollectionSave::FormatTimeLeft() const {
    return MathExtension::FormatDurationWithoutSeconds(GetTimeLeft());
}

void PiggyBankCollectionSave::RestartIfCycleEnded() {
    // The displayed time has no seconds, so the cycle continues for another minute, while the display shows zero.
    const bool hasCycleEnded = UnbiasedTime::HasPassedOnTrustedClock(CycleEnd().AddMinutes(1));
    if (IsUnlocked() && hasCycleEnded) StartNewCycle();
}

std::vector<StoredTimeReference> PiggyBankCollectionSave::GetTimesToCorrect() {
    DateTime& cycleEnd = Time_Start_Collect;
    return {{cycleEnd, StoredTimeReference::PeriodTime, GetCycleDuration()}};
}

void PiggyBankCollectionSave::BringUpToDate() {
    UnlockIfEnoughZonesCompleted();
    RestartIfCycleEnded();
}
