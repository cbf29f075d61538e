// The player's currencies. CompletedZones.cpp contains the zones, Fragments.cpp the equipment fragments, and Energy.cpp
// regenerates the energy.
//
// Spent and refunded currency is saved immediately and counts for missions. Other received currency is saved by the
// caller, together with the reason for it, such as an opened chest.
#include "save/player/User.h"

#include "framework/Constant.h"
#include "save/MissionManager.h"
#include "save/Search.h"
#include "save/Tuning.h"

UserSave Save::User;

namespace {
constexpr int InitialSpecialItems = Constant::MaxItemStack;

// Returns how much of a currency the player can still receive. Only energy has a limit.
uint64_t GetFreeCapacity(CurrencyType type, uint64_t ownedAmount) {
    const uint64_t maxAmount = type == CurrencyType::Energy ? Tuning().EnergySystem_MaxEnergyAdd : UINT64_MAX;
    return maxAmount > ownedAmount ? maxAmount - ownedAmount : 0;
}

void PostCurrencyChange(CurrencyType type) {
    if (type == CurrencyType::FreeADSTicket) On::ChangeFreeADSTicket.Post();
    On::ChangeCurrency.Post(type);
}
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
    for (SpecialItemType type : GetEnumValues<SpecialItemType>()) SpecItem[type] = InitialSpecialItems;
}

bool UserSave::HasCurrency(CurrencyType type, uint64_t amount) const {
    return GetValueOrDefault(Currency, type) >= amount;
}

void UserSave::IncreaseCurrency(CurrencyType type, uint64_t amount) {
    uint64_t& ownedAmount = Currency[type];
    ownedAmount += std::min(amount, GetFreeCapacity(type, ownedAmount));
    PostCurrencyChange(type);
}

bool UserSave::CanReceiveFullAmount(const CurrencyData& gain) const {
    return gain.Value <= GetFreeCapacity(gain.Type, GetValueOrDefault(Currency, gain.Type));
}

void UserSave::SetCurrency(CurrencyType type, uint64_t amount) {
    Currency[type] = amount;
    PostCurrencyChange(type);
}

// The callers check HasCurrency() first. If an amount is too high nevertheless, it must not wrap around.
void UserSave::SubtractCurrency(CurrencyType type, uint64_t amount) {
    uint64_t& ownedAmount = Currency[type];
    ownedAmount -= std::min(amount, ownedAmount);
    PostCurrencyChange(type);
    MissionManager::ReportCurrencySpent(type, amount);
    Save::MarkRecordsChanged();
}

void UserSave::SubtractFreeADSTicket() { SubtractCurrency(CurrencyType::FreeADSTicket, 1); }

void UserSave::RefundCurrency(CurrencyType type, uint64_t amount) {
    IncreaseCurrency(type, amount);
    MissionManager::ReportCurrencyRefunded(type, amount);
    Save::MarkRecordsChanged();
}

// Adds the currencies and items that a saved game from an earlier version of the game does not contain.
void UserSave::AddMissingCurrenciesAndItems() {
    // Without energy, the player could not start a battle. The amount differs from that of a new player.
    Currency.try_emplace(CurrencyType::Energy, Tuning().EnergySystem_InitEnergy);
    for (CurrencyType type : GetEnumValues<CurrencyType>()) Currency.try_emplace(type, 0);
    for (EquipmentType type : GetEnumValues<EquipmentType>()) Fragment.try_emplace(type, 0);
    for (SpecialItemType type : GetEnumValues<SpecialItemType>()) SpecItem.try_emplace(type, InitialSpecialItems);
}

void UserSave::BringUpToDate() {
    AddMissingCurrenciesAndItems();
    std::erase_if(CompletedZone, [](int zone) { return zone < 0 || zone >= Constant::MaxZone; });
    RegenerateEnergy();
}
