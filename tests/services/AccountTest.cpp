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
#include "save/storage/CloudMetadata.h"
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
#include "services/analytics/FirebaseManager.h"
#include "services/remote/RemoteConfigService.h"
#include "services/remote/UserTierDefinition.h"
#include "services/store/PurchaseService.h"
#include "services/web/ServerAddress.h"
#include "tests/support/Caller.h"
#include "tests/support/Profile.h"
#include "tests/support/Puppeteer.h"
#include "ui/settings/CloudSaveOffer.h"

namespace {
namespace fs = std::filesystem;

// Always says that the player is Ada.
struct Ada : IAuthenticationProvider {
    Task<AuthResult> SignIn() override { co_return {"ada", "Ada", "", MakeTestUserToken(AuthProvider::Google, "ada")}; }
    Task<> SignOut() override { co_return; }
};

std::string LinkAda() {
    return R"({"ProviderId":"google.com","UserId":"ada","IdToken":")" + MakeTestUserToken(AuthProvider::Google, "ada") +
           "\"}";
}

// Keeps back the next answer to one kind of request until it is let go.
class SlowAnswer : public IWebRequestService {
public:
    explicit SlowAnswer(std::string request) : request(std::move(request)) {
        Game().RegisterService<IWebRequestService>(*this);
    }
    ~SlowAnswer() override { Game().RegisterService<IWebRequestService>(usual); }
    void LetGo() { isHeld = false; }
    Task<> OnInit(Architecture&) override { co_return; }
    Task<WebResponse> Send(WebRequest asked) override {
        bool isIt = asked.Name == request;
        if (isIt) request = "";  // only the next one
        WebResponse answer = co_await usual.Send(std::move(asked));
        if (isIt) co_await WaitUntil{[this] { return !isHeld; }};
        co_return answer;
    }

private:
    IWebRequestService& usual = *Game().GetService<IWebRequestService>();
    std::string request;
    bool isHeld = true;
};

class AccountTest : public Profile {
protected:
    AccountTest() { Restart(); }
    ~AccountTest() {
        StopBuiltInServer();
        Service().User.reset();
        World::ReplaceScene("none");
        fs::remove_all(folder);
    }

    // The services begin anew with what the device has kept.
    void Restart() {
        fs::create_directories(folder);
        Preferences::Open(folder + "/preferences.db");
        DatasaveManager::BeforeInit();
        DatasaveManager::AfterInit();
        Await(Game().Start());
        Service().AddAuthenticationProvider(AuthProvider::Google, std::make_unique<Ada>());
    }
    template <class T>
    T Await(Task<T> task) {
        while (!task.IsDone()) Step();
        return task.Get();
    }
    // Another device, which talks to the same server.
    static Caller SignIn(const std::string& device) {
        return Caller::SignIn(GetServerAddress(), device, GetServerKey());
    }
    static IAuthenticatorService& Service() { return *Game().GetService<IAuthenticatorService>(); }

    std::string folder = testing::TempDir() + "account-" + std::to_string(getpid());
    Object& owner = World::GetScene().AddChild("owner");  // of what listens, until the test ends
};

TEST(WebRequest, LeavesOutZeroButNotAnEmptyText) {
    EXPECT_EQ(WebRequest{.Payload = WriteValue(UpdateArenaScoreRequest{0})}.Body(), R"({"StartTime":""})");
    EXPECT_EQ(WebRequest{.Payload = WriteValue(UpdateArenaScoreRequest{7})}.Body(), R"({"Score":7,"StartTime":""})");
    EXPECT_EQ(WebRequest{.Payload = WriteValue(UpdateProfileRequest{"Ada"})}.Body(), R"({"Name":"Ada","Avatar":""})");
    Value::Map nothing{{"Score", uint64_t{0}}, {"Share", 0.}, {"Banned", false}, {"Name", "0"}};
    EXPECT_EQ(WebRequest{.Payload = nothing}.Body(), R"({"Name":"0"})");
    EXPECT_EQ(WebRequest{}.Body(), "{}");
}

TEST_F(AccountTest, AnswersAreReadFromAStatusOf200Only) {
    auto profile = [](int status, const char* body) {
        return ResponseParser::ParseAs<UpdateProfileResponse>({status, "", body});
    };
    EXPECT_EQ(profile(200, R"({"Name":12,"name":"x","Avatar":null})").Name, "12");
    EXPECT_EQ(profile(200, "{}").UpdatedAt, Clock::GetDeviceTime());
    EXPECT_EQ(profile(201, R"({"Name":"Ada"})").Name, "");
    for (const char* nonsense : {"", "[]", "{", R"({"Ban":"yes"})"})
        EXPECT_ANY_THROW(profile(200, nonsense)) << nonsense;
    EXPECT_EQ(ResponseParser::ParseAs<SignInResponse>({200}).Id, "");

    auto tops = [](const char* body) {
        return ResponseParser::ParseAs<ReadArenaLeaderboardResponse>({200, "", body}).Tops;
    };
    EXPECT_EQ(tops(R"([{"score":1,"Score":2,"RANK":3}])")[0].Score, 2);
    EXPECT_EQ(tops(R"([{"score":1,"Score":2,"RANK":3}])")[0].Rank, 3);
    EXPECT_ANY_THROW(tops("{}"));
    EXPECT_ANY_THROW(tops("[1]"));
    EXPECT_EQ(ResponseParser::ParseAs<ReadArenaTimeResponse>({200, "", "{}"}).StartTime, "")
        << "a made-up time would end the season";
}

