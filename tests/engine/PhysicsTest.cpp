/*
 * Runs the physics in single steps and checks bodies, trigger areas and queries. The fixture loads
 * its templates once, but makes a new scene and clears the events for each test. Areas call the
 * Guard of their parent object, which adds a short text to the global list; Step advances the
 * world and returns what was added. Events that occur outside a step are read with TakeEvents, and
 * queries also work without a step.
 */
#include "engine/physics/Physics.h"

#include <gtest/gtest.h>

#include "battle/fight/Layers.h"
#include "engine/Step.h"
#include "engine/base/RandomStream.h"
#include "engine/base/Time.h"
#include "engine/world/Pool.h"
#include "engine/world/Template.h"
#include "engine/world/World.h"

namespace {
std::vector<std::string> events;

// Records the callbacks of the trigger areas in its child objects.
class Guard : public Component {
public:
    bool Kills = false;
    FIELDS(Kills)
    ACTIONS(OnTouch, OnStay, OnLeave)

    void OnTouch(Collider& other) {
        events.push_back("+" + other.Owner().Name);
        // Releases the object while the physics still reports contacts. This leads to a nested
        // call of OnLeave before OnTouch returns.
        if (Kills) Pool::Release(other.Owner());
    }
    void OnStay(Collider& other) { events.push_back("=" + other.Owner().Name); }
    void OnLeave(Collider& other) { events.push_back("-" + other.Owner().Name); }
};
COMPONENT(Guard);

// Walks towards a position, as enemies do.
class Walker : public Component {
public:
    Point Goal;

protected:
    // Sets the position directly at up to 3 units per second and ignores obstacles, so it is up to
    // the physics to push the body back.
    void Update() override { Owner().Position = MoveTowards(Owner().Position, Goal, 3 * Time::Delta()); }
};

class PhysicsTest : public testing::Test {
protected:
    PhysicsTest() {
        // The static variable makes the templates load only for the first test, as they outlast
        // the scene.
        static bool loaded = Load(
            "Test/Post      Guard\n"
            "  post        Area 1 sees=HitHero enter=OnTouch stay=OnStay exit=OnLeave\n"
            "Test/Snake     Body mass=1 radius=.35  Guard\n"  // same structure as the templates of enemies
            "  hit         Circle .45 layer=HitEnemy tag=Enemy\n"
            "  touch       Area .4 sees=HitHero,HitSubtitute enter=OnTouch exit=OnLeave\n"
            "Test/Target    Circle .1 layer=HitHero\n");
        EXPECT_TRUE(loaded);
        World::ReplaceScene("test");
        events.clear();
    }
    static bool Load(const char* text) {
        std::vector<FileError> errors;
        Template::Load(ParseMarkup(text, "physics.txt", errors), false, errors);
        for (auto& f : errors) ADD_FAILURE() << f.ToText();
        // FindErrors also covers templates from other files, which are not the concern of these
        // tests.
        for (auto& f : Template::FindErrors())
            if (f.File == "physics.txt") ADD_FAILURE() << f.ToText();
        return errors.empty();
    }
    Object& Spawn(const char* name, Point at = {}) {
        Object& o = Pool::Spawn(*Template::Find(name), World::GetScene());
        o.Position = at;
        return o;
    }
    Object& AddTarget(std::string name, Point at = {}) {
        Object& o = Spawn("Test/Target", at);
        o.Name = std::move(name);
        return o;
    }
    Object& AddWall(Point at, Vec size) {
        Object& o = World::GetScene().AddChild("wall");
        o.Position = at;
        auto& wall = o.AddComponent<RectCollider>();
        wall.Size = size;
        wall.Layer = LayerInt::Bound;
        return o;
    }
    Walker& AddWalker(Point at, Point goal) {
        Object& o = World::GetScene().AddChild("walker");
        o.Position = at;
        o.AddComponent<Body>().Radius = .35f;
        o.AddComponent<Walker>().Goal = goal;
        return *o.GetComponent<Walker>();
    }
    std::string TakeEvents() {
        std::string text;
        // The exchange empties the list first, so the next call returns only newer events.
        for (auto& line : std::exchange(events, {})) text += (text.empty() ? "" : " ") + line;
        return text;
    }
    // Runs one step and returns the events that occur in it.
    std::string Step() {
        StepWorld();
        return TakeEvents();
    }
    void Steps(int n) {
        while (n-- > 0) StepWorld();
    }
};
}  // namespace

