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
        SupportPlane::Cargo cargo{.DistanceRange = Tuning().RadiusDropProvision,
                                  .Delay = Tuning().DelayDropProvision,
                                  .Speed = Tuning().SpeedArkProvision,
                                  .Recipient = hero};
        AddRandomLoot(cargo);
        AddLootOfEvolutions(cargo, evolutions);
        Pool::Spawn<SupportPlane>(*supportPlane, World::GetScene())->Set(cargo);
        co_return;
    }

    void AddRandomLoot(SupportPlane::Cargo& cargo) const {
        auto& config = Tuning();
        Breakable::Content possibleLoot{.Coin = config.CoinProvision,
                                        .Hp = config.PerHpProvision,
                                        .Diamond = config.DiamondProvision,
                                        .Weights = config.RarityDropProvision};
        for (int i = 0; i < Attributes.Number; i++) cargo.SingleDrops.push_back(possibleLoot.PickRandomLoot());
    }

    static void AddLootOfEvolutions(SupportPlane::Cargo& cargo, const Evolutions& evolutions) {
        auto& config = Tuning();
        if (evolutions[Shoes]) cargo.FinalDrops.emplace_back(LootType::Shoe, config.PerSpeedShoeProvisionEl);
        if (evolutions[Tonic])
            cargo.FinalDrops.emplace_back(LootType::Giantization, config.ValueGiantizationProvisionEl);
        if (evolutions[IceCream]) cargo.FinalDrops.emplace_back(LootType::Ice, config.TimeIceProvisionEl);
    }
};
COMPONENT(AbilityProvision);
}  // namespace
