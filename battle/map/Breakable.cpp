#include "battle/map/Breakable.h"

#include "battle/fight/BattleRules.h"
#include "battle/fight/Places.h"
#include "battle/fighters/Player.h"
#include "engine/sound/Sound.h"
#include "engine/world/Pool.h"
#include "engine/world/World.h"
#include "framework/Draws.h"
#include "save/Tuning.h"

void Breakable::OnEnable() {
    const GameConfig& t = Tuning();
    Inside = Content{t.CoinBox, t.PerHpBox, t.DiamondBox, t.RarityDropBox}.Draw();
    if (Follows) Run(following, Follow(), {}, Segment::Slow);
}

void Breakable::Break() {
    if (!IsActive()) return;
    Point where = Owner().WorldPosition();
    if (burst) Pool::Spawn(*burst, World::GetScene()).SetWorldPosition(where);
    Sound::Play("hit", Owner());
    Pool::Release(Owner());
    Spill(where);
}

// A hero may be on the enemies' side: titans are, and rivals in a duel.
void Breakable::OnTouch(Collider& who) {
    if (who.Owner().FindInParents<Hero>()) Break();
}

void Breakable::Spill(Point where) {
    if (MathExtension::RandomInRange(Tuning().RateDrop)) BattleRules::S().Drop(Inside, where, {.By = Hop::OnTheSpot});
}

Routine Breakable::Follow() {
    for (;;) {
        co_await NextStep();
        Player* player = Player::S();
        if (player && Distance(player->Position(), Owner().WorldPosition()) >= Tuning().DistanceTeleBox)
            Owner().SetWorldPosition(FreePlaceAround(player->Position(), Tuning().DistanceBoxSpawnToPlayer));
    }
}

LootData Breakable::Content::Draw() const {
    enum { Coins, Health, Diamonds, Magnet };
    auto& rules = BattleRules::S();
    std::vector<float> useful = Weights;
    for (int kind = 0; kind < int(useful.size()); kind++) {
        bool isMoney = kind == Coins || kind == Diamonds;
        if ((isMoney && !rules.MoneyCounts) || (kind == Magnet && !rules.DropsLoot)) useful[size_t(kind)] = 0;
    }
    switch (MathExtension::RandomIndexRate(useful)) {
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
