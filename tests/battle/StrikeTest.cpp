#include "battle/fight/Strike.h"

#include <gtest/gtest.h>

#include "battle/attacks/SlowArea.h"
#include "battle/fight/Flight.h"
#include "battle/fighters/Hero.h"
#include "battle/map/Arrow.h"
#include "battle/map/BlurSprites.h"
#include "engine/Step.h"
#include "engine/screen/Image.h"
#include "engine/world/World.h"

namespace {
// Remembers all that befell it.
class Victim : public Component, public IHit {
public:
    std::string Felt;

    void Hit(DamageData d) override { Felt += "hit " + std::to_string(int(d.Value)) + " by " + NameOf(d.Agent) + ", "; }
    void Freeze(float, ObjectTag) override { Felt += "freeze, "; }
    void Stun(float) override { Felt += "stun, "; }
    void Burn(float, Human*) override { Felt += "burn, "; }
    void AddSlow(const SlowData& s) override { Felt += "slow " + NameOf(s.Agent) + ", "; }
    void RemoveSlow(ObjectTag agent) override { Felt += "free of " + NameOf(agent) + ", "; }
};

// Changes sides whenever a test wants.
struct Turncoat : Component, ISide {
    const Human* With = nullptr;
    bool IsAllyOf(const Human* fighter) const override { return fighter && fighter == With; }
};

class StrikeTest : public testing::Test {
protected:
    StrikeTest() { World::ReplaceScene("strike"); }
    Victim& Make(Point at, ObjectTag tag, LayerInt layer) {
        Object& o = World::GetScene().AddChild("victim");
        o.Position = at;
        auto& hit = o.AddChild("hit").Add<Circle>();
        hit.Layer = layer;
        hit.Tag = tag;
        return o.Add<Victim>();
    }
    SlowArea& LaySwamp() {
        Object& swamp = World::GetScene().AddChild("swamp");
        auto& slow = swamp.Add<SlowArea>();
        slow.Agent = ObjectTag::Swamp;
        auto& area = swamp.Add<Area>();
        area.Radius = 1;
        area.Sees = LayerInt::HitHero;
        area.Enter.Connect(slow, &SlowArea::OnSlowEnter);
        area.Exit.Connect(slow, &SlowArea::OnSlowExit);
        return slow;
    }
    void Run(float seconds) {
        for (int i = 0; i < int(seconds * 60 + .5f); i++) StepWorld();
    }
};
}  // namespace

TEST_F(StrikeTest, AnOverlapStrikesOnceAllThatItCovers) {
    Victim& hero = Make({1, 0}, ObjectTag::Hero, LayerInt::HitHero);
    Victim& enemy = Make({0, 1}, ObjectTag::Enemy, LayerInt::HitEnemy);
    Victim& box = Make({0, -1}, ObjectTag::Box, LayerInt::HitEnemy);
    Victim& far = Make({4, 0}, ObjectTag::Enemy, LayerInt::HitEnemy);
    Human& self = Make({0, 0}, ObjectTag::Hero, LayerInt::HitHero).Owner().Add<Human>();

    auto& blast = World::GetScene().AddChild("blast").Add<Overlap>();
    blast.Agent = ObjectTag::Petro;
    blast.Source = &self;
    blast.Damage.Value = 10;
    blast.ToHero = .5f;
    blast.Stun = 1;
    blast.Slow = {.Agent = ObjectTag::IceSlow, .Percent = .5f, .Duration = 2};
    blast.Ray();
    Run(.15f);
    EXPECT_EQ(enemy.Felt, "") << "it waits for its delay";
    Run(.1f);
    EXPECT_EQ(hero.Felt, "hit 5 by Petro, stun, slow IceSlow, ");
    EXPECT_EQ(enemy.Felt, "hit 10 by Petro, stun, slow IceSlow, ") << "each starts from the configured value";
    EXPECT_EQ(box.Felt, enemy.Felt) << "a box is struck, too";
    EXPECT_EQ(far.Felt, "");

    EXPECT_EQ(FindTargets(blast.GetWorldShape(), nullptr).size(), 3u) << "but nobody aims at one";
    EXPECT_EQ(FindTargets(blast.GetWorldShape(), &self).size(), 2u) << "nobody strikes himself";

    enemy.Felt = "";
    blast.Owner().Scale = {2, 2};
    blast.Damage.Value = 0;
    blast.Ray();
    blast.Ray();
    Run(.25f);
    EXPECT_EQ(enemy.Felt, "stun, slow IceSlow, stun, slow IceSlow, ") << "fired twice, and no damage of 0";
    EXPECT_EQ(far.Felt, enemy.Felt);
    blast.Ray();
    blast.Owner().SetActive(false);
    Run(.25f);
    EXPECT_EQ(far.Felt, enemy.Felt) << "switched off in time";
}

