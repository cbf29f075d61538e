#include "engine/view/Puppet.h"

#include <gtest/gtest.h>

#include "engine/Step.h"
#include "engine/base/Time.h"
#include "engine/pictures/Effect.h"
#include "engine/view/Ground.h"
#include "engine/world/World.h"
#include "tests/support/Photograph.h"

namespace {
// Records the callbacks of a puppet and the steps in which they occur.
class Listener : public Component {
public:
    std::string Events;
    std::string PlaysAfterCompletion;
    long StartStep = 0;

    void Watch(Puppet& p) {
        puppet = &p;
        p.Started.Connect(*this, &Listener::OnStarted);
        p.EventReached.Connect(*this, &Listener::OnHappened);
        p.Completed.Connect(*this, &Listener::OnCompleted);
    }
    void Record(const std::string& what) {
        Events += std::to_string(Time::SimulationStepCount() - StartStep) + what + " ";
    }

private:
    void OnStarted(const std::string& move) { Record(">" + move); }
    void OnHappened(const std::string& event) { Record("!" + event); }
    void OnCompleted(const std::string& move) {
        if (!PlaysAfterCompletion.empty()) puppet->Play(std::exchange(PlaysAfterCompletion, ""));
        Record("." + move);
    }
    Puppet* puppet = nullptr;
};

class PuppetTest : public testing::Test {
protected:
    void SetUp() override {
        World::ReplaceScene("puppets");
        Object& o = World::GetScene().AddChild("puppet");
        puppet = &o.AddComponent<Puppet>();
        puppet->puppet = Figure::Find("Enemy/0");
        listener = &o.AddComponent<Listener>();
        listener->Watch(*puppet);
        StepWorld();
        listener->StartStep = Time::SimulationStepCount();
    }
    std::string RunSteps(int steps) {
        for (int i = 0; i < steps; i++) StepWorld();
        return std::exchange(listener->Events, "");
    }
    Puppet* puppet;
    Listener* listener;
};
}  // namespace
COMPONENT(Listener);

TEST_F(PuppetTest, ReportsEventsOnTime) {
    puppet->Play("Attack");  // lasts .5 seconds, with an event after .24
    EXPECT_EQ(listener->Events, "0>Attack ") << "during the call";
    EXPECT_EQ(RunSteps(60), "0>Attack 15!attack 30.Attack ");
    EXPECT_EQ(RunSteps(60), "") << "completes only once";
}

TEST_F(PuppetTest, StrikePosesDoNotInterruptMoves) {
    puppet->PlayLooping("Move_Strong");
    puppet->PlayStrikePose();
    EXPECT_EQ(RunSteps(35), "0>Move_Strong 17!attack 33.Move_Strong ");
}

TEST_F(PuppetTest, LimbsFollowTheMove) {
    auto limbs = [&](const char* move, float seconds) {
        return puppet->puppet->FindAnimation(move)->GetPoseAt(seconds).Limbs;
    };
    EXPECT_EQ(limbs("Move", .14f), LimbPosition::StepsLeft);
    EXPECT_EQ(limbs("Move", .41f), LimbPosition::StepsRight);
    EXPECT_EQ(limbs("Attack", .1f), LimbPosition::Rests);
    EXPECT_EQ(limbs("Attack", .24f), LimbPosition::Strikes) << "when the strike hits";
}

TEST_F(PuppetTest, ReportsCompletionAtTheEndOfEachLoop) {
    puppet->PlayLooping("Attack");
    EXPECT_EQ(RunSteps(65), "0>Attack 15!attack 30.Attack 45!attack 60.Attack ");
}

TEST_F(PuppetTest, ReplacedMovesNeverComplete) {
    puppet->Play("Attack");
    RunSteps(20);
    puppet->Play("Attack");
    EXPECT_EQ(RunSteps(29), "20>Attack 35!attack ") << "the move has restarted";
    puppet->Play("");
    EXPECT_EQ(RunSteps(60), "");
}

TEST_F(PuppetTest, ReportsMovesStartedInACallbackAfterItReturns) {
    listener->PlaysAfterCompletion = "Idle";
    puppet->Play("Attack");
    RunSteps(29);
    EXPECT_EQ(RunSteps(1), "30.Attack 30>Idle ");
}

TEST_F(PuppetTest, UnknownMovesEndInTheNextStep) {
    puppet->Play("Juggle");
    EXPECT_EQ(listener->Events, "0>Juggle ");
    EXPECT_EQ(RunSteps(5), "0>Juggle 1.Juggle ");
}

