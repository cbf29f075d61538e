/*
 * Runs account sign-in, cloud saves, ranked seasons, gifts and store orders against a built-in
 * server. The fixture opens a profile in a temporary folder, starts the services and adds a fake
 * Google provider, and its Await() steps the game until a task is done. Many tests let a second
 * client act as another device, link both to the same Google identity, and then compare account
 * IDs, save versions and upload results. Failures come from simulated server errors, held
 * responses, interrupted writes and shifted clocks. Saved records, preferences, clocks and
 * services are global, so the order of stopping, changing files and restarting matters.
 */
#include "services/account/Account.h"

#include <unistd.h>

#include <filesystem>

#include "engine/App.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/device/Preferences.h"
#include "engine/world/Template.h"
#include "engine/world/World.h"
#include "framework/Events.h"
#include "framework/SimulatedServiceFailure.h"
#include "framework/UnbiasedTime.h"
#include "save/DatasaveManager.h"
#include "save/RecordList.h"
#include "save/RemoteConfig.h"
#include "save/events/Tournament.h"
#include "save/player/General.h"
#include "save/player/User.h"
#include "save/storage/CloudCopy.h"
#include "save/storage/CloudSaveText.h"
#include "save/store/Purchases.h"
#include "server/Accounts.h"
#include "server/Server.h"
#include "server/ServerDatabase.h"
#include "services/account/AccountCalls.h"
#include "services/account/AuthenticatorService.h"
#include "services/account/CloudSave.h"
#include "services/account/Commands.h"
#include "services/account/Gift.h"
#include "services/account/Messages.h"
#include "services/account/PendingUploads.h"
#include "services/account/RankedSeason.h"
#include "services/account/Secrets.h"
#include "services/remote/RemoteConfigService.h"
#include "services/remote/UserTierDefinition.h"
#include "services/store/PurchaseService.h"
#include "services/web/BuiltInServer.h"
#include "services/web/ServerAddress.h"
#include "tests/support/ApiClient.h"
#include "tests/support/FakeStore.h"
#include "tests/support/Profile.h"
#include "ui/settings/CloudSaveOffer.h"

namespace {
namespace fs = std::filesystem;

// A sign-in provider that always returns the user Ada.
struct AdaProvider : IAuthenticationProvider {
    // The token is built from the same values as in GetAdaLinkBody(), so this device and an
    // ApiClient present the same Google identity.
    Task<AuthResult> SignIn() override { co_return {"ada", "Ada", "", MakeTestUserToken(AuthProvider::Google, "ada")}; }
    Task<> SignOut() override { co_return; }
};

// Builds the body with which another device links Ada's identity to its account. If this device
// links Google afterwards, it meets an identity that already belongs to an account.
std::string GetAdaLinkBody() {
    return R"({"ProviderId":"google.com","UserId":"ada","IdToken":")" + MakeTestUserToken(AuthProvider::Google, "ada") +
           "\"}";
}

// Delays the response to the next request with a given name until Release() is called.
class DelayedResponse : public IWebRequestService {
public:
    // Takes the place of the registered service. The member originalService is initialized before
    // this body runs, so it still refers to the previous service.
    explicit DelayedResponse(std::string request) : request(std::move(request)) {
        Game().RegisterService<IWebRequestService>(*this);
    }
    // Puts the original service back. Tasks that wait for the held response use this object, so
    // they must finish before it is destroyed.
    ~DelayedResponse() override { Game().RegisterService<IWebRequestService>(originalService); }
    void Release() { isHeld = false; }
    Task<> OnInit(Architecture&) override { co_return; }
    Task<WebResponse> Send(WebRequest webRequest) override {
        bool isDelayed = webRequest.Name == request;
        // Later requests with the same name, such as a retry, pass through without a delay.
        if (isDelayed) request = "";  // delays only one response
        // The server handles the request before the wait begins. Its data has already changed
        // while the game still waits for the answer.
        WebResponse response = co_await originalService.Send(std::move(webRequest));
        if (isDelayed) co_await WaitUntil{[this] { return !isHeld; }};
        co_return response;
    }

private:
    IWebRequestService& originalService = *Game().GetService<IWebRequestService>();
    std::string request;
    bool isHeld = true;
};

class AccountTest : public Profile {
protected:
    // The members are initialized before this body runs, so Restart() can already use the folder.
    AccountTest() { Restart(); }
    // The server is stopped before the folder is deleted. The user is cleared and the scene
    // replaced because the service and the scene are global, and the listeners tied to the owner
    // may refer to local variables of a finished test.
    ~AccountTest() {
        StopBuiltInServer();
        Service().User.reset();
        World::ReplaceScene("none");
        fs::remove_all(folder);
    }

    // Restarts all services, which then load the stored data.
    void Restart() {
        fs::create_directories(folder);
        // The preferences must be open before the records are loaded, since the records are stored
        // there.
        Preferences::Open(folder + "/preferences.db");
        DatasaveManager::BeforeInit();
        DatasaveManager::AfterInit();
        Await(Game().StartServices());
        // Google is the only provider added here, so linking any other provider has nothing to
        // sign in with.
        Service().AddAuthenticationProvider(AuthProvider::Google, std::make_unique<AdaProvider>());
    }
    // Runs the game step by step until the task is done, then returns its result. A task that
    // waits for a held response must not be passed here before Release(), or the loop would not
    // end.
    template <class T>
    T Await(Task<T> task) {
        while (!task.IsDone()) Step();
        return task.Get();
    }
    // Signs in from another device, which uses the same server.
    static ApiClient SignIn(const std::string& device) {
        return ApiClient::SignIn(GetServerAddress(), device, GetServerApiKey());
    }
    static IAuthenticatorService& Service() { return *Game().GetService<IAuthenticatorService>(); }

    // The process ID keeps test processes that run at the same time from sharing a profile.
    std::string folder = testing::TempDir() + "account-" + std::to_string(getpid());
    Object& owner = World::GetScene().AddChild("owner");  // owner of all event listeners of a test
};

TEST(WebRequest, LeavesOutZeroButNotAnEmptyText) {
    // A score of 0 is left out, but an empty StartTime is sent as empty text, so the server can
    // tell an emptied text from a missing one.
    EXPECT_EQ(WebRequest{.Payload = MakeValue(UpdateArenaScoreRequest{0})}.Body(), R"({"StartTime":""})");
    EXPECT_EQ(WebRequest{.Payload = MakeValue(UpdateArenaScoreRequest{7})}.Body(), R"({"Score":7,"StartTime":""})");
    EXPECT_EQ(WebRequest{.Payload = MakeValue(UpdateProfileRequest{"Ada"})}.Body(), R"({"Name":"Ada","Avatar":""})");
    // The type decides, not the look: the numbers 0 and 0.0 and the value false are left out,
    // while the text "0" stays.
    Value::Map nothing{{"Score", uint64_t{0}}, {"Share", 0.}, {"Banned", false}, {"Name", "0"}};
    EXPECT_EQ(WebRequest{.Payload = nothing}.Body(), R"({"Name":"0"})");
    EXPECT_EQ(WebRequest{}.Body(), "{}");
}

