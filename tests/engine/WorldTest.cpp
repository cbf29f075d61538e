#include "engine/world/World.h"

#include <gtest/gtest.h>

#include "engine/Step.h"
#include "engine/base/Time.h"
#include "engine/device/Task.h"
#include "engine/world/Callback.h"
#include "engine/world/Pool.h"
#include "engine/world/Scene.h"
#include "engine/world/Template.h"
#include "engine/world/Tween.h"

ENUM(Mood, Calm, Angry)
EVENT(TestRang, 9001, int)
EVENT(TestQuiet, 9002)

namespace {
std::vector<std::string> story;

// Notes all that happens to it.
class Witness : public Component {
public:
    std::string Says;
    Object* part = nullptr;
    std::vector<Witness*> guests;
    FIELDS(Says, part, guests)
    ACTIONS(Hear, HearMood, Meet)

    void Hear() { Note("hears"); }
    void HearMood(Mood m) { Note("hears " + NameOf(m)); }
    void Meet(Object& who) { Note("meets " + who.Name); }
    void OnRing(int n) { Note("ring " + std::to_string(n)); }

    Routine Count(int steps) {
        for (int i = 1; i <= steps; i++) {
            Note(std::to_string(i));
            co_await Seconds(.1);
        }
    }
    Routine Nested() {
        co_await Count(2);
        Note("after");
    }
    Routine HoldOn(HeldFlag* reasons) {
        Hold hold = reasons->Acquire();
        co_await Seconds(100);
    }
    Routine EndItself(RoutineHandle* own) {
        own->Kill();
        Note("says a last word");
        co_await NextStep();
        Note("haunts");
    }
    void Note(const std::string& what) { story.push_back(Owner().Name + " " + what); }

protected:
    void OnWake() override { Note("wakes"); }
    void OnEnable() override { Note("on"); }
    void OnStart() override { Note("starts"); }
    void Update() override {
        if (!Says.empty()) Note(Says);
    }
    void OnDisable() override { Note("off"); }
    void OnDestroy() override { Note("goes"); }
};
COMPONENT(Witness)

// Gives back whom it lodges as soon as it is switched off.
class Host : public Component {
public:
    Object* Guest = nullptr;

protected:
    void OnDisable() override { Pool::Release(*Guest); }
};
COMPONENT(Host)

class Bell : public Component {
public:
    Callback<> Ring;
    FIELDS(Ring)
};
COMPONENT(Bell)

class WorldTest : public testing::Test {
protected:
    WorldTest() {
        World::ReplaceScene("test");
        story.clear();
    }
    // The story since it was last told.
    std::string Story() {
        std::string told;
        for (auto& line : std::exchange(story, {})) told += (told.empty() ? "" : ", ") + line;
        return told;
    }
    Object& Make(const char* name, Object& parent = World::GetScene()) {
        Object& o = parent.AddChild(name);
        o.Add<Witness>();
        return o;
    }
    bool Load(const char* text) {
        std::vector<FileError> faults;
        Template::Load(ParseMarkup(text, "test.txt", faults), false, faults);
        for (auto& f : faults) ADD_FAILURE() << f.ToText();
        return faults.empty();
    }
    void Steps(int n) {
        while (n-- > 0) StepWorld();
    }
};
}  // namespace

TEST_F(WorldTest, LifeGoesInOrder) {
    Object& top = World::GetScene().AddChild("top");
    top.SetActive(false);
    Make("a", top);
    Object& b = Make("b", top);
    EXPECT_EQ(Story(), "");
    top.SetActive(true);
    EXPECT_EQ(Story(), "a wakes, b wakes, a on, b on") << "inside the call, all awake before any is on";
    StepWorld();
    EXPECT_EQ(Story(), "a starts, b starts");
    b.SetActive(false);
    b.SetActive(true);
    EXPECT_EQ(Story(), "b off, b on");
    Ref<Object> ref = &b;
    b.Destroy();
    EXPECT_TRUE(ref) << "it goes at the end of the frame";
    StepWorld();
    EXPECT_EQ(Story(), "b off, b goes");
    EXPECT_FALSE(ref);
}