TEST_F(PhysicsTest, CrowdsStopAtWallsWithoutOverlapping) {
    AddWall({3, 0}, {1, 20});
    std::vector<Object*> crowd;
    // Places ten rows of six walkers, .9 apart, all to the left of the wall. Their common goal is
    // behind it, so they keep pressing against the wall and each other.
    for (int i = 0; i < 60; i++)
        crowd.push_back(&AddWalker({float(i % 6) * .9f - 4, float(i / 6) * .9f - 4}, {8, 0}).Owner());
    Steps(300);
    float closest = 9, farthest = -9;
    for (Object* a : crowd) {
        farthest = std::max(farthest, a->Position.X);
        for (Object* b : crowd)
            if (a != b) closest = std::min(closest, Distance(a->Position, b->Position));
    }
    // The wall is 1 wide around x = 3 and begins at 2.5, where a body with the radius .35 stops at
    // 2.15.
    EXPECT_NEAR(farthest, 2.5 - .35, .05) << "stops at the wall";
    // Two bodies that just touch are .7 apart. The factor allows them to be pressed together by 15
    // percent.
    EXPECT_GT(closest, .7 * .85) << "bodies do not overlap";
}

TEST_F(PhysicsTest, BodiesStopAtObstacles) {
    Object& wall = AddWall({3, 0}, {1, 20});
    wall.Scale = {0, 0};
    StepWorld();
    wall.Scale = {1, 1};  // the wall grows from size 0
    Object& o = AddWalker({0, 0}, {0, 0}).Owner();
    // An active walker would keep pulling the body back to its goal at the origin.
    o.GetComponent<Walker>()->SetEnabled(false);
    auto& body = *o.GetComponent<Body>();
    body.Mass = 2;
    // The impulse 12 divided by the mass 2 gives 6 units per second. Ten steps of 1/60 s then move
    // the body by 1.
    body.ApplyImpulse({12, 0});
    Steps(10);
    EXPECT_NEAR(o.Position.X, 1, .01);
    Steps(60);
    EXPECT_NEAR(o.Position.X, 2.15, .05);
    EXPECT_NEAR(body.Velocity.X, 0, .01);
    // Doubles the radius to .7, so the body has to retreat to 2.5 - .7 = 1.8.
    o.Scale = {2, 2};
    Steps(60);
    EXPECT_NEAR(o.Position.X, 1.8, .05) << "a growing body is pushed out of the wall";
    o.Position = {10, 0};
    Steps(1);
    EXPECT_EQ(o.Position.X, 10) << "a teleport can cross walls";
}

