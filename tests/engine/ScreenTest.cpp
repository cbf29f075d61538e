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
// Counts what it is told.
class Ear : public Component, public ListRow {
public:
    int Clicks = 0, Holds = 0, Entry = -1;
    FIELDS(Clicks)
    ACTIONS(OnClick, OnHold)
    void OnClick() { Clicks++; }
    void OnHold() { Holds++; }
    void onUpdateItem(int index) override { Entry = index; }
};
COMPONENT(Ear)

class ScreenTest : public testing::Test {
protected:
    ScreenTest() {
        Renderer::SetOffscreenSize(1080, 1920);
        World::ReplaceScene("test");
        screen = &World::GetScene().AddChild("screen");
        screen->Add<Screen>();
    }
    ~ScreenTest() override { Renderer::SetOffscreenSize(1080, 1920); }
    // Makes the one template of a text. Names must not come twice.
    Object& Show(const std::string& text) {
        std::vector<FileError> faults;
        auto lines = ParseMarkup(text, "test.ui", faults);
        std::string name = lines.back().Name;
        Template::Load(std::move(lines), true, faults);
        for (auto& f : faults) ADD_FAILURE() << f.ToText();
        return Template::Find(name)->Instantiate(*screen);
    }
    // Ten buttons that an Ear hears, of which half are in view.
    Object& ShowList(const std::string& name) {
        return Show("Test/" + name +
                    " Ear\n"
                    "  view      Scroll size=400x500\n"
                    "    items   column\n"
                    "      item*10 size=400x100 click=OnClick\n");
    }
    // Five pages, at the first one.
    MagneticScroll& ShowPages(const std::string& name) {
        Object& top = Show("Test/" + name +
                           " fill\n"
                           "  zones       MagneticScroll size=1000x500\n"
                           "    pages     row gap=20\n"
                           "      page*5  size=600x400\n");
        auto& zones = *top.Find("zones")->Get<MagneticScroll>();
        zones.ShowPage(0, 0);
        return zones;
    }
    // Where an object is on the screen, as "x y w h" in whole pixels.
    std::string Place(const std::string& name) {
        Object* o = screen->Find(name);
        auto seen = o ? Screens::FindVisibleBox(*o) : std::nullopt;
        if (!seen) return "not seen";
        Rect r = seen->GetScreenBounds();
        std::string text;
        for (float f : {r.X, r.Y, r.W, r.H}) text += (text.empty() ? "" : " ") + std::to_string(int(std::lround(f)));
        return text;
    }
    Point Middle(const std::string& name) {
        return Screens::FindVisibleBox(*screen->Find(name))->GetScreenBounds().Center();
    }
    void Tap(Point at) {
        Input::FingerDown(0, at);
        Steps(2);
        Input::FingerUp(0);
    }
    void Swipe(Point from, Vec way, int steps = 6) {
        Input::FingerDown(0, from);
        for (int i = 1; i <= steps; i++) {
            Input::FingerMove(0, from + way * (float(i) / float(steps)));
            StepWorld();
        }
        Input::FingerUp(0);
    }
    void Steps(int n) {
        while (n-- > 0) StepWorld();
    }
    static constexpr int Glance = 21;  // steps until what stands there counts as seen
    Object* screen;
};
// As Vietnamese players write: until the word is done, each letter may change it.
TEST_F(ScreenTest, AFieldHoldsWhatAnInputMethodIsStillMaking) {
    Show("WritingTest fill\n  code size=500x90 TextField Longest=8\n    label ''");
    Steps(30);
    Tap(Middle("code"));
    auto* field = TextField::GetFocused();
    ASSERT_TRUE(field);
    field->TypeText("A ");
    for (const char* made : {"v", "vi", "viê", "việ"}) field->SetComposition(made);
    EXPECT_EQ(field->Value(), "A việ");
    EXPECT_EQ(field->Owner().FindInChildren<Text>()->GetShownText(), "A việ");
    field->TypeText("việt");
    EXPECT_EQ(field->Value(), "A việt");
    field->SetComposition("nam");
    TextField::CommitComposition();
    EXPECT_EQ(field->Value(), "A việtna") << "more signs than it may have";
}
}  // namespace