TEST_F(AccountTest, SignsInOnceAndPlaysASeason) {
    FindBuiltInServer()->SimulateFailure(SimulatedServerFailure::Error);
    Await(Account::SignInAtStart());
    EXPECT_FALSE(Account::IsSignedIn());
    FindBuiltInServer()->SimulateFailure(SimulatedServerFailure::None);
    EXPECT_TRUE(Await(CallServer(ReadArenaLeaderboardRequest{})).IsParsed()) << "the first call signs him in";
    std::string id = Account::GetId();
    Restart();
    EXPECT_TRUE(Account::SignInAtStart().IsDone()) << "it has asked again";
    EXPECT_EQ(Account::GetId(), id);

    const std::string season = Await(CallServer(ReadArenaTimeRequest{})).StartTime;
    EXPECT_EQ(season, "2026-02-16 00:00:00");
    EXPECT_TRUE(Await(Execute(UpdateArenaScoreCommand{id, 40, season})).IsSucceeded());
    auto tops = Await(CallServer(ReadArenaLeaderboardRequest{})).Tops;
    ASSERT_EQ(tops.size(), 1u);
    EXPECT_EQ(tops[0].Id, id);
    EXPECT_EQ(tops[0].Score, 40);
    EXPECT_EQ(Await(Execute(ReadSaveVersionCommand{"x?y#"})).ResponseCode, 403);
}

TEST_F(AccountTest, TheMessageBusTellsWhatBecomesOfIt) {
    auto& bus = *Game().GetService<IMessageBusService>();
    std::string heard;
    auto note = [&heard](const char* what) { return [&heard, what](const auto&) { heard += what; }; };
    bus.Register<SignedInMessage>([&](auto& in) { heard += in.UserInfo.UserId == Account::GetId() ? "in " : "?"; },
                                  &owner);
    bus.Register<AuthProviderLinkedMessage>(note("linked "), &owner);
    bus.Register<AuthProviderUnlinkedMessage>(note("unlinked "), &owner);
    bus.Register<UpdatedUserMetadataMessage>(note("stored "), &owner);
    bus.Register<ReadedSaveVersionMessage>([&](auto& in) { heard += std::to_string(in.SaveVersion) + " "; }, &owner);
    bus.Register<ReadedUserMetadataMessage>([&](auto& in) { heard += in.Metadata.empty() ? "? " : "read "; }, &owner);
    bus.Register<SignedOutMessage>(note("out "), &owner);
    bus.Register<DeletedAccountMessage>(note("deleted "), &owner);
    Await(Account::SignInAtStart());
    Await(Service().LinkProvider(AuthProvider::Google));
    Await(Service().UnlinkProvider(AuthProvider::Google));
    Await(CloudSave::Upload());
    Await(Execute(ReadSaveVersionCommand{Account::GetId()}));
    Await(CloudSave::Download());
    Await(Service().SignOut());
    Await(Service().SignIn());
    Await(Service().DeleteAccount());
    EXPECT_EQ(heard, "in linked unlinked 0 stored 1 read out in deleted ");
}

TEST_F(AccountTest, ItsEventsReachWhoeverSubscribes) {
    std::string heard;
    auto note = [&heard](const char* what) { return [&heard, what](const auto&...) { heard += what; }; };
    auto& account = Service();
    account.OnSignInSucceeded.Subscribe(note("in "), &owner);
    account.OnSignInFailed.Subscribe(note("failed "), &owner);
    account.OnSignedOut.Subscribe(note("out "), &owner);
    account.OnAccountDeleted.Subscribe(note("deleted "), &owner);
    account.OnProviderLinked.Subscribe(note("linked "), &owner);
    auto once =
        account.OnProviderLinked.Subscribe([&](AuthProvider provider) { heard += NameOf(provider) + " "; }, &owner);
    account.OnProviderUnlinked.Subscribe(note("unlinked "), &owner);

    FindBuiltInServer()->SimulateFailure(SimulatedServerFailure::Garbage);
    Await(account.SignIn());
    FindBuiltInServer()->SimulateFailure(SimulatedServerFailure::None);
    Await(account.SignIn());
    Await(account.LinkProvider(AuthProvider::Google));
    Await(account.UnlinkProvider(AuthProvider::Google));
    account.OnProviderLinked.Unsubscribe(once);
    Await(account.LinkProvider(AuthProvider::Google));
    Await(account.SignOut());
    Await(account.SignInDeviceOnly());
    Await(account.DeleteAccount());
    EXPECT_EQ(heard, "failed in linked Google unlinked linked out deleted ");
}

