#include "engine/screen/Screen.h"

#include <gtest/gtest.h>

#include "engine/Step.h"
#include "engine/device/Language.h"
#include "engine/pictures/Renderer.h"
#include "engine/screen/Button.h"
#include "engine/screen/FillRows.h"
#include "engine/screen/Input.h"
#include "engine/screen/Joystick.h"
#include "engine/screen/ProgressBar.h"
#include "engine/screen/RowList.h"
#include "engine/screen/Scroll.h"
#include "engine/screen/Text.h"
#include "engine/screen/TextField.h"
#include "engine/world/Template.h"
#include "engine/world/World.h"

namespace {
// Counts the callbacks that it receives.
class ClickCounter : public Component, public ListRow {
public:
    int Clicks = 0, Holds = 0, Entry = -1;
    FIELDS(Clicks)
    ACTIONS(OnClick, OnHold)
    void OnClick() { Clicks++; }
    void OnHold() { Holds++; }
    void onUpdateItem(int index) override { Entry = index; }
};
COMPONENT(ClickCounter);

class ScreenTest : public testing::Test {
protected:
    ScreenTest() {
        Renderer::SetOffscreenSize(1080, 1920);
        World::ReplaceScene("test");
        screen = &World::GetScene().AddChild("screen");
        screen->AddComponent<Screen>();
    }
    ~ScreenTest() override { Renderer::SetOffscreenSize(1080, 1920); }
    // Instantiates the last template in the text. Each name can be used only once.
    Object& Show(const std::string& text) {
        std::vector<FileError> errors;
        auto lines = ParseMarkup(text, "test.ui", errors);
        std::string name = lines.back().Name;
        Template::Load(std::move(lines), true, errors);
        for (auto& f : errors) ADD_FAILURE() << f.ToText();
        return Template::Find(name)->Instantiate(*screen);
    }
    // Shows a list of ten buttons, half of which are visible.
    Object& ShowList(const std::string& name) {
        return Show("Test/" + name +
                    " ClickCounter\n"
                    "  view      Scroll size=400x500\n"
                    "    items   column\n"
                    "      item*10 size=400x100 click=OnClick\n");
    }
    // Shows five pages and scrolls to the first one.
    MagneticScroll& ShowPages(const std::string& name) {
        Object& top = Show("Test/" + name +
                           " fill\n"
                           "  zones       MagneticScroll size=1000x500\n"
                           "    pages     row gap=20\n"
                           "      page*5  size=600x400\n");
        auto& zones = *top.Find("zones")->GetComponent<MagneticScroll>();
        zones.ShowPage(0, 0);
        return zones;
    }
    // Returns the area of the object on the screen as "x y width height", in whole pixels.
    std::string GetArea(const std::string& name) {
        Object* o = screen->Find(name);
        auto seen = o ? Screens::FindVisibleUiBox(*o) : std::nullopt;
        if (!seen) return "not seen";
        Rect r = seen->GetScreenBounds();
        std::string text;
        for (float f : {r.X, r.Y, r.W, r.H}) text += (text.empty() ? "" : " ") + std::to_string(int(std::lround(f)));
        return text;
    }
    Point GetCenter(const std::string& name) {
        return Screens::FindVisibleUiBox(*screen->Find(name))->GetScreenBounds().Center();
    }
    void Tap(Point at) {
        Input::HandleFingerDown(0, at);
        Steps(2);
        Input::HandleFingerUp(0);
    }
    void Swipe(Point from, Vec way, int steps = 6) {
        Input::HandleFingerDown(0, from);
        for (int i = 1; i <= steps; i++) {
            Input::HandleFingerMove(0, from + way * (float(i) / float(steps)));
            StepWorld();
        }
        Input::HandleFingerUp(0);
    }
    void Steps(int n) {
        while (n-- > 0) StepWorld();
    }
    static constexpr int StepsUntilTouchable = 21;  // number of steps until a control accepts touches
    Object* screen;
};
// Vietnamese input methods can change any letter until the word is complete.
TEST_F(ScreenTest, TextFieldsIncludeTheTextThatAnInputMethodIsComposing) {
    Show("WritingTest fill\n  code size=500x90 TextField Longest=8\n    label ''");
    Steps(30);
    Tap(GetCenter("code"));
    auto* field = TextField::GetFocused();
    ASSERT_TRUE(field);
    field->TypeText("A ");
    for (const char* made : {"v", "vi", "viê", "việ"}) field->SetComposition(made);
    EXPECT_EQ(field->Value(), "A việ");
    EXPECT_EQ(field->Owner().FindComponentInChildren<Text>()->GetShownText(), "A việ");
    field->TypeText("việt");
    EXPECT_EQ(field->Value(), "A việt");
    field->SetComposition("nam");
    TextField::CommitComposition();
    EXPECT_EQ(field->Value(), "A việtna") << "more signs than it may have";
}
}  // namespace

