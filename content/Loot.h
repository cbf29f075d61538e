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

// A player can get it as a reward. All else only lies about in battles, but for the free ticket, which is a currency.
bool IsReward(LootType type);

// An amount of a currency: "Currency;Coin;1000".
struct CurrencyData {
    CurrencyType Type = CurrencyType::Coin;
    uint64_t Value = 0;
    FIELDS(Type, Value)
    bool operator==(const CurrencyData&) const = default;
};
bool FromText(std::string_view text, CurrencyData& result);
std::string ToText(const CurrencyData& value);

// A piece of gear: "Equipment;Rare;7". An id of -1 is any piece.
struct EquipmentData {
    int Id = 0;
    RarityEquipment Rarity = RarityEquipment::Rare;
    int Level = 0;
    FIELDS(Id, Rarity, Level)
    bool operator==(const EquipmentData&) const = default;
};
bool FromText(std::string_view text, EquipmentData& result);
std::string ToText(const EquipmentData& value);

// One particular piece that the player owns or is about to.
struct EquipmentDataSuper : EquipmentData {
    int IdInSave = 0;
    bool IsSuper = false;
    FIELDS_AFTER(EquipmentData, IdInSave, IsSuper)
    bool operator==(const EquipmentDataSuper&) const = default;
};

// Fragments for one slot, "Fragment;Hat;5", or for a slot that is drawn when they are given, "Fragment;Random;5".
struct FragmentData {
    bool Random = false;
    EquipmentType Type = EquipmentType::MainWeapon;
    int64_t Amount = 0;
    FIELDS(Random, Type, Amount)
    bool operator==(const FragmentData&) const = default;
};
bool FromText(std::string_view text, FragmentData& result);
std::string ToText(const FragmentData& value);

// One reward, or one thing that lies on the ground in a battle.
struct LootData {
    // What it carries depends on the kind: a hero's or pet's id and every amount are whole numbers, the health of a
    // pick-up is a fraction, and kinds such as Magnet carry nothing.
    using Load =
        std::variant<std::monostate, int64_t, float, CurrencyData, EquipmentData, EquipmentDataSuper, FragmentData>;

    LootType Type = LootType::Hp;
    Load Data;
    bool IsBelongEnemy = false;  // it hurts the player

    LootData() = default;
    explicit LootData(LootType type) : Type(type) {}
    LootData(LootType type, int64_t number) : Type(type), Data(number) {}
    LootData(LootType type, std::floating_point auto part) : Type(type), Data(float(part)) {}
    LootData(CurrencyType type, uint64_t amount) : Type(LootType::Currency), Data(CurrencyData{type, amount}) {}
    LootData(CurrencyData currency) : Type(LootType::Currency), Data(currency) {}
    LootData(EquipmentData equipment) : Type(LootType::Equipment), Data(equipment) {}
    LootData(EquipmentDataSuper equipment) : Type(LootType::Equipment), Data(equipment) {}
    LootData(FragmentData fragments) : Type(LootType::Fragment), Data(fragments) {}
    bool operator==(const LootData&) const = default;

    // What it carries, or nothing if its kind carries something else.
    const CurrencyData* Currency() const { return std::get_if<CurrencyData>(&Data); }
    const FragmentData* Fragment() const { return std::get_if<FragmentData>(&Data); }
    const EquipmentData* Equipment() const;
    // The hero, the pet or the amount; 0 for kinds without.
    int64_t Number() const;
    // Multiplies the amount of a currency or of fragments; other kinds stay as they are.
    void Pow(int factor);
};
bool FromText(std::string_view text, LootData& result);
std::string ToText(const LootData& loot);
// As a player's record keeps it, with all that it carries; texts are read too.
bool FromValue(const Value& value, LootData& result);
Value ToValue(const LootData& loot);
void Sanitize(LootData& loot);