TEST_F(AccountTest, AnOldIdIsOnlyAHint) {
    Caller victim = SignIn("victim");
    Save::User.id = victim.Id;
    Await(Account::SignInAtStart());
    EXPECT_EQ(Account::GetId(), victim.Id);
    EXPECT_TRUE(Await(Execute(UpdateUserMetadataCommand{Account::GetId(), "mine"})).IsSucceeded());
    EXPECT_NE(Account::GetId(), victim.Id);
    EXPECT_EQ(Caller::Member(victim.Ask("GET", "/users/{id}"), "Metadata"), "");

    Await(Service().SignOut());
    Await(Account::SignInAtStart());
    EXPECT_NE(Account::GetId(), victim.Id) << "it is moved once";
}

TEST_F(AccountTest, LinksUnlinksAndDeletesAndTellsNoSecret) {
    std::string log;
    Hold listens = AddLogListener([&](LogKind, const std::string& line) { log += line; });
    Await(Account::SignInAtStart());
    std::string id = Account::GetId(), firstToken = Secrets::GetToken();
    EXPECT_EQ(Await(Service().LinkProvider(AuthProvider::Apple)).UserId, "");
    EXPECT_EQ(Await(Service().LinkProvider(AuthProvider::Google)).UserId, id);
    EXPECT_EQ(Preferences::GetText("save_user_info"),
              R"({"UserId":")" + id + R"(","DisplayName":"","PhotoUrl":"","Banned":false,"Providers":[)" +
                  R"({"ProviderId":"device","UserId":")" + id + R"("},{"ProviderId":"google.com","UserId":"ada"}]})");

    std::string told = log;
    for (auto& file : ListFiles(folder, ""))
        if (file.find("/secrets/") == file.npos) told += *ReadFile(file);
    for (auto& secret :
         {firstToken, Secrets::GetToken(), Secrets::GetDeviceId(), MakeTestUserToken(AuthProvider::Google, "ada")})
        EXPECT_EQ(told.find(secret), told.npos) << secret;

    Await(Service().UnlinkProvider(AuthProvider::Google));
    Await(Service().UpdateProfile("Moon", ""));
    EXPECT_EQ(Await(Execute(ReadSaveVersionCommand{id})).UserName, "Moon");
    EXPECT_FALSE(Account::GetUser()->HasLinked(AuthProvider::Google));

    FindBuiltInServer()->SimulateFailure(SimulatedServerFailure::Error);
    Await(Service().DeleteAccount());
    EXPECT_TRUE(Account::IsSignedIn());
    FindBuiltInServer()->SimulateFailure(SimulatedServerFailure::None);
    Await(Service().DeleteAccount());
    EXPECT_FALSE(Preferences::HasKey("save_user_info"));
    EXPECT_EQ(Secrets::GetToken(), "");
    Await(Service().SignIn());
    EXPECT_NE(Account::GetId(), id);
}

TEST_F(AccountTest, SeasonsGoByTheTimeThatNobodyTurns) {
    auto season = [this] { return Await(CallServer(ReadArenaTimeRequest{})).StartTime; };
    EXPECT_EQ(season(), "2026-02-16 00:00:00");
    Clock::ShiftDeviceClock(14 * 86400);
    StopBuiltInServer();
    EXPECT_EQ(season(), "2026-02-16 00:00:00");
}

// The device counts whole seconds, so it learns of the end a little late.
TEST_F(AccountTest, NoPointsOfASeasonGoIntoTheNext) {
    Await(Account::SignInAtStart());
    auto places = [this] { return Await(RankedSeason::FetchLeaderboard())->size(); };
    Save::Tournament.Rank = 1;
    Save::Tournament.Point = 1600;
    Await(RankedSeason::FetchTimes());
    RankedSeason::JoinCurrentSeason();
    Await(RankedSeason::PostScore());
    EXPECT_EQ(places(), 1u);
    Save::Tournament.Point = 1700;
    Clock::AdvanceSimulation(RankedSeason::GetTimeLeft()->TotalSeconds() + .5);
    ASSERT_TRUE(RankedSeason::IsRunning());
    Await(RankedSeason::PostScore());
    EXPECT_EQ(places(), 0u);
}