TEST_F(AccountTest, ParsesOnlyResponsesWithStatus200) {
    auto profile = [](int status, const char* body) {
        return ResponseParser::ParseResponseAs<UpdateProfileResponse>({status, "", body});
    };
    // A number is accepted for a text member, and null for a member without a value. The exactly
    // spelled "Name" wins over "name", although "name" comes later.
    EXPECT_EQ(profile(200, R"({"Name":12,"name":"x","Avatar":null})").Name, "12");
    // A missing UpdatedAt is filled with the device's time, unlike the season's StartTime below,
    // which must stay empty.
    EXPECT_EQ(profile(200, "{}").UpdatedAt, Clock::GetDeviceTime());
    // Any status but 200 gives a response with default values and does not throw, even if the body
    // is readable.
    EXPECT_EQ(profile(201, R"({"Name":"Ada"})").Name, "");
    // With status 200, an empty body, an array, cut JSON and a text in place of a yes-or-no value
    // must throw, so that they cannot pass for an empty answer.
    for (const char* invalidBody : {"", "[]", "{", R"({"Ban":"yes"})"})
        EXPECT_ANY_THROW(profile(200, invalidBody)) << invalidBody;
    // Unlike the profile response above, a sign-in response without a body does not throw. Its ID
    // is empty.
    EXPECT_EQ(ResponseParser::ParseResponseAs<SignInResponse>({200}).Id, "");

    auto tops = [](const char* body) {
        return ResponseParser::ParseResponseAs<ReadArenaLeaderboardResponse>({200, "", body}).Tops;
    };
    // The exact name "Score" wins although "score" comes first. "RANK" is still accepted for Rank,
    // because no exact name competes with it.
    EXPECT_EQ(tops(R"([{"score":1,"Score":2,"RANK":3}])")[0].Score, 2);
    EXPECT_EQ(tops(R"([{"score":1,"Score":2,"RANK":3}])")[0].Rank, 3);
    // The leaderboard is a bare array of objects, so an object in its place and a number as an
    // entry must both throw.
    EXPECT_ANY_THROW(tops("{}"));
    EXPECT_ANY_THROW(tops("[1]"));
    EXPECT_EQ(ResponseParser::ParseResponseAs<ReadArenaTimeResponse>({200, "", "{}"}).StartTime, "")
        << "an invented time would end the season";
}

TEST_F(AccountTest, SignsInOnceAndPostsASeasonScore) {
    // The sign-in at the start fails, and nothing signs in again explicitly. The leaderboard call
    // after the failure ends must do it by itself.
    GetOrStartBuiltInServer()->SimulateFailure(SimulatedServerFailure::Error);
    Await(Account::SignInAtStart());
    EXPECT_FALSE(Account::IsSignedIn());
    GetOrStartBuiltInServer()->SimulateFailure(SimulatedServerFailure::None);
    EXPECT_TRUE(Await(CallServer(ReadArenaLeaderboardRequest{})).IsStatusOk()) << "the first call signs the player in";
    std::string id = Account::GetId();
    Restart();
    // The task is checked without a single step of the game, so it can only be done if the
    // restarted services found the stored account.
    EXPECT_TRUE(Account::SignInAtStart().IsDone()) << "must not send another request";
    EXPECT_EQ(Account::GetId(), id);

    const std::string season = Await(CallServer(ReadArenaTimeRequest{})).StartTime;
    EXPECT_EQ(season, "2026-02-16 00:00:00");
    // The season's start time is sent with the score, so the server can tell which season the
    // points belong to.
    EXPECT_TRUE(Await(Execute(UpdateArenaScoreCommand{id, 40, season})).IsSucceeded());
    auto tops = Await(CallServer(ReadArenaLeaderboardRequest{})).Tops;
    ASSERT_EQ(tops.size(), 1u);
    EXPECT_EQ(tops[0].Id, id);
    EXPECT_EQ(tops[0].Score, 40);
    // The characters ? and # would end the path of a URL if they were not escaped. The server must
    // see a foreign ID and refuse it with 403.
    EXPECT_EQ(Await(Execute(ReadSaveVersionCommand{"x?y#"})).ResponseCode, 403);
}

TEST_F(AccountTest, SendsMessagesAboutTheAccount) {
    auto& bus = *Game().GetService<IMessageBusService>();
    std::string events;
    // The inner function copies the pointer to the text, because the parameter is gone when a
    // message arrives. It accepts any type of message.
    auto record = [&events](const char* event) { return [&events, event](const auto&) { events += event; }; };
    // Compares the user in the message with the current account, so the account must be set before
    // the message is sent. Otherwise "?" would be recorded.
    bus.Register<SignedInMessage>([&](auto& in) { events += in.UserInfo.UserId == Account::GetId() ? "in " : "?"; },
                                  &owner);
    bus.Register<AuthProviderLinkedMessage>(record("linked "), &owner);
    bus.Register<AuthProviderUnlinkedMessage>(record("unlinked "), &owner);
    bus.Register<UpdatedUserMetadataMessage>(record("stored "), &owner);
    bus.Register<ReadedSaveVersionMessage>([&](auto& in) { events += std::to_string(in.SaveVersion) + " "; }, &owner);
    bus.Register<ReadedUserMetadataMessage>([&](auto& in) { events += in.Metadata.empty() ? "? " : "read "; }, &owner);
    bus.Register<SignedOutMessage>(record("out "), &owner);
    bus.Register<DeletedAccountMessage>(record("deleted "), &owner);
    Await(Account::SignInAtStart());
    Await(Service().LinkProvider(AuthProvider::Google));
    Await(Service().UnlinkProvider(AuthProvider::Google));
    Await(CloudSave::Upload());
    Await(Execute(ReadSaveVersionCommand{Account::GetId()}));
    Await(CloudSave::Download());
    Await(Service().SignOut());
    Await(Service().SignIn());
    Await(Service().DeleteAccount());
    // The upload first reads version 0, as there is no cloud save yet, and then reports "stored".
    // The explicit read finds version 1. Deleting the account sends no separate "out ".
    EXPECT_EQ(events, "in linked unlinked 0 stored 1 read out in deleted ");
}

