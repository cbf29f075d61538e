/*
 * Checks how the server redeems gift codes, through the HTTP requests that players send. The
 * statuses tell the outcomes apart: 200 brings the gift, 902 means that this player or progress
 * has already used the code, 900 that its uses or its time have run out, 901 that the code is
 * unknown, and 429 that the caller has failed too often. The code MOON is not added here but comes
 * from the fixture.
 */
#include "server/GiftCodes.h"

#include <atomic>
#include <thread>

#include "tests/server/ServerFixture.h"

namespace {
class GiftCodesTest : public ServerFixture {};
}  // namespace

TEST_F(GiftCodesTest, LimitsCodesByUsesAndExpiryDate) {
    ApiClient ada = SignIn("phone"), bao = SignIn("tablet");
    server->AddGiftCode({"ONE", "Currency;Coin;1", 1});
    server->AddGiftCode({"TODAY", "Currency;Coin;1", {}, Clock::GetDeviceTime().AddDays(1)});
    EXPECT_FALSE(server->AddGiftCode({"One", "Currency;Coin;9"})) << "codes ignore upper and lower case";
    EXPECT_EQ(ada.Send("PUT", "/gift-code/{id}", R"({"Id":"one","Progress":"hers"})").Body,
              R"({"Id":"ONE","Name":"ONE","Value":"Currency;Coin;1"})");
    EXPECT_EQ(Redeem(ada, "ONE"), 902);
    EXPECT_EQ(Redeem(bao, "ONE"), 900);
    EXPECT_EQ(Redeem(bao, "ONE"), 900) << "this player has not used the code";
    EXPECT_EQ(Redeem(ada, "today"), 200);
    EXPECT_EQ(Redeem(ada, "TODAY"), 902);
    Clock::AdvanceSimulatedClocks(86400);
    EXPECT_EQ(Redeem(bao, "TODAY"), 900);

    // The space is not trimmed, so these count as unknown codes. The 900 just before does not
    // count towards the limit, otherwise the last round would already return 429.
    for (int i = 0; i < settings.MaxFailedCodesPerHour; i++) EXPECT_EQ(Redeem(bao, " MOON"), 901);
    EXPECT_EQ(Redeem(bao, "MOON"), 429);
    Clock::AdvanceSimulatedClocks(3600);
    EXPECT_EQ(Redeem(bao, "MOON"), 200);
}

TEST_F(GiftCodesTest, PreviewsReturnTheSameResponseWithoutRedeeming) {
    ApiClient ada = SignIn("phone"), bao = SignIn("tablet");
    server->AddGiftCode({"ONE", "Currency;Coin;1", 1});
    auto preview = [](const ApiClient& caller, const std::string& code) {
        return caller.Send("POST", "/gift-code/{id}/preview",
                           R"({"Id":")" + code + R"(","Claim":"his","Progress":")" + caller.Id + R"("})");
    };
    // The code has a single use, which three previews by two players must leave for ada.
    for (const ApiClient& caller : {ada, ada, bao})
        EXPECT_EQ(preview(caller, "ONE").Body, R"({"Id":"ONE","Name":"ONE","Value":"Currency;Coin;1"})");
    EXPECT_EQ(Redeem(ada, "ONE"), 200);
    EXPECT_EQ(preview(ada, "ONE").Status, 902);
    EXPECT_EQ(preview(bao, "ONE").Status, 900);
    // Failed previews and failed redemptions share one limit, so the valid code is refused below
    // in both ways.
    for (int i = 0; i < settings.MaxFailedCodesPerHour; i++) EXPECT_EQ(preview(bao, "GUESS").Status, 901);
    EXPECT_EQ(preview(bao, "MOON").Status, 429);
    EXPECT_EQ(Redeem(bao, "MOON"), 429);
}

TEST_F(GiftCodesTest, RepeatsTheResponseOnlyForTheSameClaim) {
    ApiClient ada = SignIn("phone"), bao = SignIn("tablet");
    server->AddGiftCode({"ONE", "Currency;Coin;1", 1});
    const std::string first = R"({"Id":"ONE","Claim":"first","Progress":"hers"})",
                      second = R"({"Id":"ONE","Claim":"second","Progress":"hers"})";
    std::string gift = ada.Send("PUT", "/gift-code/{id}", first).Body;
    // A repeated claim returns the gift again although the only use is spent, so a caller who lost
    // the first response can still get it.
    EXPECT_EQ(ada.Send("PUT", "/gift-code/{id}", first).Body, gift);
    EXPECT_EQ(ada.Send("PUT", "/gift-code/{id}", second).Status, 902);
    EXPECT_EQ(Redeem(ada, "ONE"), 902);
    EXPECT_EQ(Redeem(bao, "ONE"), 900);
    EXPECT_EQ(bao.Send("PUT", "/gift-code/{id}", first).Body, gift) << "the player has switched accounts";
}

// With a cloud save, players can move their progress to any device and account.
TEST_F(GiftCodesTest, RedeemsACodeOncePerProgress) {
    ApiClient phone = SignIn("phone"), tablet = SignIn("tablet");
    auto redeem = [](ApiClient& caller, const std::string& progress) {
        return caller.Send("PUT", "/gift-code/{id}", R"({"Id":"MOON","Progress":")" + progress + R"("})").Status;
    };
    EXPECT_EQ(redeem(phone, "hers"), 200);
    // The account is new to the code, but the progress is not. The refusal leaves the account free
    // to redeem with another progress.
    EXPECT_EQ(redeem(tablet, "hers"), 902);
    EXPECT_EQ(redeem(tablet, "his"), 200);
}

TEST_F(GiftCodesTest, RedeemsOnlyOnceForParallelRequests) {
    server->AddGiftCode({"ONE", "Currency;Coin;1", 1});
    std::vector<ApiClient> callers;
    for (int i = 0; i < 50; i++) callers.push_back(SignIn(std::to_string(i)));
    std::atomic<int> redeemedByFirst = 0, redeemedByAll = 0;
    {
        // The threads are joined at the end of this block, so both counts are final when they are
        // checked.
        std::vector<std::jthread> threads;
        for (ApiClient& caller : callers)
            threads.emplace_back([&] {
                // All 50 threads send this as the same player, while below 50 players compete for
                // a code with a single use.
                redeemedByFirst += Redeem(callers[0], "MOON") == 200;
                redeemedByAll += Redeem(caller, "ONE") == 200;
            });
    }
    EXPECT_EQ(redeemedByFirst, 1);
    EXPECT_EQ(redeemedByAll, 1);
}
