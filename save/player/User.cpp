// The player's currencies. CompletedZones.cpp contains the zones, Fragments.cpp the equipment fragments, and Energy.cpp
// regenerates the energy.
//
// Spent currency is saved immediately and counts for missions. Received currency is saved by the caller, together with
// the reason for it, such as an opened chest.
#include "save/player/User.h"

#include "framework/Constant.h"
#include "save/MissionManager.h"
#include "save/Search.h"
#include "save/Tuning.h"

UserSave Save::User;

namespace {
constexpr int InitialSpecialItems = Constant::MaxItemStack;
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
    uint64_t maxAmount = UINT64_MAX;
    if (type == CurrencyType::Energy) maxAmount = std::max(ownedAmount, Tuning().EnergySystem_MaxEnergyAdd);
    const uint64_t remainingCapacity = maxAmount - ownedAmount;
    ownedAmount += std::min(amount, remainingCapacity);
    if (type == CurrencyType::FreeADSTicket) On::ChangeFreeADSTicket.Post();
    On::ChangeCurrency.Post(type);
}

bool UserSave::CanReceiveFullAmount(const CurrencyData& gain) const {
    const bool isLimited = gain.Type == CurrencyType::Energy;
    const uint64_t newAmount = GetValueOrDefault(Currency, gain.Type) + gain.Value;
    return !isLimited || newAmount <= Tuning().EnergySystem_MaxEnergyAdd;
}

void UserSave::SetCurrency(CurrencyType type, uint64_t amount) {
    Currency[type] = amount;
    On::ChangeCurrency.Post(type);
}

void UserSave::SubtractCurrency(CurrencyType type, uint64_t amount) {
    uint64_t& ownedAmount = Currency[type];
    ownedAmount -= std::min(amount, ownedAmount);
    On::ChangeCurrency.Post(type);
    MissionManager::ReportCurrencySpent(type, amount);
    Save::MarkRecordsChanged();
}

void UserSave::RefundCurrency(CurrencyType type, uint64_t amount) {
    IncreaseCurrency(type, amount);
    MissionManager::ReportCurrencyRefunded(type, amount);
    Save::MarkRecordsChanged();
}

void UserSave::SubtractFreeADSTicket() {
    uint64_t& ownedTickets = Currency[CurrencyType::FreeADSTicket];
    if (ownedTickets > 0) ownedTickets--;
    On::ChangeFreeADSTicket.Post();
}

// The attempts of the first versions. They are stored, but no battle uses them.
void UserSave::IncreaseStamina(int amount) {
    Stamina = std::min(Stamina + amount, Constant::MaxStamina);
    On::ChangeStamina.Post();
}

// Adds the currencies and items that a saved game from an earlier version of the game does not contain.
void UserSave::AddMissingCurrenciesAndItems() {
    // Without energy, the player could not start a battle. The amount differs from that of a new player.
    Currency.try_emplace(CurrencyType::Energy, Tuning().EnergySystem_InitEnergy);
    for (CurrencyType type : GetEnumValues<CurrencyType>()) Currency.try_emplace(type, 0);
    for (EquipmentType type : GetEnumValues<EquipmentType>()) Fragment.try_emplace(type, 0);
    for (SpecialItemType type : GetEnumValues<SpecialItemType>()) SpecItem.try_emplace(type, InitialSpecialItems);
}

void UserSave::Fix() {
    AddMissingCurrenciesAndItems();
    std::erase_if(CompletedZone, [](int zone) { return zone < 0 || zone >= Constant::MaxZone; });
    RegenerateEnergy();
}
