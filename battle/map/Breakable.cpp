// A box that heroes break by touching it. Most boxes contain loot.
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
// The possible contents of a box, in the order of Breakable::Content::Weights.
enum class BoxItem { Coins, Health, Diamonds, Magnet };

// Whether the current battle has a use for this item.
bool IsItemAllowed(BoxItem item) {
    const BattleRules& rules = BattleRules::GetCurrent();
    if (item == BoxItem::Coins || item == BoxItem::Diamonds) return rules.GrantsMoney;
    if (item == BoxItem::Magnet) return rules.DropsLoot;
    return true;
}

BoxItem DrawAllowedItem(std::vector<float> weights) {
    for (size_t item = 0; item < weights.size(); item++)
        if (!IsItemAllowed(BoxItem(item))) weights[item] = 0;
    return BoxItem(MathExtension::RandomIndexRate(weights));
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
    Pool::Release(Owner());  // only hides the box, so that its fields are still valid
    DropContent(position);
}

// All heroes can open boxes. The layer of the collider does not tell whether a fighter is a hero, because some heroes
// are opponents of the player and use the layer of enemies.
void Breakable::OnTouch(Collider& other) {
    if (other.Owner().FindComponentInParents<Hero>()) Break();
}

void Breakable::DropContent(Point position) {
    if (MathExtension::RollChance(Tuning().RateDrop))
        BattleRules::GetCurrent().DropLoot(HiddenLoot, position, {.Offset = DropMotion::NoOffset});
}

Routine Breakable::FollowPlayer() {
    for (;;) {
        co_await NextStep();
        if (const Player* player = GetPlayer()) TeleportNearPlayerIfFar(player->Position());
    }
}

void Breakable::TeleportNearPlayerIfFar(Point playerPosition) {
    const float maxDistance = Tuning().DistanceTeleBox;
    const bool isFarAway = Distance(playerPosition, Owner().WorldPosition()) >= maxDistance;
    if (isFarAway) Owner().SetWorldPosition(GetFreePositionAround(playerPosition, Tuning().DistanceBoxSpawnToPlayer));
}

LootData Breakable::Content::PickRandomLoot() const {
    const BoxItem item = DrawAllowedItem(Weights);
    if (item == BoxItem::Health) return {LootType::Hp, Hp};
    if (item == BoxItem::Diamonds) return {CurrencyType::Diamond, Diamond};
    if (item == BoxItem::Magnet) return LootData(LootType::Magnet);
    return {CurrencyType::Coin, Coin};
}

COMPONENT(Breakable);