TEST_F(ScreenTest, BoxesStandWhereTheySay) {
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
    EXPECT_EQ(Place("bar"), "10 30 1050 100");
    EXPECT_EQ(Place("corner"), "1035 1853 50 60");
    EXPECT_EQ(Place("off"), "290 1210 100 100");
    EXPECT_EQ(Place("row"), "455 500 170 94") << "what has no size takes no gap, and what is hidden no room";
    EXPECT_EQ(Place("a"), "460 527 100 40");
    EXPECT_EQ(Place("b"), "570 507 50 80");
    EXPECT_EQ(Place("own"), "455 500 10 10");
    EXPECT_EQ(Place("two"), "270 700 810 10");
    EXPECT_EQ(Place("cells"), "435 800 210 110");
    EXPECT_EQ(Place("last"), "565 870 60 30");
    Renderer::SetOffscreenSize(1080, 2400);
    EXPECT_EQ(Place("corner"), "1035 2333 50 60") << "a taller phone keeps the width";
}

TEST_F(ScreenTest, WhatOthersMoveStaysThere) {
    Object& top = Show(
        "Test/Moved fill\n"
        "  a        size=10x10\n");
    Object& a = *top.Find("a");
    Box& box = *a.Get<Box>();
    box.UpdateLayout();
    a.SetWorldPosition({1, 2});
    box.UpdateLayout();
    EXPECT_EQ(Place("a"), "635 755 10 10") << "100 pixels are a unit, and up is up";
    box.ReturnToLayout();
    EXPECT_EQ(Place("a"), "535 955 10 10");
}

TEST_F(ScreenTest, PiecesOfScreensStandInTheWorldToo) {
    std::vector<FileError> faults;
    Template::Load(ParseMarkup("Test/Health size=80x10\n  bar fill\n", "test.ui", faults), true, faults);
    Template::Load(ParseMarkup("Test/Fighter\n  health Test/Health y=1.5\n", "test.txt", faults), false, faults);
    Object& fighter = Template::Find("Test/Fighter")->Instantiate(World::GetScene());
    Object& health = *fighter.Find("health");
    EXPECT_EQ(health.WorldPosition().Y, 1.5f) << "in units of the world";
    EXPECT_FALSE(fighter.Get<Box>());
    EXPECT_EQ(fighter.Find("bar")->Get<Box>()->GetLayoutSize(), (Vec{80, 10}));
}

TEST_F(ScreenTest, TextsFitTheirBoxes) {
    Object& top = Show(
        "Test/Texts fill\n"
        "  wide      'one two three four five six seven eight nine ten eleven twelve' px=40 w=400\n"
        "  small     'A long word on a small button' px=40 size=300x60\n"
        "  cut       'A very very long word on a tiny button' px=40 size=60x20\n");
    Vec wide = top.Find("wide")->Get<Box>()->GetLayoutSize();
    EXPECT_EQ(wide.X, 400);
    EXPECT_GT(wide.Y, 100) << "it breaks into lines";
    EXPECT_FALSE(top.Find("small")->Get<Text>()->IsTruncated()) << "it gets smaller instead";
    EXPECT_TRUE(top.Find("cut")->Get<Text>()->IsTruncated());
}

TEST_F(ScreenTest, FingersReachTheTopmost) {
    Object& top = Show(
        "Test/Fingers  Ear fill\n"
        "  btn         size=200x100 click=OnClick hold=OnHold HoldTime=.2\n"
        "    label     'Go'\n"
        "  other       size=200x100 y=300 click=OnClick\n"
        "  cover       fill=#FF0000 size=40x40 x=-60\n"
        "  over        order=5 hidden\n"
        "    sheet     size=400x400 touch\n");
    Ear& ear = *top.Get<Ear>();
    Steps(Glance);
    Point middle = Middle("btn");
    Tap(middle);
    EXPECT_EQ(ear.Clicks, 1);
    Tap(Middle("cover"));
    EXPECT_EQ(ear.Clicks, 1) << "a frame covers what is below";
    Input::FingerDown(0, middle);
    Input::FingerDown(1, Middle("other"));
    Input::FingerUp(1);
    EXPECT_EQ(ear.Clicks, 2) << "each finger for itself";
    Input::FingerMove(0, middle + Vec{0, 200});
    Input::FingerUp(0);
    EXPECT_EQ(ear.Clicks, 2) << "let go elsewhere";
    Input::FingerDown(0, middle);
    Steps(20);
    Input::FingerUp(0);
    EXPECT_EQ(ear.Holds, 1);
    EXPECT_EQ(ear.Clicks, 2) << "a long press is no click";
    top.Find("btn")->Get<Button>()->Interactable = false;
    Tap(middle);
    top.Find("over")->SetActive(true);
    Tap(Middle("other") + Vec{0, -120});
    EXPECT_EQ(ear.Clicks, 2);
}

