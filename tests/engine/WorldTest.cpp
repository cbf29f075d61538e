/*
 * Checks the object world by running it step by step and comparing what happened with an expected
 * text. Recorder components append a line to the shared list `events` for their life cycle calls,
 * actions and routines, and TakeEvents joins and empties that list. Objects come from code, from
 * templates loaded out of markup, or from the pool. Calls that act at once are checked before the
 * next StepWorld, and delayed ones after a number of steps, 60 of which make up a second. The
 * fixture starts each test with a new scene and an empty list.
 */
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

// The names of the values matter as well: a template writes HearMood(Angry), and routines tagged
// Mood::Angry are paused through the text "Angry".
ENUM(Mood, Calm, Angry)
EVENT(TestRang, 9001, int)
EVENT(TestQuiet, 9002)

namespace {
// Shared by all recorders, so the order of the lines shows the order of calls across objects.
std::vector<std::string> events;

// Records all calls that it receives.
class Recorder : public Component {
public:
    // Recorded on each update unless empty. Tests that compare exact events over several steps
    // leave it empty.
    std::string Message;
    // Filled by templates: `part=nobody` names a child that does not exist and is an error, while
    // a child called `part` is assigned without being mentioned.
    Object* part = nullptr;
    // Collects the children that a template creates with `guests*2`, so its size is 2 there.
    std::vector<Recorder*> guests;
    FIELDS(Message, part, guests)
    ACTIONS(Hear, HearMood, Meet)

    void Hear() { Record("hears"); }
    void HearMood(Mood m) { Record("hears " + GetEnumName(m)); }
    void Meet(Object& other) { Record("meets " + other.Name); }
    void OnRing(int n) { Record("ring " + std::to_string(n)); }

    // Records before it waits, so the first number appears during the call of Run, and the routine
    // is still running for .1 seconds after the last number.
    Routine Count(int steps) {
        for (int i = 1; i <= steps; i++) {
            Record(std::to_string(i));
            co_await Seconds(.1);
        }
    }
    // "after" comes only when Count has finished its last wait too, .2 seconds after the start.
    Routine Nested() {
        co_await Count(2);
        Record("after");
    }
    // The hold is a local variable of the coroutine, so it is released when the coroutine is
    // destroyed, even in the middle of the long wait.
    Routine WaitWithHold(HeldFlag* flag) {
        ScopedHold hold = flag->SetTemporarily();
        co_await Seconds(100);
    }
    // Needs a pointer to the handle because the handle must already refer to this routine while
    // its first step runs. Kill does not cut off the running code: the routine goes on to the next
    // co_await and never comes back from it, so "haunts" must not appear.
    Routine EndItself(RoutineHandle* own) {
        own->Kill();
        Record("says a last word");
        co_await NextStep();
        Record("haunts");
    }
    void Record(const std::string& what) { events.push_back(Owner().Name + " " + what); }

protected:
    void OnWake() override { Record("wakes"); }
    void OnEnable() override { Record("on"); }
    void OnStart() override { Record("starts"); }
    void Update() override {
        if (!Message.empty()) Record(Message);
    }
    void OnDisable() override { Record("off"); }
    void OnDestroy() override { Record("goes"); }
};
COMPONENT(Recorder);

// Releases the object `Guest` to the pool when this component is disabled.
class Host : public Component {
public:
    Object* Guest = nullptr;

protected:
    // Runs while the parent is being deactivated, so the guest is released in the middle of a
    // change that affects it as well.
    void OnDisable() override { Pool::Release(*Guest); }
};
COMPONENT(Host);

class Bell : public Component {
public:
    // Set from markup such as `Ring=HearMood(Angry)`. The bell's object has no such method itself;
    // the call reaches the Recorder of the object above it.
    Callback<> Ring;
    FIELDS(Ring)
};
COMPONENT(Bell);

class WorldTest : public testing::Test {
protected:
    WorldTest() {
        // Replacing the scene destroys the objects of the previous test, which records "off" and
        // "goes". The list must therefore be cleared afterwards, not before.
        World::ReplaceScene("test");
        events.clear();
    }
    // Returns the events since the last call of this function.
    std::string TakeEvents() {
        std::string text;
        for (auto& line : std::exchange(events, {})) text += (text.empty() ? "" : ", ") + line;
        return text;
    }
    // Below an active parent the recorder wakes during this call. Below an inactive one nothing is
    // recorded until the parent is activated.
    Object& Make(const char* name, Object& parent = World::GetScene()) {
        Object& o = parent.AddChild(name);
        o.AddComponent<Recorder>();
        return o;
    }
    // Fails the test for errors found while parsing or loading. Wrong names inside a template are
    // not among them; those are reported by Template::FindErrors.
    bool Load(const char* text) {
        std::vector<FileError> errors;
        Template::Load(ParseMarkup(text, "test.txt", errors), false, errors);
        for (auto& f : errors) ADD_FAILURE() << f.ToText();
        return errors.empty();
    }
    void Steps(int n) {
        while (n-- > 0) StepWorld();
    }
};
}  // namespace

