#include <gtest/gtest.h>

#include "content/Content.h"
#include "engine/Step.h"
#include "engine/base/Time.h"
#include "engine/screen/Button.h"
#include "engine/screen/Image.h"
#include "engine/screen/Input.h"
#include "engine/screen/Screen.h"
#include "engine/screen/Text.h"
#include "engine/world/Template.h"
#include "engine/world/World.h"
#include "panels/SceneRoot.h"
#include "panels/UINoti.h"
#include "panels/UISceneLoader.h"
#include "panels/dialogs/ShowToast.h"
#include "panels/dialogs/UIConfirm.h"
#include "panels/dialogs/UIPower.h"
#include "panels/dialogs/UIToast.h"
#include "panels/dialogs/UIWaitting.h"
#include "panels/dialogs/UIWarning.h"
#include "panels/rewards/CurrencyBar.h"
#include "panels/rewards/Pay.h"
#include "panels/rewards/RewardList.h"
#include "panels/rewards/UIDummy.h"
#include "panels/rewards/UIReward.h"
#include "save/Loot.h"
#include "save/player/General.h"
#include "save/player/User.h"
#include "save/store/PiggyBank.h"
#include "services/store/PurchaseService.h"
#include "tests/support/PlayedSounds.h"
#include "tests/support/Templates.h"

namespace {
// A notification dot that is visible while `IsWaiting` is true.
struct TestNoti : UINoti {
    bool IsWaiting = false;
    bool HasNoti() override { return IsWaiting; }
};
COMPONENT(TestNoti, UINoti);

// Counts simulation steps while it is open.
struct TestClock : UIBackableView {
    int Steps = 0;
    void Show() override {
        UIBackableView::Show();
        RunWhileOpen(Count());
    }
    Routine Count() {
        for (;; co_await NextStep()) Steps++;
    }
};
COMPONENT(TestClock, UIBackableView);

class PanelTest : public testing::Test {
protected:
    PanelTest() {
        LoadScreens();
        static std::vector<FileError> errors = [] {
            std::vector<FileError> loadErrors = LoadContent("assets/tables");
            Template::Load(ParseMarkup("Test/Scene       Screen SceneRoot UISceneLoader contentTrans=popups\n"
                                       "  a              UIBackableView\n"
                                       "    content      hidden\n"
                                       "  b              UIBackableView\n"
                                       "    content      hidden\n"
                                       "  clock          TestClock\n"
                                       "    content      hidden\n"
                                       "  confirm        UIConfirm\n"
                                       "  toast          UIToast\n"
                                       "  waitting       UIWaitting\n"
                                       "  warning        UIWarning autoHide=true\n"
                                       "  reward         UIReward\n"
                                       "  power          UIPower\n"
                                       "  popups         fill\n"
                                       "  diamonds       CurrencyBar Counter type=Diamond\n"
                                       "  list           RewardList Area=1020x400 grid=5 gap=10 x=0 y=0\n"
                                       "  link           UINotiLink content=lit\n"
                                       "    childs\n"
                                       "      one        TestNoti content=dot\n"
                                       "        dot      hidden\n"
                                       "      two        TestNoti content=dot\n"
                                       "        dot      hidden\n"
                                       "    lit          hidden\n"
                                       "Test/Popup       UIBackableView\n"
                                       "  content        hidden\n"
                                       "Test/NoPanel     fill\n",
                                       "test.ui", loadErrors),
                           true, loadErrors);
            return loadErrors;
        }();
        for (auto& f : errors) ADD_FAILURE() << f.ToText();
        World::ReplaceScene("test");
        scene = &Template::Find("Test/Scene")->Instantiate(World::GetScene());
        backButton = &SceneRoot::GetCurrent()->AndroidBackButton;
        StepWorld();
    }
    template <class T = UIBackableView>
    T& Panel(const char* name) {
        return *scene->Find(name)->GetComponent<T>();
    }
    void Back() {
        Run(backButton->GetInputDelay() + Time::Step);
        PressBack();
    }
    void PressBack() {
        Input::HandleKeyDown(Key::Escape);
        StepWorld();
        Input::HandleKeyUp(Key::Escape);
    }
    void Run(double seconds) {
        for (int i = 0; i < int(seconds * 60 + .5); i++) StepWorld();
    }
    Object* scene;
    AndroidBackButton* backButton;
};
}  // namespace

TEST_F(PanelTest, ScreensHaveNoTemplateErrors) {
    for (auto& error : Template::FindErrors())
        if (error.File.starts_with("assets/")) ADD_FAILURE() << error.ToText();
}

