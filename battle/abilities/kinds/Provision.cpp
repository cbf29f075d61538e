#include "battle/abilities/AbstractAbility.h"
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
    enum Branch { Shoes, Tonic, IceCream };

    Routine Activate(Evolutions evolutions) override {
        auto& config = Tuning();
        SupportPlane::Cargo cargo{.DistanceRange = config.RadiusDropProvision,
                                  .Delay = config.DelayDropProvision,
                                  .Speed = config.SpeedArkProvision,
                                  .Recipient = hero};
        Breakable::Content possibleLoot{config.CoinProvision, config.PerHpProvision, config.DiamondProvision,
                                        config.RarityDropProvision};
        for (int i = 0; i < Attributes.Number; i++) cargo.SingleDrops.push_back(possibleLoot.PickRandomLoot());
        if (evolutions[Shoes]) cargo.FinalDrops.emplace_back(LootType::Shoe, config.PerSpeedShoeProvisionEl);
        if (evolutions[Tonic])
            cargo.FinalDrops.emplace_back(LootType::Giantization, config.ValueGiantizationProvisionEl);
        if (evolutions[IceCream]) cargo.FinalDrops.emplace_back(LootType::Ice, config.TimeIceProvisionEl);
        Pool::Spawn<SupportPlane>(*supportPlane, World::GetScene())->Set(cargo);
        co_return;
    }
};
COMPONENT(AbilityProvision)
}  // namespace