TEST_F(AccountTest, RaisesEventsForSubscribers) {
    std::string events;
    // The parameter pack lets one function serve events with and without arguments.
    auto record = [&events](const char* event) { return [&events, event](const auto&...) { events += event; }; };
    auto& account = Service();
    account.OnSignInSucceeded.Subscribe(record("in "), &owner);
    account.OnSignInFailed.Subscribe(record("failed "), &owner);
    account.OnSignedOut.Subscribe(record("out "), &owner);
    account.OnAccountDeleted.Subscribe(record("deleted "), &owner);
    account.OnProviderLinked.Subscribe(record("linked "), &owner);
    // The returned handle is needed to remove this listener later. The other listener for the same
    // event must remain.
    auto once = account.OnProviderLinked.Subscribe(
        [&](AuthProvider provider) { events += GetEnumName(provider) + " "; }, &owner);
    account.OnProviderUnlinked.Subscribe(record("unlinked "), &owner);

    // An unreadable answer must raise the failure event, just as a refused sign-in would.
    GetOrStartBuiltInServer()->SimulateFailure(SimulatedServerFailure::Garbage);
    Await(account.SignIn());
    GetOrStartBuiltInServer()->SimulateFailure(SimulatedServerFailure::None);
    Await(account.SignIn());
    Await(account.LinkProvider(AuthProvider::Google));
    Await(account.UnlinkProvider(AuthProvider::Google));
    account.OnProviderLinked.Unsubscribe(once);
    Await(account.LinkProvider(AuthProvider::Google));
    Await(account.SignOut());
    Await(account.SignInDeviceOnly());
    Await(account.DeleteAccount());
    // The first link records "linked Google " in the order of subscription, and the second one
    // just "linked " after Unsubscribe. SignInDeviceOnly() raises none of these events, so "out "
    // is followed directly by "deleted ".
    EXPECT_EQ(events, "failed in linked Google unlinked linked out deleted ");
}

TEST_F(AccountTest, DoesNotTrustTheIdInAnOldRecord) {
    ApiClient victim = SignIn("victim");
    // Anybody can write an ID into a saved record, so it proves nothing. Here it is the ID of an
    // account that belongs to another device.
    Save::User.id = victim.Id;
    Await(Account::SignInAtStart());
    EXPECT_EQ(Account::GetId(), victim.Id);
    // The old ID is shown until the first command reaches the server. The command then succeeds,
    // but for another account, and the victim's metadata stays empty.
    EXPECT_TRUE(Await(Execute(UpdateUserMetadataCommand{Account::GetId(), "mine"})).IsSucceeded());
    EXPECT_NE(Account::GetId(), victim.Id);
    EXPECT_EQ(ApiClient::GetMember(victim.Send("GET", "/users/{id}"), "Metadata"), "");

    // The old ID is still in the record. Signing in again must not bring it back.
    Await(Service().SignOut());
    Await(Account::SignInAtStart());
    EXPECT_NE(Account::GetId(), victim.Id) << "the old ID is migrated only once";
}

TEST_F(AccountTest, LinksUnlinksAndDeletesWithoutRevealingSecrets) {
    std::string log;
    ScopedHold logListener = AddLogListener([&](LogKind, const std::string& line) { log += line; });
    Await(Account::SignInAtStart());
    std::string id = Account::GetId(), firstToken = Secrets::GetAccountToken();
    // No provider was added for Apple, so linking returns an empty user and leaves the account as
    // it was.
    EXPECT_EQ(Await(Service().LinkProvider(AuthProvider::Apple)).UserId, "");
    EXPECT_EQ(Await(Service().LinkProvider(AuthProvider::Google)).UserId, id);
    // Compares the whole stored text, including the order of the providers: the device's own
    // identity comes first, then Google with the provider's user ID.
    EXPECT_EQ(Preferences::GetText("save_user_info"),
              R"({"UserId":")" + id + R"(","DisplayName":"","PhotoUrl":"","Banned":false,"Providers":[)" +
                  R"({"ProviderId":"device","UserId":")" + id + R"("},{"ProviderId":"google.com","UserId":"ada"}]})");

    // Collects the log and every file of the profile outside the secrets folder. None of the four
    // secrets may appear there, including the token from before the link, in case linking has
    // replaced it.
    std::string writtenTexts = log;
    for (auto& file : ListFiles(folder, ""))
        if (file.find("/secrets/") == file.npos) writtenTexts += *ReadFile(file);
    for (auto& secret : {firstToken, Secrets::GetAccountToken(), Secrets::GetDeviceId(),
                         MakeTestUserToken(AuthProvider::Google, "ada")})
        EXPECT_EQ(writtenTexts.find(secret), writtenTexts.npos) << secret;

    Await(Service().UnlinkProvider(AuthProvider::Google));
    Await(Service().UpdateProfile("Moon", ""));
    // The changed name is read back from the server, not from the local user.
    EXPECT_EQ(Await(Execute(ReadSaveVersionCommand{id})).UserName, "Moon");
    EXPECT_FALSE(Account::GetUser()->HasLinked(AuthProvider::Google));

    GetOrStartBuiltInServer()->SimulateFailure(SimulatedServerFailure::Error);
    // The account still exists on the server after a failed deletion, so the player must stay
    // signed in and be able to try again.
    Await(Service().DeleteAccount());
    EXPECT_TRUE(Account::IsSignedIn());
    GetOrStartBuiltInServer()->SimulateFailure(SimulatedServerFailure::None);
    Await(Service().DeleteAccount());
    // A successful deletion also removes the stored user and the token. The next sign-in must
    // therefore create another account.
    EXPECT_FALSE(Preferences::HasKey("save_user_info"));
    EXPECT_EQ(Secrets::GetAccountToken(), "");
    Await(Service().SignIn());
    EXPECT_NE(Account::GetId(), id);
}

TEST_F(AccountTest, SeasonsIgnoreTheDeviceClock) {
    auto season = [this] { return Await(CallServer(ReadArenaTimeRequest{})).StartTime; };
    EXPECT_EQ(season(), "2026-02-16 00:00:00");
    Clock::ShiftSimulatedDeviceClock(14 * 86400);
    // The next call starts a new server, so a season that was merely kept in memory cannot hide a
    // dependence on the device's clock.
    StopBuiltInServer();
    EXPECT_EQ(season(), "2026-02-16 00:00:00");
}

// The device counts only whole seconds, so the server's season ends slightly earlier than on the device.
TEST_F(AccountTest, DoesNotPostPointsIntoTheNextSeason) {
    Await(Account::SignInAtStart());
    auto countPlaces = [this] { return Await(RankedSeason::FetchLeaderboard())->size(); };
    Save::Tournament.Rank = 1;
    Save::Tournament.Point = 1600;
    // The season's times must be known before the player can join, and the score is uploaded for
    // the joined season.
    Await(RankedSeason::FetchSeasonTimes());
    RankedSeason::JoinCurrentSeason();
    Await(RankedSeason::UploadScore());
    EXPECT_EQ(countPlaces(), 1u);
    Save::Tournament.Point = 1700;
    // Half a second after the remaining whole seconds, the season still runs on the device but has
    // ended on the server.
    Clock::AdvanceSimulatedClocks(RankedSeason::GetTimeLeft()->TotalSeconds() + .5);
    ASSERT_TRUE(RankedSeason::IsRunning());
    Await(RankedSeason::UploadScore());
    // The leaderboard now belongs to the next season. An empty one shows that the 1700 points of
    // the old season were not posted there.
    EXPECT_EQ(countPlaces(), 0u);
}