TEST_F(ScreenTest, LaysOutBoxes) {
    Show(
        "Test/Places  fill\n"
        "  bar        left=10 right=20 top=30 h=100\n"
        "  corner     size=50x60 right=-5 bottom=7\n"
        "  off        size=100x100 x=-200 y=300\n"
        "  row        row gap=10 pad=5,7 top=500\n"
        "    a        size=100x40\n"
        "    none     \n"
        "    gone     size=70x70 hidden\n"
        "    b        size=50x80\n"
        "    own      size=10x10 left=0 top=0\n"
        "  tabs       row left=0 right=0 top=700\n"
        "    one      grow=1 h=10\n"
        "    two      grow=3 h=10\n"
        "  cells      grid=2 gap=10 top=800\n"
        "    c*3      size=100x50\n"
        "    last     size=60x30\n");
    EXPECT_EQ(GetArea("bar"), "10 30 1050 100");
    EXPECT_EQ(GetArea("corner"), "1035 1853 50 60");
    EXPECT_EQ(GetArea("off"), "290 1210 100 100");
    EXPECT_EQ(GetArea("row"), "455 500 170 94") << "ignores empty and hidden boxes";
    EXPECT_EQ(GetArea("a"), "460 527 100 40");
    EXPECT_EQ(GetArea("b"), "570 507 50 80");
    EXPECT_EQ(GetArea("own"), "455 500 10 10");
    EXPECT_EQ(GetArea("two"), "270 700 810 10");
    EXPECT_EQ(GetArea("cells"), "435 800 210 110");
    EXPECT_EQ(GetArea("last"), "565 870 60 30");
    Renderer::SetOffscreenSize(1080, 2400);
    EXPECT_EQ(GetArea("corner"), "1035 2333 50 60") << "a taller phone keeps the width";
}

TEST_F(ScreenTest, KeepsBoxesWhereCodeHasMovedThem) {
    Object& top = Show(
        "Test/Moved fill\n"
        "  a        size=10x10\n");
    Object& a = *top.Find("a");
    Box& box = *a.GetComponent<Box>();
    box.UpdateLayout();
    a.SetWorldPosition({1, 2});
    box.UpdateLayout();
    EXPECT_EQ(GetArea("a"), "635 755 10 10") << "100 pixels are one unit, and y points up";
    box.ResumeAutomaticLayout();
    EXPECT_EQ(GetArea("a"), "535 955 10 10");
}

TEST_F(ScreenTest, ScreenTemplatesCanBeUsedInTheWorld) {
    std::vector<FileError> errors;
    Template::Load(ParseMarkup("Test/Health size=80x10\n  bar fill\n", "test.ui", errors), true, errors);
    Template::Load(ParseMarkup("Test/Fighter\n  health Test/Health y=1.5\n", "test.txt", errors), false, errors);
    Object& fighter = Template::Find("Test/Fighter")->Instantiate(World::GetScene());
    Object& health = *fighter.Find("health");
    EXPECT_EQ(health.WorldPosition().Y, 1.5f) << "in world units";
    EXPECT_FALSE(fighter.GetComponent<Box>());
    EXPECT_EQ(fighter.Find("bar")->GetComponent<Box>()->GetLayoutSize(), (Vec{80, 10}));
}