TEST_F(WorldTest, PlacesFollowWhatIsAbove) {
    Object& ship = World::GetScene().AddChild("ship");
    ship.Position = {10, 5};
    ship.Rotation = 90;
    ship.Scale = {2, 2};
    Object& gun = ship.AddChild("gun");
    gun.Position = {1, 0};
    EXPECT_NEAR(gun.WorldPosition().X, 10, 1e-4);
    EXPECT_NEAR(gun.WorldPosition().Y, 7, 1e-4);
    gun.SetParent(World::GetScene(), Object::Keep::World);
    EXPECT_NEAR(gun.Position.Y, 7, 1e-4);
    EXPECT_NEAR(gun.Rotation, 90, 1e-4);
    EXPECT_NEAR(ship.ToLocal({10, 7}).X, 1, 1e-4);
}

TEST_F(WorldTest, TemplatesBuildOnEachOther) {
    static bool loaded = Load(
        "Test/Walker   Witness Says=hi scale=2\n"
        "  part        Witness\n"
        "  guests*2    Witness\n"
        "  bell        Bell Ring=HearMood(Angry)\n"
        "Test/Runner   Test/Walker Says=ho x=3\n"
        "  part        Says=$x\n"
        "  more        x=1\n");
    ASSERT_TRUE(loaded);
    Object& o = Template::Find("Test/Runner")->Instantiate(World::GetScene());
    EXPECT_EQ(o.Position.X, 3);
    EXPECT_EQ(o.Scale.X, 2);
    auto* witness = o.Get<Witness>();
    EXPECT_EQ(witness->Says, "ho");
    EXPECT_EQ(witness->part, o.Find("part"));
    EXPECT_EQ(witness->guests.size(), 2u);
    EXPECT_EQ(o.Children().size(), 5u) << "a part of the same name is refined, not added";
    Story();
    o.Find("bell")->Get<Bell>()->Ring();
    EXPECT_EQ(Story(), "Runner hears Angry");
}

TEST_F(WorldTest, TheCheckerNamesEachFault) {
    Load(
        "Test/Wrong   Witness Says=hi\n"
        "  a          Unknown\n"
        "  b          Witness colour=red\n"
        "  c          Witness part=nobody\n"
        "  d          Bell Ring=Jump\n"
        "  e          Bell Ring=Hear(1)\n"
        "  f          Bell Ring=HearMood\n"
        "  g          Bell Ring=Meet\n"
        "Test/Pegs\n"
        "  peg*3\n"
        "Test/Board\n"
        "  row        Test/Pegs\n"
        "Test/Twice   Test/Board\n"
        "  row        Test/Pegs\n"
        "Test/Naked   puppet=Nobody\n");
    std::vector<int> lines;
    std::set<std::string> said;
    for (auto& fault : Template::FindErrors()) {
        if (fault.File == "test.txt") lines.push_back(fault.Line);
        said.insert(fault.ToText());
    }
    EXPECT_EQ(lines, (std::vector{15, 10, 2, 3, 4, 5, 6, 7, 8}));
    EXPECT_TRUE(said.contains("test.txt:2: there is no component, template or style Unknown"));
    EXPECT_TRUE(said.contains("test.txt:15: there is no puppet Nobody"));
    Template::Find("Test/Wrong")->Instantiate(World::GetScene());  // the running game goes on without it
}

TEST_F(WorldTest, AStyleThatStandsTwiceIsAFaultAndKeepsItsFirstMeaning) {
    Load("aside  x=1\n");
    std::vector<FileError> faults;
    Template::Load(ParseMarkup("Test/Aside  aside\naside  x=2\n", "other.txt", faults), false, faults);
    ASSERT_EQ(faults.size(), 1u);
    EXPECT_EQ(faults[0].ToText(), "other.txt:2: the style aside is already defined in test.txt");
    EXPECT_EQ(Template::Find("Test/Aside")->Instantiate(World::GetScene()).Position.X, 1);
}

TEST_F(WorldTest, ThePoolLendsTheSameObjectForANewLife) {
    static bool loaded = Load("Test/Shot Witness x=1\n");
    ASSERT_TRUE(loaded);
    const Template& shot = *Template::Find("Test/Shot");
    Object& first = Pool::Spawn(shot, World::GetScene());
    Ref<Object> ref = &first;
    first.Position = {9, 9};
    Pool::Release(first, .05f);
    Pool::Release(first);
    Pool::Release(first);
    EXPECT_FALSE(ref) << "given back is gone";
    Object& second = Pool::Spawn(shot, World::GetScene());
    EXPECT_EQ(&first, &second);
    EXPECT_EQ(second.Position.X, 1);
    EXPECT_EQ(Story(), "Shot wakes, Shot on, Shot off, Shot on");
    Steps(10);
    EXPECT_TRUE(second.IsActive()) << "the late return was meant for the former life";
    World::ReplaceScene("next");
    EXPECT_TRUE(Story().ends_with("Shot off, Shot goes")) << "nothing that ever woke outlives its scene";
}

