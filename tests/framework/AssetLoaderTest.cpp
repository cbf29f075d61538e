/*
 * Checks that requests for the same type and address share one load, that a failure is reported
 * once, and that cancelling affects a single caller. TestAsset::Load takes its number from loads
 * when it starts and then waits for canFinish, so a test can act while requests are pending and
 * later tell from Number which load made an asset. Both variables outlive a test, so the fixture's
 * constructor resets them.
 */
#include <gtest/gtest.h>

#include "framework/AssetLoader.h"

namespace {
int loads = 0;
bool canFinish = false;

// Kind exists just to make distinct types, so that one address can be requested as two different
// assets.
template <int Kind>
struct TestAsset {
    int Number = 0;
    static Task<TestAsset> Load(std::string address) {
        int number = ++loads;
        co_await WaitUntil{[] { return canFinish; }};
        if (address == "nowhere") throw std::runtime_error("lost");
        co_return TestAsset{number};
    }
};

struct AssetLoaderTest : testing::Test {
    AssetLoaderTest() {
        loads = 0;
        canFinish = false;
        loader.OnLoadFailed = [this](const LoadError& error) { failedAddresses.push_back(error.Address); };
    }
    auto Load(const char* address, std::stop_token cancel = {}) {
        return loader.LoadAsync<TestAsset<0>>(address, cancel);
    }
    static void UpdateTasks() {
        for (int i = 0; i < 4; i++) Tasks::Update();
    }
    static void FinishLoading() {
        canFinish = true;
        UpdateTasks();
    }

    AssetLoader loader;
    std::vector<std::string> failedAddresses;
};
}  // namespace

TEST_F(AssetLoaderTest, LoadsEachAssetOnceUntilItIsUnloaded) {
    auto first = Load("a"), second = Load("a");
    EXPECT_FALSE(second.IsDone());
    FinishLoading();
    EXPECT_EQ(first.Get()->Number, 1);
    EXPECT_EQ(second.Get()->Number, 1);
    EXPECT_EQ(Load("a").Get()->Number, 1);
    // The type is part of the identity of an asset: "a" is already loaded as Kind 0, yet Kind 1
    // starts load number 2.
    EXPECT_EQ(loader.LoadAsync<TestAsset<1>>("a").Get()->Number, 2);
    loader.Unload<TestAsset<0>>("never asked for");
    loader.Unload<TestAsset<0>>("a");
    EXPECT_EQ(Load("a").Get()->Number, 3);
}

TEST_F(AssetLoaderTest, ReportsErrorsOnceAndRetries) {
    auto first = Load("nowhere"), second = Load("nowhere");
    FinishLoading();
    EXPECT_FALSE(first.Get());
    EXPECT_FALSE(second.Get());
    EXPECT_EQ(failedAddresses, std::vector<std::string>{"nowhere"});
    // A failure is not kept as the result for the address, so this request starts a second load.
    Load("nowhere");
    EXPECT_EQ(loads, 2);
}

TEST_F(AssetLoaderTest, CancelsOnlyTheCallersRequest) {
    std::stop_source cancelSource;
    auto continued = Load("a"), cancelledShared = Load("a", cancelSource.get_token()),
         cancelledOwn = Load("b", cancelSource.get_token());
    cancelSource.request_stop();
    UpdateTasks();
    EXPECT_FALSE(cancelledShared.Get());
    EXPECT_FALSE(cancelledOwn.Get());
    // "a" still has a caller waiting, so its load goes on; "b" lost its sole caller and is
    // reported.
    EXPECT_EQ(failedAddresses, std::vector<std::string>{"b"});
    FinishLoading();
    EXPECT_TRUE(continued.Get());
    // Numbers 1 and 2 went to the first loads of "a" and "b", so 3 shows that "b" was started
    // anew.
    EXPECT_EQ(Load("b").Get()->Number, 3);
}
