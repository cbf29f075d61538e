#include "services/account/Account.h"

#include <unistd.h>

#include <filesystem>

#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/device/Preferences.h"
#include "save/player/User.h"
#include "server/Server.h"
#include "services/account/AccountCalls.h"
#include "services/account/AuthenticatorService.h"
#include "services/account/Commands.h"
#include "services/account/Secrets.h"
#include "services/web/ServerAddress.h"
#include "tests/support/Profile.h"
#include "tests/support/Wire.h"

namespace {
// Always says that the player is Ada.
struct Ada : IAuthenticationProvider {
    Task<AuthResult> SignIn() override { co_return {"ada", "Ada", "", TestPersonToken(AuthProvider::Google, "ada")}; }
    Task<> SignOut() override { co_return; }
};

class AccountTest : public Profile {
protected:
    AccountTest() { Restart(); }
    ~AccountTest() {
        StopBuiltInServer();
        Service().User.reset();
        std::filesystem::remove_all(folder);
    }

    // The services begin anew with what the device has kept.
    void Restart() {
        std::filesystem::create_directories(folder);
        Preferences::Open(folder + "/preferences.db");
        Await(Game().Start());
        Service().AddAuthenticationProvider(AuthProvider::Google, std::make_unique<Ada>());
    }
    template <class T>
    T Await(Task<T> task) {
        while (!task.Done()) Step();
        return task.Get();
    }
    static IAuthenticatorService& Service() { return *Game().GetService<IAuthenticatorService>(); }