TEST_F(PanelTest, BackKeyClosesLastOpenedPanelFirst) {
    int handledPresses = 0;
    auto &a = Panel("a"), &b = Panel("b");
    backButton->Add(*scene, [&] {
        handledPresses++;
        return false;
    });
    a.Show();
    b.Show();
    b.Show();
    EXPECT_EQ(backButton->ToString(), "Scene,a,b,b,");
    backButton->IsDisable = true;
    Back();
    backButton->IsDisable = false;
    EXPECT_TRUE(b.IsActive()) << "the back key is disabled";
    Back();
    EXPECT_EQ(backButton->ToString(), "Scene,a,") << "both entries of the panel must be removed";
    EXPECT_FALSE(b.content->IsActive());
    PressBack();
    EXPECT_TRUE(a.IsActive()) << "a press must be ignored until the player has seen the new top panel";
    a.Owner().Destroy();
    StepWorld();
    Back();
    EXPECT_EQ(handledPresses, 1) << "the press must reach the entry below the destroyed panel";
    EXPECT_EQ(backButton->GetHandlerCount(), 1) << "an entry must stay if its callback returns false";
}

TEST_F(PanelTest, OpenRoutineStopsWhenPanelCloses) {
    auto& clock = Panel<TestClock>("clock");
    clock.Show();
    clock.Show();
    clock.Steps = 0;
    Run(.5);
    EXPECT_EQ(clock.Steps, 30) << "the second routine must replace the first";
    clock.Hide();
    Run(.5);
    EXPECT_EQ(clock.Steps, 30);
}

TEST_F(PanelTest, DialogRunsEachCallbackAtMostOnce) {
    auto& confirm = Panel<UIConfirm>("confirm");
    std::string answers;
    auto ask = [&](ConfirmType type) {
        confirm.OnShow(
            type, "Notice", "Really?", true, [&] { answers += "y"; }, [&] { answers += "n"; });
    };
    ask(ConfirmType::NoYes);
    Gradient green = confirm.buttonYes->GetComponent<Image>()->Fill;
    Back();
    EXPECT_EQ(answers, "n");
    EXPECT_EQ(backButton->GetHandlerCount(), 0);
    ask(ConfirmType::YesNo);
    EXPECT_NE(confirm.buttonYes->GetComponent<Image>()->Fill, green);
    confirm.buttonYes->ClickIfEnabled();
    confirm.OnClickYes();
    EXPECT_EQ(answers, "ny") << "each callback must run at most once";
    confirm.OnShow(
        ConfirmType::YesNo, "Notice", "Again?", false, [&] { ask(ConfirmType::YesNo); }, {}, true);
    EXPECT_EQ(confirm.txtDescription->GetShownText(), "Again?");
    confirm.OnClickYes();
    EXPECT_TRUE(confirm.IsActive()) << "a callback must be able to open the next question";
}

TEST_F(PanelTest, RepeatedTapsDoNotAnswerNewDialog) {
    auto& confirm = Panel<UIConfirm>("confirm");
    int answers = 0;
    auto answer = [&] { answers++; };
    auto ask = [&] { confirm.OnShow(ConfirmType::YesNo, "Notice", "Really?", true, answer, answer); };
    for (Button* button : {confirm.buttonYes, confirm.buttonNo}) {
        ask();
        Point at = Screens::FindVisibleUiBox(button->Owner())->GetScreenBounds().Center();
        confirm.Hide();
        Run(1);
        answers = 0;
        auto tap = [&](double pause) {
            Run(pause);
            Input::HandleFingerDown(0, at);
            Run(.05);
            Input::HandleFingerUp(0);
        };
        tap(0);
        ask();
        for (double pause : {.2, .4, .5}) tap(pause);
        EXPECT_EQ(answers, 0);
        at = Screens::FindVisibleUiBox(button->Owner())->GetScreenBounds().Center();  // the dialog may have moved
        tap(.8);
        EXPECT_EQ(answers, 1);
    }
}

TEST_F(PanelTest, PopUpsAreCreatedOnlyOnce) {
    auto& loader = UISceneLoader::S();
    std::vector<UIBackableView*> shown;
    for (const char* path : {"Test/Popup", "Test/Popup", "Test/Nothing", "Test/NoPanel"})
        loader.LoadUI(path, [&](UIBackableView& panel) { shown.push_back(&panel); });
    EXPECT_TRUE(shown.empty()) << "a new pop-up appears one step later";
    Run(.1);
    ASSERT_EQ(shown.size(), 2u);
    EXPECT_EQ(shown[0], shown[1]);
    Back();
    EXPECT_FALSE(shown[0]->IsActive());
    loader.LoadUI("Test/Popup");
    EXPECT_TRUE(shown[0]->IsActive());
    EXPECT_EQ(loader.FindOrCreatePanel("Test/Popup"), shown[0]);
}