TEST_F(AccountTest, PostsPointsOnceAndOnlyToTheirOwnAccount) {
    ApiClient phone = SignIn("phone");
    // Ada's identity now belongs to the phone's account, so linking Google on this device switches
    // to that account.
    phone.UseAccount(phone.Send("POST", "/users/{id}/link", GetAdaLinkBody()));
    Await(Account::SignInAtStart());
    Save::Tournament.Rank = 1;
    Save::Tournament.Point = 1600;
    Await(RankedSeason::FetchSeasonTimes());
    RankedSeason::JoinCurrentSeason();
    auto isOnBoard = [this] { return !Await(RankedSeason::FetchLeaderboard())->empty(); };
    // Counts the log lines about server calls during one upload of the score. The listener is
    // removed when the function returns, so other calls are not counted.
    auto countRequests = [this] {
        int requestCount = 0;
        ScopedHold logListener =
            AddLogListener([&](LogKind, const std::string& line) { requestCount += line.find("/api/") != line.npos; });
        Await(RankedSeason::UploadScore());
        return requestCount;
    };
    {
        // The answer to the first account's score is held while the player switches to the phone's
        // account. When it arrives, it must not count as a score of the new account.
        DelayedResponse response("UpdateArenaScoreRequest");
        auto posting = RankedSeason::UploadScore();
        Await(Service().LinkProvider(AuthProvider::Google));
        response.Release();
        Await(posting);
        EXPECT_FALSE(isOnBoard());
    }
    EXPECT_EQ(countRequests(), 0) << "the progress does not belong to this account yet";
    // The upload ties the progress on this device to the account. From then on its points may be
    // posted.
    Await(CloudSave::Upload());
    EXPECT_GT(countRequests(), 0);
    EXPECT_TRUE(isOnBoard());
    // Unchanged points are not posted again, while the change from 1600 to 1700 below must cause
    // another request.
    EXPECT_EQ(countRequests(), 0);
    Save::Tournament.Point = 1700;
    EXPECT_GT(countRequests(), 0);
    Await(Service().SignOut());
    Await(Account::SignInAtStart());
    EXPECT_GT(countRequests(), 0) << "the device's own account";
}

// Without a connection, the built-in server uses the same wrong clock as the player.
TEST_F(AccountTest, RewardsASeasonOnceIfTheClockWasAhead) {
    Await(Account::SignInAtStart());
    Await(RankedSeason::FetchSeasonTimes());
    RankedSeason::JoinCurrentSeason();
    constexpr double hour = 3600;
    // Moves to one hour before the end of the season, so that the next season starts at realTime
    // plus one hour.
    Clock::AdvanceSimulatedClocks(RankedSeason::GetTimeLeft()->TotalSeconds() - hour);
    DateTime realTime = UnbiasedTime::UtcNow();
    UnbiasedTime::SetServerTime(realTime);
    const std::string next = (realTime + TimeSpan::FromHours(1)).ToString();

    // The device's clock jumps a day ahead. After the reboot the game's time follows it, so the
    // next season seems to have begun.
    Clock::ShiftSimulatedDeviceClock(24 * hour);
    Clock::SimulateReboot();
    EXPECT_GT(UnbiasedTime::UtcNow().ToString(), next);
    // Puts the player into the next season, as if it had been joined under the wrong clock. The
    // correct time then returns, an hour before that season starts.
    Save::General.season = next;
    UnbiasedTime::SetServerTime(realTime);
    Await(RankedSeason::FetchSeasonTimes());
    // The saved season differs from the server's, but it is later, not earlier. Counting that as a
    // change would reward the same season again.
    EXPECT_FALSE(RankedSeason::HasSeasonChanged()) << "the season must not end twice";
    RankedSeason::JoinCurrentSeason();
    EXPECT_EQ(Save::General.season, next) << "the later season must be kept";

    // A season a year or more ahead cannot come from a small clock error, so it is replaced.
    // Season texts start with the year, so comparing them as texts also orders them by time.
    Save::General.season = "2036-01-01 00:00:00";
    RankedSeason::JoinCurrentSeason();
    EXPECT_LT(Save::General.season, next) << "players must not wait for years";
}

TEST_F(AccountTest, ReplacesADamagedServerDatabase) {
    Await(Account::SignInAtStart());
    std::string before = Account::GetId();
    Await(Service().LinkProvider(AuthProvider::Google));
    StopBuiltInServer();
    // The server is stopped first, so it cannot write to the file any more. The 9000 letters are
    // no valid database, and the next call must start with a new one.
    ASSERT_TRUE(
        WriteFile(GetDatabasePath(GetBuiltInServerFolder(Preferences::GetProfileFolder())), std::string(9000, 'z')));
    EXPECT_EQ(Await(CloudSave::Upload()), CloudSave::UploadResult::Done) << "must upload to the new account";
    EXPECT_NE(Account::GetId(), before);
    // Reading the message also clears it, so the second call below returns false and the player is
    // told once.
    EXPECT_TRUE(Account::ClearLostAccountMessage()) << "the player must link the account again";
    EXPECT_FALSE(Account::GetUser()->HasLinked(AuthProvider::Google));
    EXPECT_FALSE(Account::ClearLostAccountMessage());
}

TEST_F(AccountTest, SigningOutReturnsToTheDevicesOwnAccount) {
    ApiClient phone = SignIn("phone");
    phone.UseAccount(phone.Send("POST", "/users/{id}/link", GetAdaLinkBody()));
    Await(Account::SignInAtStart());
    std::string ownId = Account::GetId();
    // Signs out, then signs in with the device's own identity instead of a linked one, and returns
    // the resulting account ID.
    auto signOut = [this] {
        Await(Service().SignOut());
        Await(Service().SignInDeviceOnly());
        return Account::GetId();
    };
    EXPECT_EQ(signOut(), ownId);
    // Ada's identity already belongs to the phone's account, so linking switches to that account
    // and does not add the identity to the device's own.
    EXPECT_EQ(Await(Service().LinkProvider(AuthProvider::Google)).UserId, phone.Id);
    // Without a token, the next command must get a new one. It must be for the phone's account
    // that is in use, not for the device's own.
    Secrets::SaveAccountToken("");
    Await(Execute(ReadSaveVersionCommand{phone.Id}));
    EXPECT_EQ(Account::GetId(), phone.Id) << "a new token must not change the account";
    EXPECT_EQ(signOut(), ownId);

    // Deleting the phone's account frees Ada's identity, so this time it is added to the device's
    // own account.
    phone.Send("DELETE", "/users/{id}");
    Await(Service().LinkProvider(AuthProvider::Google));
    EXPECT_EQ(Account::GetId(), ownId) << "the identity is linked to the device's own account";
    std::string newId = signOut();
    // The own account is now linked to Google, so signing out must leave it. The device gets a new
    // account, which further sign-outs keep.
    EXPECT_NE(newId, ownId);
    EXPECT_EQ(signOut(), newId);
}

