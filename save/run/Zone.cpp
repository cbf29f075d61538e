// The state of a run: its zone and level, and what the player has collected. `ZoneModel` is common to the saved
// campaign run and to the run that is being played, `ZoneData`. CampaignRun.cpp and RunPayments.cpp contain the saved
// run.
#include "save/run/Zone.h"

#include "content/battle/Zone.h"
#include "content/events/NewHero.h"
#include "content/seasonal/Christmas.h"
#include "content/seasonal/Halloween.h"
#include "framework/Constant.h"
#include "save/Search.h"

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
