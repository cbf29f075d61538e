/*
 * Runs our solver and Box2D side by side on the same bodies and expects the same positions after
 * every step. Each change goes to both worlds in the same order, with the same random numbers from
 * a fixed seed, so a failure can be repeated. A change made on one side only, or in a different
 * order, would let the two drift apart without a fault in the solver.
 */
#include "engine/physics/Crowd.h"

#include <box2d/b2_body.h>
#include <box2d/b2_circle_shape.h>
#include <box2d/b2_edge_shape.h>
#include <box2d/b2_fixture.h>
#include <box2d/b2_polygon_shape.h>
#include <box2d/b2_world.h>
#include <gtest/gtest.h>

#include "engine/base/RandomStream.h"

namespace {
// The same object in our solver and in a Box2D world, to compare them.
struct BodyPair {
    // Both worlds own their bodies; these pointers must not be used after Remove.
    Crowd::CrowdMember* Ours;
    b2Body* Theirs;
    bool IsObstacle;
};

// Moves all bodies towards the center, between obstacles of all shapes. Some bodies are added, removed, resized or
// teleported.
class CrowdTest : public testing::Test {
protected:
    CrowdTest() {
        // Continuous physics would add movements at the time of impact, and sleeping bodies would
        // drop out of the simulation while all are resting.
        theirs.SetContinuousPhysics(false);
        theirs.SetAllowSleeping(false);
    }

    float RandomNumber(float from, float to) { return Lerp(from, to, random.NextFraction()); }
    Point RandomPosition() { return {RandomNumber(-9, 9), RandomNumber(-9, 9)}; }

    void ReplaceShape(BodyPair& t, std::unique_ptr<b2Shape> shape) {
        if (auto* old = t.Theirs->GetFixtureList()) t.Theirs->DestroyFixture(old);
        b2FixtureDef def;
        def.friction = 0;
        def.shape = shape.get();
        t.Theirs->CreateFixture(&def);
        // CreateFixture has made its own copy of the shape, so the original can be given away now.
        ours.SetShape(*t.Ours, std::move(shape), {});
        if (t.IsObstacle) return;
        // The mass comes last because Box2D computes it anew from the fixtures when one is
        // destroyed. Obstacles are kinematic and have no mass.
        float mass = RandomNumber(.5f, 4);
        b2MassData data{mass, {0, 0}, 0};
        t.Theirs->SetMassData(&data);
        t.Ours->SetMass(mass);
    }

    std::unique_ptr<b2Shape> RandomShape(bool isRound) {
        float size = RandomNumber(.3f, .6f);
        if (isRound || random.NextIntBelow(3) == 0) {
            auto circle = std::make_unique<b2CircleShape>();
            circle->m_radius = size;
            return circle;
        }
        if (random.NextIntBelow(2) == 0) {
            auto line = std::make_unique<b2EdgeShape>();
            line->SetTwoSided({-size, 0}, {size, .2f});
            line->m_radius = .3f;
            return line;
        }
        auto box = std::make_unique<b2PolygonShape>();
        // SetAsBox takes half the width and height, so a size of .5 makes a box of 2 by 1.
        box->SetAsBox(2 * size, size);
        return box;
    }

    void Add(bool isObstacle) {
        Point at = RandomPosition();
        b2BodyDef def;
        def.type = isObstacle ? b2_kinematicBody : b2_dynamicBody;
        def.fixedRotation = true;
        def.position = {at.X, at.Y};
        all.push_back({&ours.AddMember(at, isObstacle), theirs.CreateBody(&def), isObstacle});
        ReplaceShape(all.back(), RandomShape(!isObstacle));
    }

    void Remove(size_t index) {
        ours.RemoveMember(*all[index].Ours);
        theirs.DestroyBody(all[index].Theirs);
        all.erase(all.begin() + long(index));
    }

    void MoveToCenter(BodyPair& t, float strength) {
        // Both bodies get the speed computed from our position, so their input is identical.
        Vec speed = Direction(Point() - t.Ours->GetPosition()) * (t.IsObstacle ? .1f : 2.5f) * strength;
        t.Ours->SetVelocity(speed);
        t.Theirs->SetLinearVelocity({speed.X, speed.Y});
    }

    void TeleportRandomly(BodyPair& t) {
        Point to = RandomPosition();
        ours.Teleport(*t.Ours, to);
        t.Theirs->SetTransform({to.X, to.Y}, 0);
    }

    RandomStream random{1};
    Crowd ours{[](Layers, Layers) { return true; }};
    b2World theirs{{0, 0}};
    std::vector<BodyPair> all;
};

TEST_F(CrowdTest, MovesBodiesLikeBox2D) {
    for (int i = 0; i < 100; i++) Add(i < 15);
    for (int step = 0; step < 900; step++) {
        bool isResting = step % 300 > 200;
        if (step % 10 == 0 && !isResting) {
            // The obstacles are the first 15 and erasing keeps the order, so indices from 15 to 99
            // are moving bodies. Add restores the count of 100.
            Remove(15 + random.NextIntBelow(85));
            Add(false);
            ReplaceShape(all[50], RandomShape(true));
            TeleportRandomly(all[20]);
        }
        for (BodyPair& t : all) MoveToCenter(t, isResting ? 0 : 1);
        // The duration changes every 100 steps because Box2D scales the impulses it keeps from the
        // last step by the ratio of both durations.
        float seconds = step % 200 < 100 ? 1 / 60.f : .01f;
        ours.Step(seconds);
        theirs.Step(seconds, 3, 4);
        for (BodyPair& t : all) {
            b2Vec2 place = t.Theirs->GetPosition();
            // Stops at the first difference, as later ones would only follow from it.
            ASSERT_EQ(t.Ours->GetPosition(), (Point{place.x, place.y})) << "in step " << step;
        }
    }
}
}  // namespace
