#include "battle/map/Breakable.h"

#include "battle/fight/BattleRules.h"
#include "battle/fight/RandomPositions.h"
#include "battle/fighters/Player.h"
#include "engine/sound/Sound.h"
#include "engine/world/Pool.h"
#include "engine/world/World.h"
#include "framework/Draws.h"
#include "save/Tuning.h"

void Breakable::OnEnable() {
    const GameConfig& config = Tuning();
    HiddenLoot = Content{config.CoinBox, config.PerHpBox, config.DiamondBox, config.RarityDropBox}.PickRandomLoot();
    if (Follows) Run(following, FollowPlayer(), {}, Segment::Slow);
}

void Breakable::Break() {
    if (!IsActive()) return;
    Point position = Owner().WorldPosition();
    if (burst) Pool::Spawn(*burst, World::GetScene()).SetWorldPosition(position);
    Sound::Play("hit", Owner());
    Pool::Release(Owner());
    DropContent(position);
}

// Checks for heroes by component, because titans and rivals in a duel belong to the enemies' side.
void Breakable::OnTouch(Collider& other) {
    if (other.Owner().FindComponentInParents<Hero>()) Break();
}

void Breakable::DropContent(Point position) {
    if (MathExtension::RandomInRange(Tuning().RateDrop))
        BattleRules::GetCurrent().DropLoot(HiddenLoot, position, {.Offset = DropMotion::NoOffset});
}

Routine Breakable::FollowPlayer() {
    for (;;) {
        co_await NextStep();
        Player* player = Player::S();
        if (player && Distance(player->Position(), Owner().WorldPosition()) >= Tuning().DistanceTeleBox)
            Owner().SetWorldPosition(GetFreePositionAround(player->Position(), Tuning().DistanceBoxSpawnToPlayer));
    }
}

LootData Breakable::Content::PickRandomLoot() const {
    enum { Coins, Health, Diamonds, Magnet };
    auto& rules = BattleRules::GetCurrent();
    std::vector<float> allowedWeights = Weights;
    for (int kind = 0; kind < int(allowedWeights.size()); kind++) {
        bool isMoney = kind == Coins || kind == Diamonds;
        if ((isMoney && !rules.GrantsMoney) || (kind == Magnet && !rules.DropsLoot)) allowedWeights[size_t(kind)] = 0;
    }
    switch (MathExtension::RandomIndexRate(allowedWeights)) {
        case Health:
            return {LootType::Hp, Hp};
        case Diamonds:
            return {CurrencyType::Diamond, Diamond};
        case Magnet:
            return LootData(LootType::Magnet);
        default:
            return {CurrencyType::Coin, Coin};
    }
}

COMPONENT(Breakable)
