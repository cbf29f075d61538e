#include "save/player/User.h"

#include "content/store/Vip.h"
#include "framework/Constant.h"
#include "framework/Draws.h"
#include "framework/UnbiasedTime.h"
#include "save/MissionManager.h"
#include "save/Search.h"
#include "save/Tuning.h"
#include "save/player/Vip.h"

UserSave Save::User;

namespace {
constexpr uint32_t GearSlotCount = 6;  // all equipment types except Pet
}  // namespace

UserSave::UserSave() : Stamina(Constant::MaxStamina) {
    for (CurrencyType type : GetEnumValues<CurrencyType>()) Currency[type] = 0;
    Currency[CurrencyType::Coin] = Constant::InitCoin;
    Currency[CurrencyType::Diamond] = Constant::InitDiamond;
    Currency[CurrencyType::Rune] = Constant::InitRune;
    Currency[CurrencyType::SilverKey] = Constant::InitSilverKey;
    Currency[CurrencyType::GoldenKey] = Constant::InitGoldenKey;
    Currency[CurrencyType::SuperKey] = Constant::InitSuperKey;
    Currency[CurrencyType::Energy] = Constant::InitEnergy;
    for (EquipmentType type : GetEnumValues<EquipmentType>()) Fragment[type] = 0;
    for (SpecialItemType type : GetEnumValues<SpecialItemType>()) SpecItem[type] = Constant::MaxItemStack;
}

bool UserSave::HasCurrency(CurrencyType type, uint64_t amount) const {
    return GetValueOrDefault(Currency, type) >= amount;
}

void UserSave::IncreaseCurrency(CurrencyType type, uint64_t amount) {
    uint64_t& amountOwned = Currency[type];
    uint64_t maxAmount =
        type == CurrencyType::Energy ? std::max(amountOwned, Tuning().EnergySystem_MaxEnergyAdd) : UINT64_MAX;
    amountOwned += std::min(amount, maxAmount - amountOwned);
    if (type == CurrencyType::FreeADSTicket) On::ChangeFreeADSTicket.Post();
    On::ChangeCurrency.Post(type);
}

bool UserSave::CanReceiveFullAmount(const CurrencyData& gain) const {
    return gain.Type != CurrencyType::Energy ||
           GetValueOrDefault(Currency, gain.Type) + gain.Value <= Tuning().EnergySystem_MaxEnergyAdd;
}

void UserSave::SetCurrency(CurrencyType type, uint64_t amount) {
    Currency[type] = amount;
    On::ChangeCurrency.Post(type);
}

void UserSave::SubtractCurrency(CurrencyType type, uint64_t amount) {
    uint64_t& amountOwned = Currency[type];
    amountOwned -= std::min(amount, amountOwned);
    On::ChangeCurrency.Post(type);
    Save::MarkRecordsChanged();
    MissionManager::ConsumeCurrencyMission(type, amount);
}

void UserSave::RefundCurrency(CurrencyType type, uint64_t amount) {
    IncreaseCurrency(type, amount);
    MissionManager::ReportCurrencyRefunded(type, amount);
}

void UserSave::SubtractFreeADSTicket() {
    uint64_t& amountOwned = Currency[CurrencyType::FreeADSTicket];
    if (amountOwned > 0) amountOwned--;
    On::ChangeFreeADSTicket.Post();
}

uint64_t UserSave::GetPlusEnergyMonthCard() const {
    auto getBonus = [](VipMemberType type) { return uint64_t(Base::NewVipMember[type].PlusMaxEnergy); };
    uint64_t limit = Tuning().EnergySystem_MaxEnergyNormal;
    if (Save::NewVipMember.IsBoughtNormal) limit += getBonus(VipMemberType::Normal);
    if (Save::NewVipMember.IsBoughtPremium) limit += getBonus(VipMemberType::Premium);
    return limit;
}

void UserSave::CalculateEnergyOffline() {
    DateTime now = UnbiasedTime::UtcNow();
    uint64_t amountOwned = Currency[CurrencyType::Energy];
    uint64_t limit = GetPlusEnergyMonthCard();
    // The start time is missing, or a wrong clock has put it into the future.
    bool hasNoStartTime = LastCooldownEnergyTime == DateTime() || LastCooldownEnergyTime > now;
    if (hasNoStartTime || amountOwned >= limit) {
        SetLastTimeCooldown(now);
        return;
    }

    int64_t elapsedSeconds = int64_t((now - LastCooldownEnergyTime).TotalSeconds());
    int interval = Tuning().EnergySystem_CooldownAddEnergyInSeconds;
    int64_t regenerated = interval > 0 ? elapsedSeconds / interval : 0;
    bool isFull = amountOwned + regenerated >= limit;
    SetLastTimeCooldown(isFull ? now : LastCooldownEnergyTime.AddSeconds(double(regenerated * interval)));
    SetCurrency(CurrencyType::Energy, isFull ? limit : amountOwned + regenerated);
}

void UserSave::IncreaseFragment(const FragmentData& gain) {
    if (!gain.Random) return IncreaseFragment(gain.Type, int(gain.Amount));
    std::map<EquipmentType, int> drawn;
    for (int64_t i = 0; i < gain.Amount; i++) drawn[EquipmentType(GetPurchaseRandom().NextIntBelow(GearSlotCount))]++;
    for (auto [type, amount] : drawn) IncreaseFragment(type, amount);
}

void UserSave::IncreaseFragment(EquipmentType type, int amount) {
    Fragment[type] += amount;
    On::ChangeFragment.Post(type);
}

void UserSave::SubtractFragment(EquipmentType type, int amount) {
    Fragment[type] = std::max(Fragment[type] - amount, 0);
    On::ChangeFragment.Post(type);
}

void UserSave::IncreaseStamina(int amount) {
    Stamina = std::min(Stamina + amount, Constant::MaxStamina);
    On::ChangeStamina.Post();
}

void UserSave::CompleteZone(int zone) {
    if (Constant::IsEventZone(zone)) return;
    AddIfMissing(CompletedZone, zone);
    MissionManager::UpdateZoneMissions();
}

bool UserSave::HasCompletedZone(int zone) const { return Contains(CompletedZone, zone); }
bool UserSave::CheckZoneUnlock(int zone) const { return Contains(UnlockZone, zone); }

void UserSave::UnlockedZone(int zone) { AddIfMissing(UnlockZone, zone); }

bool UserSave::CheckUnlockZoneAbility(int requiredZone) const {
    if (requiredZone > HighestRequiredZone) return false;
    return UnlockZone.empty() || std::ranges::max(UnlockZone) >= requiredZone;
}

void UserSave::Fix() {
    for (CurrencyType type : GetEnumValues<CurrencyType>())
        Currency.try_emplace(type, type == CurrencyType::Energy ? Tuning().EnergySystem_InitEnergy : 0);
    for (EquipmentType type : GetEnumValues<EquipmentType>()) Fragment.try_emplace(type, 0);
    for (SpecialItemType type : GetEnumValues<SpecialItemType>()) SpecItem.try_emplace(type, Constant::MaxItemStack);
    std::erase_if(CompletedZone, [](int zone) { return zone < 0 || zone >= Constant::MaxZone; });
    CalculateEnergyOffline();
}