TEST_F(WorldTest, WhatWasMadeAheadComesBackInAKnownOrder) {
    static bool loaded = Load("Test/Spare Witness\n");
    ASSERT_TRUE(loaded);
    const Template& spare = *Template::Find("Test/Spare");
    Object& asleep = World::GetScene().AddChild("asleep");
    asleep.SetActive(false);
    std::vector<Object*> made;
    for (int i = 0; i < 40; i++) made.push_back(&Pool::Spawn(spare, asleep));
    World::ReplaceScene("next");
    for (; !made.empty(); made.pop_back()) ASSERT_EQ(&Pool::Spawn(spare, World::GetScene()), made.back());
}

TEST_F(WorldTest, WhoeverIsGivenBackWithinASwitchIsSwitchedOff) {
    static bool loaded = Load("Test/Guest Witness\n");
    ASSERT_TRUE(loaded);
    Object& house = World::GetScene().AddChild("house");
    house.Add<Host>().Guest = &Pool::Spawn(*Template::Find("Test/Guest"), house);
    Story();
    house.SetActive(false);
    EXPECT_EQ(Story(), "Guest off");
}

TEST_F(WorldTest, RoutinesWaitAndEnd) {
    auto& w = *Make("w").Get<Witness>();
    StepWorld();
    Story();
    RoutineHandle nested, paused;
    w.Run(nested, w.Nested());
    EXPECT_EQ(Story(), "w 1") << "the first step runs inside the call";
    Steps(6);
    EXPECT_EQ(Story(), "w 2");
    {
        Hold stop = Time::Pause();
        Steps(30);
        EXPECT_EQ(Story(), "");
    }
    Steps(6);
    EXPECT_EQ(Story(), "w after");
    EXPECT_FALSE(nested.IsRunning());
    EXPECT_TRUE(nested) << "the handle stays set";

    w.Run(paused, w.Count(2), Mood::Angry);
    Hold pause = Routines::Pause("Angry");
    w.Run(w.Count(2), Mood::Angry);
    w.Run(w.Count(2), "Angry/below");
    Steps(20);
    EXPECT_EQ(Story(), "w 1, w 1, w 1") << "later starts wait too, after their first step, and so do tags below";
    pause.Release();
    Steps(6);
    EXPECT_EQ(Story(), "w 2, w 2, w 2");
    EXPECT_TRUE(paused.IsRunning());
}

TEST_F(WorldTest, AHandleNamesOneRoutineFromItsFirstStepOn) {
    auto& w = *Make("w").Get<Witness>();
    StepWorld();
    Story();
    RoutineHandle handle;
    w.Run(handle, w.EndItself(&handle));
    Steps(2);
    EXPECT_EQ(Story(), "w says a last word");
    w.Run(handle, w.Count(3));
    w.Run(handle, w.Nested());
    Steps(20);
    EXPECT_EQ(Story(), "w 1, w 1, w 2, w after") << "the next one takes the place of the last";
}

TEST_F(WorldTest, WhatARoutineHoldsIsGivenBackHoweverItEnds) {
    HeldFlag reasons;
    auto& w = *Make("w").Get<Witness>();
    RoutineHandle handle;
    w.Run(handle, w.HoldOn(&reasons));
    EXPECT_TRUE(reasons);
    handle.Kill();
    EXPECT_FALSE(reasons);
    w.RunWhileActive(w.HoldOn(&reasons));
    w.SetEnabled(false);
    EXPECT_FALSE(reasons);
    w.Run(w.HoldOn(&reasons));
    w.Owner().Destroy();
    StepWorld();
    EXPECT_FALSE(reasons);
}

