#include "framework/Architecture.h"

#include <gtest/gtest.h>

#include <netdb.h>
#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

#include <thread>

#include "engine/App.h"
#include "engine/Step.h"
#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/world/World.h"
#include "framework/CommandBus.h"
#include "framework/DateRange.h"
#include "framework/DateTimeService.h"
#include "framework/MessageBus.h"
#include "framework/SimulatedServiceFailure.h"

namespace {
void Pass(double seconds) {
    for (long steps = std::lround(seconds * 60); steps > 0; steps--) StepWorld();
}

struct Double {
    using Response = int;
    int Number = 0;
};
class DoubleHandler : public ICommandHandler<Double> {
    Task<int> Execute(Double command) override {
        co_await Delay(.1);
        if (command.Number < 0) throw std::runtime_error("too small");
        co_return command.Number * 2;
    }
};

struct Rival : ICommandBusService {
    Task<> OnInit(Architecture&) override { co_return; }
};

// Writes down what becomes of it.
struct Diary : IService {
    Task<> OnInit(Architecture&) override {
        Text += "init ";
        co_return;
    }
    void OnStart() override { Text += "start "; }
    void OnUpdate() override { Text += "update "; }
    void OnPause() override { Text += "pause "; }
    void OnResume() override { Text += "resume "; }
    void OnTerminate() override { Text += "terminate "; }
    std::string Text;
};
}  // namespace

// Without the network.
class ArchitectureTest : public testing::Test {
protected:
    ArchitectureTest() { Clock::StartSimulation(DateTime(2026, 3, 1, 8)); }
    ~ArchitectureTest() { World::ReplaceScene("none"); }
    void Start() {
        game.Start();
        Pass(.1);
        ASSERT_TRUE(game.Initialized());
    }
    // The lines of the log that hold this text, from there on.
    std::vector<std::string> Said(const std::string& text) const {
        std::vector<std::string> found;
        for (auto& line : lines)
            if (size_t at = line.find(text); at != line.npos) found.push_back(line.substr(at));
        return found;
    }
    Architecture& game = World::GetScene().AddChild("game").Add<Architecture>();

private:
    std::vector<std::string> lines;
    Hold listens = AddLogListener([this](LogKind, const std::string& line) { lines.push_back(line); });
};

TEST_F(ArchitectureTest, StartsWhateverItsServicesDo) {
    SimulatedServiceFailure::Set("CommandBus", SimulatedServiceFailure::Fails);
    SimulatedServiceFailure::Set("MessageBus", SimulatedServiceFailure::Hangs);
    Task<> started = game.Start();
    EXPECT_TRUE(game.GetService<IMessageBusService>()) << "they are all there from the beginning";
    EXPECT_FALSE(game.Initialized());
    Pass(9.9);
    EXPECT_FALSE(game.Initialized());
    Pass(.2);
    EXPECT_TRUE(game.Initialized());
    EXPECT_EQ(Said("CommandBusService is not available: it was told to fail").size(), 1u);
    EXPECT_EQ(Said("MessageBusService is not available: it does not answer").size(), 1u);
    for (const char* name : {"CommandBus", "MessageBus"})
        SimulatedServiceFailure::Set(name, SimulatedServiceFailure::None);
}

TEST_F(ArchitectureTest, SeveralSilentServicesHoldThePlayerUpHardlyLongerThanOne) {
    for (const char* name : {"CommandBus", "MessageBus"})
        SimulatedServiceFailure::Set(name, SimulatedServiceFailure::Hangs);
    Task<> started = game.Start();
    Pass(11.2);
    EXPECT_TRUE(game.Initialized());
    for (const char* name : {"CommandBus", "MessageBus"})
        SimulatedServiceFailure::Set(name, SimulatedServiceFailure::None);
}

TEST_F(ArchitectureTest, CommandsReachTheirHandlerAndErrorsTheirAsker) {
    Start();
    auto& bus = *game.GetService<ICommandBusService>();
    auto nobody = bus.Execute(Double{1});
    EXPECT_TRUE(nobody.HasFailed());
    try {
        nobody.Get();
    } catch (const std::exception& e) {
        EXPECT_STREQ(e.what(), "[CommandBus] Command type is not support: (anonymous namespace)::Double");
    }
    bus.Register<Double>(std::make_shared<DoubleHandler>());
    auto good = bus.Execute(Double{21}), bad = bus.Execute(Double{-1});
    EXPECT_FALSE(good.IsDone());
    Pass(.2);
    EXPECT_EQ(good.Get(), 42);
    EXPECT_THROW(bad.Get(), std::runtime_error);

    bus.UnRegister<DoubleHandler>();
    EXPECT_TRUE(bus.Execute(Double{1}).HasFailed());
    EXPECT_THROW(bus.UnRegister<DoubleHandler>(), std::logic_error);
    bus.Register<Double>(std::make_shared<DoubleHandler>());
    bus.Clear();
    EXPECT_TRUE(bus.Execute(Double{1}).HasFailed());
}