TEST_F(PhysicsTest, AreasReportEnterStayAndExit) {
    Object& post = Spawn("Test/Post");
    Object& far = AddTarget("far", {5, 0});
    // The center is outside the area with the radius 1, but the target has a radius of .1. They
    // overlap up to a distance of 1.1, and 1.2 is too far.
    Object& a = AddTarget("a", {1.05f, 0});
    AddTarget("b", {.5, 0});
    EXPECT_EQ(Step(), "+a +b");
    EXPECT_EQ(Step(), "=a =b");

    a.Position.X = 1.2f;
    EXPECT_EQ(Step(), "-a =b");
    post.Scale = {2, 2};
    EXPECT_EQ(Step(), "+a =b") << "the area grows with its object";
    a.GetComponent<Circle>()->SetEnabled(false);
    EXPECT_EQ(TakeEvents(), "-a") << "during the call";
    a.GetComponent<Circle>()->SetEnabled(true);
    EXPECT_EQ(Step(), "+a =b");
    Pool::Release(a);
    EXPECT_EQ(TakeEvents(), "-a");
    // The target enters during the pause. The event is not lost, but follows in the first step
    // after it.
    far.Position.X = 0;
    {
        ScopedHold stop = Time::Pause();
        EXPECT_EQ(Step(), "") << "no callbacks while the game is paused";
    }
    EXPECT_EQ(Step(), "+far =b");
    // Switching off the area itself also reports all targets inside as leaving, at once and in the
    // order of their creation.
    post.SetActive(false);
    EXPECT_EQ(TakeEvents(), "-far -b");
    post.SetActive(true);
    EXPECT_EQ(Step(), "+far +b");
    // Changing the layer is only noticed in the next step, unlike disabling the collider.
    far.GetComponent<Circle>()->Layer = LayerInt::HitEnemy;
    EXPECT_EQ(Step(), "-far =b");
}

TEST_F(PhysicsTest, CallbacksCanReleaseOtherObjects) {
    Object& post = Spawn("Test/Post");
    post.GetComponent<Guard>()->Kills = true;
    for (const char* name : {"a", "b"}) AddTarget(name);
    // Target a is released in its own enter event, so it leaves before b is even reported. Both
    // events of b must still follow.
    EXPECT_EQ(Step(), "+a -a +b -b");
    EXPECT_EQ(Step(), "");

    Spawn("Test/Snake");
    AddTarget("c");
    post.GetComponent<Guard>()->Kills = false;
    EXPECT_EQ(Step(), "+c +c") << "both areas report the target";
}

TEST_F(PhysicsTest, RotatesShapesInMirroredParents) {
    Object& figure = World::GetScene().AddChild("figure");
    figure.Scale = {-1, 1};
    // The parent mirrors the x axis, so a rotation by 45 degrees points up to the left in the
    // world. The tip is 2 units from the center and the box reaches 2.1, but only if it is turned
    // the same way.
    Object& flame = figure.AddChild("flame");
    flame.Rotation = 45;
    Shape tip = Shape::MakeCircle(flame.ToWorld({2, 0}), .1f);
    EXPECT_TRUE(MakeWorldShape(flame, 0, {4.2f, .4f}).Overlaps(tip));
}

TEST_F(PhysicsTest, QueriesReturnCollidersInOrderOfCreation) {
    std::vector<Collider*> made;
    // The positions are in no spatial order, so a search that returns colliders from left to right
    // would fail.
    for (Point at : {Point{2, 0}, Point{0, 0}, Point{-1, 1}})
        made.push_back(AddTarget("t", at).GetComponent<Collider>());
    Spawn("Test/Snake");
    EXPECT_EQ(Physics::FindColliders(Shape::MakeCircle({}, 3), LayerInt::HitHero), made)
        << "finds new colliders without a step";
    EXPECT_EQ(Physics::FindColliders(Shape::MakeCircle({}, 3), {LayerInt::HitHero, LayerInt::HitEnemy}).size(), 4u);
    // The box covers x from -.1 to 2.1 and thus contains the first two targets, but not the one at
    // {-1, 1}.
    EXPECT_EQ(Physics::FindColliders(Shape::MakeBox({1, 0}, {2.2f, .5}), LayerInt::HitHero),
              (std::vector{made[0], made[1]}));
    // Turned by 135 degrees, the thin box runs through the origin and {-1, 1}. Its half length of
    // 1.5 is just enough for the distance of 1.41.
    EXPECT_EQ(Physics::FindColliders(Shape::MakeBox({0, 0}, {3, .1f}, 135), LayerInt::HitHero),
              (std::vector{made[1], made[2]}));
    // The targets are .3 below the middle of the capsule. Its half height of .25 and their radius
    // of .1 together reach them.
    EXPECT_EQ(Physics::FindColliders(Shape::MakeCapsule({1, .3f}, {2.6f, .5}), LayerInt::HitHero),
              (std::vector{made[0], made[1]}));
    // The wall covers x from 4.5 to 5.5 and y from 3.5 to 6.5. The first point is just inside its
    // corner, the second just beside its edge.
    AddWall({5, 5}, {1, 3});
    EXPECT_TRUE(Physics::HasColliderAt({5.4f, 6.4f}, Obstacles));
    EXPECT_FALSE(Physics::HasColliderAt({5.6f, 5}, Obstacles));
}

