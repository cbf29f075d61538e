#include "battle/fight/Strike.h"

#include <gtest/gtest.h>

#include "battle/attacks/SlowArea.h"
#include "battle/fight/Flight.h"
#include "battle/fight/StrikingAttack.h"
#include "battle/fighters/Hero.h"
#include "battle/map/Arrow.h"
#include "battle/map/BlurSprites.h"
#include "engine/Step.h"
#include "engine/screen/Image.h"
#include "engine/world/World.h"

namespace {
// A target that records everything that happens to it.
class Victim : public Component, public IHit {
public:
    std::string Felt;
    bool HasStar = false;

    void Hit(DamageData d) override {
        HasStar = HasStarOfHit(Owner().WorldPosition());
        Felt += "hit " + std::to_string(int(d.Value)) + " by " + GetEnumName(d.Agent) + ", ";
    }
    void Freeze(float, ObjectTag) override { Felt += "freeze, "; }
    void Stun(float) override { Felt += "stun, "; }
    void Burn(float, Human*) override { Felt += "burn, "; }
    void AddSlow(const SlowData& s) override { Felt += "slow " + GetEnumName(s.Agent) + ", "; }
    void RemoveSlow(ObjectTag cause) override { Felt += "free of " + GetEnumName(cause) + ", "; }
};

// Lets a test change the side of its object.
struct SideSwitcher : Component, ISide {
    const Human* Ally = nullptr;
    bool IsAllyOf(const Human* fighter) const override { return fighter && fighter == Ally; }
};

class StrikeTest : public testing::Test {
protected:
    StrikeTest() { World::ReplaceScene("strike"); }
    Victim& AddTarget(Point position, ObjectTag tag, LayerInt layer) {
        Object& o = World::GetScene().AddChild("victim");
        o.Position = position;
        auto& hit = o.AddChild("hit").AddComponent<Circle>();
        hit.Layer = layer;
        hit.Tag = tag;
        return o.AddComponent<Victim>();
    }
    SlowArea& AddSwamp() {
        Object& swamp = World::GetScene().AddChild("swamp");
        auto& slow = swamp.AddComponent<SlowArea>();
        slow.Agent = ObjectTag::Swamp;
        auto& area = swamp.AddComponent<Area>();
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

TEST_F(StrikeTest, OverlapHitsEachTargetInsideOnce) {
    Victim& hero = AddTarget({1, 0}, ObjectTag::Hero, LayerInt::HitHero);
    Victim& enemy = AddTarget({0, 1}, ObjectTag::Enemy, LayerInt::HitEnemy);
    Victim& box = AddTarget({0, -1}, ObjectTag::Box, LayerInt::HitEnemy);
    Victim& far = AddTarget({4, 0}, ObjectTag::Enemy, LayerInt::HitEnemy);
    Human& self = AddTarget({0, 0}, ObjectTag::Hero, LayerInt::HitHero).Owner().AddComponent<Human>();

    auto& blast = World::GetScene().AddChild("blast").AddComponent<Overlap>();
    blast.Agent = ObjectTag::Petro;
    blast.Source = &self;
    blast.Damage.Value = 10;
    blast.ToHero = .5f;
    blast.Stun = 1;
    blast.Slow = {.Agent = ObjectTag::IceSlow, .Percent = .5f, .Duration = 2};
    blast.Ray();
    Run(.15f);
    EXPECT_EQ(enemy.Felt, "") << "the delay is not over yet";
    Run(.1f);
    EXPECT_EQ(hero.Felt, "hit 5 by Petro, stun, slow IceSlow, ");
    EXPECT_EQ(enemy.Felt, "hit 10 by Petro, stun, slow IceSlow, ")
        << "the factor for heroes does not affect other targets";
    EXPECT_EQ(box.Felt, enemy.Felt) << "boxes are hit as well";
    EXPECT_EQ(far.Felt, "");

    EXPECT_EQ(FindHostileFighters(blast.GetWorldShape(), nullptr).size(), 3u) << "boxes are no targets to aim at";
    EXPECT_EQ(FindHostileFighters(blast.GetWorldShape(), &self).size(), 2u) << "fighters do not hit themselves";

    enemy.Felt = "";
    blast.Owner().Scale = {2, 2};
    blast.Damage.Value = 0;
    blast.Ray();
    blast.Ray();
    Run(.25f);
    EXPECT_EQ(enemy.Felt, "stun, slow IceSlow, stun, slow IceSlow, ")
        << "activated twice, without hits for a damage of 0";
    EXPECT_EQ(far.Felt, enemy.Felt);
    blast.Ray();
    blast.Owner().SetActive(false);
    Run(.25f);
    EXPECT_EQ(far.Felt, enemy.Felt) << "deactivated before the delay was over";
}

TEST_F(StrikeTest, OnlyTheThreeNearestTargetsOfABlastShowAStar) {
    auto& blast = World::GetScene().AddChild("blast").AddComponent<Overlap>();
    blast.Owner().Position = {3, 0};
    blast.Damage.Value = 1;
    std::vector<Victim*> targets;
    const auto getStars = [&] {
        blast.StartAttack();
        Run(.25f);
        std::string stars;
        for (const Victim* target : targets) stars += target->HasStar ? '*' : '-';
        return stars;
    };
    for (const float x : {1.f, 5.f}) targets.push_back(&AddTarget({x, 0}, ObjectTag::Enemy, LayerInt::HitEnemy));
    EXPECT_EQ(getStars(), "**");
    for (const float x : {3.5f, 4.2f, 2.f}) targets.push_back(&AddTarget({x, 0}, ObjectTag::Enemy, LayerInt::HitEnemy));
    EXPECT_EQ(getStars(), "--***");
}

TEST_F(StrikeTest, HitsUseTheCriticalStatsOfTheirHero) {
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

TEST_F(StrikeTest, SlowEndsWhenItsAreaIsDestroyed) {
    Victim& target = AddTarget({0, 0}, ObjectTag::Hero, LayerInt::HitHero);
    SlowArea& swamp = AddSwamp();
    Run(.1f);
    EXPECT_EQ(std::exchange(target.Felt, ""), "slow Swamp, ");
    swamp.Owner().Destroy();
    Run(.1f);
    EXPECT_EQ(target.Felt, "free of Swamp, ") << "the destroyed area must end its slow";
}

TEST_F(StrikeTest, AreasEndOnlyTheirOwnSlow) {
    Victim& target = AddTarget({0, 0}, ObjectTag::Hero, LayerInt::HitHero);
    auto& side = target.Owner().AddComponent<SideSwitcher>();
    auto& ally = World::GetScene().AddChild("ally").AddComponent<Human>();
    side.Ally = &ally;
    SlowArea& alliedArea = AddSwamp();
    alliedArea.Source = &ally;
    SlowArea& enemyArea = AddSwamp();
    Run(.1f);
    EXPECT_EQ(std::exchange(target.Felt, ""), "slow Swamp, ");
    alliedArea.Owner().Destroy();
    Run(.1f);
    EXPECT_EQ(target.Felt, "") << "the allied area had not slowed the target";

    enemyArea.Source = &ally;
    enemyArea.Owner().Destroy();
    Run(.1f);
    EXPECT_EQ(target.Felt, "free of Swamp, ") << "the target has changed sides after it was slowed";
}

TEST_F(StrikeTest, ObjectsCanFlyStraightOrToAPositionOrFollowATarget) {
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

    Object& target = World::GetScene().AddChild("prey");
    target.Position = {-3, 9};
    flight = FlyTowardsObject(shot, target, 6);
    Run(.5f);
    target.Position = {0, 6};
    Run(.4f);
    EXPECT_NEAR(shot.Position.X, -.6f, .01) << "the object follows its target";
    target.Destroy();
    Run(.1f);
    EXPECT_TRUE(flight.IsDone());
}

TEST_F(StrikeTest, ArrowPointsToTheLatestRemainingTarget) {
    auto& arrow = World::GetScene().AddChild("arrow").AddComponent<Arrow>();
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

TEST_F(StrikeTest, TreesStayTransparentUntilNobodyIsBehindThem) {
    Object& tree = World::GetScene().AddChild("tree");
    auto& crown = tree.AddChild("crown").AddComponent<Image>();
    crown.Tint.A = .9f;
    auto& blur = tree.AddComponent<BlurSprites>();
    blur.OnBlur();
    blur.OnBlur();
    EXPECT_EQ(crown.Tint.A, .45f);
    blur.OffBlur();
    EXPECT_EQ(crown.Tint.A, .45f);
    blur.OffBlur();
    EXPECT_EQ(crown.Tint.A, .9f);
}