TEST_F(ScreenTest, FitsTextsIntoTheirBoxes) {
    Object& top = Show(
        "Test/Texts fill\n"
        "  wide      'one two three four five six seven eight nine ten eleven twelve' px=40 w=400\n"
        "  small     'A long word on a small button' px=40 size=300x60\n"
        "  cut       'A very very long word on a tiny button' px=40 size=60x20\n");
    Vec wide = top.Find("wide")->GetComponent<Box>()->GetLayoutSize();
    EXPECT_EQ(wide.X, 400);
    EXPECT_GT(wide.Y, 100) << "the text is wrapped";
    EXPECT_FALSE(top.Find("small")->GetComponent<Text>()->IsTruncated()) << "the text is reduced instead";
    EXPECT_TRUE(top.Find("cut")->GetComponent<Text>()->IsTruncated());
}

TEST_F(ScreenTest, SendsTouchesToTheTopmostControl) {
    Object& top = Show(
        "Test/Fingers  ClickCounter fill\n"
        "  btn         size=200x100 click=OnClick hold=OnHold HoldTime=.2\n"
        "    label     'Go'\n"
        "  other       size=200x100 y=300 click=OnClick\n"
        "  cover       fill=#FF0000 size=40x40 x=-60\n"
        "  over        order=5 hidden\n"
        "    sheet     size=400x400 touch\n");
    ClickCounter& counter = *top.GetComponent<ClickCounter>();
    Steps(StepsUntilTouchable);
    Point middle = GetCenter("btn");
    Tap(middle);
    EXPECT_EQ(counter.Clicks, 1);
    Tap(GetCenter("cover"));
    EXPECT_EQ(counter.Clicks, 1) << "a frame covers the button below";
    Input::HandleFingerDown(0, middle);
    Input::HandleFingerDown(1, GetCenter("other"));
    Input::HandleFingerUp(1);
    EXPECT_EQ(counter.Clicks, 2) << "fingers are independent";
    Input::HandleFingerMove(0, middle + Vec{0, 200});
    Input::HandleFingerUp(0);
    EXPECT_EQ(counter.Clicks, 2) << "released outside of the button";
    Input::HandleFingerDown(0, middle);
    Steps(20);
    Input::HandleFingerUp(0);
    EXPECT_EQ(counter.Holds, 1);
    EXPECT_EQ(counter.Clicks, 2) << "a long press is not a click";
    top.Find("btn")->GetComponent<Button>()->Interactable = false;
    Tap(middle);
    top.Find("over")->SetActive(true);
    Tap(GetCenter("other") + Vec{0, -120});
    EXPECT_EQ(counter.Clicks, 2);
}

TEST_F(ScreenTest, IgnoresTouchesOnControlsThatHaveJustAppeared) {
    Object& top = Show(
        "Test/Seen    ClickCounter fill\n"
        "  btn        size=900x100 click=OnClick PopIn from=.5\n"
        "  sheet      fill touch hidden\n");
    ClickCounter& counter = *top.GetComponent<ClickCounter>();
    Object &btn = *top.Find("btn"), &sheet = *top.Find("sheet");
    Point edge = GetCenter("btn") + Vec{440, 0};
    auto expectAfter = [&](int glance, const char* why) {
        counter.Clicks = 0;
        Steps(glance / 2);
        Tap(edge);
        EXPECT_EQ(counter.Clicks, 0) << why;
        Steps(glance - glance / 2);
        Tap(edge);
        EXPECT_EQ(counter.Clicks, 1) << why << ", and then stood still";
    };
    expectAfter(StepsUntilTouchable, "it has just appeared");
    sheet.SetActive(true);
    Steps(StepsUntilTouchable);
    sheet.SetActive(false);
    expectAfter(StepsUntilTouchable, "it was covered");
    btn.GetComponent<Box>()->Y = 80;
    Steps(StepsUntilTouchable);
    btn.GetComponent<Box>()->Y = 0;
    expectAfter(StepsUntilTouchable, "it has just moved");
    btn.SetActive(false);
    btn.SetActive(true);
    expectAfter(StepsUntilTouchable, "it has just reappeared");
    Steps(10);  // wait until the button has moved back up
    Tap(edge);
    EXPECT_EQ(counter.Clicks, 2) << "a pressed button still accepts touches at its edge";
}