TEST_F(AccountTest, PointsArePostedOnceAndIntoNoAccountThatHeJoinsMeanwhile) {
    Caller phone = SignIn("phone");
    phone.Become(phone.Ask("POST", "/users/{id}/link", LinkAda()));
    Await(Account::SignInAtStart());
    Save::Tournament.Rank = 1;
    Save::Tournament.Point = 1600;
    Await(RankedSeason::FetchTimes());
    RankedSeason::JoinCurrentSeason();
    auto isOnBoard = [this] { return !Await(RankedSeason::FetchLeaderboard())->empty(); };
    auto requests = [this] {
        int sent = 0;
        Hold listens =
            AddLogListener([&](LogKind, const std::string& line) { sent += line.find("/api/") != line.npos; });
        Await(RankedSeason::PostScore());
        return sent;
    };
    {
        SlowAnswer answer("UpdateArenaScoreRequest");
        auto posting = RankedSeason::PostScore();
        Await(Service().LinkProvider(AuthProvider::Google));
        answer.LetGo();
        Await(posting);
        EXPECT_FALSE(isOnBoard());
    }
    EXPECT_EQ(requests(), 0) << "the game is not hers yet";
    Await(CloudSave::Upload());
    EXPECT_GT(requests(), 0);
    EXPECT_TRUE(isOnBoard());
    EXPECT_EQ(requests(), 0);
    Save::Tournament.Point = 1700;
    EXPECT_GT(requests(), 0);
    Await(Service().SignOut());
    Await(Account::SignInAtStart());
    EXPECT_GT(requests(), 0) << "into his own account";
}

// Without a connection the game's own server goes by the same clock as the player.
TEST_F(AccountTest, ASeasonThatEndedByAClockAheadIsPaidOnce) {
    Await(Account::SignInAtStart());
    Await(RankedSeason::FetchTimes());
    RankedSeason::JoinCurrentSeason();
    constexpr double hour = 3600;
    Clock::AdvanceSimulation(RankedSeason::GetTimeLeft()->TotalSeconds() - hour);
    DateTime truth = UnbiasedTime::UtcNow();
    UnbiasedTime::SetServerTime(truth);
    const std::string next = (truth + TimeSpan::FromHours(1)).ToString();

    Clock::ShiftDeviceClock(24 * hour);
    Clock::SimulateReboot();
    EXPECT_GT(UnbiasedTime::UtcNow().ToString(), next);
    Save::General.season = next;
    UnbiasedTime::SetServerTime(truth);
    Await(RankedSeason::FetchTimes());
    EXPECT_FALSE(RankedSeason::HasSeasonChanged()) << "it does not end twice";
    RankedSeason::JoinCurrentSeason();
    EXPECT_EQ(Save::General.season, next) << "nor when its end comes";

    Save::General.season = "2036-01-01 00:00:00";
    RankedSeason::JoinCurrentSeason();
    EXPECT_LT(Save::General.season, next) << "nobody waits for years";
}

TEST_F(AccountTest, ADamagedServerBeginsAnew) {
    Await(Account::SignInAtStart());
    std::string before = Account::GetId();
    Await(Service().LinkProvider(AuthProvider::Google));
    StopBuiltInServer();
    ASSERT_TRUE(WriteFile(GetDatabaseFile(GetBuiltInServerFolder(Preferences::GetFolder())), std::string(9000, 'z')));
    EXPECT_EQ(Await(CloudSave::Upload()), CloudSave::UploadResult::Done) << "into the new account";
    EXPECT_NE(Account::GetId(), before);
    EXPECT_TRUE(Account::TakeAccountLostNotice()) << "he must link again";
    EXPECT_FALSE(Account::GetUser()->HasLinked(AuthProvider::Google));
    EXPECT_FALSE(Account::TakeAccountLostNotice());
}

TEST_F(AccountTest, SigningOutLeavesTheAccountThatWasJoined) {
    Caller phone = SignIn("phone");
    phone.Become(phone.Ask("POST", "/users/{id}/link", LinkAda()));
    Await(Account::SignInAtStart());
    std::string own = Account::GetId();
    auto signOut = [this] {
        Await(Service().SignOut());
        Await(Service().SignInDeviceOnly());
        return Account::GetId();
    };
    EXPECT_EQ(signOut(), own);
    EXPECT_EQ(Await(Service().LinkProvider(AuthProvider::Google)).UserId, phone.Id);
    Secrets::SetToken("");
    Await(Execute(ReadSaveVersionCommand{phone.Id}));
    EXPECT_EQ(Account::GetId(), phone.Id) << "a new token does not lead out of it";
    EXPECT_EQ(signOut(), own);

    phone.Ask("DELETE", "/users/{id}");
    Await(Service().LinkProvider(AuthProvider::Google));
    EXPECT_EQ(Account::GetId(), own) << "now it is his own that is linked";
    std::string fresh = signOut();
    EXPECT_NE(fresh, own);
    EXPECT_EQ(signOut(), fresh);
}

