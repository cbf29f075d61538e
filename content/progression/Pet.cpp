/*
 * Defines the pet table and the lookup of a pet's bonuses. AddPet throws if an ID is repeated or
 * if a list names a stat twice. GetStatValue relies on this: it returns the first match and would
 * miss a second entry.
 */
#include "content/progression/Pet.h"

#include "engine/base/Format.h"

namespace {
void ThrowIfStatIsDuplicated(const std::vector<StatData>& stats, int petId) {
    for (const StatData& stat : stats) {
        // The stat also counts itself, so 1 is the normal result.
        const bool isDuplicated = std::ranges::count(stats, stat.Type, &StatData::Type) > 1;
        if (isDuplicated) throw std::invalid_argument(Format("pet {0} has {1} twice", petId, GetEnumName(stat.Type)));
    }
}

void AddPet(Rows<int, PetEntity>& pets, PetEntity&& pet) {
    const int petId = pet.Id;
    if (pets.Find(petId)) throw std::invalid_argument(Format("pet {0} is duplicated", petId));
    ThrowIfStatIsDuplicated(pet.Base, petId);
    ThrowIfStatIsDuplicated(pet.LevelUp, petId);
    pets.GetOrAdd(petId, std::move(pet));
}

// Returns the value of a stat, or 0 if the list does not contain the stat.
float GetStatValue(const std::vector<StatData>& stats, Stat statType) {
    const auto stat = std::ranges::find(stats, statType, &StatData::Type);
    return stat == stats.end() ? 0 : stat->Value;
}
}  // namespace

Table<int, PetEntity> Base::Pet{"Pet", AddPet};

float PetEntity::BaseStat(Stat stat) const { return GetStatValue(Base, stat); }
float PetEntity::PerLevelUpStat(Stat stat) const { return GetStatValue(LevelUp, stat); }