TEST_F(ArchitectureTest, ServicesGetReadyByTheirPriority) {
    Start();
    std::string order;
    for (auto& line : Said("Init Service: ")) order += line.substr(line.rfind(' '));
    EXPECT_EQ(order,
              " DateTimeService AdService CommandBusService PurchaseService MessageBusService RemoteConfigService"
              " WebRequestService AdjustAnalyticService FirebaseAnalyticService AuthenticatorService");
    EXPECT_THROW((ServiceType::Register<ICommandBusService, Rival>("Rival")), std::logic_error) << "that one is taken";
}

TEST_F(ArchitectureTest, ServicesHearWhatBecomesOfTheApp) {
    Diary diary, next;
    auto since = [&](const std::function<void()>& deed) {
        diary.Text.clear();
        deed();
        return diary.Text;
    };
    EXPECT_EQ(since([&] { game.RegisterService<Diary>(diary); }), "init ");
    EXPECT_EQ(game.GetService<Diary>(), &diary);
    EXPECT_EQ(since([] { StepWorld(); }), "start update ");
    EXPECT_EQ(since([] { StepWorld(); }), "update ");
    EXPECT_EQ(since([&] {
                  for (int i = 0; i < 2; i++) game.Pause(true);
                  StepWorld();
              }),
              "pause ");
    EXPECT_EQ(since([&] { game.Pause(false); }), "resume ");

    std::string heard;
    auto note = [&](const char* what) { return [&heard, what](bool on) { heard += what + std::to_string(on) + " "; }; };
    auto focus = game.ApplicationFocusEvent.Subscribe(note("focus"));
    game.ApplicationPauseEvent.Subscribe(note("pause"));
    game.ApplicationQuitEvent.Subscribe([&] { heard += "quit"; });
    EXPECT_EQ(since([&] {
                  On::LostFocus.Post();
                  On::Background.Post();
                  On::Foreground.Post();
                  On::GotFocus.Post();
                  game.ApplicationFocusEvent.Unsubscribe(focus);
                  On::LostFocus.Post();
              }),
              "")
        << "it rests only if the game says so";
    EXPECT_EQ(heard, "focus0 pause1 pause0 focus1 ");

    game.RegisterService<Diary>(next);
    EXPECT_EQ(next.Text, "") << "it takes the place of the first as it is";
    auto quit = [&] {
        SetLogPrinting(true);
        heard.clear();
        On::Quit.Post();
        std::quick_exit(heard == "quit" && next.Text == "terminate " && !game.GetService<Diary>() ? 0 : 1);
    };
    EXPECT_EXIT(quit(), testing::ExitedWithCode(0), "already destroyed");
    World::ReplaceScene("none");
    EXPECT_EQ(next.Text, "terminate ");
}

TEST_F(ArchitectureTest, AMessageReachesWhoListenedWhenItWasSent) {
    Start();
    auto& bus = *game.GetService<IMessageBusService>();
    std::string heard;
    auto sent = [&] {
        heard.clear();
        bus.Dispatch<Double>();
        return heard;
    };
    MessageListener<Double> a = [&](const Double& d) { heard += 'a' + d.Number; }, b = [&](auto&) { heard += 'b'; };
    EXPECT_EQ(sent(), "");
    for (auto& listener : {a, b, a}) bus.Register<Double>(listener);
    EXPECT_EQ(sent(), "aba");
    bus.UnRegister<Double>(a);
    EXPECT_EQ(sent(), "ab") << "the last one goes first";

    Object& owner = World::GetScene().AddChild("owner");
    MessageListener<Double> breaks = [&](auto&) {
        bus.UnRegister<Double>(b);
        bus.Register<Double>(a);
        owner.Destroy();
        StepWorld();
    };
    for (auto& listener : {a, b}) bus.UnRegister<Double>(listener);
    bus.Register<Double>(breaks);
    bus.Register<Double>(b);
    bus.Register<Double>([&](auto&) { heard += "?"; }, &owner);
    EXPECT_EQ(sent(), "b") << "whoever is gone hears nothing, whoever has only left hears this one";
    bus.UnRegister<Double>(breaks);
    bus.UnRegister<Double>(breaks);
    EXPECT_EQ(sent(), "a");

    auto undo = bus.Register<Double>(a);
    EXPECT_EQ(sent(), "aa");
    for (int i = 0; i < 2; i++) undo();
    EXPECT_EQ(sent(), "a") << "it takes back one registration, and once";

    bus.Register<Double>([](auto&) { throw std::runtime_error("no"); });
    bus.Register<Double>(b);
    EXPECT_THROW(bus.Dispatch<Double>(), std::runtime_error);
    EXPECT_EQ(heard, "aa") << "its error ends the message";
}