TEST_F(PuppetTest, FollowsItsTimeScale) {
    puppet->Play("Attack");
    RunSteps(10);
    puppet->TimeScale = 0;
    EXPECT_EQ(RunSteps(100), "");
    puppet->TimeScale = 2;
    EXPECT_EQ(RunSteps(30), "113!attack 120.Attack ");
}

TEST_F(PuppetTest, ContinuesOnScreensWhileTheGameIsPaused) {
    ScopedHold pause = Time::Pause();
    puppet->Play("Attack");
    EXPECT_EQ(RunSteps(60), "0>Attack ");
    puppet->Owner().AddComponent<Box>();
    EXPECT_EQ(RunSteps(60), "75!attack 90.Attack ");
}

TEST_F(PuppetTest, RoutinesCanWaitForMovesAndEvents) {
    auto playing = puppet->Play("Attack");
    auto strike = playing.WaitForEvent("attack");
    RunSteps(14);
    EXPECT_FALSE(strike.IsDone());
    RunSteps(1);
    EXPECT_TRUE(strike.IsDone());
    EXPECT_FALSE(playing.IsDone());
    RunSteps(15);
    EXPECT_TRUE(playing.IsDone());
    auto replaced = puppet->Play("Attack");
    puppet->Play("Idle");
    EXPECT_TRUE(replaced.IsDone());
}

TEST_F(PuppetTest, WaitsOnlyForTheRequestedEvent) {
    puppet->puppet = Figure::Find("Chest");
    // This event occurs after .65 seconds, and another one after .3 seconds.
    auto card = puppet->Play("Uncommon_Atk").WaitForEvent("text_Card");
    RunSteps(30);
    EXPECT_FALSE(card.IsDone());
    RunSteps(12);
    EXPECT_TRUE(card.IsDone());
}

TEST_F(PuppetTest, TintsAndTransparencyChangeTheWholeFigure) {
    puppet->puppet = Figure::Find("Enemy/20");
    const auto getColorOfBody = [this](float height) {
        const Rect area{100, 100, height, height};
        const Bitmap seen = Photograph([&] { puppet->Draw(area, /*isGrey=*/false); });
        return seen.At(int(area.Center().X), int(area.Center().Y));
    };
    for (const float height : {200.f, 500.f}) {
        const auto normal = getColorOfBody(height);
        ScopedHold redTint = puppet->ApplyTint({1, 0, 0});
        const ScopedHold whiteRim = puppet->ApplyTint({1, 1, 1, .5f});
        EXPECT_LT(getColorOfBody(height).b, normal.b * .8f) << height;
        redTint.Release();
        const ScopedHold transparency = puppet->MakeTransparent();
        EXPECT_GT(getColorOfBody(height).b, normal.b + .5f) << "a light silhouette keeps the figure visible";
    }
}

TEST_F(PuppetTest, FadesOutWhenDying) {
    const FigureAnimation& dies = *puppet->puppet->FindAnimation("Die");
    EXPECT_EQ(dies.GetPoseAt(0).Alpha, 1);
    EXPECT_EQ(dies.GetPoseAt(dies.Length).Alpha, 0);
}

// The size of a picture must not move the place where shots start.
TEST_F(PuppetTest, LargerPicturesDoNotMoveChildObjects) {
    const Rect area = Rect::FromCenter({}, puppet->GetPreferredSize(0));
    puppet->Play("Attack");
    RunSteps(15);
    const Point original = puppet->GetChildTransform(area)->Apply(Point{10, 20});
    puppet->Zoom = 1.5f;
    const Rect areaOfLargerPicture = Rect::FromCenter({}, puppet->GetPreferredSize(0));
    EXPECT_EQ(puppet->GetChildTransform(areaOfLargerPicture)->Apply(Point{10, 20}), original);
}

TEST_F(PuppetTest, AimsArmsAtTheirTarget) {
    Object& arm = puppet->Owner().AddChild("arm");
    Object& target = puppet->Owner().AddChild("Target");
    arm.AddComponent<Aim>().Target = &target;
    target.Position = {1, 1};
    StepWorld();
    EXPECT_NEAR(arm.Rotation, 45, .01f);
}

TEST(Content, GraphicsFilesHaveNoErrors) {
    for (auto& errors :
         {GetPictureErrors(), Figure::GetLoadErrors(), Effect::GetLoadErrors(), GroundTheme::GetLoadErrors()})
        for (auto& error : errors) ADD_FAILURE() << error.ToText();
}