// Compares the results of queries with a check of every collider, while all colliders move, change layers, or are
// disabled and enabled.
TEST_F(PhysicsTest, QueriesFindAllCollidersInAMovingCrowd) {
    constexpr float field = 6, maxStep = .2f;
    RandomStream& random = GetGameplayRandomStream();
    // The fixed seed makes a failure repeatable. It also affects the reference above, which
    // belongs to the same generator.
    SeedRandomGenerators(7);
    auto randomPosition = [&] { return Point{} + random.NextPointInUnitCircle() * field; };
    // The wall has index 0. The indices below start at 1, so it never changes its layer and is
    // never disabled.
    std::vector<Collider*> all{AddWall({2, 0}, {8, .2f}).GetComponent<Collider>()};
    for (int i = 0; i < 100; i++) {
        all.push_back(AddTarget("t", randomPosition()).GetComponent<Collider>());
        all.back()->Owner().Scale = Vec{1, 1} * (1 + 9 * random.NextFraction());
    }
    size_t found = 0;
    for (int step = 0; step < 100; step++) {
        for (Collider* c : all) c->Owner().Position += random.NextPointInUnitCircle() * maxStep;
        Collider& one = *all[1 + size_t(step) % 100];
        one.Layer = one.Layer == LayerInt::HitHero ? LayerInt::HitEnemy : LayerInt::HitHero;
        // As 7 and 100 have no common divisor, each target is chosen once in 100 steps. A third of
        // them are disabled, and they stay so until the end.
        all[1 + size_t(step) * 7 % 100]->SetEnabled(step % 3 > 0);
        for (int when : {0, 1}) {  // before and after the step
            // The first round queries positions that changed since the last step, and the second
            // one those after the step.
            if (when == 1) StepWorld();
            for (Layers on : {Layers(LayerInt::HitHero), Layers{LayerInt::HitEnemy, LayerInt::Bound}}) {
                Shape in = Shape::MakeCircle(randomPosition(), 2 * random.NextFraction());
                // Erasing keeps the order of creation, so the comparison covers the order of the
                // results as well.
                std::vector<Collider*> expected = all;
                std::erase_if(expected, [&](Collider* c) {
                    return c == &one || !c->IsActive() || !c->Layer.Intersects(on) || !c->GetWorldShape().Overlaps(in);
                });
                auto seen = Physics::FindColliders(in, on);
                std::erase(seen, &one);  // the search uses its old layer until the end of the step
                EXPECT_EQ(seen, expected);
                found += expected.size();
            }
        }
    }
    // Without this, the test would also pass if nearly all queries found nothing.
    EXPECT_GT(found, 500u);
}

TEST_F(PhysicsTest, RepeatsARunWithTheSameSeed) {
    auto run = [&] {
        World::ReplaceScene("run");
        SeedRandomGenerators(7);
        AddWall({3, 0}, {1, 20});
        std::vector<Object*> crowd;
        for (int i = 0; i < 80; i++)
            crowd.push_back(
                &AddWalker(Point{} + GetGameplayRandomStream().NextPointInUnitCircle() * 5, {4, 1}).Owner());
        Steps(120);
        std::vector<Point> places;
        for (Object* o : crowd) places.push_back(o->Position);
        return places;
    };
    // Compares the positions exactly, without a tolerance. Anything that depends on memory
    // addresses or on state left from the first run would make them differ.
    EXPECT_EQ(run(), run());
}