TEST_F(WorldTest, CallsLifeCycleMethodsInOrder) {
    Object& top = World::GetScene().AddChild("top");
    top.SetActive(false);
    Make("a", top);
    Object& b = Make("b", top);
    EXPECT_EQ(TakeEvents(), "");
    top.SetActive(true);
    EXPECT_EQ(TakeEvents(), "a wakes, b wakes, a on, b on")
        << "during the call; all objects wake before the first is enabled";
    StepWorld();
    EXPECT_EQ(TakeEvents(), "a starts, b starts");
    b.SetActive(false);
    b.SetActive(true);
    EXPECT_EQ(TakeEvents(), "b off, b on");
    // A Ref does not keep the object alive. It turns false once the object is gone, which is at
    // the end of the step and not in Destroy.
    Ref<Object> ref = &b;
    b.Destroy();
    EXPECT_TRUE(ref) << "destroyed at the end of the step";
    StepWorld();
    EXPECT_EQ(TakeEvents(), "b off, b goes");
    EXPECT_FALSE(ref);
}

TEST_F(WorldTest, AppliesTransformsOfParents) {
    Object& ship = World::GetScene().AddChild("ship");
    ship.Position = {10, 5};
    ship.Rotation = 90;
    ship.Scale = {2, 2};
    Object& gun = ship.AddChild("gun");
    gun.Position = {1, 0};
    // The scale turns (1, 0) into (2, 0), the rotation by 90 degrees into (0, 2), and adding the
    // ship's position gives (10, 7).
    EXPECT_NEAR(gun.WorldPosition().X, 10, 1e-4);
    EXPECT_NEAR(gun.WorldPosition().Y, 7, 1e-4);
    gun.SetParent(World::GetScene(), Object::KeepTransform::World);
    EXPECT_NEAR(gun.Position.Y, 7, 1e-4);
    EXPECT_NEAR(gun.Rotation, 90, 1e-4);
    // The same way backwards: (10, 7) minus (10, 5) is (0, 2), rotated back (2, 0), and divided by
    // the scale (1, 0).
    EXPECT_NEAR(ship.ToLocal({10, 7}).X, 1, 1e-4);
}

TEST_F(WorldTest, TemplatesExtendEachOther) {
    // Being static, the result survives a repeated run in the same process, so the text is loaded
    // just once.
    static bool loaded = Load(
        "Test/Walker   Recorder Message=hi scale=2\n"
        "  part        Recorder\n"
        "  guests*2    Recorder\n"
        "  bell        Bell Ring=HearMood(Angry)\n"
        "Test/Runner   Test/Walker Message=ho x=3\n"
        "  part        Message=$x\n"
        "  more        x=1\n");
    ASSERT_TRUE(loaded);
    Object& o = Template::Find("Test/Runner")->Instantiate(World::GetScene());
    EXPECT_EQ(o.Position.X, 3);
    EXPECT_EQ(o.Scale.X, 2);
    auto* recorder = o.GetComponent<Recorder>();
    EXPECT_EQ(recorder->Message, "ho");
    EXPECT_EQ(recorder->part, o.Find("part"));
    EXPECT_EQ(recorder->guests.size(), 2u);
    // The five are part, two guests, bell and more. Walker and Runner both list part, which counts
    // once.
    EXPECT_EQ(o.Children().size(), 5u) << "an existing child is changed, not added again";
    TakeEvents();
    o.Find("bell")->GetComponent<Bell>()->Ring();
    EXPECT_EQ(TakeEvents(), "Runner hears Angry");
}