TEST_F(AccountTest, AnAnswerThatComesAfterHeHasLeftChangesNothing) {
    Await(Account::SignInAtStart());
    for (const char* late :
         {"ReadSaveVersionRequest", "ReadUserMetadataRequest", "UpdateUserMetadataRequest", "SignInRequest"}) {
        Await(Service().LinkProvider(AuthProvider::Google));
        Await(CloudSave::Upload());
        SlowAnswer answer(late);
        if (late == std::string("SignInRequest")) Secrets::SetToken("outdated");
        auto read = Execute(ReadSaveVersionCommand{Account::GetId()});
        auto download = CloudSave::Download();
        auto upload = CloudSave::Upload();
        for (int i = 0; i < 5; i++) Step();
        Await(Service().SignOut());
        Await(Service().SignInDeviceOnly());
        std::string own = Account::GetId();
        answer.LetGo();
        Await(read);
        Await(download);
        Await(upload);
        EXPECT_EQ(Account::GetId(), own) << late;
        EXPECT_FALSE(Account::GetUser()->HasLinked(AuthProvider::Google)) << late;
        Await(CloudSave::Upload());
        EXPECT_FALSE(Account::TakeAccountLostNotice()) << late;
    }
}

TEST_F(AccountTest, ABackupOfTheServerLetsNobodyReplaceAForeignCopy) {
    std::string file = GetDatabaseFile(GetBuiltInServerFolder(Preferences::GetFolder()));
    Await(Account::SignInAtStart());
    Await(Service().LinkProvider(AuthProvider::Google));
    Await(CloudSave::Upload());
    StopBuiltInServer();
    std::string backup = *ReadFile(file);
    auto putBack = [&] {
        StopBuiltInServer();
        ASSERT_TRUE(WriteFile(file, backup));
    };
    auto versionAfterAPurchase = [&] {
        Await(PendingUploads::UploadAfterPurchase());
        return Await(Execute(ReadSaveVersionCommand{Account::GetId()})).SaveVersion;
    };
    EXPECT_EQ(versionAfterAPurchase(), 2);
    EXPECT_EQ(versionAfterAPurchase(), 3);
    putBack();
    EXPECT_EQ(versionAfterAPurchase(), 2) << "the copy that came back is his own";

    putBack();
    Caller tablet = SignIn("tablet");
    tablet.Become(tablet.Ask("POST", "/users/{id}/link", LinkAda()));
    tablet.Store("newer");
    EXPECT_EQ(versionAfterAPurchase(), 2) << "it has the number of the one that he knew";
}

TEST_F(AccountTest, ADeviceKnowsItsOwnCopyThoughItNeverHeardThatItIsStored) {
    Await(Account::SignInAtStart());
    Preferences::SimulateCrashInWrite(3);  // the first two keep the name of its branch and the mark of the copy
    Await(CloudSave::Upload());
    Restart();
    Await(Account::SignInAtStart());
    EXPECT_EQ(Preferences::GetNumber("cloud_save_version"), 0) << "it has heard of it";
    EXPECT_EQ(Await(Execute(ReadSaveVersionCommand{Account::GetId()})).SaveVersion, 1);
    EXPECT_EQ(Await(CloudSave::Upload()), CloudSave::UploadResult::Done);
}

TEST_F(AccountTest, HoweverManyUploadsFailTheOneThatCameIsKnown) {
    Await(Account::SignInAtStart());
    EXPECT_EQ(Await(CloudSave::Upload()), CloudSave::UploadResult::Done);
    FindBuiltInServer()->SimulateFailure(SimulatedServerFailure::Error);
    for (int i = 0; i < 40; i++) EXPECT_EQ(Await(CloudSave::Upload()), CloudSave::UploadResult::Failed);
    FindBuiltInServer()->SimulateFailure(SimulatedServerFailure::None);
    EXPECT_EQ(Await(CloudSave::Upload()), CloudSave::UploadResult::Done);
}

TEST_F(AccountTest, AnOldCopyOfTheProfileThatIsPutBackReplacesNoLaterCloudCopyUnasked) {
    auto copyProfile = [](const fs::path& from, const fs::path& to) {
        fs::create_directories(to);
        for (const char* name : {"preferences.db", "preferences.db.twin"})
            fs::copy_file(from / name, to / name, fs::copy_options::overwrite_existing);
    };
    const std::string old = folder + "/old";
    Await(Account::SignInAtStart());
    Await(CloudSave::Upload());
    copyProfile(folder, old);
    Clock::AdvanceSimulation(3600);
    EXPECT_EQ(Await(CloudSave::Upload()), CloudSave::UploadResult::Done);
    Preferences::Close();
    copyProfile(old, folder);
    Restart();
    Await(Account::SignInAtStart());
    EXPECT_EQ(Await(CloudSave::Upload()), CloudSave::UploadResult::NeedsConsent);
}

TEST_F(AccountTest, ACopyOfALaterVersionIsNotRead) {
    Await(Account::SignInAtStart());
    Await(Service().LinkProvider(AuthProvider::Google));
    Caller tablet = SignIn("tablet");
    tablet.Become(tablet.Ask("POST", "/users/{id}/link", LinkAda()));
    tablet.Store(ToMetadata(DatasaveManager::NewUserDataCloud()));
    auto isRead = [&](const std::string& version) {
        tablet.Ask("PUT", "/users/{id}", ToJson(Value::Map{{"AppVersion", version}}));
        return !Await(CloudSave::Download())->Copy.empty();
    };
    EXPECT_TRUE(isRead("1.0.0"));
    EXPECT_TRUE(isRead("1.0.12")) << "it stores the same";
    EXPECT_FALSE(isRead("1.1.0"));
    EXPECT_FALSE(isRead("2.0.0"));
}