TEST_F(WorldTest, EventsReachWhoListenedWhenThePostBegan) {
    auto& a = *Make("a").Get<Witness>();
    auto& b = *Make("b").Get<Witness>();
    a.Listen(On::TestRang, &Witness::OnRing);
    a.Listen(On::TestRang, &Witness::OnRing);
    b.Listen(On::TestRang, &Witness::OnRing);
    {
        Subscription meddler = On::TestRang.Listen([&](int) { b.Listen(On::TestRang, &Witness::OnRing); });
        Story();
        On::TestRang.Post(1);
        EXPECT_EQ(Story(), "a ring 1, a ring 1, b ring 1");
    }
    a.StopListening(On::TestRang);
    b.Owner().Destroy();
    StepWorld();
    Story();
    EXPECT_TRUE(EventBase::Find("TestRang")->PostFromText("2"));
    EXPECT_FALSE(EventBase::Find("TestRang")->PostFromText("two"));
    EXPECT_EQ(Story(), "a ring 2");
}

namespace {
Task<int> Answer(bool wait) {
    if (wait) co_await Delay(.1);
    co_return 42;
}
Task<int> Ask(bool wait) {
    int doubled = co_await RunOnWorkerThread([] { return 2; });
    co_return doubled* co_await Answer(wait);
}
Task<> Fail() {
    co_await Answer(true);
    throw std::runtime_error("no");
}
}  // namespace

TEST_F(WorldTest, TasksFinishInsideTheCallWhenNothingWaits) {
    EXPECT_TRUE(Answer(false).IsDone());
    Task<int> asked = Ask(true);
    Task<> failed = Fail();
    EXPECT_FALSE(asked.IsDone());
    for (int i = 0; i < 1000000 && !asked.IsDone(); i++) StepWorld();
    EXPECT_EQ(asked.Get(), 84);
    EXPECT_TRUE(failed.HasFailed());
    EXPECT_THROW(failed.Get(), std::runtime_error);
}

TEST_F(WorldTest, TheNewSceneWakesAfterTheOldOneIsGone) {
    static bool loaded = Load("Scene/One\n  one Witness\nScene/Two\n  two Witness\n");
    ASSERT_TRUE(loaded);
    Scenes::Load("One");
    StepWorld();
    EXPECT_TRUE(Scenes::HasJustStarted());  // and is half made: no picture of it must be seen
    EXPECT_TRUE(Scenes::Preload("Two"));
    EXPECT_FALSE(Scenes::Preload("One") && Scenes::Load("Nowhere"));
    Hold stop = Time::Pause();
    Scenes::ActivatePreloaded();
    Steps(2);
    EXPECT_EQ(Scenes::GetCurrent(), "Two");
    EXPECT_FALSE(Scenes::HasJustStarted());
    EXPECT_EQ(Story(), "one wakes, one on, one starts, one off, one goes, two wakes, two on, two starts");
}

TEST_F(WorldTest, TweensArriveExactlyAndEndWithTheirObject) {
    for (Ease ease : GetEnumValues<Ease>()) {
        EXPECT_NEAR(ApplyEase(ease, 0), 0, 1e-5) << NameOf(ease);
        EXPECT_NEAR(ApplyEase(ease, 1), 1, 1e-4) << NameOf(ease);
    }
    Object& o = World::GetScene().AddChild("o");
    int arrivals = 0;
    Tween move = MoveTo(o, {4, 0}, {.Seconds = .5f, .Curve = Ease::Linear}).OnComplete([&] { arrivals++; });
    Steps(15);
    EXPECT_NEAR(o.Position.X, 2, 1e-3);
    Steps(15);
    EXPECT_EQ(o.Position.X, 4);
    EXPECT_TRUE(move.IsDone());
    Tween swing = MoveTo(o, {0, 0}, {.Seconds = .5f, .Curve = Ease::Linear, .Times = 2, .BackAndForth = true});
    Steps(30);
    EXPECT_NEAR(o.Position.X, 0, .2);
    Steps(30);
    EXPECT_EQ(o.Position.X, 4);
    Tween faulty = MoveTo(o, {0, 0}).OnComplete([] { throw std::runtime_error("no"); });
    Steps(40);
    EXPECT_TRUE(faulty.IsDone());
    swing = ScaleTo(o, {2, 2}).OnComplete([&] { arrivals++; });
    o.Destroy();
    Steps(40);
    EXPECT_TRUE(swing.IsDone());
    EXPECT_EQ(arrivals, 1);
}
