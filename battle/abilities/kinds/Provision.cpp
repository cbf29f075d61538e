/*
 * Each activation puts together a full list of crates, then spawns a plane and hands it the list.
 * The plane carries out the delivery by itself, so the activation ends at once. Crates with random
 * loot go into the sequential list, and those from evolutions go into the simultaneous one.
 */
#include "battle/abilities/AbstractAbility.h"
#include "battle/abilities/SharedBranches.h"
#include "battle/fighters/Hero.h"
#include "battle/map/SupportPlane.h"
#include "engine/world/Pool.h"
#include "engine/world/World.h"
#include "save/Tuning.h"

namespace {
// A plane that drops supply crates around the hero.
class AbilityProvision : public RepeatingAbility {
public:
    const Template* supportPlane = nullptr;
    FIELDS(supportPlane)

private:
    Routine Activate(Evolutions evolutions) override {
        // The delivery is complete before the plane starts, so evolutions learnt later only affect
        // the next plane.
        const SupportPlane::CrateDelivery delivery = CreateDelivery(evolutions);
        Pool::Spawn<SupportPlane>(*supportPlane, World::GetScene())->StartDelivery(delivery);
        co_return;
    }

    SupportPlane::CrateDelivery CreateDelivery(const Evolutions& evolutions) const {
        const GameConfig& config = Tuning();
        SupportPlane::CrateDelivery delivery{.DistanceRange = config.RadiusDropProvision,
                                             .CrateInterval = config.DelayDropProvision,
                                             .FallSpeed = config.SpeedArkProvision,
                                             .Recipient = hero};
        AddCratesWithRandomLoot(delivery);
        AddCratesForEvolutions(delivery, evolutions);
        return delivery;
    }

    void AddCratesWithRandomLoot(SupportPlane::CrateDelivery& delivery) const {
        auto& config = Tuning();
        // This describes the possible loot and its weights, not one crate. The loop below draws
        // from it once per crate, and adds nothing if the number is 0.
        Breakable::Content possibleLoot{.Coin = config.CoinProvision,
                                        .Hp = config.PerHpProvision,
                                        .Diamond = config.DiamondProvision,
                                        .Weights = config.RarityDropProvision};
        for (int i = 0; i < Attributes.Number; i++) delivery.SequentialCrates.push_back(possibleLoot.PickRandomLoot());
    }

    // The checks are independent, so the chosen branches add up: two of them give two extra crates
    // on top of the random ones. Each crate pairs a loot type with the tuning value for that type,
    // so both must be changed together.
    static void AddCratesForEvolutions(SupportPlane::CrateDelivery& delivery, const Evolutions& evolutions) {
        auto& config = Tuning();
        if (evolutions[SupplyPlaneBranch::Shoes])
            delivery.SimultaneousCrates.emplace_back(LootType::Shoe, config.PerSpeedShoeProvisionEl);
        if (evolutions[SupplyPlaneBranch::GrowthTonic])
            delivery.SimultaneousCrates.emplace_back(LootType::Giantization, config.ValueGiantizationProvisionEl);
        if (evolutions[SupplyPlaneBranch::IceCream])
            delivery.SimultaneousCrates.emplace_back(LootType::Ice, config.TimeIceProvisionEl);
    }
};
COMPONENT(AbilityProvision);
}  // namespace