TEST_F(AccountTest, IgnoresResponsesThatArriveAfterSigningOut) {
    Await(Account::SignInAtStart());
    // Each round holds the response to another kind of request while the player signs out.
    // Whatever arrives late must not bring the linked account back.
    for (const char* delayedRequest :
         {"ReadSaveVersionRequest", "ReadUserMetadataRequest", "UpdateUserMetadataRequest", "SignInRequest"}) {
        Await(Service().LinkProvider(AuthProvider::Google));
        Await(CloudSave::Upload());
        DelayedResponse response(delayedRequest);
        // An outdated token forces the calls to sign in again. Without it no SignInRequest would
        // be sent, and there would be nothing to hold.
        if (delayedRequest == std::string("SignInRequest")) Secrets::SaveAccountToken("outdated");
        // The three tasks are started but not awaited, because one of them would wait for the held
        // response. The five steps let them send their requests before the player signs out.
        auto read = Execute(ReadSaveVersionCommand{Account::GetId()});
        auto download = CloudSave::Download();
        auto upload = CloudSave::Upload();
        for (int i = 0; i < 5; i++) Step();
        Await(Service().SignOut());
        Await(Service().SignInDeviceOnly());
        std::string ownId = Account::GetId();
        response.Release();
        // All three tasks must finish here, since their calls may still use the DelayedResponse,
        // which is destroyed at the end of the round.
        Await(read);
        Await(download);
        Await(upload);
        EXPECT_EQ(Account::GetId(), ownId) << delayedRequest;
        EXPECT_FALSE(Account::GetUser()->HasLinked(AuthProvider::Google)) << delayedRequest;
        // A late response could also make the game believe that its own account was lost. An
        // upload to that account must not produce this message.
        Await(CloudSave::Upload());
        EXPECT_FALSE(Account::ClearLostAccountMessage()) << delayedRequest;
    }
}

TEST_F(AccountTest, ProtectsForeignCloudSavesAfterAServerRestore) {
    std::string file = GetDatabasePath(GetBuiltInServerFolder(Preferences::GetProfileFolder()));
    Await(Account::SignInAtStart());
    Await(Service().LinkProvider(AuthProvider::Google));
    Await(CloudSave::Upload());
    StopBuiltInServer();
    // The server is stopped before its file is read, so the copy is complete. It contains the
    // cloud save as version 1.
    std::string backup = *ReadFile(file);
    auto restoreBackup = [&] {
        StopBuiltInServer();
        ASSERT_TRUE(WriteFile(file, backup));
    };
    // Uploads as after a purchase, then asks the server for its version. The number grows only if
    // the upload was accepted.
    auto getVersionAfterPurchase = [&] {
        Await(PendingUploads::UploadAfterPurchase());
        return Await(Execute(ReadSaveVersionCommand{Account::GetId()})).SaveVersion;
    };
    EXPECT_EQ(getVersionAfterPurchase(), 2);
    EXPECT_EQ(getVersionAfterPurchase(), 3);
    restoreBackup();
    // The server is back at version 1 although the device has already seen 3. The device must
    // recognize its own older save and replace it, which gives 2.
    EXPECT_EQ(getVersionAfterPurchase(), 2) << "the restored cloud save belongs to this device";

    // The server returns to version 1 and the tablet's save becomes version 2, the same number
    // that this device stored last. The number alone cannot tell the two saves apart, and an
    // accepted upload would give 3.
    restoreBackup();
    ApiClient tablet = SignIn("tablet");
    tablet.UseAccount(tablet.Send("POST", "/users/{id}/link", GetAdaLinkBody()));
    tablet.UploadSave("newer");
    EXPECT_EQ(getVersionAfterPurchase(), 2) << "another device's cloud save with the same number must stay";
}

TEST_F(AccountTest, RecognizesItsOwnCloudSaveAfterALostResponse) {
    Await(Account::SignInAtStart());
    // The third write fails after the server has stored the save, so the device does not learn its
    // version number.
    Preferences::SimulateCrashInWrite(3);  // the first two writes store the branch and the mark of the cloud save
    Await(CloudSave::Upload());
    Restart();
    Await(Account::SignInAtStart());
    EXPECT_EQ(Preferences::GetNumber("cloud_save_version"), 0) << "the response must be lost";
    EXPECT_EQ(Await(Execute(ReadSaveVersionCommand{Account::GetId()})).SaveVersion, 1);
    // The server has version 1 while the device knows of none. The mark that was stored before the
    // upload shows that the save is its own, so the player is not asked.
    EXPECT_EQ(Await(CloudSave::Upload()), CloudSave::UploadResult::Done);
}

TEST_F(AccountTest, RecognizesItsOwnCloudSaveAfterManyFailedUploads) {
    Await(Account::SignInAtStart());
    EXPECT_EQ(Await(CloudSave::Upload()), CloudSave::UploadResult::Done);
    GetOrStartBuiltInServer()->SimulateFailure(SimulatedServerFailure::Error);
    // Forty failed attempts must not push out what the device remembers about the one save that
    // the server still has.
    for (int i = 0; i < 40; i++) EXPECT_EQ(Await(CloudSave::Upload()), CloudSave::UploadResult::Failed);
    GetOrStartBuiltInServer()->SimulateFailure(SimulatedServerFailure::None);
    EXPECT_EQ(Await(CloudSave::Upload()), CloudSave::UploadResult::Done);
}

TEST_F(AccountTest, AsksBeforeARestoredProfileReplacesANewerCloudSave) {
    // Copies both files of the preferences. With only one of them, the restored profile would mix
    // old and new data.
    auto copyProfile = [](const fs::path& from, const fs::path& to) {
        fs::create_directories(to);
        for (const char* name : {"preferences.db", "preferences.db.twin"})
            fs::copy_file(from / name, to / name, fs::copy_options::overwrite_existing);
    };
    const std::string backupFolder = folder + "/old";
    Await(Account::SignInAtStart());
    Await(CloudSave::Upload());
    copyProfile(folder, backupFolder);
    // The hour makes the second cloud save clearly later than the copied profile.
    Clock::AdvanceSimulatedClocks(3600);
    EXPECT_EQ(Await(CloudSave::Upload()), CloudSave::UploadResult::Done);
    // The preferences must be closed before their files are replaced, or the open ones could still
    // write to them. Restart() opens the copy.
    Preferences::Close();
    copyProfile(backupFolder, folder);
    Restart();
    Await(Account::SignInAtStart());
    // The restored profile is older than the cloud save, even though both come from this device.
    // Replacing the save without a question would lose an hour of progress.
    EXPECT_EQ(Await(CloudSave::Upload()), CloudSave::UploadResult::NeedsConsent);
}

