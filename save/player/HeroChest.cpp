// The chest that contains heroes and gear. The openings of a round count towards guaranteed results: the 11th, 21st,
// 31st and 41st opening grant an epic piece or a hero, and the 51st a hero. Then the count starts again. It also starts
// again after some days, when the round ends: the shop calls StartNewRoundIfEnded() every second. HeroChestHeroes.cpp
// draws the heroes.
#include "save/player/HeroChest.h"

#include "framework/Draws.h"
#include "framework/UnbiasedTime.h"
#include "save/Loot.h"
#include "save/player/Chests.h"
#include "save/player/Equipments.h"

HeroChestSave Save::HeroChest;

namespace {
constexpr int FirstEpicOpening = 11, OpeningsBetweenEpics = 10;
constexpr int GuaranteedHeroOpening = 51;

TimeSpan GetRoundDuration() { return TimeSpan::FromSeconds(double(Base::Chest[ChestType::HeroChest].TimeFree)); }

// Adds a piece to the player's gear. Returns a description that contains the ID of the new piece.
EquipmentDataSuper GrantEquipment(const EquipmentData& equipment) {
    const EquipmentSave& newPiece = Save::Equipment.Add(equipment);
    EquipmentDataSuper ownedPiece;
    ownedPiece.Id = newPiece.Index;  // the kind of gear
    ownedPiece.Rarity = newPiece.Rarity;
    ownedPiece.IdInSave = newPiece.Id;  // this piece
    return ownedPiece;
}

// Grants a reward and returns it. If the reward is a piece of gear, the result contains its new ID.
LootData GrantReward(const LootData& reward) {
    if (const EquipmentData* equipment = reward.AsEquipment()) return GrantEquipment(*equipment);
    Utils::Loot({reward});
    return reward;
}
}  // namespace

int HeroChestSave::GetOpeningsUntilGuaranteedEpic() const {
    for (int opening = FirstEpicOpening; opening < GuaranteedHeroOpening; opening += OpeningsBetweenEpics)
        if (opening > OpeningsInRound()) return opening - OpeningsInRound();
    return GetOpeningsUntilGuaranteedHero();
}

int HeroChestSave::GetOpeningsUntilGuaranteedHero() const { return GuaranteedHeroOpening - OpeningsInRound(); }

std::vector<LootData> HeroChestSave::Open(int chestCount) {
    std::vector<LootData> rewards;
    for (int i = 0; i < chestCount; i++) {
        rewards.push_back(GrantReward(Utils::ReplaceDuplicateWithResource(DrawReward())));
        SetOpeningsInRound(IsHeroGuaranteed() ? 0 : OpeningsInRound() + 1);
    }
    Save::MarkRecordsChanged();
    return rewards;
}

LootData HeroChestSave::DrawReward() const {
    const HeroChestEntity& chances = Base::GetHeroChestOdds(OpeningsInRound());
    const float heroChance = IsHeroGuaranteed() ? 1 : chances.HeroRarity;
    const bool isHero = MathExtension::RollChance(heroChance, GetPurchaseRandomStream());
    if (isHero) return {LootType::Hero, DrawHeroId(chances)};
    EquipmentData equipment = DrawEquipment(Base::Chest[ChestType::HeroChest]);
    const bool isEpicGuaranteed = GetOpeningsUntilGuaranteedEpic() == 1;
    if (isEpicGuaranteed) equipment.Rarity = RarityEquipment::Epic;
    return equipment;
}

void HeroChestSave::StartNewRoundIfEnded() {
    const bool hasRound = RoundEnd() != DateTime();
    if (hasRound && !UnbiasedTime::HasPassedOnTrustedClock(RoundEnd())) return;
    SetRoundEnd(UnbiasedTime::UtcNow() + GetRoundDuration());
    SetOpeningsInRound(0);
    Save::MarkRecordsChanged();
}

std::vector<StoredTimeReference> HeroChestSave::GetTimesToCorrect() {
    DateTime& roundEnd = LastOpenTime;
    return {{roundEnd, StoredTimeReference::PeriodTime, GetRoundDuration()}};
}
