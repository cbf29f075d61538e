#include "battle/enemies/bosses/shots/BoxRewardSantaClauseBox.h"

#include "battle/enemies/TNT.h"
#include "battle/fight/BattleRules.h"
#include "battle/fighters/Player.h"
#include "content/Loot.h"
#include "engine/world/Pool.h"
#include "engine/world/Tween.h"
#include "engine/world/World.h"
#include "framework/Draws.h"
#include "save/Tuning.h"

COMPONENT(BoxRewardSantaClauseBox, Breakable)

void BoxRewardSantaClauseBox::OnEnable() {
    auto& looks = wrappings->Children();
    int shown = MathExtension::Random(0, int(looks.size()) - 1);
    for (auto& look : looks) look->SetActive(look->SiblingIndex() == shown);
}

void BoxRewardSantaClauseBox::Set(Point from, Point to, float speed) {
    touch->SetEnabled(false);
    Owner().SetWorldPosition(from);
    Tween fall = MoveToWorld(Owner(), to, {.Seconds = Distance(from, to) / speed, .Curve = Ease::Linear});
    fall.Then([this] { touch->SetEnabled(true); });
    Run(Spoil());
}

Routine BoxRewardSantaClauseBox::Spoil() {
    co_await Seconds(Tuning().EnemySantaBoss_LiveTimeGift);
    touch->SetEnabled(false);
    co_await ScaleTo(Owner(), {}, {.Curve = Ease::InBack});
    Pool::GiveBack(Owner());
}

void BoxRewardSantaClauseBox::Break() {
    if (touch->IsLive()) Breakable::Break();
}

void BoxRewardSantaClauseBox::Spill(Point where) {
    const GameConfig& t = Tuning();
    enum Find { Bomb, Coins, Diamonds };
    switch (MathExtension::RandomIndexRate(t.EnemySantaBoss_RarityBombAndCurrency)) {
        case Bomb:
            LightBomb(where);
            break;
        case Coins:
            BattleRules::S().Drop({CurrencyType::Coin, t.CoinBox}, where, {.By = Hop::OnTheSpot});
            break;
        default:
            BattleRules::S().Drop({CurrencyType::Diamond, t.DiamondBox}, where, {.By = Hop::OnTheSpot});
            break;
    }
}

// It is the player's own strength that hurts him.
void BoxRewardSantaClauseBox::LightBomb(Point where) {
    Player* player = Player::S();
    if (!player) return;
    auto& charge = *Pool::Spawn<TNT>(*bomb, World::Scene());
    charge.Owner().SetWorldPosition(where);
    charge.Agent = ObjectTag::Enemy;
    charge.Damage = {.Value = player->Dmg * Tuning().EnemySantaBoss_DamageGiftBombSkill2};
    charge.Set(Tuning().EnemySantaBoss_LiveTimeBombAutoExplode);
}
