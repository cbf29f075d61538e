#include "battle/Breakable.h"

#include "battle/BattleRules.h"
#include "battle/Places.h"
#include "battle/Player.h"
#include "content/Loot.h"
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
    if (!MathExtension::RandomInRange(Chance)) return;
    LootData found(CurrencyType::Coin, uint64_t(Inside.Coin));
    switch (MathExtension::RandomIndexRate(Inside.Weights)) {
        case 1:
            found = LootData(LootType::Hp);
            found.Data = Inside.Hp;
            break;
        case 2:
            found = LootData(CurrencyType::Diamond, uint64_t(Inside.Diamond));
            break;
        case 3:
            found = LootData(LootType::Magnet);
            break;
    }
    BattleRules::S().Drop(found, where);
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