TEST_F(StrikeTest, AHitBearsTheCriticalStatsOfItsHero) {
    Hero hero;
    hero.RateCrit = 30;
    hero.DmgCrit = 200;
    DamageData flame{.Agent = ObjectTag::Fire, .Value = 7, .IsDirect = false, .IsFlame = true, .RateCrit = 99};
    DamageData hit = RecalculateDamage(flame, &hero);
    EXPECT_EQ(hit.Value, 7);
    EXPECT_EQ(hit.RateCrit, 30);
    EXPECT_TRUE(hit.IsDirect && !hit.IsFlame);
    EXPECT_EQ(RecalculateDamage(flame, nullptr).RateCrit, 0);
}

TEST_F(StrikeTest, ASlowLastsAsLongAsOneStandsInItsArea) {
    Victim& who = Make({0, 0}, ObjectTag::Hero, LayerInt::HitHero);
    SlowArea& swamp = LaySwamp();
    Run(.1f);
    EXPECT_EQ(std::exchange(who.Felt, ""), "slow Swamp, ");
    swamp.Owner().Destroy();
    Run(.1f);
    EXPECT_EQ(who.Felt, "free of Swamp, ") << "also when the area goes";
}

TEST_F(StrikeTest, AnAreaFreesWhomItHasSlowedAndNobodyElse) {
    Victim& who = Make({0, 0}, ObjectTag::Hero, LayerInt::HitHero);
    auto& side = who.Owner().Add<Turncoat>();
    auto& ally = World::GetScene().AddChild("ally").Add<Human>();
    side.With = &ally;
    SlowArea& spares = LaySwamp();
    spares.Source = &ally;
    SlowArea& slows = LaySwamp();
    Run(.1f);
    EXPECT_EQ(std::exchange(who.Felt, ""), "slow Swamp, ");
    spares.Owner().Destroy();
    Run(.1f);
    EXPECT_EQ(who.Felt, "") << "his friend's ice melts, and he stands on the foe's";

    slows.Source = &ally;
    slows.Owner().Destroy();
    Run(.1f);
    EXPECT_EQ(who.Felt, "free of Swamp, ") << "also if they have become friends meanwhile";
}

TEST_F(StrikeTest, ThingsFlyAheadToPlacesAndAfterOthers) {
    Object& shot = World::GetScene().AddChild("shot");
    shot.Rotation = 90;
    Tween flight = FlyForward(shot, 6);
    Run(.5f);
    EXPECT_NEAR(shot.Position.Y, 3, .01);
    flight.Stop();

    bool arrived = false;
    FlyToPosition(shot, {-3, 3}, 6).OnComplete([&] { arrived = true; });
    Run(.4f);
    EXPECT_FALSE(arrived);
    EXPECT_NEAR(shot.Rotation, 180, .01);
    Run(.2f);
    EXPECT_TRUE(arrived);
    EXPECT_NEAR(shot.Position.X, -3, .01);

    Object& prey = World::GetScene().AddChild("prey");
    prey.Position = {-3, 9};
    flight = FlyAfterObject(shot, prey, 6);
    Run(.5f);
    prey.Position = {0, 6};
    Run(.4f);
    EXPECT_NEAR(shot.Position.X, -.6f, .01) << "it turns after its target";
    prey.Destroy();
    Run(.1f);
    EXPECT_TRUE(flight.IsDone());
}

TEST_F(StrikeTest, TheArrowPointsAtTheLastTargetThatIsLeft) {
    auto& arrow = World::GetScene().AddChild("arrow").Add<Arrow>();
    arrow.content = &arrow.Owner().AddChild("content");
    Object& portal = World::GetScene().AddChild("portal");
    Object& boss = World::GetScene().AddChild("boss");
    portal.Position = {0, 5};
    boss.Position = {5, 0};
    arrow.Follow(portal);
    arrow.Follow(boss);
    StepWorld();
    EXPECT_EQ(arrow.content->Rotation, 0);
    boss.Destroy();
    Run(.1f);
    EXPECT_EQ(arrow.content->Rotation, 90);
    arrow.UnFollow(portal);
    StepWorld();
    EXPECT_FALSE(arrow.content->IsSelfActive());
}

TEST_F(StrikeTest, OneSeesThroughATreeWhileAnybodyIsBehindIt) {
    Object& tree = World::GetScene().AddChild("tree");
    auto& crown = tree.AddChild("crown").Add<Image>();
    crown.Tint.A = .9f;
    auto& blur = tree.Add<BlurSprites>();
    blur.OnBlur();
    blur.OnBlur();
    EXPECT_EQ(crown.Tint.A, .45f);
    blur.OffBlur();
    EXPECT_EQ(crown.Tint.A, .45f);
    blur.OffBlur();
    EXPECT_EQ(crown.Tint.A, .9f);
}