TEST_F(PanelTest, OnlyExplanationsStayLongerThanASecond) {
    auto& toast = Panel<UIToast>("toast");
    for (const char* message :
         {"Defeat more enemies to unlock this reward", "Hạ thêm kẻ địch để nhận phần thưởng này"}) {
        toast.Show(message);
        Run(.9);
        EXPECT_TRUE(toast.m_ObjContent->IsSelfActive()) << message;
        Run(.2);
        EXPECT_FALSE(toast.m_ObjContent->IsSelfActive()) << message;
    }
    toast.Show("You're wearing your strongest gear. To switch to a rarer piece, reset the old one first.");
    Run(2.5);
    EXPECT_TRUE(toast.m_ObjContent->IsSelfActive()) << "nobody can read this in a second";
}

TEST_F(PanelTest, TemporaryMessagesCloseByThemselves) {
    auto& toast = Panel<UIToast>("toast");
    toast.Show("one", 1);
    Run(.8);
    toast.Show("two", 1);
    Run(.8);
    EXPECT_TRUE(toast.m_ObjContent->IsSelfActive()) << "a new text must be visible for its full duration";
    EXPECT_EQ(toast.m_TxtContent->GetShownText(), "two");
    Run(.3);
    EXPECT_FALSE(toast.m_ObjContent->IsSelfActive());
    toast.Set(1000);
    toast.Power(1300, 300, true);
    EXPECT_TRUE(Panel<Component>("objPower").Owner().IsSelfActive());
    Run(2);
    EXPECT_FALSE(Panel<Component>("objPower").Owner().IsSelfActive());

    auto& waitting = Panel<UIWaitting>("waitting");
    waitting.Show(-1);
    Run(10);
    EXPECT_TRUE(waitting.content->IsSelfActive());
    waitting.Show(2);
    Run(2.1);
    EXPECT_FALSE(waitting.content->IsSelfActive());

    On::WarningEnemy.Post(nullptr);
    EXPECT_TRUE(Panel<UIWarning>("warning").content->IsSelfActive());
    Run(2.1);
    EXPECT_FALSE(Panel<UIWarning>("warning").content->IsSelfActive());
}

TEST_F(PanelTest, RewardIconsAppearOneAfterAnother) {
    auto& reward = Panel<UIReward>("reward");
    int closed = 0;
    std::vector<LootData> rewards = {
        {CurrencyType::Coin, 1200}, LootData(LootType::Magnet), FragmentData{false, EquipmentType::Ring, 5}};
    reward.ShowReward(rewards, false, "", true, [&] { closed++; });
    auto icons = reward.lootContent->Owner().FindComponentsInChildren<UIRewardItem>();
    ASSERT_EQ(icons.size(), 2u) << "a magnet has no icon";
    EXPECT_EQ(icons[0]->txtAmount->GetShownText(), "X1.2k");
    EXPECT_EQ(icons[1]->txtAmount->GetShownText(), "5");
    Run(.3);
    EXPECT_FALSE(reward.tap2ContinueBtn->IsSelfActive());
    Run(.2);
    EXPECT_TRUE(reward.tap2ContinueBtn->IsSelfActive());
    EXPECT_EQ(icons[1]->Owner().Scale, (Vec{1, 1}));
    Back();
    EXPECT_EQ(closed, 1);
    reward.ShowReward(rewards, false, "", true);
    Back();
    EXPECT_EQ(closed, 1) << "the callback must not run again when the pop-up is reused";
}

TEST_F(PanelTest, RandomRewardIsShownAsGranted) {
    auto& reward = Panel<UIReward>("reward");
    std::map<EquipmentType, int> before = Save::User.Fragment;
    reward.ShowReward({FragmentData{.Random = true, .Amount = 40}}, true, "");
    std::map<std::string, int> shown, granted;
    for (auto* icon : reward.lootContent->Owner().FindComponentsInChildren<UIRewardItem>())
        shown[icon->imgIcon->Pic.Name()] = std::stoi(icon->txtAmount->GetShownText());
    for (auto [type, number] : Save::User.Fragment)
        if (number != before[type]) granted["Fragment/Icon" + GetEnumName(type)] = number - before[type];
    EXPECT_EQ(shown, granted);
}

