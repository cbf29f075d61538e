#include "battle/map/Pickup.h"

#include "battle/fight/BattleRules.h"
#include "battle/fighters/Player.h"
#include "battle/map/ItemEquipmentObject.h"
#include "engine/base/Time.h"
#include "engine/sound/Sound.h"
#include "engine/world/Pool.h"
#include "engine/world/Tween.h"
#include "framework/Draws.h"

namespace {
Ref<Pickups> current;
}

void Pickup::Set(const LootData& what, const Hop& hop) {
    loot = what;
    if (auto* gear = Get<ItemEquipmentObject>()) gear->Set(*loot.Equipment());
    using MathExtension::Random;
    Vec by = hop.By ? *hop.By : Vec{Random(-1.f, 1.f), Random(-1.f, 1.f)};
    jump = JumpTo(Owner(), Owner().Position + by, hop.Height, 1, {.Seconds = hop.Seconds, .Curve = Ease::Linear});
    jump.OnComplete([this] { landed = true; });
    if (hop.Lasts > 0) Spoil(hop.Lasts);
}

void Pickup::OnEnable() {
    landed = taken = isCollect = false;
    taker = nullptr;
    if (Pickups::S()) Pickups::S()->lying.push_back(this);
}
void Pickup::OnDisable() {
    if (Pickups::S()) std::erase(Pickups::S()->lying, this);
}

// First a little away, as if startled, then ever faster to whoever takes it.
Routine Pickup::FlyTo(Ref<Hero> who) {
    taken = true;
    taker = who;
    jump.Stop();  // a magnet also draws what is still in the air
    landed = true;
    constexpr float startle = .75f;  // units
    Direction away(Owner().WorldPosition() - who->Position());
    co_await MoveToWorld(Owner(), Owner().WorldPosition() + away * startle, {.Seconds = .15f, .Curve = Ease::OutCubic});
    constexpr float firstSpeed = 6, faster = 48, near = .3f;  // faster: by so much each second
    for (float speed = firstSpeed;; speed += faster * Time::Delta()) {
        if (!who || who->IsDead()) {  // it stays where it is
            taken = false;
            taker = nullptr;
            co_return;
        }
        if (!Time::IsPaused() && Distance(Owner().WorldPosition(), who->Position()) <= near) break;
        Owner().SetWorldPosition(MoveTowards(Owner().WorldPosition(), who->Position(), speed * Time::Delta()));
        co_await NextStep();
    }
    who->Loot(loot);
    constexpr float quietly = .5f;
    if (!Sound.empty()) ::Sound::Play(Sound, Owner(), quietly);
    Pool::Release(Owner());
}

Routine Pickup::FlyBy(Point via, Ref<Hero> who) {
    taken = true;
    co_await MoveToWorld(Owner(), via, {.Seconds = .35f, .Curve = Ease::InQuad});
    if (who) co_await FlyTo(who);
    else taken = false;
}

Routine Pickup::Spoiling(float seconds) {
    co_await Seconds(seconds);
    co_await Until([this] { return !taken; });  // who has taken it may die before it reaches him
    taken = true;
    co_await ScaleTo(Owner(), {}, {.Curve = Ease::InBack});
    Pool::Release(Owner());
}

Pickups* Pickups::S() { return current; }
void Pickups::OnWake() { current = this; }

void Pickups::Update() {
    for (Hero* hero : Hero::All())
        if (!hero->IsDead()) Offer(*hero);
}

// Orbs are of no use to bots.
void Pickups::Offer(Hero& hero) {
    Point at = hero.Position();
    for (size_t i = 0; i < lying.size(); i++) {
        Pickup& p = *lying[i];
        bool canBeTaken = !p.taken && (p.landed || p.CaughtInAir);
        if (!canBeTaken || (p.Exp && !hero.IsPlayer)) continue;
        float range = p.Range * (p.Exp ? float(hero.Reach) : 1);
        bool comesByItself = p.isCollect && hero.IsPlayer;
        if (comesByItself || SquaredDistance(p.Owner().WorldPosition(), at) <= range * range) p.Run(p.FlyTo(hero));
    }
}

void Pickups::Magnet(Hero& hero) {
    for (size_t i = 0; i < lying.size(); i++) {
        Pickup& p = *lying[i];
        if (p.Exp && !p.taken) p.Run(p.FlyTo(hero));
    }
}

void Pickups::Deliver(Player& player, bool goesOn) {
    for (Pickup* p : std::vector(lying)) {
        bool isOnItsWay = p->taker == &player || p->isCollect;
        if (!isOnItsWay || (p->Exp && !goesOn)) continue;
        if (goesOn) {
            player.Loot(p->loot);
        } else {
            player.Score(p->loot);
            BattleRules::S().Looted(player, p->loot);
        }
        Pool::Release(p->Owner());
    }
}

void Pickups::DrawOne(Hero& hero, Point via, float radius) {
    for (Pickup* p : lying) {
        if (!p->Exp || p->taken || !p->landed || Distance(p->Owner().WorldPosition(), via) >= radius) continue;
        p->Run(p->FlyBy(via, &hero));
        return;
    }
}

COMPONENT(Pickup)
COMPONENT(Pickups)