TEST_F(ScreenTest, AFingerReachesOnlyWhatHasBeenSeen) {
    Object& top = Show(
        "Test/Seen    Ear fill\n"
        "  btn        size=900x100 click=OnClick PopIn from=.5\n"
        "  sheet      fill touch hidden\n");
    Ear& ear = *top.Get<Ear>();
    Object &btn = *top.Find("btn"), &sheet = *top.Find("sheet");
    Point edge = Middle("btn") + Vec{440, 0};
    auto expectAfter = [&](int glance, const char* why) {
        ear.Clicks = 0;
        Steps(glance / 2);
        Tap(edge);
        EXPECT_EQ(ear.Clicks, 0) << why;
        Steps(glance - glance / 2);
        Tap(edge);
        EXPECT_EQ(ear.Clicks, 1) << why << ", and then stood still";
    };
    expectAfter(Glance, "it has just opened");
    sheet.SetActive(true);
    Steps(Glance);
    sheet.SetActive(false);
    expectAfter(Glance, "it was covered");
    btn.Get<Box>()->Y = 80;
    Steps(Glance);
    btn.Get<Box>()->Y = 0;
    expectAfter(Glance, "it was elsewhere");
    btn.SetActive(false);
    btn.SetActive(true);
    expectAfter(Glance, "it has opened again");
    Steps(10);  // it comes up again
    Tap(edge);
    EXPECT_EQ(ear.Clicks, 2) << "a button that sinks is still where it was, at its edge too";
}

TEST_F(ScreenTest, WhatTakesIsMeantOnlyIfItStoodThereWhenTheTapsBegan) {
    constexpr int rest = 46;  // steps after which taps begin anew
    Object& top = Show(
        "Test/Hammered Ear fill\n"
        "  price       size=900x100 click=OnClick takes=true\n"
        "  gift        size=900x100 y=300 click=OnClick\n"
        "  panel       fill hidden Button click=OnHold\n"
        "  next        size=900x100 hidden click=OnClick takes=true\n");
    Ear& ear = *top.Get<Ear>();
    Object &price = *top.Find("price"), &panel = *top.Find("panel"), &next = *top.Find("next");
    Point at = Middle("price"), gift = Middle("gift"), elsewhere = at + Vec{300, 0};
    auto hammer = [&](Point one, Point other, int apart) {
        ear.Clicks = 0;
        for (int steps = 0; steps < 300; steps += 2 * apart)
            for (Point spot : {one, other}) {
                Tap(spot);
                Steps(apart - 2);
            }
        return ear.Clicks;
    };
    auto tapAway = [&](Point spot) {
        panel.SetActive(true);
        Steps(5);
        Tap(spot);
        panel.SetActive(false);
    };
    for (int apart : {15, 25, 36, 42}) {
        std::string each = "each " + std::to_string(apart) + " steps";
        Steps(rest);
        EXPECT_GT(hammer(at, at, apart), 7) << "it has stood there all the time";
        tapAway(at);
        EXPECT_EQ(hammer(at, at + Vec{60, -40}, apart), 0) << "it was covered meanwhile, " << each;
        EXPECT_EQ(hammer(at, Point{10, 1900}, apart), 0) << "another thumb is no rest, " << each;
        next.SetActive(true);
        EXPECT_EQ(hammer(at, at, apart), 0) << "this has come up under the taps, " << each;
        next.SetActive(false);
        Steps(Glance);
        ear.Clicks = 0;
        Tap(elsewhere);
        EXPECT_EQ(ear.Clicks, 1) << "who taps where he has not tapped before means it";
    }
    Steps(rest);
    ear.Clicks = 0;
    Tap(at + Vec{0, 70});
    Steps(Glance);
    Tap(at);
    EXPECT_EQ(ear.Clicks, 1) << "who has missed it by a hair means it";
    Tap(gift);
    tapAway(gift);
    EXPECT_GT(hammer(gift, gift, 25), 7) << "what gives may be taken at once";

    Steps(rest);
    ear.Clicks = 0;
    Input::FingerDown(1, at);
    tapAway(elsewhere);
    Input::FingerUp(1);
    EXPECT_EQ(ear.Clicks, 0) << "a thumb that rests there has let go when it was covered";
    Steps(rest);
    Tap(at);
    tapAway(at);
    Steps(Glance);
    Input::FingerDown(0, at);
    Steps(10);
    EXPECT_LT(price.Scale.X, 1) << "what a tap does not reach feels it all the same";
    Input::FingerUp(0);
    EXPECT_EQ(ear.Clicks, 1);
}

