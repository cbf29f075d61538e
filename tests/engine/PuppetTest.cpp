#include "engine/view/Puppet.h"

#include <gtest/gtest.h>

#include "engine/Step.h"
#include "engine/base/Time.h"
#include "engine/pictures/Effect.h"
#include "engine/view/Ground.h"
#include "engine/world/World.h"

namespace {
// Writes down all that a puppet tells, and the step in which it came.
class Listener : public Component {
public:
    std::string Heard;
    std::string PlaysAfterCompletion;
    long Since = 0;

    void Watch(Puppet& p) {
        puppet = &p;
        p.Started.Connect(*this, &Listener::OnStarted);
        p.EventReached.Connect(*this, &Listener::OnHappened);
        p.Completed.Connect(*this, &Listener::OnCompleted);
    }
    void Note(const std::string& what) { Heard += std::to_string(Time::StepCount() - Since) + what + " "; }

private:
    void OnStarted(const std::string& move) { Note(">" + move); }
    void OnHappened(const std::string& event) { Note("!" + event); }
    void OnCompleted(const std::string& move) {
        if (!PlaysAfterCompletion.empty()) puppet->Play(std::exchange(PlaysAfterCompletion, ""));
        Note("." + move);
    }
    Puppet* puppet = nullptr;
};

class PuppetTest : public testing::Test {
protected:
    void SetUp() override {
        World::ReplaceScene("puppets");
        Object& o = World::GetScene().AddChild("puppet");
        puppet = &o.Add<Puppet>();
        puppet->puppet = Figure::Find("Enemy/0");
        listener = &o.Add<Listener>();
        listener->Watch(*puppet);
        StepWorld();
        listener->Since = Time::StepCount();
    }
    std::string HeardIn(int steps) {
        for (int i = 0; i < steps; i++) StepWorld();
        return std::exchange(listener->Heard, "");
    }
    Puppet* puppet;
    Listener* listener;
};
}  // namespace
COMPONENT(Listener)

TEST_F(PuppetTest, TellsWhatHappensOnTime) {
    puppet->Play("Attack");  // half a second, with its event after .24
    EXPECT_EQ(listener->Heard, "0>Attack ") << "inside the call";
    EXPECT_EQ(HeardIn(60), "0>Attack 15!attack 30.Attack ");
    EXPECT_EQ(HeardIn(60), "") << "once";
}

TEST_F(PuppetTest, ASwingLeavesTheMoveAlone) {
    puppet->Play("Move_Strong", true);
    puppet->PlayStrikePose();
    EXPECT_EQ(HeardIn(35), "0>Move_Strong 17!attack 33.Move_Strong ");
}

TEST_F(PuppetTest, LimbsFollowTheMove) {
    auto limbs = [&](const char* move, float seconds) { return puppet->puppet->FindMove(move)->At(seconds).Limbs; };
    EXPECT_EQ(limbs("Move", .14f), Stance::StepsLeft);
    EXPECT_EQ(limbs("Move", .41f), Stance::StepsRight);
    EXPECT_EQ(limbs("Attack", .1f), Stance::Rests);
    EXPECT_EQ(limbs("Attack", .24f), Stance::Strikes) << "when the blow lands";
}

TEST_F(PuppetTest, LoopsCompleteEachTime) {
    puppet->Play("Attack", true);
    EXPECT_EQ(HeardIn(65), "0>Attack 15!attack 30.Attack 45!attack 60.Attack ");
}

TEST_F(PuppetTest, WhatIsReplacedNeverCompletes) {
    puppet->Play("Attack");
    HeardIn(20);
    puppet->Play("Attack");
    EXPECT_EQ(HeardIn(29), "20>Attack 35!attack ") << "it began anew";
    puppet->Play("");
    EXPECT_EQ(HeardIn(60), "");
}

TEST_F(PuppetTest, AStartInsideACallbackIsToldWhenThatReturns) {
    listener->PlaysAfterCompletion = "Idle";
    puppet->Play("Attack");
    HeardIn(29);
    EXPECT_EQ(HeardIn(1), "30.Attack 30>Idle ");
}

TEST_F(PuppetTest, AnUnknownMoveIsOverOnTheNextStep) {
    puppet->Play("Juggle");
    EXPECT_EQ(listener->Heard, "0>Juggle ");
    EXPECT_EQ(HeardIn(5), "0>Juggle 1.Juggle ");
}

TEST_F(PuppetTest, StandsStillWhenFrozen) {
    puppet->Play("Attack");
    HeardIn(10);
    puppet->TimeScale = 0;
    EXPECT_EQ(HeardIn(100), "");
    puppet->TimeScale = 2;
    EXPECT_EQ(HeardIn(30), "113!attack 120.Attack ");
}

TEST_F(PuppetTest, OnAScreenItGoesOnWhileTheGameStandsStill) {
    Hold pause = Time::Pause();
    puppet->Play("Attack");
    EXPECT_EQ(HeardIn(60), "0>Attack ");
    puppet->Owner().Add<Box>();
    EXPECT_EQ(HeardIn(60), "75!attack 90.Attack ");
}

TEST_F(PuppetTest, RoutinesWaitForIt) {
    auto playing = puppet->Play("Attack");
    auto strike = playing.WaitForEvent("attack");
    HeardIn(14);
    EXPECT_FALSE(strike.IsDone());
    HeardIn(1);
    EXPECT_TRUE(strike.IsDone());
    EXPECT_FALSE(playing.IsDone());
    HeardIn(15);
    EXPECT_TRUE(playing.IsDone());
    auto replaced = puppet->Play("Attack");
    puppet->Play("Idle");
    EXPECT_TRUE(replaced.IsDone());
}

TEST_F(PuppetTest, WhoWaitsForOneEventHearsNoOther) {
    puppet->puppet = Figure::Find("Chest");
    auto card = puppet->Play("Uncommon_Atk").WaitForEvent("text_Card");  // after .65 s; the light rises after .3
    HeardIn(30);
    EXPECT_FALSE(card.IsDone());
    HeardIn(12);
    EXPECT_TRUE(card.IsDone());
}

TEST_F(PuppetTest, TheDyingFadeAway) {
    const Move& dies = *puppet->puppet->FindMove("Die");
    EXPECT_EQ(dies.At(0).Alpha, 1);
    EXPECT_EQ(dies.At(dies.Length).Alpha, 0);
}

TEST_F(PuppetTest, ArmsAim) {
    Object& arm = puppet->Owner().AddChild("arm");
    Object& target = puppet->Owner().AddChild("Target");
    arm.Add<Aim>().Target = &target;
    target.Position = {1, 1};
    StepWorld();
    EXPECT_NEAR(arm.Rotation, 45, .01f);
}

TEST(Content, FiguresMovesEffectsAndGroundsHaveNoFaults) {
    for (auto& faults : {GetPictureErrors(), Figure::GetErrors(), Effect::GetErrors(), GroundTheme::GetErrors()})
        for (auto& fault : faults) ADD_FAILURE() << fault.ToText();
}
