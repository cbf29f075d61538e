// The chest that contains heroes and gear. The openings of a round count towards guaranteed results: the 11th, 21st,
// 31st, … opening grants an epic piece or a hero, and the 51st a hero. Then the count starts again, and also if the
// round ends after some days. HeroChestHeroes.cpp draws the heroes.
#include "save/player/HeroChest.h"

#include "framework/Draws.h"
#include "framework/UnbiasedTime.h"
#include "save/Loot.h"
#include "save/player/Chests.h"
#include "save/player/Equipments.h"

HeroChestSave Save::HeroChest;

namespace {
constexpr int OpeningsBetweenEpics = 10;
constexpr int GuaranteedHeroOpening = 51;

TimeSpan GetRoundDuration() { return TimeSpan::FromSeconds(double(Base::Chest[ChestType::HeroChest].TimeFree)); }

// Adds a piece to the player's gear. Returns a description that contains the ID of the new piece.
EquipmentDataSuper GrantEquipment(const EquipmentData& equipment) {
    const EquipmentSave& newPiece = Save::Equipment.Add(equipment);
    EquipmentDataSuper ownedPiece{{.Id = newPiece.Index, .Rarity = newPiece.Rarity}};
    ownedPiece.IdInSave = newPiece.Id;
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
    if (OpeningsInRound() == 0) return OpeningsBetweenEpics + 1;
    const int openingsSinceGuarantee = (OpeningsInRound() - 1) % OpeningsBetweenEpics;
    return OpeningsBetweenEpics - openingsSinceGuarantee;
}

int HeroChestSave::GetOpeningsUntilGuaranteedHero() const { return GuaranteedHeroOpening - OpeningsInRound(); }

std::vector<LootData> HeroChestSave::Open(int chestCount) {
    std::vector<LootData> rewards;
    for (int i = 0; i < chestCount; i++) {
        rewards.push_back(GrantReward(Utils::ReplaceDuplicateWithResource(DrawReward())));
        OpeningsInRound()++;
        const bool wasHeroGuaranteed = OpeningsInRound() >= GuaranteedHeroOpening;
        if (wasHeroGuaranteed) OpeningsInRound() = 0;
    }
    Save::MarkRecordsChanged();
    return rewards;
}

LootData HeroChestSave::DrawReward() const {
    // For the opening with the guaranteed hero, the table contains a hero's chance of 100 %.
    const HeroChestEntity& chances = Base::GetHeroChestOdds(OpeningsInRound());
    const float heroChance = chances.HeroRarity;
    const bool isHero = MathExtension::RollChance(heroChance, GetPurchaseRandomStream());
    if (isHero) return {LootType::Hero, DrawHeroId(chances)};
    EquipmentData equipment = DrawEquipment(Base::Chest[ChestType::HeroChest]);
    const bool isEpicGuaranteed = GetOpeningsUntilGuaranteedEpic() == 1;
    if (isEpicGuaranteed) equipment.Rarity = RarityEquipment::Epic;
    return equipment;
}

DateTime HeroChestSave::UpdateRoundEndTime() {
    const bool hasRound = RoundEnd() != DateTime();
    if (!hasRound || UnbiasedTime::HasPassedOnTrustedClock(RoundEnd())) {
        RoundEnd() = UnbiasedTime::UtcNow() + GetRoundDuration();
        OpeningsInRound() = 0;
        Save::MarkRecordsChanged();
    }
    return RoundEnd();
}

std::vector<StoredTimeReference> HeroChestSave::GetTimesToCorrect() {
    return {{RoundEnd(), StoredTimeReference::PeriodTime, GetRoundDuration()}};
}