TEST_F(ScreenTest, ButtonsThatTakeAPriceIgnoreTapsThatContinueASeries) {
    constexpr int rest = 46;  // number of steps without taps after which a new series of taps begins
    Object& top = Show(
        "Test/Hammered ClickCounter fill\n"
        "  price       size=900x100 click=OnClick takes=true\n"
        "  gift        size=900x100 y=300 click=OnClick\n"
        "  panel       fill hidden Button click=OnHold\n"
        "  next        size=900x100 hidden click=OnClick takes=true\n");
    ClickCounter& counter = *top.GetComponent<ClickCounter>();
    Object &price = *top.Find("price"), &panel = *top.Find("panel"), &next = *top.Find("next");
    Point at = GetCenter("price"), gift = GetCenter("gift"), elsewhere = at + Vec{300, 0};
    auto tapRepeatedly = [&](Point one, Point other, int interval) {
        counter.Clicks = 0;
        for (int steps = 0; steps < 300; steps += 2 * interval)
            for (Point spot : {one, other}) {
                Tap(spot);
                Steps(interval - 2);
            }
        return counter.Clicks;
    };
    auto tapAway = [&](Point spot) {
        panel.SetActive(true);
        Steps(5);
        Tap(spot);
        panel.SetActive(false);
    };
    for (int interval : {15, 25, 36, 42}) {
        std::string each = "each " + std::to_string(interval) + " steps";
        Steps(rest);
        EXPECT_GT(tapRepeatedly(at, at, interval), 7) << "it was visible all the time";
        tapAway(at);
        EXPECT_EQ(tapRepeatedly(at, at + Vec{60, -40}, interval), 0) << "it was covered for a moment, " << each;
        EXPECT_EQ(tapRepeatedly(at, Point{10, 1900}, interval), 0) << "taps elsewhere do not end the series, " << each;
        next.SetActive(true);
        EXPECT_EQ(tapRepeatedly(at, at, interval), 0) << "the button appeared during the taps, " << each;
        next.SetActive(false);
        Steps(StepsUntilTouchable);
        counter.Clicks = 0;
        Tap(elsewhere);
        EXPECT_EQ(counter.Clicks, 1) << "a tap at a new position is intended";
    }
    Steps(rest);
    counter.Clicks = 0;
    Tap(at + Vec{0, 70});
    Steps(StepsUntilTouchable);
    Tap(at);
    EXPECT_EQ(counter.Clicks, 1) << "a second tap after a near miss is intended";
    Tap(gift);
    tapAway(gift);
    EXPECT_GT(tapRepeatedly(gift, gift, 25), 7) << "buttons that give something accept all taps";

    Steps(rest);
    counter.Clicks = 0;
    Input::HandleFingerDown(1, at);
    tapAway(elsewhere);
    Input::HandleFingerUp(1);
    EXPECT_EQ(counter.Clicks, 0) << "covering a button releases it";
    Steps(rest);
    Tap(at);
    tapAway(at);
    Steps(StepsUntilTouchable);
    Input::HandleFingerDown(0, at);
    Steps(10);
    EXPECT_LT(price.Scale.X, 1) << "the button shows the touch although it may ignore the tap";
    Input::HandleFingerUp(0);
    EXPECT_EQ(counter.Clicks, 1);
}

TEST_F(ScreenTest, ShowsTheJoystickUnderTheFinger) {
    Object& top = Show(
        "Test/Stick     Joystick fill\n"
        "  background   size=200x200 hidden\n");
    Joystick& stick = *top.GetComponent<Joystick>();
    for (int i = 0; i < 2; i++) {
        Input::HandleFingerDown(0, {300, 1500});
        EXPECT_EQ(GetArea("background"), "200 1400 200 200");
        Input::HandleFingerUp(0);
    }
    Input::HandleFingerDown(0, {300, 1500});
    top.SetActive(false);
    top.SetActive(true);
    EXPECT_EQ(stick.Direction(), Vec());
    Input::HandleFingerMove(0, {900, 1500});
    EXPECT_EQ(stick.Direction(), (Vec{1, 0})) << "a finger that is still down continues to steer";
    Input::ReleaseFingersAndKeys();
    Input::HandleFingerMove(0, {300, 1500});
    EXPECT_EQ(stick.Direction(), Vec()) << "the mouse moves without a pressed button";
}