TEST_F(ScreenTest, TheStickComesUpUnderTheFinger) {
    Object& top = Show(
        "Test/Stick     Joystick fill\n"
        "  background   size=200x200 hidden\n");
    Joystick& stick = *top.Get<Joystick>();
    for (int i = 0; i < 2; i++) {
        Input::FingerDown(0, {300, 1500});
        EXPECT_EQ(Place("background"), "200 1400 200 200");
        Input::FingerUp(0);
    }
    Input::FingerDown(0, {300, 1500});
    top.SetActive(false);
    top.SetActive(true);
    EXPECT_EQ(stick.Direction(), Vec());
    Input::FingerMove(0, {900, 1500});
    EXPECT_EQ(stick.Direction(), (Vec{1, 0})) << "a finger that stayed down steers on";
    Input::ReleaseAll();
    Input::FingerMove(0, {300, 1500});
    EXPECT_EQ(stick.Direction(), Vec()) << "the mouse moves on, with no button pressed";
}

TEST_F(ScreenTest, TheStickStaysWithTheThumbThatSteers) {
    Joystick& stick = *Show("Test/Steering  Joystick fill\n").Get<Joystick>();
    auto drag = [this](int id, Point from, Point to) {
        Input::FingerDown(id, from);
        for (float t : {.25f, .5f, .75f, 1.f}) {
            Steps(1);
            Input::FingerMove(id, from + (to - from) * t);
        }
        Steps(60);
    };
    drag(0, {300, 1500}, {420, 1500});
    drag(1, {800, 1500}, {760, 1500});
    EXPECT_EQ(stick.Direction(), (Vec{1, 0})) << "another finger slides on the glass";
    Input::ReleaseAll();
    drag(0, {300, 1500}, {370, 1500});
    drag(1, {800, 1500}, {760, 1500});
    EXPECT_GT(stick.Direction().X, .6f) << "though he steers gently";
    Input::ReleaseAll();
    drag(0, {300, 1500}, {325, 1500});
    drag(1, {800, 1500}, {680, 1500});
    EXPECT_EQ(stick.Direction(), (Vec{-1, 0})) << "a palm that has rolled steers nothing";
    Input::FingerUp(1);
    Steps(1);
    EXPECT_GT(stick.Direction().X, 0) << "it is the only one now";
    Input::ReleaseAll();
}

TEST_F(ScreenTest, ScrollingIsNoPressing) {
    Object& top = ShowList("Scroll");
    Ear& ear = *top.Get<Ear>();
    auto& scroll = *top.Find("view")->Get<Scroll>();
    EXPECT_EQ(Place("item"), "340 710 400 100");
    Swipe({540, 960}, {0, -200}, 20);
    Steps(120);
    EXPECT_EQ(ear.Clicks, 0);
    EXPECT_GT(scroll.GetOffset(), 150);
    EXPECT_EQ(Place("item"), "340 " + std::to_string(int(std::lround(710 - scroll.GetOffset()))) + " 400 100");
    Tap({540, 960});
    EXPECT_EQ(ear.Clicks, 1);
    Tap({540, 1300});
    EXPECT_EQ(ear.Clicks, 1) << "outside of the view there is nothing to press";
    scroll.ScrollTo(1e9f);
    Steps(30);
    EXPECT_EQ(scroll.GetOffset(), 500);
    Swipe({540, 960}, {0, -200});
    Steps(120);
    EXPECT_NEAR(scroll.GetOffset(), 500, .1f) << "it comes back from beyond its end";
}