TEST_F(WorldTest, FindErrorsReportsAllErrors) {
    Load(
        "Test/Wrong   Recorder Message=hi\n"
        "  a          Unknown\n"
        "  b          Recorder colour=red\n"
        "  c          Recorder part=nobody\n"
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
    for (auto& error : Template::FindErrors()) {
        // Templates loaded by other tests may be checked too, so only the lines of this text are
        // compared.
        if (error.File == "test.txt") lines.push_back(error.Line);
        said.insert(error.ToText());
    }
    EXPECT_EQ(lines, (std::vector{15, 10, 2, 3, 4, 5, 6, 7, 8}));
    EXPECT_TRUE(said.contains("test.txt:2: there is no component, template or style Unknown"));
    EXPECT_TRUE(said.contains("test.txt:15: there is no puppet Nobody"));
    Template::Find("Test/Wrong")->Instantiate(World::GetScene());  // must not crash in spite of the errors
}

TEST_F(WorldTest, ReportsDuplicateStylesAndKeepsTheFirst) {
    Load("aside  x=1\n");
    // Uses its own error list instead of Load, because Load would turn the expected error into a
    // test failure.
    std::vector<FileError> errors;
    Template::Load(ParseMarkup("Test/Aside  aside\naside  x=2\n", "other.txt", errors), false, errors);
    ASSERT_EQ(errors.size(), 1u);
    EXPECT_EQ(errors[0].ToText(), "other.txt:2: the style aside is already defined in test.txt");
    EXPECT_EQ(Template::Find("Test/Aside")->Instantiate(World::GetScene()).Position.X, 1);
}

TEST_F(WorldTest, PoolReusesReleasedObjects) {
    static bool loaded = Load("Test/Shot Recorder x=1\n");
    ASSERT_TRUE(loaded);
    const Template& shot = *Template::Find("Test/Shot");
    Object& first = Pool::Spawn(shot, World::GetScene());
    Ref<Object> ref = &first;
    first.Position = {9, 9};
    // Three releases of one object: the delayed one is overtaken by the immediate one, and the
    // repeated one must have no effect. The events below therefore show a single "Shot off" before
    // the object is spawned again.
    Pool::Release(first, .05f);
    Pool::Release(first);
    Pool::Release(first);
    EXPECT_FALSE(ref) << "a released object is no longer referenced";
    Object& second = Pool::Spawn(shot, World::GetScene());
    EXPECT_EQ(&first, &second);
    // The position comes from the template again, not from the 9 set in the previous life. A
    // reused object is enabled but does not wake a second time.
    EXPECT_EQ(second.Position.X, 1);
    EXPECT_EQ(TakeEvents(), "Shot wakes, Shot on, Shot off, Shot on");
    // 10 steps are about .17 seconds, well past the delay of .05.
    Steps(10);
    EXPECT_TRUE(second.IsActive()) << "the delayed release applied only to the previous life";
    World::ReplaceScene("next");
    EXPECT_TRUE(TakeEvents().ends_with("Shot off, Shot goes"))
        << "objects that were ever active are destroyed with their scene";
}

TEST_F(WorldTest, PoolReusesObjectsInAFixedOrder) {
    static bool loaded = Load("Test/Spare Recorder\n");
    ASSERT_TRUE(loaded);
    const Template& spare = *Template::Find("Test/Spare");
    Object& asleep = World::GetScene().AddChild("asleep");
    // Objects spawned below an inactive parent are never active, so the pool keeps them when the
    // scene is replaced instead of having them destroyed.
    asleep.SetActive(false);
    std::vector<Object*> made;
    for (int i = 0; i < 40; i++) made.push_back(&Pool::Spawn(spare, asleep));
    World::ReplaceScene("next");
    // The object spawned last comes back first. ASSERT_EQ ends the test at the first object that
    // is out of order.
    for (; !made.empty(); made.pop_back()) ASSERT_EQ(&Pool::Spawn(spare, World::GetScene()), made.back());
}

TEST_F(WorldTest, DisablesObjectsReleasedDuringDeactivation) {
    static bool loaded = Load("Test/Guest Recorder\n");
    ASSERT_TRUE(loaded);
    Object& house = World::GetScene().AddChild("house");
    house.AddComponent<Host>().Guest = &Pool::Spawn(*Template::Find("Test/Guest"), house);
    TakeEvents();
    house.SetActive(false);
    // The guest is reached twice, as a child of the house and through the release, but must be
    // disabled exactly once.
    EXPECT_EQ(TakeEvents(), "Guest off");
}

TEST_F(WorldTest, RoutinesWaitPauseAndEnd) {
    auto& w = *Make("w").GetComponent<Recorder>();
    // Lets the recorder start first, so that "w starts" does not mix with the events of the
    // routines.
    StepWorld();
    TakeEvents();
    RoutineHandle nested, paused;
    w.Run(nested, w.Nested());
    EXPECT_EQ(TakeEvents(), "w 1") << "the first step runs during the call";
    // 6 steps are .1 seconds, the length of one wait in Count.
    Steps(6);
    EXPECT_EQ(TakeEvents(), "w 2");
    {
        ScopedHold stop = Time::Pause();
        Steps(30);
        EXPECT_EQ(TakeEvents(), "");
    }
    Steps(6);
    EXPECT_EQ(TakeEvents(), "w after");
    EXPECT_FALSE(nested.IsRunning());
    EXPECT_TRUE(nested) << "the handle stays set after the end";

    // This routine is already waiting when the pause begins, while the next two start during it.
    // All three must stop before their second number.
    w.Run(paused, w.Count(2), Mood::Angry);
    ScopedHold pause = Routines::Pause("Angry");
    w.Run(w.Count(2), Mood::Angry);
    w.Run(w.Count(2), "Angry/below");
    Steps(20);
    EXPECT_EQ(TakeEvents(), "w 1, w 1, w 1")
        << "new routines and those with sub-tags are paused after their first step";
    pause.Release();
    Steps(6);
    EXPECT_EQ(TakeEvents(), "w 2, w 2, w 2");
    // "2" was recorded a moment ago, and Count still has its last wait ahead.
    EXPECT_TRUE(paused.IsRunning());
}

TEST_F(WorldTest, HandlesAreValidFromTheFirstStep) {
    auto& w = *Make("w").GetComponent<Recorder>();
    StepWorld();
    TakeEvents();
    RoutineHandle handle;
    w.Run(handle, w.EndItself(&handle));
    Steps(2);
    EXPECT_EQ(TakeEvents(), "w says a last word");
    w.Run(handle, w.Count(3));
    // Count(3) has recorded only its first number when Nested takes over the handle, which kills
    // it. The remaining "w 1, w 2, w after" come from Nested.
    w.Run(handle, w.Nested());
    Steps(20);
    EXPECT_EQ(TakeEvents(), "w 1, w 1, w 2, w after") << "a new routine replaces the previous one";
}

TEST_F(WorldTest, RoutinesReleaseTheirHoldsHoweverTheyEnd) {
    HeldFlag flag;
    auto& w = *Make("w").GetComponent<Recorder>();
    RoutineHandle handle;
    w.Run(handle, w.WaitWithHold(&flag));
    EXPECT_TRUE(flag);
    handle.Kill();
    EXPECT_FALSE(flag);
    // Ends as soon as the component is disabled, without a step in between.
    w.RunWhileActive(w.WaitWithHold(&flag));
    w.SetEnabled(false);
    EXPECT_FALSE(flag);
    w.Run(w.WaitWithHold(&flag));
    w.Owner().Destroy();
    // Destroy takes effect at the end of a step, and the routine keeps its hold until then.
    StepWorld();
    EXPECT_FALSE(flag);
}

TEST_F(WorldTest, EventsReachOnlyExistingListeners) {
    auto& a = *Make("a").GetComponent<Recorder>();
    auto& b = *Make("b").GetComponent<Recorder>();
    a.Listen(On::TestRang, &Recorder::OnRing);
    // Listening twice is not merged: the listener is called twice for each event.
    a.Listen(On::TestRang, &Recorder::OnRing);
    b.Listen(On::TestRang, &Recorder::OnRing);
    {
        // Adds a listener while the event is being sent. It must not receive that same event, so
        // "b ring 1" appears once. The subscription ends with the block.
        Subscription subscription = On::TestRang.Listen([&](int) { b.Listen(On::TestRang, &Recorder::OnRing); });
        TakeEvents();
        On::TestRang.Post(1);
        EXPECT_EQ(TakeEvents(), "a ring 1, a ring 1, b ring 1");
    }
    // Removes one of the two registrations of a, so one "a ring 2" remains. Those of b end with
    // its object.
    a.StopListening(On::TestRang);
    b.Owner().Destroy();
    StepWorld();
    TakeEvents();
    EXPECT_TRUE(EventBase::Find("TestRang")->PostWithParsedArgument("2"));
    EXPECT_FALSE(EventBase::Find("TestRang")->PostWithParsedArgument("two"));
    EXPECT_EQ(TakeEvents(), "a ring 2");
}

namespace {
Task<int> GetAnswer(bool wait) {
    if (wait) co_await Delay(.1);
    co_return 42;
}
// Crosses to a worker thread and back before it waits for the inner task: 2 from the worker times
// 42 gives 84.
Task<int> GetDoubledAnswer(bool wait) {
    int doubled = co_await RunOnWorkerThread([] { return 2; });
    co_return doubled* co_await GetAnswer(wait);
}
Task<> Fail() {
    co_await GetAnswer(true);
    throw std::runtime_error("no");
}
}  // namespace

TEST_F(WorldTest, TasksWithoutWaitsFinishImmediately) {
    EXPECT_TRUE(GetAnswer(false).IsDone());
    Task<int> asked = GetDoubledAnswer(true);
    Task<> failed = Fail();
    EXPECT_FALSE(asked.IsDone());
    // The worker runs in real time while the steps do not wait for it, so their number cannot be
    // known. The limit keeps a lost result from hanging the test.
    for (int i = 0; i < 1000000 && !asked.IsDone(); i++) StepWorld();
    EXPECT_EQ(asked.Get(), 84);
    EXPECT_TRUE(failed.HasFailed());
    EXPECT_THROW(failed.Get(), std::runtime_error);
}

TEST_F(WorldTest, NewScenesWakeAfterTheOldSceneIsDestroyed) {
    static bool loaded = Load("Scene/One\n  one Recorder\nScene/Two\n  two Recorder\n");
    ASSERT_TRUE(loaded);
    Scenes::Load("One");
    StepWorld();
    EXPECT_TRUE(Scenes::HasSceneJustStarted());  // the scene is not complete yet, so it must not be drawn
    EXPECT_TRUE(Scenes::PreloadScene("Two"));
    EXPECT_FALSE(Scenes::PreloadScene("One") && Scenes::Load("Nowhere"));
    // Changing scenes must also work while the game time stands still.
    ScopedHold stop = Time::Pause();
    Scenes::ActivatePreloadedScene();
    Steps(2);
    EXPECT_EQ(Scenes::GetCurrentSceneName(), "Two");
    EXPECT_FALSE(Scenes::HasSceneJustStarted());
    // Preloading "Two" wakes nothing. Its objects wake after "one goes", so the two scenes are
    // never awake together.
    EXPECT_EQ(TakeEvents(), "one wakes, one on, one starts, one off, one goes, two wakes, two on, two starts");
}

TEST_F(WorldTest, TweensReachTheirTargetAndEndWithTheirObject) {
    for (Ease ease : GetEnumValues<Ease>()) {
        EXPECT_NEAR(ApplyEase(ease, 0), 0, 1e-5) << GetEnumName(ease);
        EXPECT_NEAR(ApplyEase(ease, 1), 1, 1e-4) << GetEnumName(ease);
    }
    Object& o = World::GetScene().AddChild("o");
    int arrivals = 0;
    Tween move = MoveTo(o, {4, 0}, {.Seconds = .5f, .Curve = Ease::Linear}).OnComplete([&] { arrivals++; });
    // 15 steps are .25 seconds, half of the duration, so the object is halfway between 0 and 4.
    Steps(15);
    EXPECT_NEAR(o.Position.X, 2, 1e-3);
    Steps(15);
    EXPECT_EQ(o.Position.X, 4);
    EXPECT_TRUE(move.IsDone());
    // Goes from 4 to 0 and back, .5 seconds each way. One step moves it by 4 / 30, about .13, so
    // the tolerance of .2 below allows for being one step off.
    Tween swing = MoveTo(o, {0, 0}, {.Seconds = .5f, .Curve = Ease::Linear, .Times = 2, .BackAndForth = true});
    Steps(30);
    EXPECT_NEAR(o.Position.X, 0, .2);
    Steps(30);
    EXPECT_EQ(o.Position.X, 4);
    // An exception in the callback must neither leave StepWorld nor keep the tween from ending.
    Tween faulty = MoveTo(o, {0, 0}).OnComplete([] { throw std::runtime_error("no"); });
    Steps(40);
    EXPECT_TRUE(faulty.IsDone());
    // Stops the tweens of the object from within the last step of one of them. Its own OnComplete
    // is then not called, so `arrivals` stays 1.
    auto stopAnimationsAtEnd = [&](float progress) {
        if (progress == 1) StopTweens(o);
    };
    Animate(o, {.Seconds = .1f}, stopAnimationsAtEnd).OnComplete([&] { arrivals++; });
    Steps(10);
    EXPECT_EQ(arrivals, 1) << "the last step stops the animation";
    // The object is destroyed before the tween arrives: the tween counts as done, but its callback
    // is not called.
    swing = ScaleTo(o, {2, 2}).OnComplete([&] { arrivals++; });
    o.Destroy();
    Steps(40);
    EXPECT_TRUE(swing.IsDone());
    EXPECT_EQ(arrivals, 1);
}