namespace {
std::string Packet(uint32_t seconds, uint32_t fraction, int leapAndMode = 0x1C, int stratum = 2) {
    std::string packet(48, '\0');
    packet[0] = char(leapAndMode);
    packet[1] = char(stratum);
    for (int i = 0; i < 4; i++) {
        packet[40 + i] = char(seconds >> (24 - 8 * i));
        packet[44 + i] = char(fraction >> (24 - 8 * i));
    }
    return packet;
}
}  // namespace

TEST(DateTimeService, BelievesOnlyServersThatKnowTheTime) {
    std::string good = Packet(3906250000u, 1u << 31);
    EXPECT_EQ(ParseNetworkTime(good), DateTime(2023, 10, 14, 5, 26, 40).AddSeconds(.5));
    EXPECT_EQ(ParseNetworkTime(Packet(100, 0)), DateTime(2036, 2, 7, 6, 29, 56)) << "the count begins anew";
    for (auto& bad : {good.substr(0, 47), good + "x", std::string(), Packet(0, 0), Packet(3906250000u, 0, 0xDC),
                      Packet(3906250000u, 0, 0x1B), Packet(3906250000u, 0, 0x1C, 0), Packet(3906250000u, 0, 0x1C, 16)})
        EXPECT_FALSE(ParseNetworkTime(bad));
}

TEST(DateTimeService, AsksAServerAtWhicheverAddressItAnswers) {
    for (const char* host : {"127.0.0.1", "::1"}) {
        addrinfo wanted{.ai_socktype = SOCK_DGRAM}, *found = nullptr;
        ASSERT_EQ(getaddrinfo(host, "0", &wanted, &found), 0);
        int server = socket(found->ai_family, SOCK_DGRAM, 0);
        ASSERT_EQ(bind(server, found->ai_addr, found->ai_addrlen), 0) << host;
        freeaddrinfo(found);
        sockaddr_storage address;
        socklen_t size = sizeof address;
        char port[NI_MAXSERV];
        getsockname(server, reinterpret_cast<sockaddr*>(&address), &size);
        getnameinfo(reinterpret_cast<sockaddr*>(&address), size, nullptr, 0, port, sizeof port, NI_NUMERICSERV);
        std::thread answers([&] {
            char request[48];
            sockaddr_storage asker;
            socklen_t size = sizeof asker;
            if (recvfrom(server, request, sizeof request, 0, reinterpret_cast<sockaddr*>(&asker), &size) != 48) return;
            std::string answer = Packet(3906250000u, 0);
            sendto(server, answer.data(), answer.size(), 0, reinterpret_cast<sockaddr*>(&asker), size);
        });
        auto time = RequestNetworkTime("loopback:" + std::string(port));
        if (!time) shutdown(server, SHUT_RDWR);  // nobody has asked it
        answers.join();
        close(server);
        EXPECT_EQ(time, DateTime(2023, 10, 14, 5, 26, 40)) << host;
    }
    EXPECT_FALSE(RequestNetworkTime("no such host:1"));
}

TEST_F(ArchitectureTest, NobodyTurnsItsTimeBack) {
    Start();
    auto& clock = *game.GetService<IDateTimeService>();
    Clock::ShiftDeviceClock(-86400);
    EXPECT_GE(clock.NowUtc(), DateTime(2026, 2, 28, 8));
    Pass(3.1);
    EXPECT_EQ(clock.NowUtc().ToString(), "2026-03-01 08:00:03");
    Clock::ShiftDeviceClock(3600);
    Clock::AdvanceSimulation(60);
    EXPECT_EQ(clock.NowUtc().ToString(), "2026-03-01 08:01:03");
}

TEST(DateRange, BothEndsAreIncluded) {
    DateRange may{DateTime(2026, 5, 10), DateTime(2026, 5, 20)};
    EXPECT_TRUE(may.WithInRange(may.Start));
    EXPECT_TRUE(may.WithInRange(may.End));
    EXPECT_FALSE(may.WithInRange(may.End.AddSeconds(1)));
    EXPECT_TRUE(may.WithInRange(DateRange{DateTime(2026, 5, 12), may.End}));
    EXPECT_FALSE(may.WithInRange(DateRange{DateTime(2026, 5, 9), DateTime(2026, 5, 15)}));
    EXPECT_FALSE((DateRange{may.End, may.Start}.WithInRange(DateTime(2026, 5, 15))));
}
