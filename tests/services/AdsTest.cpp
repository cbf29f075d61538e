/*
 * Checks ad loading, rewarded-ad callbacks, error conversion, ad pacing and the reports of
 * purchases and events, in game time that the tests step by hand. The loading tests join adapters
 * to one ExponentialCooldown through AutoRequest and read the load times from a vector that
 * FailingBanner fills. The reporting tests open Preferences in a folder of their own and read the
 * results back through Journal.
 */
#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>

#include "engine/base/Time.h"
#include "engine/device/Preferences.h"
#include "framework/UnbiasedTime.h"
#include "save/player/General.h"
#include "save/run/Zone.h"
#include "services/ads/AdPacing.h"
#include "services/ads/AdsManager.h"
#include "services/ads/AutoRequest.h"
#include "services/ads/Mediation.h"
#include "services/ads/NullAds.h"
#include "services/analytics/AnalyticServices.h"
#include "services/analytics/Journal.h"
#include "services/analytics/PurchaseRevenue.h"
#include "tests/support/Profile.h"

namespace {
void AdvanceTime(double seconds) {
    // Sixty steps make one second, so 5 seconds are 300 steps. Tasks run after each step, because
    // one big jump would run them only at its end.
    for (long steps = std::lround(seconds * 60); steps > 0; steps--) {
        Time::AdvanceOneStep();
        Tasks::Update();
    }
}

// A banner whose first three loads fail immediately.
struct FailingBanner : IBannerAdapter {
    explicit FailingBanner(std::vector<long>& loadTimes) : loadTimes(loadTimes) {}
    void Load() override {
        loadTimes.push_back(std::lround(Time::Now() - startTime));
        // The new load is already counted here, so loads one to three fail and the fourth reports
        // nothing, which ends the retries.
        if (loadTimes.size() < 4) OnLoadFailed.Raise({});
    }
    std::vector<long>& loadTimes;
    double startTime = Time::Now();
};

TEST(Ads, RetryDelayGrowsToItsMaximumAndPausesWithTheGame) {
    std::vector<long> loadTimes;
    ExponentialCooldown retryDelay(3, 2);
    AutoRequest<IBannerAdapter> banner(retryDelay, std::make_unique<FailingBanner>(loadTimes));
    retryDelay.Request();
    retryDelay.Request();
    // The banner noted its start time before the pause, so a first load at 2 seconds shows that
    // the 5 paused seconds do not count.
    ScopedHold paused = Time::Pause();
    AdvanceTime(5);
    EXPECT_TRUE(loadTimes.empty());
    paused.Release();
    AdvanceTime(30);
    EXPECT_EQ(loadTimes, (std::vector<long>{2, 2 + 4, 6 + 8, 14 + 8}));
}

TEST(Ads, CallsEachCallbackOnceInALaterFrame) {
    int callCounts[2] = {};
    // Both ads are requested in the same frame, so the second request must not replace the first
    // callback.
    for (int& callCount : callCounts) AdsManager::ShowRewardedAdEvenToMembers([&](bool) { callCount++; }, "R_SpecItem");
    EXPECT_EQ(callCounts[0] + callCounts[1], 0);
    AdvanceTime(1);
    EXPECT_EQ(callCounts[0], 1);
    EXPECT_EQ(callCounts[1], 1);
}

TEST(Ads, SuccessOfAnyFormatResetsTheSharedDelay) {
    std::vector<long> loadTimes;
    ExponentialCooldown retryDelay(3, 2);
    AutoRequest<IAppOpenAdapter> appOpen(retryDelay, std::make_unique<NullAppOpenAdapter>());
    AutoRequest<IBannerAdapter> banner(retryDelay, std::make_unique<FailingBanner>(loadTimes));
    retryDelay.Request();
    AdvanceTime(30);
    // The delay stays at 2 seconds because the app-open adapter succeeds on the same cooldown;
    // without those resets the times would be 2, 6, 14 and 22.
    EXPECT_EQ(loadTimes, (std::vector<long>{2, 4, 6, 8}));
}

TEST(Ads, ConvertsNetworkErrors) {
    using enum AdErrorCode;
    // The first element must spell out std::pair, since the element type of the list is deduced
    // from it.
    for (auto [code, expected] : {std::pair{204, NoAdToShow}, {-1009, NoInternet}, {-1001, ServerResponseFailed}})
        EXPECT_EQ(ToErrorCode(code, nullptr).ErrorCode, expected);
    EXPECT_EQ(ToErrorCode(-4205, nullptr).Message, "Unknown reason.");
}

using AdPacingTest = Profile;

TEST_F(AdPacingTest, ResetsTheLevelCountWhenAnAdWouldBeDue) {
    // CountLevel carries over between calls, so the order of the expectations matters: it rises to
    // 3 in zone 0, and the fourth call resets it at exactly 60 seconds.
    auto getCountAfter = [](int zone, int level, int secondsSinceAd) {
        Live::Zone.Zone = zone;
        Live::Zone.Level = level;
        Save::General.LastTimeWatchReward = UnbiasedTime::UtcNow().AddSeconds(-secondsSinceAd);
        AdPacing::CheckShowAdsFull();
        return Save::General.CountLevel;
    };
    EXPECT_EQ(getCountAfter(0, 3, 600), 1);
    EXPECT_EQ(getCountAfter(0, 4, 600), 2) << "too early in the campaign";
    EXPECT_EQ(getCountAfter(0, 5, 59), 3) << "too soon after a rewarded ad";
    EXPECT_EQ(getCountAfter(0, 5, 60), 0);
    EXPECT_EQ(getCountAfter(1, 0, 600), 1) << "too few levels";
    EXPECT_EQ(getCountAfter(1, 1, 600), 0);
}

class RevenueReportTest : public testing::Test {
protected:
    RevenueReportTest() {
        Clock::StartSimulatedClocks(DateTime(2026, 3, 1));  // in a simulation, services do not wait for a time server
        std::filesystem::create_directories(folder);
        Preferences::Open(folder + "/preferences.db");
    }
    ~RevenueReportTest() {
        // Must come first, because the open database lies in the folder that is deleted next.
        Preferences::Close();
        std::filesystem::remove_all(folder);
    }
    std::string folder = testing::TempDir() + "reports-" + std::to_string(getpid());
};

TEST_F(RevenueReportTest, ReportsOnlyRealPurchases) {
    StoreProduct product{"gems", 4.99, "EUR"};
    for (const char* receipt : {"", "[]", R"({"Sandbox":true,"OrderId":"test"})", R"({"OrderId":"order"})",
                                R"({"TransactionID":"paid","Sandbox":true})"})
        TrackRevenue({"gems", receipt}, &product);
    TrackRevenue({"other", R"({"TransactionID":"unknown"})"}, nullptr);
    auto lines = Journal::ReadLines();
    ASSERT_EQ(lines.size(), 2u);
    // The reported revenue is 75% of the price: 4.99 * 0.75 = 3.7425.
    EXPECT_NE(lines[0].find(R"("TransactionId":"order","Revenue":3.7425)"), std::string::npos) << lines[0];
    EXPECT_NE(lines[1].find(R"("TransactionId":"paid")"), std::string::npos);
}

TEST_F(RevenueReportTest, ReportsTextsAndNumbersOfEvents) {
    Architecture services;
    services.StartServices();
    Value::Map parameters = {{"zone", 3}, {"won", true}, {"hero", "Max"}};
    services.GetService<IFirebaseAnalyticService>()->LogEvent("level", parameters);
    EXPECT_EQ(Journal::ReadLines().back(), R"({"to":"Analytics","what":"level","zone":3,"hero":"Max"})");
    parameters.emplace_back("zone", 4);
    services.GetService<IAdjustAnalyticService>()->LogEvent("level", parameters);
    // Here numbers become text, names are sorted, and the first of the two zone entries counts.
    EXPECT_NE(Journal::ReadLines().back().find(R"("Parameters":{"hero":"Max","zone":"3"})"), std::string::npos);
}
}  // namespace