TEST_F(AccountTest, IgnoresCloudSavesOfNewerVersions) {
    Await(Account::SignInAtStart());
    Await(Service().LinkProvider(AuthProvider::Google));
    ApiClient tablet = SignIn("tablet");
    tablet.UseAccount(tablet.Send("POST", "/users/{id}/link", GetAdaLinkBody()));
    tablet.UploadSave(SerializeCloudSave(DatasaveManager::NewUserDataCloud()));
    // The tablet reports an app version for the shared account, and this device then downloads the
    // save. A refused save still gives a result, but one without records.
    auto canRead = [&](const std::string& version) {
        tablet.Send("PUT", "/users/{id}", ToJson(Value::Map{{"AppVersion", version}}));
        return !Await(CloudSave::Download())->Records.empty();
    };
    EXPECT_TRUE(canRead("1.0.0"));
    EXPECT_TRUE(canRead("1.0.12")) << "the stored data has the same format";
    // A higher third number was accepted above, 12 instead of 0. A higher second or first number
    // must be refused.
    EXPECT_FALSE(canRead("1.1.0"));
    EXPECT_FALSE(canRead("2.0.0"));
}

TEST_F(AccountTest, ReplacesCloudSavesOfOtherDevicesOnlyAfterAChoice) {
    Await(Account::SignInAtStart());
    Await(Service().LinkProvider(AuthProvider::Google));
    ApiClient tablet = SignIn("tablet");
    tablet.UseAccount(tablet.Send("POST", "/users/{id}/link", GetAdaLinkBody()));
    std::string cloudSave = SerializeCloudSave(DatasaveManager::NewUserDataCloud());
    // Each call begins with a new save from the tablet, so each choice is tested against a fresh
    // conflict. The function returns the result of the upload that follows the choice.
    auto uploadAfter = [&](auto choose) {
        tablet.UploadSave(cloudSave);
        EXPECT_EQ(Await(CloudSave::Upload()), CloudSave::UploadResult::NeedsConsent);
        EXPECT_TRUE(CloudSave::HasUnresolvedConflict()) << "purchases are blocked until the player chooses";
        auto stored = Await(CloudSave::Download());
        EXPECT_EQ(Await(CloudSave::Upload()), CloudSave::UploadResult::NeedsConsent) << "a download is not a choice";
        choose(*stored);
        return Await(CloudSave::Upload());
    };
    // Both answers to the conflict settle it: keeping the local progress replaces the cloud save,
    // and restoring it makes the device continue from it.
    EXPECT_EQ(uploadAfter(CloudSave::KeepLocalProgress), CloudSave::UploadResult::Done);
    EXPECT_EQ(uploadAfter(CloudSave::RestoreFromCloud), CloudSave::UploadResult::Done);
    // A forced upload counts as a choice too, so the normal upload after it needs no further
    // consent.
    EXPECT_EQ(uploadAfter([&](auto&) { Await(CloudSave::ForceUpload()); }), CloudSave::UploadResult::Done);
    EXPECT_EQ(uploadAfter([&](auto& stored) {
                  CloudSave::KeepLocalProgress(stored);
                  GetOrStartBuiltInServer()->SimulateFailure(SimulatedServerFailure::Error);
                  for (int i = 0; i < 40; i++) Await(CloudSave::Upload());
                  GetOrStartBuiltInServer()->SimulateFailure(SimulatedServerFailure::None);
              }),
              CloudSave::UploadResult::Done)
        << "the choice remains valid after failed uploads";
    // The choice refers to the downloaded save, but the tablet has stored another one since then.
    // The texts are equal, so the content alone cannot decide this. This case comes last because
    // it leaves the conflict open.
    EXPECT_EQ(uploadAfter([&](auto& stored) {
                  tablet.UploadSave(cloudSave);
                  CloudSave::KeepLocalProgress(stored);
              }),
              CloudSave::UploadResult::NeedsConsent)
        << "another cloud save needs another choice";
}

// Some networks block time servers.
TEST_F(AccountTest, AdjustsTheClockToTheServer) {
    Await(Account::SignInAtStart());
    // The clock is ten days wrong, and after the reboot the game cannot correct it by measuring
    // the elapsed time. It must report its time as uncertain.
    Clock::ShiftSimulatedDeviceClock(10 * 86400);
    Clock::SimulateReboot();
    EXPECT_NE(UnbiasedTime::UtcNow(), *Clock::GetSimulatedTime());
    EXPECT_TRUE(UnbiasedTime::IsUncertain());
    // The upload is just an ordinary call to the server. Its response is enough to correct the
    // game's time to within two seconds.
    Await(CloudSave::Upload());
    EXPECT_FALSE(UnbiasedTime::IsUncertain());
    EXPECT_LT(*Clock::GetSimulatedTime() - UnbiasedTime::UtcNow(), TimeSpan::FromSeconds(2));
}

TEST_F(AccountTest, KeepsTheAccountIfTheProfileFolderIsDeleted) {
    Await(Account::SignInAtStart());
    std::string id = Account::GetId();
    // The folder disappears while the preferences are open. Both flushes must cope with that, and
    // the value differs each time so that there is something to write.
    fs::remove_all(folder);
    for (const char* attempt : {"first", "again"}) {
        Preferences::Set("Change", attempt);
        Preferences::Flush();
    }
    Restart();
    // Without a token the upload has to sign in again, which must lead to the same account and not
    // to a new one.
    Secrets::SaveAccountToken("");
    Await(CloudSave::Upload());
    EXPECT_EQ(Account::GetId(), id);
}

TEST_F(AccountTest, FindsTheAccountIfTheProfileIsLost) {
    Await(Account::SignInAtStart());
    std::string id = Account::GetId();
    // Empties the preferences but leaves the secrets, so the device can still prove to the server
    // which account is its own.
    for (const std::string& key : Preferences::GetKeys()) Preferences::Delete(key);
    Preferences::Flush();
    // The user in memory would otherwise hide that nothing could be loaded from the profile.
    Service().User.reset();
    Restart();
    Await(Account::SignInAtStart());
    EXPECT_EQ(Account::GetId(), id);
}