TEST_F(PanelTest, PowerAnimatesToNewValue) {
    auto& power = Panel<UIPower>("power");
    auto shown = [&power] {
        std::string text = power.txtPower->GetShownText();
        return std::stoi(text.substr(text.find(": ") + 2));
    };
    for (auto [from, to] : {std::pair(100, 700), std::pair(700, 100)}) {
        power.Set(from, 0);
        power.Set(to, 0, true);
        Run(.2);
        EXPECT_GT(shown(), 100) << "to " << to;
        EXPECT_LT(shown(), 700) << "to " << to;
        Run(1);
        EXPECT_EQ(shown(), to);
    }
    power.Set(150, 50);
    EXPECT_TRUE(power.txtPower->GetShownText().ends_with("<color=#40FF85>(+50)</color>"));
    power.Set(100, -50);
    EXPECT_TRUE(power.txtPower->GetShownText().ends_with("<color=#FF0000>(-50)</color>"));
}

TEST_F(PanelTest, ReusedRewardIconsResetTheirLook) {
    Object& parent = *scene->Find("popups");
    CurrencyData coins{CurrencyType::Coin, 1200};
    auto* hero = UIRewardItem::Spawn({LootType::Hero, 4}, parent, RewardLook::Animated);
    EXPECT_FALSE(hero->imgFrame->Owner().IsSelfActive());
    EXPECT_TRUE(UIRewardItem::Spawn({LootType::Pet, 0}, parent, RewardLook::NewFrame))
        << "must fall back to the plain look";

    auto* round = UIRewardItem::Spawn(coins, parent, RewardLook::NewFrame);
    EXPECT_EQ(round->txtAmount->GetShownText(), "1.2k");
    round->SetCurrency(coins, "3/5", {1, 0, 0, 1});
    EXPECT_EQ(round->txtAmount->GetShownText(), "<color=#FF0000FF>3/5</color>");
    round->Motion(true);
    Run(.05);
    EXPECT_NE(round->imgIcon->Owner().Rotation, 0);

    UIRewardItem::ReplaceIcons({coins}, parent, RewardLook::NewFrame);
    Run(.05);
    EXPECT_EQ(round->imgIcon->Owner().Rotation, 0);
    EXPECT_EQ(round->txtAmount->GetShownText(), "1.2k");
}

TEST_F(PanelTest, CounterIncludesGainAfterIconsArrive) {
    auto& counter = Panel<CurrencyBar>("diamonds");
    uint64_t before = Save::User.Currency[CurrencyType::Diamond];
    auto shown = [&] { return std::stoull(counter.valueText->GetShownText()); };
    EXPECT_EQ(shown(), before);
    Save::User.IncreaseCurrency(CurrencyType::Diamond, 55);
    counter.AnimateGain(55, {}, IconArrival::OneByOne);
    Run(.3);
    EXPECT_EQ(shown(), before) << "the icons are still flying";
    Run(3.7);
    EXPECT_EQ(shown(), before + 55);
    Save::User.SubtractCurrency(CurrencyType::Diamond, 5);
    Run(.5);
    EXPECT_EQ(shown(), before + 50);
}

TEST_F(PanelTest, CurrencyIconsStartAtTheGivenPositionEvenIfTheCounterMoves) {
    auto& counter = Panel<CurrencyBar>("diamonds");
    const Point from{1, 2};
    counter.AnimateGain(1, from);
    counter.GetComponent<Box>()->X = 395;
    Run(.1);
    EXPECT_NEAR(World::GetScene().FindComponentInChildren<UIDummy>()->Owner().WorldPosition().X, from.X, 1);
}

TEST_F(PanelTest, CurrencyIconsReturnToTheirStartBeforeTheyFlyToTheCounter) {
    constexpr float jumpDuration = .5f, returnDuration = .4f;  // seconds
    const Point start{1, 2};
    Panel<CurrencyBar>("diamonds").AnimateGain(10, start);
    const auto icons = World::GetScene().FindComponentsInChildren<UIDummy>();
    ASSERT_EQ(icons.size(), 10u);
    Run(jumpDuration);
    for (const auto* icon : icons) EXPECT_GT((icon->Owner().WorldPosition() - start).Length(), .15f);
    Run(returnDuration);
    for (const auto* icon : icons) EXPECT_LT((icon->Owner().WorldPosition() - start).Length(), .05f);
}

