// A gift from the boss of the winter event:
// 1. FallFromSky() lets it fall to the ground. Nobody can touch it before it has landed.
// 2. The player breaks it, and DropContent() drops coins, diamonds or a bomb. An unbroken gift disappears after a
// while.
#include "battle/enemies/bosses/shots/BoxRewardSantaClauseBox.h"

#include "battle/attacks/Charge.h"
#include "battle/enemies/Warning.h"
#include "battle/fight/BattleRules.h"
#include "battle/fight/DropMotion.h"
#include "battle/fighters/Player.h"
#include "content/Loot.h"
#include "engine/world/Pool.h"
#include "engine/world/Tween.h"
#include "framework/Draws.h"
#include "save/Tuning.h"

COMPONENT(BoxRewardSantaClauseBox, Breakable);

namespace {
// What a gift contains, in the order of the weights in `EnemySantaBoss_RarityBombAndCurrency`.
enum class GiftContent { Bomb, Coins, Diamonds };

GiftContent DrawGiftContent() {
    return GiftContent(MathExtension::RandomIndexRate(Tuning().EnemySantaBoss_RarityBombAndCurrency));
}

// `body` contains the colliders of a falling object, so nobody can touch the object without it. The tween ends when the
// object disappears, so `body` still exists whenever the tween uses it.
void DisableBodyDuringFall(Object& body, Tween fall) {
    body.SetActive(false);
    fall.OnComplete([&body] { body.SetActive(true); });
}

// Makes the picture of a dropped object jump up and fall to the ground, like the pictures of other items. The object
// itself does not move.
Tween MakePictureJump(Object& picture) {
    const DropMotion itemMotion;
    return JumpTo(picture, /*localPosition=*/{0, 0}, itemMotion.Height, /*jumps=*/1,
                  {.Seconds = itemMotion.Duration, .Curve = Ease::Linear});
}
}  // namespace

void BoxRewardSantaClauseBox::OnEnable() {
    const auto& variants = wrappings->Children();
    const int chosenIndex = MathExtension::RandomIndex(variants);
    for (auto& variant : variants) variant->SetActive(variant->SiblingIndex() == chosenIndex);
}

void BoxRewardSantaClauseBox::FallFromSky(Point fallStart, Point landingPosition, float fallSpeed) {
    const float fallDuration = Distance(fallStart, landingPosition) / fallSpeed;
    Owner().SetWorldPosition(fallStart);
    Tween fall = MoveToWorld(Owner(), landingPosition, {.Seconds = fallDuration, .Curve = Ease::Linear});
    DisableBodyDuringFall(*body, fall);
    Run(DisappearAfterTimeout());
}

Routine BoxRewardSantaClauseBox::DisappearAfterTimeout() {
    co_await Seconds(Tuning().EnemySantaBoss_LiveTimeGift);
    body->SetActive(false);
    co_await ScaleTo(Owner(), {0, 0}, {.Curve = Ease::InBack});
    Pool::Release(Owner());  // the next gift starts with the scale of the template
}

void BoxRewardSantaClauseBox::DropContent(Point position) {
    const GiftContent content = DrawGiftContent();
    if (content == GiftContent::Bomb) SpawnBomb(position);
    else if (content == GiftContent::Coins) DropCurrency({CurrencyType::Coin, Tuning().CoinBox}, position);
    else DropCurrency({CurrencyType::Diamond, Tuning().DiamondBox}, position);
}

void BoxRewardSantaClauseBox::DropCurrency(const LootData& currency, Point position) {
    BattleRules::GetCurrent().DropLoot(currency, position, {.Offset = DropMotion::NoOffset});
}

// The bomb's damage depends on the damage of the player's hero. The template of the bomb has the children `pic` and
// `body`.
void BoxRewardSantaClauseBox::SpawnBomb(Point position) {
    const Player* player = GetPlayer();
    if (!player) return;
    const float damage = player->Dmg * Tuning().EnemySantaBoss_DamageGiftBombSkill2;
    const float fuseTime = Tuning().EnemySantaBoss_LiveTimeBombAutoExplode;
    Charge& droppedBomb = Charge::Spawn(*bomb, position, {.Agent = ObjectTag::Enemy, .Damage = {.Value = damage}});
    droppedBomb.StartFuse(fuseTime);
    Warning::FillUp(droppedBomb.Owner(), fuseTime);
    Tween fall = MakePictureJump(*droppedBomb.Owner().Find("pic"));
    DisableBodyDuringFall(*droppedBomb.Owner().Find("body"), fall);
}