TEST_F(ScreenTest, JoystickTurnsAfterAShortWayBackAndRestsNearItsCenter) {
    Object& top = Show(
        "Test/Drag      Joystick fill\n"
        "  background   size=200x200 hidden\n");
    Joystick& stick = *top.GetComponent<Joystick>();
    struct {
        float FingerX;  // pixels
        int Steps;      // how long the finger has been there
        int Direction;  // -1 = left, 1 = right, 0 = the hero stands still
        const char* Reason;
    } cases[] = {{302, 0, 0, "a thumb always rolls a little"},
                 {312, 0, 0, "the finger has to leave the dead zone"},
                 {315, 0, 1, "the finger has left the dead zone"},
                 {310, 30, 1, "a trembling finger does not stop the hero"},
                 {306, 3, 1, "the finger may only be crossing the middle"},
                 {307, 5, 0, "the finger rests in the middle"},
                 {312, 0, 0, "the finger has to leave the dead zone again"},
                 {800, 0, 1, "a long stroke"},
                 {760, 30, 1, "a short way back"},
                 {750, 5, 1, "the finger crosses the middle of the dragged ring"},
                 {741, 0, -1, "the hero turns after 59 pixels, without standing still"},
                 {100, 0, -1, "a long stroke back"},
                 {159, 0, 1, "the ring was dragged to the left, too"}};
    Input::HandleFingerDown(0, {300, 1500});
    for (auto& c : cases) {
        SCOPED_TRACE(c.Reason);
        Input::HandleFingerMove(0, {c.FingerX, 1500});
        Steps(c.Steps);
        const float x = stick.Direction().X;
        EXPECT_EQ((x > 0) - (x < 0), c.Direction);
    }
    EXPECT_EQ(GetArea("background"), "50 1400 200 200") << "the ring is visible where the center is";
    Input::HandleFingerMove(0, {150, 1500});
    Input::HandleFingerUp(0);
    EXPECT_EQ(stick.Direction(), Vec()) << "a release stops the hero at once, even in the middle";
}

TEST_F(ScreenTest, JoystickKeepsItsDirectionWhileItIsHidden) {
    Object& top = Show("Test/Hidden  Joystick fill\n");
    Joystick& stick = *top.GetComponent<Joystick>();
    Input::HandleFingerDown(0, {300, 1500});
    Input::HandleFingerMove(0, {800, 1500});
    Input::HandleFingerMove(0, {800, 1200});
    const Vec direction = stick.Direction();
    EXPECT_GT(direction.Y, .98f);
    top.SetActive(false);
    Steps(60);
    EXPECT_EQ(stick.Direction(), Vec());
    top.SetActive(true);
    Steps(60);
    EXPECT_NEAR(stick.Direction().Y, direction.Y, .001) << "the finger has not moved";
    Input::HandleFingerUp(0);
    Input::HandleFingerDown(0, {600, 1500});
    EXPECT_EQ(stick.Direction(), Vec()) << "a new touch has a new center";
    Input::HandleFingerMove(0, {900, 1500});
    top.SetActive(false);
    Input::HandleFingerDown(0, {600, 1500});
    Input::HandleFingerMove(0, {600, 1400});
    top.SetActive(true);
    Steps(1);
    EXPECT_EQ(stick.Direction(), (Vec{0, 1})) << "a new touch at the same point, while the joystick is hidden";
    Input::ReleaseFingersAndKeys();
}

