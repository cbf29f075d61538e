#pragma once
#include <variant>

#include "engine/base/Event.h"
#include "engine/base/Fields.h"

ENUM(LootType, Hp, Currency, Hero, Equipment, Star, Pet, Pizza, Bomb, Ice, Shoe, Giantization, Shield, Exp1, Exp2, Exp3,
     ExpBonusVIP, Magnet, Pumpkin, Fragment, ChristmasBox, BombSanta, DailyBoss, MedalTitan, MedalHeroMode,
     FreeADSTicket)
ENUM(CurrencyType, Coin, Diamond, SilverKey, GoldenKey, Medal, Rune, SuperKey, Stamina, MedalTitan, Energy,
     FreeADSTicket, BingoTicket)
ENUM(RarityEquipment, Common, Uncommon, Rare, Epic, Epic1, Epic2, Ancient, Ancient1, Ancient2, Ancient3, Legendary)
ENUM(EquipmentType, MainWeapon, SecondaryWeapon, Shirt, Hat, Ring, Necklace, Pet)
EVENT(UpgradeEquip, 50, EquipmentType)

// Whether players can receive this type as a reward. The other types are only pick-ups in battles, except for
// FreeADSTicket, which is granted as a currency.
bool CanBeReward(LootType lootType);

// An amount of a currency. The text format is "Currency;Coin;1000" (type; currency; amount).
struct CurrencyData {
    CurrencyType Type = CurrencyType::Coin;
    uint64_t Value = 0;
    FIELDS(Type, Value)
    bool operator==(const CurrencyData&) const = default;
};
bool FromText(std::string_view text, CurrencyData& result);
std::string ToText(const CurrencyData& currency);

// A piece of equipment. The text format is "Equipment;Rare;7" (type; rarity; ID). The ID -1 means a random piece.
struct EquipmentData {
    int Id = 0;
    RarityEquipment Rarity = RarityEquipment::Rare;
    int Level = 0;
    FIELDS(Id, Rarity, Level)
    bool operator==(const EquipmentData&) const = default;
};
bool FromText(std::string_view text, EquipmentData& result);
std::string ToText(const EquipmentData& equipment);

// A specific piece of equipment that the player owns or is about to receive.
struct EquipmentDataSuper : EquipmentData {
    int IdInSave = 0;
    bool IsSuper = false;
    FIELDS_AFTER(EquipmentData, IdInSave, IsSuper)
    bool operator==(const EquipmentDataSuper&) const = default;
};

// Fragments for an equipment slot. The text format is "Fragment;Hat;5" (type; slot; amount). With "Random" instead of a
// slot, the slot is selected when the fragments are granted.
struct FragmentData {
    bool Random = false;
    EquipmentType Type = EquipmentType::MainWeapon;
    int64_t Amount = 0;
    FIELDS(Random, Type, Amount)
    bool operator==(const FragmentData&) const = default;
};
bool FromText(std::string_view text, FragmentData& result);
std::string ToText(const FragmentData& fragments);

// A reward, or an object that lies on the ground in a battle.
struct LootData {
    // Details of the loot. An int64_t is an amount, or the ID of a hero or pet. A float is the fraction of health that
    // a pick-up restores. Types without details, such as Magnet, use std::monostate.
    using Payload =
        std::variant<std::monostate, int64_t, float, CurrencyData, EquipmentData, EquipmentDataSuper, FragmentData>;

    LootType Type = LootType::Hp;
    Payload Data;
    bool IsBelongEnemy = false;  // whether the object hurts the player

    LootData() = default;
    explicit LootData(LootType type) : Type(type) {}
    LootData(LootType type, int64_t number) : Type(type), Data(number) {}
    LootData(LootType type, std::floating_point auto share) : Type(type), Data(float(share)) {}
    LootData(CurrencyType type, uint64_t amount) : Type(LootType::Currency), Data(CurrencyData{type, amount}) {}
    LootData(CurrencyData currency) : Type(LootType::Currency), Data(currency) {}
    LootData(EquipmentData equipment) : Type(LootType::Equipment), Data(equipment) {}
    LootData(EquipmentDataSuper equipment) : Type(LootType::Equipment), Data(equipment) {}
    LootData(FragmentData fragments) : Type(LootType::Fragment), Data(fragments) {}
    bool operator==(const LootData&) const = default;

    // These functions return nullptr if the loot has another type.
    const CurrencyData* AsCurrency() const { return std::get_if<CurrencyData>(&Data); }
    const FragmentData* AsFragment() const { return std::get_if<FragmentData>(&Data); }
    const EquipmentData* AsEquipment() const;
    // Returns the ID of the hero or pet, or the amount. Returns 0 for types without a number.
    int64_t GetIdOrAmount() const;
    // Multiplies the amount of a currency or of fragments. Does not change other types.
    void Pow(int amountMultiplier);
};
// Returns the loot with the amount of its currency or fragments multiplied by `factor`. Returns other types unchanged.
LootData MultiplyAmount(LootData loot, int factor);
bool FromText(std::string_view text, LootData& result);
std::string ToText(const LootData& loot);
// Reads loot from a player's record. Accepts JSON objects, and texts such as "Currency;Coin;1000".
bool FromValue(const Value& value, LootData& result);
Value ToValue(const LootData& loot);
void Sanitize(LootData& loot);
