#include "battle/Breakable.h"

#include "battle/BattleRules.h"
#include "battle/Places.h"
#include "battle/Player.h"
#include "engine/Pool.h"
#include "engine/Sound.h"
#include "framework/Draws.h"
#include "save/Tuning.h"

void Breakable::OnEnable() {
    left = Life;
    const GameConfig& t = Tuning();
    Inside = {float(t.CoinBox), t.PerHpBox, float(t.DiamondBox), t.RarityDropBox};
    if (Follows) Run(Follow(), {}, Segment::Slow);
}

void Breakable::Hit(DamageData) {
    if (--left <= 0) Break();
}

void Breakable::Break() {
    if (!IsLive()) return;
    Point where = Owner().WorldPosition();
    if (burst) Pool::Spawn(*burst, *Owner().Parent()).SetWorldPosition(where);
    Sound::Play("hit");
    Pool::GiveBack(Owner());
    if (MathExtension::RandomInRange(Chance)) BattleRules::S().Drop(Inside.Draw(), where);
}

LootData Breakable::Content::Draw() const {
    switch (MathExtension::RandomIndexRate(Weights)) {
        case 1: {
            LootData health(LootType::Hp);
            health.Data = Hp;
            return health;
        }
        case 2:
            return LootData(CurrencyType::Diamond, uint64_t(Diamond));
        case 3:
            return LootData(LootType::Magnet);
        default:
            return LootData(CurrencyType::Coin, uint64_t(Coin));
    }
}

Routine Breakable::Follow() {
    for (;;) {
        co_await NextStep();
        Player* player = Player::S();
        if (player && Distance(player->Position(), Owner().WorldPosition()) >= Tuning().DistanceTeleBox)
            Owner().SetWorldPosition(FreePlaceAround(player->Position(), Tuning().DistanceBoxSpawnToPlayer));
    }
}

COMPONENT(Breakable)
