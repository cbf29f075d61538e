// A gift that falls from the sky. The player breaks it to get coins, diamonds or a bomb.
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
enum class GiftContent { Bomb, Coins, Diamonds };  // in the order of their weights in the tuning file

GiftContent DrawGiftContent() {
    return GiftContent(MathExtension::RandomIndexRate(Tuning().EnemySantaBoss_RarityBombAndCurrency));
}

// Disables the body until the fall has ended.
void EnableAfterFall(Tween fall, Object& body) {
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
    EnableAfterFall(fall, *body);
    Run(DisappearAfterTimeout());
}

Routine BoxRewardSantaClauseBox::DisappearAfterTimeout() {
    co_await Seconds(Tuning().EnemySantaBoss_LiveTimeGift);
    body->SetActive(false);
    co_await ScaleTo(Owner(), {0, 0}, {.Curve = Ease::InBack});
    Pool::Release(Owner());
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

// The bomb's damage depends on the damage of the player's hero.
void BoxRewardSantaClauseBox::SpawnBomb(Point position) {
    const Player* player = GetPlayer();
    if (!player) return;
    const float damage = player->Dmg * Tuning().EnemySantaBoss_DamageGiftBombSkill2;
    Charge& droppedBomb = Charge::Spawn(*bomb, position, {.Agent = ObjectTag::Enemy, .Damage = {.Value = damage}});
    droppedBomb.StartFuse(Tuning().EnemySantaBoss_LiveTimeBombAutoExplode);
    Warning::FillUp(droppedBomb.Owner(), Tuning().EnemySantaBoss_LiveTimeBombAutoExplode);
    Tween fall = MakePictureJump(*droppedBomb.Owner().Find("pic"));
    EnableAfterFall(fall, *droppedBomb.Owner().Find("body"));
}
