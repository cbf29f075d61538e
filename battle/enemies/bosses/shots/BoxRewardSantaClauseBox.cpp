#include "battle/enemies/bosses/shots/BoxRewardSantaClauseBox.h"

#include "battle/attacks/Charge.h"
#include "battle/fight/BattleRules.h"
#include "battle/fight/Hop.h"
#include "battle/fighters/Player.h"
#include "content/Loot.h"
#include "engine/world/Pool.h"
#include "engine/world/Tween.h"
#include "framework/Draws.h"
#include "save/Tuning.h"

COMPONENT(BoxRewardSantaClauseBox, Breakable)

namespace {
// Nobody can touch it before it has landed.
void Land(Tween fall, Object& body) {
    body.SetActive(false);
    fall.OnComplete([&body] { body.SetActive(true); });
}
}  // namespace

void BoxRewardSantaClauseBox::OnEnable() {
    auto& looks = wrappings->Children();
    int shown = MathExtension::Random(0, int(looks.size()) - 1);
    for (auto& look : looks) look->SetActive(look->SiblingIndex() == shown);
}

void BoxRewardSantaClauseBox::Set(Point from, Point to, float speed) {
    Owner().SetWorldPosition(from);
    Land(MoveToWorld(Owner(), to, {.Seconds = Distance(from, to) / speed, .Curve = Ease::Linear}), *body);
    Run(Spoil());
}

Routine BoxRewardSantaClauseBox::Spoil() {
    co_await Seconds(Tuning().EnemySantaBoss_LiveTimeGift);
    body->SetActive(false);
    co_await ScaleTo(Owner(), {}, {.Curve = Ease::InBack});
    Pool::Release(Owner());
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
    const GameConfig& t = Tuning();
    Charge& charge = Charge::Load(
        *bomb, where,
        {.Agent = ObjectTag::Enemy, .Damage = {.Value = player->Dmg * t.EnemySantaBoss_DamageGiftBombSkill2}});
    charge.Wait(t.EnemySantaBoss_LiveTimeBombAutoExplode);
    Hop hop;
    Land(JumpTo(*charge.Owner().Find("pic"), {}, hop.Height, 1, {.Seconds = hop.Seconds, .Curve = Ease::Linear}),
         *charge.Owner().Find("body"));
}