    std::string folder = testing::TempDir() + "account-" + std::to_string(getpid());
};

TEST(WebRequest, LeavesOutZeroButNotAnEmptyText) {
    EXPECT_EQ(WebRequest{.Payload = WriteValue(UpdateArenaScoreRequest{0})}.Body(), "{}");
    EXPECT_EQ(WebRequest{.Payload = WriteValue(UpdateArenaScoreRequest{7})}.Body(), R"({"Score":7})");
    EXPECT_EQ(WebRequest{.Payload = WriteValue(UpdateProfileRequest{"Ada"})}.Body(), R"({"Name":"Ada","Avatar":""})");
    EXPECT_EQ(WebRequest{}.Body(), "{}");
}

TEST_F(AccountTest, AnswersAreReadFromAStatusOf200Only) {
    auto profile = [](int status, const char* body) { return Answers::As<UpdateProfileResponse>({status, "", body}); };
    EXPECT_EQ(profile(200, R"({"Name":12,"name":"x","Avatar":null})").Name, "12");
    EXPECT_EQ(profile(200, "{}").UpdatedAt, Server::Now());
    EXPECT_EQ(profile(201, R"({"Name":"Ada"})").Name, "");
    for (const char* nonsense : {"", "[]", "{", R"({"Ban":"yes"})"})
        EXPECT_ANY_THROW(profile(200, nonsense)) << nonsense;
    EXPECT_EQ(Answers::As<SignInResponse>({200}).Id, "");

    auto tops = [](const char* body) { return Answers::As<ReadArenaLeaderboardResponse>({200, "", body}).Tops; };
    EXPECT_EQ(tops(R"([{"score":1,"Score":2,"RANK":3}])")[0].Score, 2);
    EXPECT_EQ(tops(R"([{"score":1,"Score":2,"RANK":3}])")[0].Rank, 3);
    EXPECT_ANY_THROW(tops("{}"));
    EXPECT_ANY_THROW(tops("[1]"));
    EXPECT_EQ(Answers::As<ReadArenaTimeResponse>({200, "", "{}"}).EndTime, Server::Now().Text());
}

TEST_F(AccountTest, SignsInOnceAndPlaysASeason) {
    EXPECT_TRUE(Await(AskServer(ReadArenaLeaderboardRequest{})).IsFailed()) << "nobody is signed in";
    Await(Account::Begin());
    std::string id = Account::Id();
    Restart();
    EXPECT_TRUE(Account::Begin().Done()) << "it has asked again";
    EXPECT_EQ(Account::Id(), id);

    EXPECT_EQ(Await(AskServer(ReadArenaTimeRequest{})).StartTime, "2026-02-16 00:00:00");
    EXPECT_TRUE(Await(Execute(UpdateArenaScoreCommand{id, 40})).IsSucceeded());
    auto tops = Await(AskServer(ReadArenaLeaderboardRequest{})).Tops;
    ASSERT_EQ(tops.size(), 1u);
    EXPECT_EQ(tops[0].Id, id);
    EXPECT_EQ(tops[0].Score, 40);
    EXPECT_EQ(Await(Execute(UpdateArenaScoreCommand{"x?y#", 40})).ResponseCode, 403);
}

TEST_F(AccountTest, AnOldIdIsOnlyAHint) {
    Caller victim = Caller::SignIn(ServerAddress(), "victim");
    Save::User.id = victim.Id;
    Await(Account::Begin());
    EXPECT_EQ(Account::Id(), victim.Id);
    auto first = Execute(UpdateUserMetadataCommand{Account::Id(), "mine"});
    auto second = Execute(UpdateArenaScoreCommand{Account::Id(), 1});
    EXPECT_TRUE(Await(first).IsSucceeded());
    EXPECT_TRUE(Await(second).IsSucceeded());
    EXPECT_NE(Account::Id(), victim.Id);
    EXPECT_EQ(Caller::Member(victim.Ask("GET", "/users/{id}"), "Metadata"), "");

    Await(Service().SignOut());
    Await(Account::Begin());
    EXPECT_NE(Account::Id(), victim.Id) << "it is moved once";
}

TEST_F(AccountTest, LinksUnlinksAndDeletesAndTellsNoSecret) {
    static std::string log;
    OnLogLine([](LogKind, const std::string& line) { log += line; });
    Await(Account::Begin());
    std::string id = Account::Id(), firstToken = Secrets::Token();
    EXPECT_EQ(Await(Service().LinkProvider(AuthProvider::Apple)).UserId, "");
    EXPECT_EQ(Await(Service().LinkProvider(AuthProvider::Google)).UserId, id);
    EXPECT_EQ(Preferences::Text("save_user_info"),
              R"({"UserId":")" + id + R"(","DisplayName":"","PhotoUrl":"","Banned":false,"Providers":[)" +
                  R"({"ProviderId":"device","UserId":")" + id + R"("},{"ProviderId":"google.com","UserId":"ada"}]})");

    std::string told = log;
    for (auto& file : ListFiles(folder, ""))
        if (file.find("/secrets/") == file.npos) told += *ReadFile(file);
    for (auto& secret :
         {firstToken, Secrets::Token(), Secrets::DeviceId(), TestPersonToken(AuthProvider::Google, "ada")})
        EXPECT_EQ(told.find(secret), told.npos) << secret;

    Await(Service().SignOut());
    Await(Service().SignInDeviceOnly());
    EXPECT_FALSE(Account::User()->HasLinked(AuthProvider::Google));
    Await(Execute(ReadSaveVersionCommand{id}));
    EXPECT_TRUE(Account::User()->HasLinked(AuthProvider::Google));
    Await(Service().UnlinkProvider(AuthProvider::Google));
    Await(Service().UpdateProfile("Moon", ""));
    EXPECT_EQ(Await(Execute(ReadSaveVersionCommand{id})).UserName, "Moon");
    EXPECT_FALSE(Account::User()->HasLinked(AuthProvider::Google));

    BuiltInServer()->Misbehave(Mischief::Error);
    Await(Service().DeleteAccount());
    EXPECT_TRUE(Account::IsSignedIn());
    BuiltInServer()->Misbehave(Mischief::None);
    Await(Service().DeleteAccount());
    EXPECT_FALSE(Preferences::Has("save_user_info"));
    EXPECT_EQ(Secrets::Token(), "");
    Await(Service().SignIn());
    EXPECT_NE(Account::Id(), id);
}
}  // namespace
