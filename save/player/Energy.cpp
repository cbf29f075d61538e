// Regenerates the player's energy, which battles cost.
#include "content/store/Vip.h"
#include "framework/Constant.h"
#include "framework/UnbiasedTime.h"
#include "save/Search.h"
#include "save/Tuning.h"
#include "save/player/User.h"
#include "save/player/Vip.h"

namespace {
// Returns how much energy regenerates in `elapsedTime`.
int64_t CountRegeneratedEnergy(TimeSpan elapsedTime, int secondsPerEnergy) {
    return secondsPerEnergy > 0 ? int64_t(elapsedTime.TotalSeconds()) / secondsPerEnergy : 0;
}
}  // namespace

uint64_t UserSave::GetEnergyRegenerationLimit() const {
    uint64_t maxEnergy = Tuning().EnergySystem_MaxEnergyNormal;
    if (Save::NewVipMember.IsBoughtNormal) maxEnergy += Base::NewVipMember[VipMemberType::Normal].PlusMaxEnergy;
    if (Save::NewVipMember.IsBoughtPremium) maxEnergy += Base::NewVipMember[VipMemberType::Premium].PlusMaxEnergy;
    return maxEnergy;
}

void UserSave::RegenerateEnergy() {
    const DateTime now = UnbiasedTime::UtcNow();
    DateTime& intervalStart = LastCooldownEnergyTime;  // the interval in which the next unit of energy regenerates
    const uint64_t energy = Currency[CurrencyType::Energy];
    const uint64_t energyLimit = GetEnergyRegenerationLimit();
    // The start time can be missing, or in the future because of a wrong clock.
    const bool isStartValid = intervalStart != DateTime() && intervalStart <= now;
    if (!isStartValid || energy >= energyLimit) {
        intervalStart = now;
        return;
    }
    const int secondsPerEnergy = Tuning().EnergySystem_CooldownAddEnergyInSeconds;
    const int64_t regeneratedEnergy = CountRegeneratedEnergy(now - intervalStart, secondsPerEnergy);
    const uint64_t newEnergy = std::min(energy + regeneratedEnergy, energyLimit);
    const bool isLimitReached = newEnergy == energyLimit;
    intervalStart = isLimitReached ? now : intervalStart.AddSeconds(double(regeneratedEnergy * secondsPerEnergy));
    SetCurrency(CurrencyType::Energy, newEnergy);
}

// Adds attempts. Battles cost attempts in the first versions, and energy since then. Only a developer command still
// changes the attempts.
void UserSave::IncreaseStamina(int amount) {
    Stamina = std::min(Stamina + amount, Constant::MaxStamina);
    On::ChangeStamina.Post();
}