TEST_F(AccountTest, RejectsInvalidCloudSaves) {
    Await(Account::SignInAtStart());
    UserDataCloud cloudSave = DatasaveManager::NewUserDataCloud();
    std::string metadataText = SerializeCloudSave(cloudSave), error;
    Value members = ParseJson(metadataText, error);
    // A cloud save has one member for each record. The second one, RemoteConfig, is sent empty,
    // because its values come from the server's configuration and are no progress.
    ASSERT_EQ(members.AsMap()->size(), GetAllRecords().size());
    EXPECT_EQ(members.AsMap()->at(1), Value::Map::value_type("RemoteConfig", ""));
    EXPECT_EQ(ParseCloudSave(metadataText), cloudSave);
    EXPECT_EQ(metadataText.find(Secrets::GetAccountToken()), metadataText.npos);

    // Changes one record in a copy, so each text below is invalid for a single reason.
    auto replaceMember = [&](const char* member, const std::string& text) {
        UserDataCloud changed = cloudSave;
        changed[member] = text;
        return SerializeCloudSave(changed);
    };
    // Among the cases are a save cut in half, missing records, a wrong or unknown $type, and texts
    // in place of numbers. The 50,000 nested arrays would exhaust the stack of a parser that calls
    // itself for each level without a limit.
    const std::string invalidTexts[] = {
        metadataText.substr(0, metadataText.size() / 2),
        "[]",
        R"({"User":7})",
        replaceMember("User", ""),
        replaceMember("Titan", R"({"Point":)"),
        replaceMember("Titan", R"({"a":)" + std::string(50'000, '[') + std::string(50'000, ']') + "}"),
        replaceMember("Titan", R"({"$type":"UserSave"})"),
        replaceMember("Titan", R"({"a":[{"$type":"Process"}]})"),
        replaceMember("User", R"({"a":1})"),
        replaceMember("User", R"({"Currency":"much"})"),
        replaceMember("User", R"({"Currency":{"Coin":"many","Gold":7},"Stamina":5})"),
        replaceMember("Equipment", R"({"Dictionary":[1,2]})"),
    };
    for (auto& metadata : invalidTexts) {
        // The mark is read again in each round, because the round before has stored another save.
        // The update names the save that it replaces.
        const std::string currentMark = Await(Execute(ReadSaveVersionCommand{Account::GetId()})).SaveMark;
        // The server stores even an invalid text, so the check must happen on the device when the
        // save is downloaded.
        ASSERT_TRUE(Await(Execute(UpdateUserMetadataCommand{Account::GetId(), metadata, currentMark})).IsSucceeded());
        EXPECT_TRUE(Await(CloudSave::Download())->Records.empty()) << metadata.substr(0, 80);
    }
    // The added spaces leave the JSON valid, so only its size can be the reason for the refusal.
    // The last check accepts a $type that fits its record.
    EXPECT_FALSE(ParseCloudSave(metadataText + std::string(Accounts::MaxCloudSaveSize, ' ')));
    EXPECT_TRUE(ParseCloudSave(replaceMember("Titan", R"({"$type":"TitanSave","Medal":5})")));
}

TEST_F(AccountTest, DownloadsAndOffersANewerCloudSaveOnce) {
    Await(Account::SignInAtStart());
    Await(Service().LinkProvider(AuthProvider::Google));
    ApiClient tablet = SignIn("tablet");
    tablet.UseAccount(tablet.Send("POST", "/users/{id}/link", GetAdaLinkBody()));
    tablet.UploadSave("newer");

    int downloadCount = 0, offerCount = 0;
    // Counts the log lines that end with the account's ID, which are those of downloads.
    ScopedHold logListener = AddLogListener(
        [&](LogKind, const std::string& line) { downloadCount += line.ends_with("/" + Account::GetId()); });
    // The first round downloads and offers the save. The dialog uses up the download, and the
    // other three rounds must not fetch the same save again.
    for (int attempt = 0; attempt < 4; attempt++) {
        Await(PendingUploads::SyncWithCloud());
        if (!CloudSaveOffer::HasDownloadedSave()) continue;
        CloudSaveOffer::OpenConflictDialog();
        offerCount++;
    }
    EXPECT_EQ(downloadCount, 1);
    EXPECT_EQ(offerCount, 1);
}

// The player leaves the game open on a computer and plays on a tablet.
TEST_F(AccountTest, NoticesCloudSavesOfOtherDevicesWhileOpen) {
    Await(Account::SignInAtStart());
    Await(Service().LinkProvider(AuthProvider::Google));
    ApiClient tablet = SignIn("tablet");
    tablet.UseAccount(tablet.Send("POST", "/users/{id}/link", GetAdaLinkBody()));
    const std::string cloudSave = SerializeCloudSave(DatasaveManager::NewUserDataCloud());
    // The loop is not awaited. It runs along with the steps that isOfferedWithin() makes.
    PendingUploads::RunUploadLoop();
    // Steps the game until a save is offered or the given time has passed on the game's own clock,
    // and tells which of the two happened.
    auto isOfferedWithin = [&](double seconds) {
        for (double end = Time::RealTimeNow() + seconds;
             Time::RealTimeNow() < end && !CloudSaveOffer::HasDownloadedSave();)
            Step();
        return CloudSaveOffer::HasDownloadedSave();
    };
    EXPECT_FALSE(isOfferedWithin(40));
    tablet.UploadSave(cloudSave);
    // The tablet's save exists, but the loop has no reason to look for it so soon. This makes sure
    // that the focus event below causes the offer.
    EXPECT_FALSE(isOfferedWithin(40));
    On::GotFocus.Post();
    EXPECT_TRUE(isOfferedWithin(1)) << "the player returned to the window";
    // The choice settles the first conflict, so the next offer can only come from the tablet's
    // second save.
    CloudSave::KeepLocalProgress(*Await(CloudSave::Download()));
    EXPECT_FALSE(isOfferedWithin(40));
    tablet.UploadSave(cloudSave);
    // Without a focus event the loop must find the save by itself, within ten minutes.
    EXPECT_TRUE(isOfferedWithin(600)) << "the player never left the window";
}

TEST_F(AccountTest, DoesNotUploadADamagedProfileAfterAPurchase) {
    Await(Account::SignInAtStart());
    auto getVersionAfterPurchase = [&] {
        Await(PendingUploads::UploadAfterPurchase());
        return Await(Execute(ReadSaveVersionCommand{Account::GetId()})).SaveVersion;
    };
    EXPECT_EQ(getVersionAfterPurchase(), 1);
    EXPECT_EQ(getVersionAfterPurchase(), 2);
    // Damages the stored User record and loads the records again, as a start of the game would.
    // The progress in memory is then no longer what the player had.
    Preferences::Set(DatasaveManager::GetStorageKey(*FindRecord("User")), "damaged");
    DatasaveManager::BeforeInit();
    DatasaveManager::AfterInit();
    // The version stays at 2, so the good cloud save was not replaced by the damaged profile.
    EXPECT_EQ(getVersionAfterPurchase(), 2);
    // Keeping the local progress is an explicit choice of the player, so the next upload is
    // accepted and gives version 3.
    CloudSave::KeepLocalProgress(*Await(CloudSave::Download()));
    EXPECT_EQ(getVersionAfterPurchase(), 3);
}

TEST_F(AccountTest, RetriesATooLargeUploadWhenTheProfileIsSmaller) {
    Await(Account::SignInAtStart());
    // The name alone fills the limit, so the record and its other values exceed it.
    Save::User.name = std::string(Accounts::MaxCloudSaveSize, 'x');
    EXPECT_EQ(Await(CloudSave::Upload()), CloudSave::UploadResult::TooLarge);
    Await(PendingUploads::UploadAfterPurchase());
    Save::User.name = "";
    // The upload after the purchase is still pending. Now that the record is small, the normal
    // sync must repeat it, which creates version 1.
    Await(PendingUploads::SyncWithCloud());
    EXPECT_EQ(Await(Execute(ReadSaveVersionCommand{Account::GetId()})).SaveVersion, 1);
}

TEST_F(AccountTest, DoesNotRepeatUploadsThatAreTooLarge) {
    Await(Account::SignInAtStart());
    Save::User.name = std::string(Accounts::MaxCloudSaveSize - 5000, 'x');  // the rest of the record exceeds the limit
    Await(PendingUploads::UploadAfterPurchase());
    EXPECT_TRUE(CloudSave::HasPendingSaveSizeWarning());
    CloudSave::MarkSaveSizeWarningAsShown();
    int requestCount = 0;
    // The listener is added after the first attempt, so the count covers just the three repeated
    // uploads. They must be refused on the device, without a PUT request.
    ScopedHold logListener =
        AddLogListener([&](LogKind, const std::string& line) { requestCount += line.starts_with("PUT"); });
    for (int i = 0; i < 3; i++) EXPECT_EQ(Await(CloudSave::Upload()), CloudSave::UploadResult::TooLarge);
    EXPECT_EQ(requestCount, 0);
    // The warning was marked as shown, and further attempts with the same large save must not
    // bring it up again.
    EXPECT_FALSE(CloudSave::HasPendingSaveSizeWarning());
}

TEST_F(AccountTest, ResetsRemovedRemoteValuesToTheirDefaults) {
    CopyRemoteValuesToRecordAfterFetch();
    auto* remote = Game().GetService<IRemoteConfigService>();
    const std::string name = "fixed_hero_banner_s";  // not in this game's configuration file
    // The old value is stored in both places where the game keeps remote values, the preferences
    // and the record. Both must be reset.
    Preferences::Set(name, "5");
    Save::RemoteConfig.Configs[name] = "5";
    SimulatedServiceFailure::SetFailure("RemoteConfig", SimulatedServiceFailure::Fails);
    Await(remote->Fetch());
    // A failed request says nothing about removed values, so the old value must stay.
    EXPECT_EQ(Save::RemoteConfig.GetText(name), "5") << "the request failed";
    SimulatedServiceFailure::SetFailure("RemoteConfig", SimulatedServiceFailure::None);
    Await(remote->Fetch());
    // The successful response does not contain the name, so both places must return to the default
    // "-1".
    EXPECT_EQ(Save::RemoteConfig.GetText(name), "-1");
    EXPECT_EQ(remote->GetValue(name), "-1");
}

// The store reports a purchase to all of the player's devices. This device did not order it.
TEST_F(AccountTest, GrantsOrdersOfOtherDevicesAfterTheServerLostTheAccount) {
    // The service owns the store through the unique_ptr. This pointer stays valid as long as the
    // service exists.
    auto* store = new FakeStore;
    store->AvailableProducts = {{ProductPrefix + "gem_1"}};
    PurchaseService service{std::unique_ptr<IPurchase>(store)};
    service.OnInit(Game());
    On::LoadSuccess.Post();
    // Waits for the change, then gives the service an update and 60 steps to process payments, and
    // returns the resulting diamonds.
    auto getDiamondsAfter = [&](Task<> change) {
        Await(std::move(change));
        service.OnUpdate();
        for (int step = 0; step < 60; step++) Step();
        return Save::User.Currency[CurrencyType::Diamond];
    };
    // Links the account and then syncs, because the progress belongs to the account only after a
    // sync.
    auto link = []() -> Task<> {
        co_await Service().LinkProvider(AuthProvider::Google);
        co_await PendingUploads::SyncWithCloud();
    };

    Await(Account::SignInAtStart());
    uint64_t before = getDiamondsAfter(link());
    const std::string id = Account::GetId();
    ASSERT_TRUE(service.Purchase(store->AvailableProducts[0].Id));
    // Removes the order from this device's own list, so that the payment below looks like an order
    // of another device.
    Purchases::RemoveFailedOrder(store->Orders[0]);
    Await(Service().SignOut());
    // The receipt names the removed order, which connects the payment with the account that
    // ordered it.
    store->UnfinishedPayments = {
        {store->AvailableProducts[0].Id, MakeReceipt(store->AvailableProducts[0].Id, "7", store->Orders[0])}};
    store->RestorePurchases();
    StopBuiltInServer();
    // Deletes the server's data together with the account, so the next sign-in creates an account
    // that knows nothing about the order.
    fs::remove_all(GetBuiltInServerFolder(folder));
    // The payment must wait here. Diamonds granted now could be lost when the player links an
    // account and its progress replaces this one.
    EXPECT_EQ(getDiamondsAfter(Service().SignIn()), before) << "this progress belongs to no account";
    // After the link the payment is granted exactly once, as 1000 diamonds, although the account
    // has a new ID.
    EXPECT_EQ(getDiamondsAfter(link()), before + 1000);
    EXPECT_NE(Account::GetId(), id);
}

TEST_F(AccountTest, AcceptsOnlyGiftsThatTheGameCanGrant) {
    // A vertical bar separates the rewards and a semicolon their parts, so this text holds four
    // rewards.
    EXPECT_EQ(Gift::Parse("Currency;Coin;5|Hero;3|Equipment;Epic;20|Fragment;Random;2").Rewards.size(), 4u);
    // The cases include an empty text, a misspelled currency, an amount of 0, a bar without a
    // reward after it, an unknown hero, a missing amount and one that exceeds the largest 32-bit
    // integer, 2147483647. A single bad reward makes the whole gift invalid.
    for (const char* value :
         {"", "gems", "Currency;Cion;5", "Currency;Coin;0", "Currency;Coin;5|", "Hero;99", "Magnet",
          "Equipment;Epic;9999", "Pumpkin;3000000000", "Currency;MedalTitan;100", "Currency;Stamina;5",
          "Currency;Energy;500", "Currency;Energy;30|Currency;Energy;30", "Pumpkin;5|Pizza;5"})
        EXPECT_ANY_THROW(Gift::Parse(value)) << value;
}

TEST_F(AccountTest, RequestsTheUserTierUntilItIsKnown) {
    for (SimulatedServerFailure failure : {SimulatedServerFailure::Garbage, SimulatedServerFailure::Error}) {
        GetOrStartBuiltInServer()->SimulateFailure(failure);
        Await(UserTierDefinition::FetchUserTierDefinition());
        // After an unreadable answer or an error, the tier must be the default 3, and it must not
        // count as known, so that the next call asks again.
        EXPECT_EQ(UserTierDefinition::Tier(), 3);
    }
    GetOrStartBuiltInServer()->SimulateFailure(SimulatedServerFailure::None);
    Await(UserTierDefinition::FetchUserTierDefinition());
    EXPECT_EQ(UserTierDefinition::Tier(), 1);
    // The stored answer lets the last call finish without a step of the game.
    EXPECT_EQ(Preferences::GetText("UserTier"), R"({"tier":1,"country":"","country_code":""})");
    EXPECT_TRUE(UserTierDefinition::FetchUserTierDefinition().IsDone()) << "must not send another request";
}
}  // namespace