TEST_F(AccountTest, ACopyFromAnotherDeviceIsReplacedOnlyAfterAChoice) {
    Await(Account::SignInAtStart());
    Await(Service().LinkProvider(AuthProvider::Google));
    Caller tablet = SignIn("tablet");
    tablet.Become(tablet.Ask("POST", "/users/{id}/link", LinkAda()));
    std::string copy = ToMetadata(DatasaveManager::NewUserDataCloud());
    auto uploads = [&](auto choose) {
        tablet.Store(copy);
        EXPECT_EQ(Await(CloudSave::Upload()), CloudSave::UploadResult::NeedsConsent);
        EXPECT_TRUE(CloudSave::HasUnresolvedConflict()) << "he buys nothing before that";
        auto stored = Await(CloudSave::Download());
        EXPECT_EQ(Await(CloudSave::Upload()), CloudSave::UploadResult::NeedsConsent) << "he has only looked at it";
        choose(*stored);
        return Await(CloudSave::Upload());
    };
    EXPECT_EQ(uploads(CloudSave::KeepLocal), CloudSave::UploadResult::Done);
    EXPECT_EQ(uploads(CloudSave::RestoreFromCloud), CloudSave::UploadResult::Done);
    EXPECT_EQ(uploads([&](auto&) { Await(CloudSave::UploadAndReplace()); }), CloudSave::UploadResult::Done);
    EXPECT_EQ(uploads([&](auto& stored) {
                  CloudSave::KeepLocal(stored);
                  FindBuiltInServer()->SimulateFailure(SimulatedServerFailure::Error);
                  for (int i = 0; i < 40; i++) Await(CloudSave::Upload());
                  FindBuiltInServer()->SimulateFailure(SimulatedServerFailure::None);
              }),
              CloudSave::UploadResult::Done)
        << "however many uploads fail after it";
    EXPECT_EQ(uploads([&](auto& stored) {
                  tablet.Store(copy);
                  CloudSave::KeepLocal(stored);
              }),
              CloudSave::UploadResult::NeedsConsent)
        << "that is another one again";
}

// Some networks let nothing through to a time server.
TEST_F(AccountTest, ACopyLearnsTheTimeFromTheServer) {
    Await(Account::SignInAtStart());
    Clock::ShiftDeviceClock(10 * 86400);
    Clock::SimulateReboot();
    EXPECT_NE(UnbiasedTime::UtcNow(), *Clock::GetSimulatedTime());
    EXPECT_TRUE(UnbiasedTime::IsUncertain());
    Await(CloudSave::Upload());
    EXPECT_FALSE(UnbiasedTime::IsUncertain());
    EXPECT_LT(*Clock::GetSimulatedTime() - UnbiasedTime::UtcNow(), TimeSpan::FromSeconds(2));
}

TEST_F(AccountTest, ADeviceStaysItselfThoughItsFolderIsDeleted) {
    Await(Account::SignInAtStart());
    std::string id = Account::GetId();
    fs::remove_all(folder);
    for (const char* attempt : {"first", "again"}) {
        Preferences::Set("Change", attempt);
        Preferences::Flush();
    }
    Restart();
    Secrets::SetToken("");
    Await(CloudSave::Upload());
    EXPECT_EQ(Account::GetId(), id);
}

TEST_F(AccountTest, ADeviceFindsItsAccountThoughItsProfileIsLost) {
    Await(Account::SignInAtStart());
    std::string id = Account::GetId();
    for (const std::string& key : Preferences::GetKeys()) Preferences::Delete(key);
    Preferences::Flush();
    Service().User.reset();
    Restart();
    Await(Account::SignInAtStart());
    EXPECT_EQ(Account::GetId(), id);
}

