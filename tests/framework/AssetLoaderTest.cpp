#include <gtest/gtest.h>

#include "framework/AssetLoader.h"

namespace {
int loads = 0;
bool hasArrived = false;

template <int Kind>
struct Parcel {
    int Number = 0;
    static Task<Parcel> Load(std::string address) {
        int number = ++loads;
        co_await WaitUntil{[] { return hasArrived; }};
        if (address == "nowhere") throw std::runtime_error("lost");
        co_return Parcel{number};
    }
};

struct Assets : testing::Test {
    Assets() {
        loads = 0;
        hasArrived = false;
        loader.OnLoadFailed = [this](const LoadError& error) { failed.push_back(error.Address); };
    }
    auto Ask(const char* address, std::stop_token cancel = {}) { return loader.LoadAsync<Parcel<0>>(address, cancel); }
    static void Wait() {
        for (int i = 0; i < 4; i++) Tasks::Update();
    }
    static void Deliver() {
        hasArrived = true;
        Wait();
    }

    AssetLoader loader;
    std::vector<std::string> failed;
};
}  // namespace

TEST_F(Assets, AreLoadedOnceForEachAddressAndKindUntilUnloaded) {
    auto first = Ask("a"), second = Ask("a");
    EXPECT_FALSE(second.IsDone());
    Deliver();
    EXPECT_EQ(first.Get()->Number, 1);
    EXPECT_EQ(second.Get()->Number, 1);
    EXPECT_EQ(Ask("a").Get()->Number, 1);
    EXPECT_EQ(loader.LoadAsync<Parcel<1>>("a").Get()->Number, 2);
    loader.Unload<Parcel<0>>("never asked for");
    loader.Unload<Parcel<0>>("a");
    EXPECT_EQ(Ask("a").Get()->Number, 3);
}

TEST_F(Assets, AFailureIsReportedOnceAndTriedAgain) {
    auto first = Ask("nowhere"), second = Ask("nowhere");
    Deliver();
    EXPECT_FALSE(first.Get());
    EXPECT_FALSE(second.Get());
    EXPECT_EQ(failed, std::vector<std::string>{"nowhere"});
    Ask("nowhere");
    EXPECT_EQ(loads, 2);
}

TEST_F(Assets, WhoJoinedALoadGivesUpAlone) {
    std::stop_source impatient;
    auto kept = Ask("a"), joined = Ask("a", impatient.get_token()), own = Ask("b", impatient.get_token());
    impatient.request_stop();
    Wait();
    EXPECT_FALSE(joined.Get());
    EXPECT_FALSE(own.Get());
    EXPECT_EQ(failed, std::vector<std::string>{"b"});
    Deliver();
    EXPECT_TRUE(kept.Get());
    EXPECT_EQ(Ask("b").Get()->Number, 3);
}