// The second tap of a double tap on a button can hit the joystick, after the panel with the button has closed.
TEST_F(ScreenTest, JoystickDistinguishesATapFromAThumbThatWantsToSteer) {
    Joystick& stick = *Show("Test/Tapped  Joystick fill\n").GetComponent<Joystick>();
    struct {
        float Movement;  // pixels
        int Steps;       // how long the finger is down
        bool IsInUse;
    } cases[] = {{0, 6, false}, {18, 6, false}, {25, 1, true}, {0, 13, true}};
    for (auto& c : cases) {
        SCOPED_TRACE(testing::Message() << c.Movement << " pixels, " << c.Steps << " steps");
        Input::HandleFingerDown(0, {300, 1500});
        Input::HandleFingerMove(0, {300 + c.Movement, 1500});
        Steps(c.Steps);
        EXPECT_EQ(stick.IsInUse(), c.IsInUse);
        Input::HandleFingerUp(0);
        EXPECT_FALSE(stick.IsInUse());
    }
    Input::HandleKeyDown(Key::Left);
    EXPECT_TRUE(stick.IsInUse());
    Input::ReleaseFingersAndKeys();
}

TEST_F(ScreenTest, JoystickFollowsTheFingerThatSteers) {
    Joystick& stick = *Show("Test/Steering  Joystick fill\n").GetComponent<Joystick>();
    auto drag = [this](int id, Point from, Point to) {
        Input::HandleFingerDown(id, from);
        for (float t : {.25f, .5f, .75f, 1.f}) {
            Steps(1);
            Input::HandleFingerMove(id, from + (to - from) * t);
        }
        Steps(60);
    };
    drag(0, {300, 1500}, {420, 1500});
    drag(1, {800, 1500}, {760, 1500});
    EXPECT_EQ(stick.Direction(), (Vec{1, 0})) << "another finger moves a little";
    Input::ReleaseFingersAndKeys();
    drag(0, {300, 1500}, {370, 1500});
    drag(1, {800, 1500}, {760, 1500});
    EXPECT_GT(stick.Direction().X, .6f) << "although the first finger has moved only a little";
    Input::ReleaseFingersAndKeys();
    drag(0, {300, 1500}, {325, 1500});
    drag(1, {800, 1500}, {680, 1500});
    EXPECT_EQ(stick.Direction(), (Vec{-1, 0})) << "the finger that has moved farther steers";
    Input::HandleFingerUp(1);
    Steps(1);
    EXPECT_GT(stick.Direction().X, 0) << "it is the only remaining finger";
    Input::ReleaseFingersAndKeys();
}

TEST_F(ScreenTest, ScrollingDoesNotClickButtons) {
    Object& top = ShowList("Scroll");
    ClickCounter& counter = *top.GetComponent<ClickCounter>();
    auto& scroll = *top.Find("view")->GetComponent<Scroll>();
    EXPECT_EQ(GetArea("item"), "340 710 400 100");
    Swipe({540, 960}, {0, -200}, 20);
    Steps(120);
    EXPECT_EQ(counter.Clicks, 0);
    EXPECT_GT(scroll.GetOffset(), 150);
    EXPECT_EQ(GetArea("item"), "340 " + std::to_string(int(std::lround(710 - scroll.GetOffset()))) + " 400 100");
    Tap({540, 960});
    EXPECT_EQ(counter.Clicks, 1);
    Tap({540, 1300});
    EXPECT_EQ(counter.Clicks, 1) << "no touches outside of the view";
    scroll.ScrollTo(1e9f);
    Steps(30);
    EXPECT_EQ(scroll.GetOffset(), 500);
    Swipe({540, 960}, {0, -200});
    Steps(120);
    EXPECT_NEAR(scroll.GetOffset(), 500, .1f) << "scrolls back from beyond the end";
}

TEST_F(ScreenTest, ListsScrollWhileAnotherFingerRestsOnThem) {
    auto& scroll = *ShowList("Hands").Find("view")->GetComponent<Scroll>();
    // After 30 steps, the buttons in the list accept touches, so the finger is on a button.
    for (int stepsBeforeTouch : {0, 30}) {
        scroll.ScrollTo(0, 0);
        Steps(stepsBeforeTouch);
        Input::HandleFingerDown(1, {540, 1150});
        Input::HandleFingerDown(0, {540, 960});
        for (int i = 1; i <= 10; i++) {
            Input::HandleFingerMove(0, {540, 960 - 15.f * float(i)});
            Input::HandleFingerMove(1, {540, 1150 + float(i % 2)});
            Steps(1);
            EXPECT_LE(scroll.GetOffset(), 15 * i);
        }
        EXPECT_GT(scroll.GetOffset(), 100);
        Input::ReleaseFingersAndKeys();
    }
}

