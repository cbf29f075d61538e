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
// The same thing in our crowd and in a world of Box2D's own.
struct Twin {
    Crowd::Member* Ours;
    b2Body* Theirs;
    bool IsObstacle;
};

// Everybody presses to the middle, between obstacles of all shapes; some come, go, grow and leap.
class CrowdTest : public testing::Test {
protected:
    CrowdTest() {
        theirs.SetContinuousPhysics(false);
        theirs.SetAllowSleeping(false);
    }

    float Any(float from, float to) { return Lerp(from, to, chance.NextFraction()); }
    Point AnyPlace() { return {Any(-9, 9), Any(-9, 9)}; }

    void Give(Twin& t, std::unique_ptr<b2Shape> shape) {
        if (auto* old = t.Theirs->GetFixtureList()) t.Theirs->DestroyFixture(old);
        b2FixtureDef def;
        def.friction = 0;
        def.shape = shape.get();
        t.Theirs->CreateFixture(&def);
        ours.SetShape(*t.Ours, std::move(shape), {});
        if (t.IsObstacle) return;
        float mass = Any(.5f, 4);
        b2MassData data{mass, {0, 0}, 0};
        t.Theirs->SetMassData(&data);
        t.Ours->SetMass(mass);
    }

    std::unique_ptr<b2Shape> AnyShape(bool isRound) {
        float size = Any(.3f, .6f);
        if (isRound || chance.NextBelow(3) == 0) {
            auto circle = std::make_unique<b2CircleShape>();
            circle->m_radius = size;
            return circle;
        }
        if (chance.NextBelow(2) == 0) {
            auto line = std::make_unique<b2EdgeShape>();
            line->SetTwoSided({-size, 0}, {size, .2f});
            line->m_radius = .3f;
            return line;
        }
        auto box = std::make_unique<b2PolygonShape>();
        box->SetAsBox(2 * size, size);
        return box;
    }

    void Add(bool isObstacle) {
        Point at = AnyPlace();
        b2BodyDef def;
        def.type = isObstacle ? b2_kinematicBody : b2_dynamicBody;
        def.fixedRotation = true;
        def.position = {at.X, at.Y};
        all.push_back({&ours.Add(at, isObstacle), theirs.CreateBody(&def), isObstacle});
        Give(all.back(), AnyShape(!isObstacle));
    }

    void Remove(size_t which) {
        ours.Remove(*all[which].Ours);
        theirs.DestroyBody(all[which].Theirs);
        all.erase(all.begin() + long(which));
    }

    void Press(Twin& t, float hard) {
        Vec speed = Direction(Point() - t.Ours->GetPosition()) * (t.IsObstacle ? .1f : 2.5f) * hard;
        t.Ours->SetVelocity(speed);
        t.Theirs->SetLinearVelocity({speed.X, speed.Y});
    }

    void Leap(Twin& t) {
        Point to = AnyPlace();
        ours.Teleport(*t.Ours, to);
        t.Theirs->SetTransform({to.X, to.Y}, 0);
    }

    RandomStream chance{1};
    Crowd ours{[](Layers, Layers) { return true; }};
    b2World theirs{{0, 0}};
    std::vector<Twin> all;
};

TEST_F(CrowdTest, MovesEverybodyAsBox2DDoes) {
    for (int i = 0; i < 100; i++) Add(i < 15);
    for (int step = 0; step < 900; step++) {
        bool isRest = step % 300 > 200;
        if (step % 10 == 0 && !isRest) {
            Remove(15 + chance.NextBelow(85));
            Add(false);
            Give(all[50], AnyShape(true));
            Leap(all[20]);
        }
        for (Twin& t : all) Press(t, isRest ? 0 : 1);
        float seconds = step % 200 < 100 ? 1 / 60.f : .01f;
        ours.Step(seconds);
        theirs.Step(seconds, 3, 4);
        for (Twin& t : all) {
            b2Vec2 place = t.Theirs->GetPosition();
            ASSERT_EQ(t.Ours->GetPosition(), (Point{place.x, place.y})) << "in step " << step;
        }
    }
}
}  // namespace
