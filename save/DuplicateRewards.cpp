// Replaces heroes and pets that the player already owns with something useful.
#include "content/progression/Pet.h"
#include "save/Loot.h"
#include "save/player/Pets.h"
#include "save/player/Skins.h"

namespace Utils {

bool IsDuplicateReward(const LootData& reward, int copiesNotYetGranted) {
    const int heroOrPetId = int(reward.GetIdOrAmount());
    if (reward.Type == LootType::Hero) {
        const SkinSave* ownedHero = Save::Skin.FindHero(heroOrPetId);
        return ownedHero && !ownedHero->NeedsMoreCopies(copiesNotYetGranted);
    }
    if (reward.Type == LootType::Pet) return Save::Pet.FindPet(heroOrPetId) || copiesNotYetGranted > 0;
    return false;
}

LootData ReplaceDuplicateWithResource(const LootData& reward, int copiesNotYetGranted) {
    // The player receives this amount of pet food instead of a pet that they already own.
    constexpr int FoodForPurchasablePet = 100;
    constexpr int FoodForFreePet = 20;
    if (!IsDuplicateReward(reward, copiesNotYetGranted)) return reward;
    if (reward.Type == LootType::Hero) return CurrencyData{.Type = CurrencyType::SuperKey, .Value = 1};
    const PetEntity& pet = Base::Pet[int(reward.GetIdOrAmount())];
    const bool isPurchasable = pet.Cost && pet.Cost->Type == ReceiveType::Purchase;
    return FragmentData{.Type = EquipmentType::Pet, .Amount = isPurchasable ? FoodForPurchasablePet : FoodForFreePet};
}

std::vector<LootData> ReplaceDuplicatesWithResources(std::vector<LootData> rewards) {
    for (auto reward = rewards.begin(); reward != rewards.end(); ++reward) {
        const auto earlierCopies = std::count(rewards.begin(), reward, *reward);
        *reward = ReplaceDuplicateWithResource(*reward, int(earlierCopies));
    }
    return rewards;
}

std::vector<LootData> GetDisplayedRewards(const std::vector<LootData>& rewards, bool keepDuplicates) {
    return keepDuplicates ? rewards : ReplaceDuplicatesWithResources(rewards);
}

}  // namespace Utils