TEST_F(ScreenTest, ShowPageTurnsThePageEvenIfAFingerRestsOnIt) {
    MagneticScroll& zones = ShowPages("Resting");
    Steps(60);
    float first = zones.GetOffset();
    Input::HandleFingerDown(1, {700, 960});
    Steps(60);
    zones.ShowPage(1);
    for (int i = 0; i < 60; i++) {
        Input::HandleFingerMove(1, {700.f + float(i % 2), 960});
        Steps(1);
    }
    Input::HandleFingerUp(1);
    Steps(60);
    EXPECT_NEAR(zones.GetOffset(), first + 620, 5) << "the finger trembles all the time";
    Input::ReleaseFingersAndKeys();
}

TEST_F(ScreenTest, PagesSnapToTheCenter) {
    MagneticScroll& zones = ShowPages("Standing");
    EXPECT_EQ(GetArea("page"), "240 760 600 400");
    Swipe({700, 960}, {-150, 0});
    Steps(60);
    EXPECT_EQ(zones.GetPageIndex(), 1);
    EXPECT_EQ(GetArea("page"), "-380 760 600 400");
    Swipe({700, 960}, {-350, 0}, 60);
    Steps(60);
    EXPECT_EQ(zones.GetPageIndex(), 2) << "a slow drag ends at the nearest page";
    zones.ShowPage(0);
    Steps(60);
    Input::HandleFingerDown(0, {700, 960});
    for (int i = 1; i <= 6; i++) Input::HandleFingerMove(0, {700 - 25.f * float(i), 960});
    Input::HandleFingerUp(0);
    Steps(60);
    EXPECT_EQ(zones.GetPageIndex(), 1) << "a slow machine receives the whole swipe in one step";
    zones.ShowPage(99);
    Steps(60);
    EXPECT_EQ(zones.GetPageIndex(), 4);
}

TEST_F(ScreenTest, ShowsOnlyOnePageInWideViews) {
    Object& top = Show(
        "Test/WidePages fill\n"
        "  zones       MagneticScroll fades fill\n"
        "    pages     row gap=400\n"
        "      first   size=600x600\n"
        "      second  size=600x600\n"
        "      third   size=600x600\n");
    auto& zones = *top.Find("zones")->GetComponent<MagneticScroll>();
    auto seen = [&] {
        std::string text;
        for (const char* page : {"first", "second", "third"})
            if (Screens::FindVisibleUiBox(*top.Find(page))) text += std::string(page) + " ";
        return text;
    };
    Steps(1);
    Renderer::SetOffscreenSize(1920, 1080);
    Steps(1);
    EXPECT_EQ(seen(), "first ");
    EXPECT_NEAR(GetCenter("first").X, Screen::Size().X / 2, 1);
    zones.ShowPage(1);
    Steps(3);
    EXPECT_EQ(seen(), "first second ") << "while the page changes";
    Steps(30);
    EXPECT_EQ(seen(), "second ");
}

TEST_F(ScreenTest, SlideInStartsOutsideOfTheScreen) {
    Show(
        "Test/Slides  fill\n"
        "  left       SlideIn x=300 size=200x100\n"
        "  right      SlideIn from=Right size=1000x100\n");
    for (auto [w, h] : {std::pair{1080, 1920}, {1440, 1920}, {1920, 1080}}) {
        Renderer::SetOffscreenSize(w, h);
        for (const char* name : {"left", "right"}) {
            screen->Find(name)->SetActive(false);
            screen->Find(name)->SetActive(true);
        }
        float width = Screen::Size().X;
        auto bounds = [&](const char* name) {
            return Screens::FindVisibleUiBox(*screen->Find(name))->GetScreenBounds();
        };
        EXPECT_LT(bounds("left").MaxX(), 0) << w;
        EXPECT_GT(bounds("right").X, width) << w;
        Steps(30);
        EXPECT_NEAR(bounds("left").Center().X, width / 2 + 300, 1) << w;
        EXPECT_NEAR(bounds("right").Center().X, width / 2, 1) << w;
    }
}

