#include "server/GiftCodes.h"

#include <atomic>
#include <thread>

#include "tests/server/OwnServer.h"

namespace {
class GiftCodesTest : public OwnServer {};
}  // namespace

TEST_F(GiftCodesTest, CodesPayOnceWithinTheirNumberAndTime) {
    Caller ada = SignIn("phone"), bao = SignIn("tablet");
    server->AddGiftCode({"ONE", "Currency;Coin;1", 1});
    server->AddGiftCode({"TODAY", "Currency;Coin;1", {}, Clock::GetDeviceTime().AddDays(1)});
    EXPECT_FALSE(server->AddGiftCode({"One", "Currency;Coin;9"})) << "it can be typed in either way";
    EXPECT_EQ(ada.Ask("PUT", "/gift-code/{id}", R"({"Id":"one","Progress":"hers"})").Body,
              R"({"Id":"ONE","Name":"ONE","Value":"Currency;Coin;1"})");
    EXPECT_EQ(Redeem(ada, "ONE"), 902);
    EXPECT_EQ(Redeem(bao, "ONE"), 900);
    EXPECT_EQ(Redeem(bao, "ONE"), 900) << "he has not used it";
    EXPECT_EQ(Redeem(ada, "today"), 200);
    EXPECT_EQ(Redeem(ada, "TODAY"), 902);
    Clock::AdvanceSimulation(86400);
    EXPECT_EQ(Redeem(bao, "TODAY"), 900);

    for (int i = 0; i < settings.MaxFailedCodesPerHour; i++) EXPECT_EQ(Redeem(bao, " MOON"), 901);
    EXPECT_EQ(Redeem(bao, "MOON"), 429);
    Clock::AdvanceSimulation(3600);
    EXPECT_EQ(Redeem(bao, "MOON"), 200);
}

TEST_F(GiftCodesTest, APreviewAnswersAsTheCodeWouldAndUsesNothingUp) {
    Caller ada = SignIn("phone"), bao = SignIn("tablet");
    server->AddGiftCode({"ONE", "Currency;Coin;1", 1});
    auto preview = [](const Caller& caller, const std::string& code) {
        return caller.Ask("POST", "/gift-code/{id}/preview",
                          R"({"Id":")" + code + R"(","Claim":"his","Progress":")" + caller.Id + R"("})");
    };
    for (const Caller& caller : {ada, ada, bao})
        EXPECT_EQ(preview(caller, "ONE").Body, R"({"Id":"ONE","Name":"ONE","Value":"Currency;Coin;1"})");
    EXPECT_EQ(Redeem(ada, "ONE"), 200);
    EXPECT_EQ(preview(ada, "ONE").Status, 902);
    EXPECT_EQ(preview(bao, "ONE").Status, 900);
    for (int i = 0; i < settings.MaxFailedCodesPerHour; i++) EXPECT_EQ(preview(bao, "GUESS").Status, 901);
    EXPECT_EQ(preview(bao, "MOON").Status, 429);
    EXPECT_EQ(Redeem(bao, "MOON"), 429);
}

TEST_F(GiftCodesTest, ALostGiftIsToldAgainToItsClaimAlone) {
    Caller ada = SignIn("phone"), bao = SignIn("tablet");
    server->AddGiftCode({"ONE", "Currency;Coin;1", 1});
    const std::string first = R"({"Id":"ONE","Claim":"first","Progress":"hers"})",
                      second = R"({"Id":"ONE","Claim":"second","Progress":"hers"})";
    std::string gift = ada.Ask("PUT", "/gift-code/{id}", first).Body;
    EXPECT_EQ(ada.Ask("PUT", "/gift-code/{id}", first).Body, gift);
    EXPECT_EQ(ada.Ask("PUT", "/gift-code/{id}", second).Status, 902);
    EXPECT_EQ(Redeem(ada, "ONE"), 902);
    EXPECT_EQ(Redeem(bao, "ONE"), 900);
    EXPECT_EQ(bao.Ask("PUT", "/gift-code/{id}", first).Body, gift) << "he has changed accounts";
}

// Its cloud copy can be taken to any device and account.
TEST_F(GiftCodesTest, ACodePaysAProgressOnceWhereverItIsContinued) {
    Caller phone = SignIn("phone"), tablet = SignIn("tablet");
    auto redeem = [](Caller& caller, const std::string& progress) {
        return caller.Ask("PUT", "/gift-code/{id}", R"({"Id":"MOON","Progress":")" + progress + R"("})").Status;
    };
    EXPECT_EQ(redeem(phone, "hers"), 200);
    EXPECT_EQ(redeem(tablet, "hers"), 902);
    EXPECT_EQ(redeem(tablet, "his"), 200);
}

TEST_F(GiftCodesTest, OfFiftyRedemptionsAtOnceOnePays) {
    server->AddGiftCode({"ONE", "Currency;Coin;1", 1});
    std::vector<Caller> many;
    for (int i = 0; i < 50; i++) many.push_back(SignIn(std::to_string(i)));
    std::atomic<int> paidToOne = 0, paidToMany = 0;
    {
        std::vector<std::jthread> all;
        for (Caller& caller : many)
            all.emplace_back([&] {
                paidToOne += Redeem(many[0], "MOON") == 200;
                paidToMany += Redeem(caller, "ONE") == 200;
            });
    }
    EXPECT_EQ(paidToOne, 1);
    EXPECT_EQ(paidToMany, 1);
}