// The second gain is shown while the icons of the first gain are still flying.
TEST_F(PanelTest, CounterIncludesGainOnlyAfterItWasShown) {
    auto& counter = Panel<CurrencyBar>("diamonds");
    auto& popup = Panel<UIReward>("reward");
    const uint64_t before = Save::User.Currency[CurrencyType::Diamond];
    auto shown = [&] { return std::stoull(counter.valueText->GetShownText()) - before; };
    Utils::GrantUnclaimedRewards({CurrencyData{CurrencyType::Diamond, 30}});
    Run(1);
    EXPECT_EQ(shown(), 0u);
    popup.ShowReward({CurrencyData{CurrencyType::Diamond, 5}}, true, "");
    Run(1);
    EXPECT_EQ(shown(), 0u);
    popup.Hide();
    popup.ShowReward(std::exchange(Save::General.UnseenRewards, {}), false, "");
    Run(3);
    EXPECT_EQ(shown(), 5u);
    popup.Hide();
    Run(3);
    EXPECT_EQ(shown(), 35u);
}

TEST_F(PanelTest, DotsUpdateAfterRecordChangesAndEverySecond) {
    auto &one = Panel<TestNoti>("one"), &two = Panel<TestNoti>("two");
    Object& link = *scene->Find("lit");
    auto lit = [&] {
        return std::array{one.content->IsSelfActive(), two.content->IsSelfActive(), link.IsSelfActive()};
    };
    EXPECT_EQ(lit(), (std::array{false, false, false}));
    one.IsWaiting = two.IsWaiting = true;
    On::RecordsChanged.Post();
    EXPECT_EQ(lit(), (std::array{true, true, true}));
    one.IsWaiting = false;
    Run(1.1);
    EXPECT_EQ(lit(), (std::array{false, true, true}));
    two.IsWaiting = false;
    Run(1.1);
    EXPECT_EQ(lit(), (std::array{false, false, false}));
}

TEST_F(PanelTest, OnlyRefusalsPlayTheirSound) {
    const PlayedSounds sounds({"deny"});
    const std::vector<std::string> silence, refusal{"deny"};
    ShowNotice("Copy ID to clipboard");
    EXPECT_EQ(sounds.Take(), silence);
    ShowToast("Maximum upgrade");
    EXPECT_EQ(sounds.Take(), refusal);
    Run(.1);  // immediate repeats are silent
    constexpr uint64_t moreThanAnyoneOwns = 1'000'000'000'000;
    EXPECT_FALSE(Pay({CurrencyType::Coin, moreThanAnyoneOwns}));
    EXPECT_EQ(sounds.Take(), refusal);
}

TEST_F(PanelTest, PurchasesThatMayStillSucceedAreNoRefusals) {
    const PlayedSounds sounds({"deny"});
    for (const PurchaseStatus status : {PurchaseStatus::ExistingPurchasePending, PurchaseStatus::Unknown}) {
        On::PurchaseFailed.Post({.ErrorType = status});
        EXPECT_EQ(sounds.Take(), std::vector<std::string>{}) << GetEnumName(status);
    }
    On::PurchaseFailed.Post({.ErrorType = PurchaseStatus::PaymentDeclined});
    EXPECT_EQ(sounds.Take(), std::vector<std::string>{"deny"});
}

TEST_F(PanelTest, ShrinksRewardsUntilAllFitIntoTheirArea) {
    auto& list = Panel<RewardList>("list");
    constexpr float fullSize = 196, smallestSize = 98, tolerance = .1f;  // pixels
    for (int count : {4, 11, 20, 27}) {
        SCOPED_TRACE(count);
        list.ShowRewards(std::vector<LootData>(count, CurrencyData{CurrencyType::Coin, 5}));
        Run(4);
        const Vec listSize = list.GetComponent<Box>()->GetLayoutSize();
        EXPECT_LE(listSize.X, list.Area.X + tolerance);
        EXPECT_LE(listSize.Y, list.Area.Y + tolerance);
        const auto icons = list.Owner().FindComponentsInChildren<UIRewardItem>();
        EXPECT_EQ(int(icons.size()), count);
        for (auto* icon : icons) {
            const float iconSize = fullSize * icon->Owner().Scale.X;
            const Vec distance = icon->Owner().WorldPosition() - list.Owner().WorldPosition();
            EXPECT_GE(iconSize, smallestSize);
            EXPECT_LE(std::abs(distance.X) + iconSize / 2, listSize.X / 2 + tolerance);
            EXPECT_LE(std::abs(distance.Y) + iconSize / 2, listSize.Y / 2 + tolerance);
        }
        list.ClearIcons();
    }
}