TEST_F(ScreenTest, ProgressBarsStartAtTheirFirstValue) {
    Object& top = Show(
        "Test/Bar     ProgressBar size=400x40\n"
        "  progress   fill=#FFFFFF amount=.25\n");
    auto& bar = *top.GetComponent<ProgressBar>();
    bar.SetValue(0);
    Steps(1);
    EXPECT_EQ(bar.progress->Amount, 0);
    bar.SetValue(1);
    Steps(1);
    EXPECT_LT(bar.progress->Amount, .5f) << "the bar is animated";
    Steps(30);
    EXPECT_EQ(bar.progress->Amount, 1);
}

TEST_F(ScreenTest, LongListsCreateOnlyVisibleRows) {
    Object& top = Show(
        "Test/Entry  ClickCounter size=400x100\n"
        "Test/List   fill\n"
        "  view      Scroll size=400x450\n"
        "    rows    list=Test/Entry\n");
    auto& list = *top.Find("rows")->GetComponent<RowList>();
    auto entries = [&] {
        std::string text;
        for (int i = 0; i < 1000; i++)
            if (Object* row = list.FindVisibleRow(i))
                text += std::to_string(row->GetComponent<ClickCounter>()->Entry) + " ";
        return text;
    };
    list.SetCount(1000);
    EXPECT_EQ(entries(), "0 1 2 3 4 ");
    list.ScrollToEntry(500);
    EXPECT_EQ(entries(), "500 501 502 503 504 ");
    EXPECT_EQ(list.GetFirstVisibleIndex(), 500);
    EXPECT_LE(top.Find("rows")->Children().size(), 6u);
    list.ScrollToEntry(-1);
    list.SetCount(2);
    EXPECT_EQ(entries(), "0 1 ");
    list.SetCount(0);
    EXPECT_EQ(entries(), "");
}

TEST_F(ScreenTest, FillRowsShowsExactlyTheGivenRows) {
    Object& top = Show(
        "Test/Row     ClickCounter size=10x10\n"
        "Test/Filled  fill\n"
        "  content    row\n"
        "    sample*2 Test/Row\n");
    Object& content = *top.Find("content");
    auto fill = [&](std::vector<int> rows) {
        FillRows(content, *Template::Find("Test/Row"), rows,
                 [](ClickCounter& counter, int row) { counter.Clicks = row; });
        std::string shown;
        for (auto& child : content.Children())
            if (child->IsSelfActive()) shown += std::to_string(child->GetComponent<ClickCounter>()->Clicks) + " ";
        return shown;
    };
    EXPECT_EQ(fill({4, 5, 6}), "4 5 6 ");
    EXPECT_EQ(fill({7}), "7 ");
    EXPECT_EQ(fill({}), "");
    EXPECT_EQ(fill({1, 2, 3, 4}), "1 2 3 4 ");
}

TEST_F(ScreenTest, TranslatesTextsIntoTheCurrentLanguage) {
    Object& top = Show("Test/Terms 'x'\n");
    Text& text = *top.GetComponent<Text>();
    text.SetTerm("Nothing says {0}", {7});
    EXPECT_EQ(text.GetShownText(), "Nothing says 7") << "a term without a translation is shown unchanged";
    EXPECT_FALSE(Language::HasTranslation("Nothing says {0}"));
    text.SetTerm("Settings");
    ASSERT_TRUE(Language::SetCurrent("vi"));
    EXPECT_EQ(text.GetShownText(), "Cài đặt");
    EXPECT_FALSE(Language::SetCurrent("xx"));
    Language::SetCurrent("en");
    Language::UseFirstSupported({"fr", "vi", "en"});
    EXPECT_EQ(Language::GetCurrent(), "vi") << "the first supported language";
    Language::UseFirstSupported({"fr"});
    EXPECT_EQ(Language::GetCurrent(), "vi");
    Language::SetCurrent("en");
    EXPECT_EQ(text.GetShownText(), "Settings");
}