TEST_F(AccountTest, ACopyThatCannotBeTrustedIsNotEvenOffered) {
    Await(Account::SignInAtStart());
    UserDataCloud copy = DatasaveManager::NewUserDataCloud();
    std::string whole = ToMetadata(copy), error;
    Value members = ParseJson(whole, error);
    ASSERT_EQ(members.AsMap()->size(), GetAllRecords().size());
    EXPECT_EQ(members.AsMap()->at(1), Value::Map::value_type("RemoteConfig", ""));
    EXPECT_EQ(FromMetadata(whole), copy);
    EXPECT_EQ(whole.find(Secrets::GetToken()), whole.npos);

    auto with = [&](const char* member, const std::string& text) {
        UserDataCloud changed = copy;
        changed[member] = text;
        return ToMetadata(changed);
    };
    const std::string spoilt[] = {
        whole.substr(0, whole.size() / 2),
        "[]",
        R"({"User":7})",
        with("User", ""),
        with("Titan", R"({"Point":)"),
        with("Titan", R"({"a":)" + std::string(50'000, '[') + std::string(50'000, ']') + "}"),
        with("Titan", R"({"$type":"UserSave"})"),
        with("Titan", R"({"a":[{"$type":"Process"}]})"),
        with("User", R"({"a":1})"),
        with("User", R"({"Currency":"much"})"),
        with("User", R"({"Currency":{"Coin":"many","Gold":7},"Stamina":5})"),
        with("Equipment", R"({"Dictionary":[1,2]})"),
    };
    for (auto& metadata : spoilt) {
        const std::string there = Await(Execute(ReadSaveVersionCommand{Account::GetId()})).SaveMark;
        ASSERT_TRUE(Await(Execute(UpdateUserMetadataCommand{Account::GetId(), metadata, there})).IsSucceeded());
        EXPECT_TRUE(Await(CloudSave::Download())->Copy.empty()) << metadata.substr(0, 80);
    }
    EXPECT_FALSE(FromMetadata(whole + std::string(Accounts::MaxCloudSaveSize, ' ')));
    EXPECT_TRUE(FromMetadata(with("Titan", R"({"$type":"TitanSave","Medal":5})")));
}

TEST_F(AccountTest, ACopyOfANewerVersionIsFetchedOnceAndToldOfOnce) {
    Await(Account::SignInAtStart());
    Await(Service().LinkProvider(AuthProvider::Google));
    Caller tablet = SignIn("tablet");
    tablet.Become(tablet.Ask("POST", "/users/{id}/link", LinkAda()));
    tablet.Store("newer");

    int fetched = 0, told = 0;
    Hold listens =
        AddLogListener([&](LogKind, const std::string& line) { fetched += line.ends_with("/" + Account::GetId()); });
    for (int tries = 0; tries < 4; tries++) {
        Await(PendingUploads::UploadIfPending());
        if (!CloudSaveOffer::IsDue()) continue;
        CloudSaveOffer::ShowOffer();
        told++;
    }
    EXPECT_EQ(fetched, 1);
    EXPECT_EQ(told, 1);
}

// He has left it open on his computer, and plays on his tablet.
TEST_F(AccountTest, AGameThatStaysOpenHearsOfAnotherDevicesCopy) {
    Await(Account::SignInAtStart());
    Await(Service().LinkProvider(AuthProvider::Google));
    Caller tablet = SignIn("tablet");
    tablet.Become(tablet.Ask("POST", "/users/{id}/link", LinkAda()));
    const std::string copy = ToMetadata(DatasaveManager::NewUserDataCloud());
    PendingUploads::RunUploadLoop();
    auto hearsWithin = [&](double seconds) {
        for (double end = Time::RealNow() + seconds; Time::RealNow() < end && !CloudSaveOffer::IsDue();) Step();
        return CloudSaveOffer::IsDue();
    };
    EXPECT_FALSE(hearsWithin(40));
    tablet.Store(copy);
    EXPECT_FALSE(hearsWithin(40));
    On::GotFocus.Post();
    EXPECT_TRUE(hearsWithin(1)) << "he has come back to the window";
    CloudSave::KeepLocal(*Await(CloudSave::Download()));
    EXPECT_FALSE(hearsWithin(40));
    tablet.Store(copy);
    EXPECT_TRUE(hearsWithin(600)) << "he has never left it";
}

TEST_F(AccountTest, APurchaseUploadsNothingWhilePartOfTheProfileIsLost) {
    Await(Account::SignInAtStart());
    auto versionAfterAPurchase = [&] {
        Await(PendingUploads::UploadAfterPurchase());
        return Await(Execute(ReadSaveVersionCommand{Account::GetId()})).SaveVersion;
    };
    EXPECT_EQ(versionAfterAPurchase(), 1);
    EXPECT_EQ(versionAfterAPurchase(), 2);
    Preferences::Set(DatasaveManager::GetKey(*FindRecord("User")), "spoilt");
    DatasaveManager::BeforeInit();
    DatasaveManager::AfterInit();
    EXPECT_EQ(versionAfterAPurchase(), 2);
    CloudSave::KeepLocal(*Await(CloudSave::Download()));
    EXPECT_EQ(versionAfterAPurchase(), 3);
}

TEST_F(AccountTest, ACopyThatIsTooLargeIsSentAgainOnceItIsSmaller) {
    Await(Account::SignInAtStart());
    Save::User.name = std::string(Accounts::MaxCloudSaveSize, 'x');
    EXPECT_EQ(Await(CloudSave::Upload()), CloudSave::UploadResult::TooLarge);
    Await(PendingUploads::UploadAfterPurchase());
    Save::User.name = "";
    Await(PendingUploads::UploadIfPending());
    EXPECT_EQ(Await(Execute(ReadSaveVersionCommand{Account::GetId()})).SaveVersion, 1);
}

TEST_F(AccountTest, NobodySendsAgainAndAgainWhatIsTooLarge) {
    Await(Account::SignInAtStart());
    Save::User.name = std::string(Accounts::MaxCloudSaveSize - 5000, 'x');  // it is not all of the copy
    Await(PendingUploads::UploadAfterPurchase());
    EXPECT_TRUE(CloudSave::TakeSizeWarning());
    int sent = 0;
    Hold listens = AddLogListener([&](LogKind, const std::string& line) { sent += line.starts_with("PUT"); });
    for (int i = 0; i < 3; i++) EXPECT_EQ(Await(CloudSave::Upload()), CloudSave::UploadResult::TooLarge);
    EXPECT_EQ(sent, 0);
    EXPECT_FALSE(CloudSave::HasSizeWarning());
}

TEST_F(AccountTest, WhatTheOperatorTakesOutHasItsDefaultAgain) {
    FirebaseManager::Init();
    auto* remote = Game().GetService<IRemoteConfigService>();
    const std::string name = "fixed_hero_banner_s";  // the file of this game does not name it
    Preferences::Set(name, "5");
    Save::RemoteConfig.Configs[name] = "5";
    SimulatedServiceFailure::Set("RemoteConfig", SimulatedServiceFailure::Fails);
    Await(remote->Fetch());
    EXPECT_EQ(Save::RemoteConfig.GetText(name), "5") << "nobody has answered";
    SimulatedServiceFailure::Set("RemoteConfig", SimulatedServiceFailure::None);
    Await(remote->Fetch());
    EXPECT_EQ(Save::RemoteConfig.GetText(name), "-1");
    EXPECT_EQ(remote->GetValue(name), "-1");
}

// The store tells all her devices of what she has paid for. This one has not ordered it.
TEST_F(AccountTest, WhatSheHasOrderedElsewhereComesThoughTheServerHasLostHerAccount) {
    auto* store = new Puppeteer;
    store->Sold = {{ProductPrefix + "gem_1"}};
    PurchaseService service{std::unique_ptr<IPurchase>(store)};
    service.OnInit(Game());
    On::LoadSuccess.Post();
    auto diamondsAfter = [&](Task<> change) {
        Await(std::move(change));
        service.OnUpdate();
        for (int step = 0; step < 60; step++) Step();
        return Save::User.Currency[CurrencyType::Diamond];
    };
    auto link = []() -> Task<> {
        co_await Service().LinkProvider(AuthProvider::Google);
        co_await PendingUploads::UploadIfPending();
    };

    Await(Account::SignInAtStart());
    uint64_t before = diamondsAfter(link());
    const std::string id = Account::GetId();
    ASSERT_TRUE(service.Purchase(store->Sold[0].Id));
    Purchases::EndOrder(store->Orders[0]);
    Await(Service().SignOut());
    store->Paid = {{store->Sold[0].Id, ReceiptOf(store->Sold[0].Id, "7", store->Orders[0])}};
    store->RestorePurchases();
    StopBuiltInServer();
    fs::remove_all(GetBuiltInServerFolder(folder));
    EXPECT_EQ(diamondsAfter(Service().SignIn()), before) << "she has left her game here";
    EXPECT_EQ(diamondsAfter(link()), before + 1000);
    EXPECT_NE(Account::GetId(), id);
}

TEST_F(AccountTest, AGiftIsWhatTheGameCanGive) {
    EXPECT_EQ(Gift::Parse("Currency;Coin;5|Hero;3|Equipment;Epic;20|Fragment;Random;2").Rewards.size(), 4u);
    for (const char* value :
         {"", "gems", "Currency;Cion;5", "Currency;Coin;0", "Currency;Coin;5|", "Hero;99", "Magnet",
          "Equipment;Epic;9999", "Pumpkin;3000000000", "Currency;MedalTitan;100", "Currency;Stamina;5",
          "Currency;Energy;500", "Currency;Energy;30|Currency;Energy;30", "Pumpkin;5|Pizza;5"})
        EXPECT_ANY_THROW(Gift::Parse(value)) << value;
}

TEST_F(AccountTest, TheTierIsAskedForUntilItIsKnown) {
    for (SimulatedServerFailure mischief : {SimulatedServerFailure::Garbage, SimulatedServerFailure::Error}) {
        FindBuiltInServer()->SimulateFailure(mischief);
        Await(UserTierDefinition::FetchUserTierDefinition());
        EXPECT_EQ(UserTierDefinition::Tier(), 3);
    }
    FindBuiltInServer()->SimulateFailure(SimulatedServerFailure::None);
    Await(UserTierDefinition::FetchUserTierDefinition());
    EXPECT_EQ(UserTierDefinition::Tier(), 1);
    EXPECT_EQ(Preferences::GetText("UserTier"), R"({"tier":1,"country":"","country_code":""})");
    EXPECT_TRUE(UserTierDefinition::FetchUserTierDefinition().IsDone()) << "it has asked again";
}
}  // namespace
