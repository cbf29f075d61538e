#include "battle/map/Breakable.h"

#include "battle/fight/BattleRules.h"
#include "battle/fight/RandomPositions.h"
#include "battle/fighters/Player.h"
#include "engine/sound/Sound.h"
#include "engine/world/Pool.h"
#include "engine/world/World.h"
#include "framework/Draws.h"
#include "save/Tuning.h"

namespace {
// The possible kinds of loot, in the order of Breakable::Content::Weights.
enum LootKind { Coins, Health, Diamonds, Magnet };

// Whether the current battle has a use for this kind of loot.
bool IsLootAllowed(LootKind kind) {
    const BattleRules& rules = BattleRules::GetCurrent();
    if (kind == Coins || kind == Diamonds) return rules.GrantsMoney;
    if (kind == Magnet) return rules.DropsLoot;
    return true;
}
}  // namespace

void Breakable::OnEnable() {
    const GameConfig& config = Tuning();
    const Content possibleLoot{
        .Coin = config.CoinBox, .Hp = config.PerHpBox, .Diamond = config.DiamondBox, .Weights = config.RarityDropBox};
    HiddenLoot = possibleLoot.PickRandomLoot();
    if (Follows) Run(following, FollowPlayer(), Tag(), Segment::Slow);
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
        if (const Player* player = Player::S()) TeleportIfFarFrom(player->Position());
    }
}

void Breakable::TeleportIfFarFrom(Point playerPosition) {
    const bool isFarAway = Distance(playerPosition, Owner().WorldPosition()) >= Tuning().DistanceTeleBox;
    if (isFarAway) Owner().SetWorldPosition(GetFreePositionAround(playerPosition, Tuning().DistanceBoxSpawnToPlayer));
}

LootData Breakable::Content::PickRandomLoot() const {
    std::vector<float> allowedWeights = Weights;
    for (size_t kind = 0; kind < allowedWeights.size(); kind++)
        if (!IsLootAllowed(LootKind(kind))) allowedWeights[kind] = 0;
    switch (LootKind(MathExtension::RandomIndexRate(allowedWeights))) {
        case Health:
            return {LootType::Hp, Hp};
        case Diamonds:
            return {CurrencyType::Diamond, Diamond};
        case Magnet:
            return LootData(LootType::Magnet);
        case Coins:
        default:
            return {CurrencyType::Coin, Coin};
    }
}

COMPONENT(Breakable);
