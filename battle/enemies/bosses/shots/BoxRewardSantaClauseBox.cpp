#include "battle/enemies/bosses/shots/BoxRewardSantaClauseBox.h"

#include "battle/attacks/Charge.h"
#include "battle/fight/BattleRules.h"
#include "battle/fight/DropMotion.h"
#include "battle/fighters/Player.h"
#include "content/Loot.h"
#include "engine/world/Pool.h"
#include "engine/world/Tween.h"
#include "framework/Draws.h"
#include "save/Tuning.h"

COMPONENT(BoxRewardSantaClauseBox, Breakable)

namespace {
// Disables the body until the fall has ended.
void EnableAfterFall(Tween fall, Object& body) {
    body.SetActive(false);
    fall.OnComplete([&body] { body.SetActive(true); });
}
}  // namespace

void BoxRewardSantaClauseBox::OnEnable() {
    auto& variants = wrappings->Children();
    int chosenIndex = MathExtension::Random(0, int(variants.size()) - 1);
    for (auto& variant : variants) variant->SetActive(variant->SiblingIndex() == chosenIndex);
}

void BoxRewardSantaClauseBox::Set(Point start, Point end, float fallSpeed) {
    Owner().SetWorldPosition(start);
    EnableAfterFall(MoveToWorld(Owner(), end, {.Seconds = Distance(start, end) / fallSpeed, .Curve = Ease::Linear}),
                    *body);
    Run(DisappearAfterTimeout());
}

Routine BoxRewardSantaClauseBox::DisappearAfterTimeout() {
    co_await Seconds(Tuning().EnemySantaBoss_LiveTimeGift);
    body->SetActive(false);
    co_await ScaleTo(Owner(), {}, {.Curve = Ease::InBack});
    Pool::Release(Owner());
}

void BoxRewardSantaClauseBox::DropContent(Point position) {
    const GameConfig& config = Tuning();
    const DropMotion motion{.Offset = DropMotion::NoOffset};
    enum Content { Bomb, Coins, Diamonds };
    switch (MathExtension::RandomIndexRate(config.EnemySantaBoss_RarityBombAndCurrency)) {
        case Bomb:
            SpawnBomb(position);
            break;
        case Coins:
            BattleRules::GetCurrent().DropLoot({CurrencyType::Coin, config.CoinBox}, position, motion);
            break;
        case Diamonds:
        default:
            BattleRules::GetCurrent().DropLoot({CurrencyType::Diamond, config.DiamondBox}, position, motion);
            break;
    }
}

// The bomb's damage depends on the damage of the player's hero.
void BoxRewardSantaClauseBox::SpawnBomb(Point position) {
    Player* player = Player::S();
    if (!player) return;
    const GameConfig& config = Tuning();
    Strike strike{.Agent = ObjectTag::Enemy,
                  .Damage = {.Value = player->Dmg * config.EnemySantaBoss_DamageGiftBombSkill2}};
    Charge& charge = Charge::Spawn(*bomb, position, strike);
    charge.StartFuse(config.EnemySantaBoss_LiveTimeBombAutoExplode);

    constexpr int jumpCount = 1;
    const DropMotion motion;
    Object& picture = *charge.Owner().Find("pic");
    Tween fall = JumpTo(picture, {}, motion.Height, jumpCount, {.Seconds = motion.Duration, .Curve = Ease::Linear});
    EnableAfterFall(fall, *charge.Owner().Find("body"));
}