TEST_F(ScreenTest, AListFollowsOneFingerThoughAnotherRestsOnIt) {
    auto& scroll = *ShowList("Hands").Find("view")->Get<Scroll>();
    for (int seen : {0, 30}) {  // the second time on a button
        scroll.ScrollTo(0, 0);
        Steps(seen);
        Input::FingerDown(1, {540, 1150});
        Input::FingerDown(0, {540, 960});
        for (int i = 1; i <= 10; i++) {
            Input::FingerMove(0, {540, 960 - 15.f * float(i)});
            Input::FingerMove(1, {540, 1150 + float(i % 2)});
            Steps(1);
            EXPECT_LE(scroll.GetOffset(), 15 * i);
        }
        EXPECT_GT(scroll.GetOffset(), 100);
        Input::ReleaseAll();
    }
}

TEST_F(ScreenTest, PagesTurnThoughAFingerRestsOnThem) {
    MagneticScroll& zones = ShowPages("Resting");
    Steps(60);
    float first = zones.GetOffset();
    Input::FingerDown(1, {700, 960});
    Steps(60);
    zones.ShowPage(1);
    for (int i = 0; i < 60; i++) {
        Input::FingerMove(1, {700.f + float(i % 2), 960});
        Steps(1);
    }
    Input::FingerUp(1);
    Steps(60);
    EXPECT_NEAR(zones.GetOffset(), first + 620, 5) << "trembling throughout";
    Input::ReleaseAll();
}

TEST_F(ScreenTest, PagesStandInTheMiddle) {
    MagneticScroll& zones = ShowPages("Standing");
    EXPECT_EQ(Place("page"), "240 760 600 400");
    Swipe({700, 960}, {-150, 0});
    Steps(60);
    EXPECT_EQ(zones.GetPage(), 1);
    EXPECT_EQ(Place("page"), "-380 760 600 400");
    Swipe({700, 960}, {-350, 0}, 60);
    Steps(60);
    EXPECT_EQ(zones.GetPage(), 2) << "a slow drag goes to the nearest";
    zones.ShowPage(0);
    Steps(60);
    Input::FingerDown(0, {700, 960});
    for (int i = 1; i <= 6; i++) Input::FingerMove(0, {700 - 25.f * float(i), 960});
    Input::FingerUp(0);
    Steps(60);
    EXPECT_EQ(zones.GetPage(), 1) << "a slow machine sees the whole swipe at once";
    zones.ShowPage(99);
    Steps(60);
    EXPECT_EQ(zones.GetPage(), 4);
}

TEST_F(ScreenTest, InAWideViewOnePageStandsAlone) {
    Object& top = Show(
        "Test/WidePages fill\n"
        "  zones       MagneticScroll fades fill\n"
        "    pages     row gap=400\n"
        "      first   size=600x600\n"
        "      second  size=600x600\n"
        "      third   size=600x600\n");
    auto& zones = *top.Find("zones")->Get<MagneticScroll>();
    auto seen = [&] {
        std::string text;
        for (const char* page : {"first", "second", "third"})
            if (Screens::FindVisibleBox(*top.Find(page))) text += std::string(page) + " ";
        return text;
    };
    Steps(1);
    Renderer::SetOffscreenSize(1920, 1080);
    Steps(1);
    EXPECT_EQ(seen(), "first ");
    EXPECT_NEAR(Middle("first").X, Screen::Size().X / 2, 1);
    zones.ShowPage(1);
    Steps(3);
    EXPECT_EQ(seen(), "first second ") << "while one takes the other's place";
    Steps(30);
    EXPECT_EQ(seen(), "second ");
}

TEST_F(ScreenTest, WhatSlidesInComesFromBeyondTheScreen) {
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
        auto bounds = [&](const char* name) { return Screens::FindVisibleBox(*screen->Find(name))->GetScreenBounds(); };
        EXPECT_LT(bounds("left").MaxX(), 0) << w;
        EXPECT_GT(bounds("right").X, width) << w;
        Steps(30);
        EXPECT_NEAR(bounds("left").Center().X, width / 2 + 300, 1) << w;
        EXPECT_NEAR(bounds("right").Center().X, width / 2, 1) << w;
    }
}

TEST_F(ScreenTest, ABarBeginsWhereItIsFirstSet) {
    Object& top = Show(
        "Test/Bar     ProgressBar size=400x40\n"
        "  progress   fill=#FFFFFF amount=.25\n");
    auto& bar = *top.Get<ProgressBar>();
    bar.SetValue(0);
    Steps(1);
    EXPECT_EQ(bar.progress->Amount, 0);
    bar.SetValue(1);
    Steps(1);
    EXPECT_LT(bar.progress->Amount, .5f) << "it moves";
    Steps(30);
    EXPECT_EQ(bar.progress->Amount, 1);
}

TEST_F(ScreenTest, LongListsMakeOnlyTheRowsThatAreSeen) {
    Object& top = Show(
        "Test/Entry  Ear size=400x100\n"
        "Test/List   fill\n"
        "  view      Scroll size=400x450\n"
        "    rows    list=Test/Entry\n");
    auto& list = *top.Find("rows")->Get<RowList>();
    auto entries = [&] {
        std::string text;
        for (int i = 0; i < 1000; i++)
            if (Object* row = list.FindRow(i)) text += std::to_string(row->Get<Ear>()->Entry) + " ";
        return text;
    };
    list.SetCount(1000);
    EXPECT_EQ(entries(), "0 1 2 3 4 ");
    list.ScrollTo(500);
    EXPECT_EQ(entries(), "500 501 502 503 504 ");
    EXPECT_EQ(list.GetFirstVisibleIndex(), 500);
    EXPECT_LE(top.Find("rows")->Children().size(), 6u);
    list.ScrollTo(-1);
    list.SetCount(2);
    EXPECT_EQ(entries(), "0 1 ");
    list.SetCount(0);
    EXPECT_EQ(entries(), "");
}

TEST_F(ScreenTest, FillShowsExactlyTheseRows) {
    Object& top = Show(
        "Test/Row     Ear size=10x10\n"
        "Test/Filled  fill\n"
        "  content    row\n"
        "    sample*2 Test/Row\n");
    Object& content = *top.Find("content");
    auto fill = [&](std::vector<int> rows) {
        FillRows(content, *Template::Find("Test/Row"), rows, [](Ear& ear, int row) { ear.Clicks = row; });
        std::string shown;
        for (auto& child : content.Children())
            if (child->IsSelfActive()) shown += std::to_string(child->Get<Ear>()->Clicks) + " ";
        return shown;
    };
    EXPECT_EQ(fill({4, 5, 6}), "4 5 6 ");
    EXPECT_EQ(fill({7}), "7 ");
    EXPECT_EQ(fill({}), "");
    EXPECT_EQ(fill({1, 2, 3, 4}), "1 2 3 4 ");
}

TEST_F(ScreenTest, TermsAreShownInThePlayersLanguage) {
    Object& top = Show("Test/Terms 'x'\n");
    Text& text = *top.Get<Text>();
    text.SetTerm("Nothing says {0}", {7});
    EXPECT_EQ(text.GetShownText(), "Nothing says 7") << "a missing term shows itself";
    EXPECT_FALSE(Language::HasText("Nothing says {0}"));
    text.SetTerm("Settings");
    ASSERT_TRUE(Language::Set("vi"));
    EXPECT_EQ(text.GetShownText(), "Cài đặt");
    EXPECT_FALSE(Language::Set("xx"));
    Language::Set("en");
    Language::SetFirstSupported({"fr", "vi", "en"});
    EXPECT_EQ(Language::GetCurrent(), "vi") << "the first that the game speaks";
    Language::SetFirstSupported({"fr"});
    EXPECT_EQ(Language::GetCurrent(), "vi");
    Language::Set("en");
    EXPECT_EQ(text.GetShownText(), "Settings");
}
