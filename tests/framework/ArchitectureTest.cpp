/*
 * Checks the service framework on top of the simulated world: starting services, commands,
 * messages, app events and network time. The fixture puts an Architecture into the scene, starts
 * simulated clocks and collects log lines, so time passes only as the tests advance it. Tests that
 * need running services call Start first; those about failures start the services themselves to
 * look at the state in between. The network time tests build reply packets and, for real requests,
 * answer them from a small server thread.
 */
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
#include "framework/NetworkTime.h"
#include "framework/SimulatedServiceFailure.h"

namespace {
// Steps are 1/60 of a second, so .1 becomes 6 steps. Rounding avoids losing a step when the
// product falls just below a whole number.
void AdvanceTime(double seconds) {
    for (long steps = std::lround(seconds * 60); steps > 0; steps--) StepWorld();
}

// Serves both as a command for the command bus and as a message for the message bus. Response is
// the type of result that Execute gives back.
struct DoubleCommand {
    using Response = int;
    // The default matters for messages: a dispatch without an argument sends 0, so listeners that
    // add it to 'a' write "a".
    int Number = 0;
};
class DoubleHandler : public ICommandHandler<DoubleCommand> {
    Task<int> Execute(DoubleCommand command) override {
        co_await Delay(.1);
        // Comes after the wait, so a bad command is accepted first and fails later, through its
        // task.
        if (command.Number < 0) throw std::runtime_error("too small");
        co_return command.Number * 2;
    }
};

struct DuplicateService : ICommandBusService {
    Task<> OnInit(Architecture&) override { co_return; }
};

// A service that records all calls.
struct RecordingService : IService {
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

// Starts the architecture without a network connection.
class ArchitectureTest : public testing::Test {
protected:
    ArchitectureTest() { Clock::StartSimulatedClocks(DateTime(2026, 3, 1, 8)); }
    // Destroys the game here, while the log listener and the list it writes to still exist.
    // Members are destroyed only after this body.
    ~ArchitectureTest() { World::ReplaceScene("none"); }
    void Start() {
        game.StartServices();
        AdvanceTime(.1);
        // ASSERT_TRUE leaves only this function. The calling test goes on even if the services did
        // not start.
        ASSERT_TRUE(game.Initialized());
    }
    // Returns all log lines that contain the text, starting at the text.
    std::vector<std::string> FindLogLines(const std::string& text) const {
        std::vector<std::string> matches;
        for (auto& line : lines)
            if (size_t at = line.find(text); at != line.npos) matches.push_back(line.substr(at));
        return matches;
    }
    Architecture& game = World::GetScene().AddChild("game").AddComponent<Architecture>();

private:
    // Must be declared before the listener: members are destroyed in reverse order, so the
    // listener is gone before the list it fills.
    std::vector<std::string> lines;
    ScopedHold logListener = AddLogListener([this](LogKind, const std::string& line) { lines.push_back(line); });
};

TEST_F(ArchitectureTest, StartsEvenIfServicesFail) {
    // The setting outlives the architecture, so the tests that change it set it back to None at
    // the end.
    SimulatedServiceFailure::SetFailure("CommandBus", SimulatedServiceFailure::Fails);
    SimulatedServiceFailure::SetFailure("MessageBus", SimulatedServiceFailure::Hangs);
    Task<> started = game.StartServices();
    EXPECT_TRUE(game.GetService<IMessageBusService>()) << "services exist before they are initialized";
    EXPECT_FALSE(game.Initialized());
    AdvanceTime(9.9);
    EXPECT_FALSE(game.Initialized());
    // Now 10.1 seconds have passed, so the hanging service is given up between 9.9 and 10.1
    // seconds. The one that fails at once does not hold up the start any longer.
    AdvanceTime(.2);
    EXPECT_TRUE(game.Initialized());
    EXPECT_EQ(FindLogLines("CommandBusService is not available: it was told to fail").size(), 1u);
    EXPECT_EQ(FindLogLines("MessageBusService is not available: it does not answer").size(), 1u);
    for (const char* name : {"CommandBus", "MessageBus"})
        SimulatedServiceFailure::SetFailure(name, SimulatedServiceFailure::None);
}

TEST_F(ArchitectureTest, SharesTheTimeoutBetweenServices) {
    for (const char* name : {"CommandBus", "MessageBus"})
        SimulatedServiceFailure::SetFailure(name, SimulatedServiceFailure::Hangs);
    Task<> started = game.StartServices();
    // Two hanging services with a full timeout each, one after the other, would need about 20
    // seconds.
    AdvanceTime(11.2);
    EXPECT_TRUE(game.Initialized());
    for (const char* name : {"CommandBus", "MessageBus"})
        SimulatedServiceFailure::SetFailure(name, SimulatedServiceFailure::None);
}

TEST_F(ArchitectureTest, ReturnsResultsAndErrorsOfCommands) {
    Start();
    auto& bus = *game.GetService<ICommandBusService>();
    // Fails without a step in between, but the error is kept in the task and thrown by Get.
    auto withoutHandler = bus.Execute(DoubleCommand{1});
    EXPECT_TRUE(withoutHandler.HasFailed());
    try {
        withoutHandler.Get();
    } catch (const std::exception& e) {
        EXPECT_STREQ(e.what(), "[CommandBus] Command type is not support: (anonymous namespace)::DoubleCommand");
    }
    bus.Register<DoubleCommand>(std::make_shared<DoubleHandler>());
    // Both commands wait at the same time, so .2 seconds are enough for the two waits of .1.
    auto good = bus.Execute(DoubleCommand{21}), bad = bus.Execute(DoubleCommand{-1});
    EXPECT_FALSE(good.IsDone());
    AdvanceTime(.2);
    EXPECT_EQ(good.Get(), 42);
    EXPECT_THROW(bad.Get(), std::runtime_error);

    bus.UnRegister<DoubleHandler>();
    EXPECT_TRUE(bus.Execute(DoubleCommand{1}).HasFailed());
    // Removing a handler that is no longer registered is an error, unlike removing an unknown
    // listener from the message bus.
    EXPECT_THROW(bus.UnRegister<DoubleHandler>(), std::logic_error);
    bus.Register<DoubleCommand>(std::make_shared<DoubleHandler>());
    bus.Clear();
    EXPECT_TRUE(bus.Execute(DoubleCommand{1}).HasFailed());
}

TEST_F(ArchitectureTest, InitializesServicesByPriority) {
    Start();
    std::string order;
    // Cuts from the last blank on, so "Init Service: AdService" adds " AdService". That is why the
    // expected text starts with a blank.
    for (auto& line : FindLogLines("Init Service: ")) order += line.substr(line.rfind(' '));
    EXPECT_EQ(order,
              " DateTimeService AdService CommandBusService PurchaseService MessageBusService RemoteConfigService"
              " WebRequestService AdjustAnalyticService FirebaseAnalyticService AuthenticatorService");
    // The additional parentheses keep the macro from splitting the template arguments at the
    // comma.
    EXPECT_THROW((ServiceType::Register<ICommandBusService, DuplicateService>("Rival")), std::logic_error)
        << "the interface already has a service";
}

TEST_F(ArchitectureTest, NotifiesServicesOfAppEvents) {
    // The game refers to these very objects and does not copy them, so it has to be destroyed
    // before they go out of scope.
    RecordingService first, next;
    auto getCallsDuring = [&](const std::function<void()>& action) {
        first.Text.clear();
        action();
        return first.Text;
    };
    // The services were not started here, yet registering initializes the service at once. OnStart
    // waits for the next step and comes right before the first update.
    EXPECT_EQ(getCallsDuring([&] { game.RegisterService<RecordingService>(first); }), "init ");
    EXPECT_EQ(game.GetService<RecordingService>(), &first);
    EXPECT_EQ(getCallsDuring([] { StepWorld(); }), "start update ");
    EXPECT_EQ(getCallsDuring([] { StepWorld(); }), "update ");
    // Pausing twice is reported once, and the step adds no "update" while the game is paused.
    EXPECT_EQ(getCallsDuring([&] {
                  for (int i = 0; i < 2; i++) game.Pause(true);
                  StepWorld();
              }),
              "pause ");
    EXPECT_EQ(getCallsDuring([&] { game.Pause(false); }), "resume ");

    std::string events;
    auto record = [&](const char* event) {
        return [&events, event](bool on) { events += event + std::to_string(on) + " "; };
    };
    auto focus = game.ApplicationFocusEvent.Subscribe(record("focus"));
    game.ApplicationPauseEvent.Subscribe(record("pause"));
    game.ApplicationQuitEvent.Subscribe([&] { events += "quit"; });
    EXPECT_EQ(getCallsDuring([&] {
                  On::LostFocus.Post();
                  On::Background.Post();
                  On::Foreground.Post();
                  On::GotFocus.Post();
                  // The second LostFocus must therefore leave no trace in `events`.
                  game.ApplicationFocusEvent.Unsubscribe(focus);
                  On::LostFocus.Post();
              }),
              "")
        << "only the game pauses its services";
    EXPECT_EQ(events, "focus0 pause1 pause0 focus1 ");

    game.RegisterService<RecordingService>(next);
    EXPECT_EQ(next.Text, "") << "a replacement is not initialized again";
    auto quit = [&] {
        // The death test compares the pattern "already destroyed" with what the process writes to
        // stderr, so the log has to go there.
        SetStderrLogging(true);
        events.clear();
        On::Quit.Post();
        // EXPECT_EXIT runs this in a child process, whose changes the test cannot see. The exit
        // code carries the result instead: 0 if the quit event arrived, the service was terminated
        // and it can no longer be found.
        std::quick_exit(events == "quit" && next.Text == "terminate " && !game.GetService<RecordingService>() ? 0 : 1);
    };
    EXPECT_EXIT(quit(), testing::ExitedWithCode(0), "already destroyed");
    // The parent process never received the quit event, so here the end of the scene terminates
    // the service.
    World::ReplaceScene("none");
    EXPECT_EQ(next.Text, "terminate ");
}

TEST_F(ArchitectureTest, SendsMessagesToCurrentListeners) {
    Start();
    auto& bus = *game.GetService<IMessageBusService>();
    std::string events;
    auto dispatch = [&] {
        events.clear();
        bus.Dispatch<DoubleCommand>();
        return events;
    };
    MessageListener<DoubleCommand> a = [&](const DoubleCommand& d) { events += 'a' + d.Number; },
                                   b = [&](auto&) { events += 'b'; };
    EXPECT_EQ(dispatch(), "");
    // The list holds copies of the listeners, yet UnRegister finds them through the originals. A
    // listener keeps its identity when it is copied.
    for (auto& listener : {a, b, a}) bus.Register<DoubleCommand>(listener);
    EXPECT_EQ(dispatch(), "aba");
    bus.UnRegister<DoubleCommand>(a);
    EXPECT_EQ(dispatch(), "ab") << "the latest registration is removed first";

    Object& owner = World::GetScene().AddChild("owner");
    MessageListener<DoubleCommand> changesListeners = [&](auto&) {
        bus.UnRegister<DoubleCommand>(b);
        bus.Register<DoubleCommand>(a);
        owner.Destroy();
        // Destroy takes effect only at the end of a step. The step inside the listener makes sure
        // that the owner is gone before its turn comes.
        StepWorld();
    };
    for (auto& listener : {a, b}) bus.UnRegister<DoubleCommand>(listener);
    bus.Register<DoubleCommand>(changesListeners);
    bus.Register<DoubleCommand>(b);
    bus.Register<DoubleCommand>([&](auto&) { events += "?"; }, &owner);
    // b was removed but still gets this message, a was added but has to wait for the next one, and
    // the listener with the destroyed owner is skipped.
    EXPECT_EQ(dispatch(), "b")
        << "destroyed owners receive nothing, but listeners removed during the message still receive it";
    bus.UnRegister<DoubleCommand>(changesListeners);
    // Removing a listener that is not registered has no effect.
    bus.UnRegister<DoubleCommand>(changesListeners);
    EXPECT_EQ(dispatch(), "a");

    auto unregister = bus.Register<DoubleCommand>(a);
    EXPECT_EQ(dispatch(), "aa");
    // The second call must do nothing. If it looked for the listener again, it would remove the
    // earlier registration of a.
    for (int i = 0; i < 2; i++) unregister();
    EXPECT_EQ(dispatch(), "a") << "removes only its own registration";

    bus.Register<DoubleCommand>([](auto&) { throw std::runtime_error("no"); });
    bus.Register<DoubleCommand>(b);
    // Calls the bus directly, so `events` is not cleared: it still holds "a" from the last
    // dispatch, gets a second "a", and b is not reached.
    EXPECT_THROW(bus.Dispatch<DoubleCommand>(), std::runtime_error);
    EXPECT_EQ(events, "aa") << "an exception ends the message";
}

namespace {
// Builds a 48-byte NTP reply with the transmit time in its last 8 bytes. 0x1C is 00 011 100 in
// binary: no leap warning, version 3, mode 4 for a server.
std::string MakePacket(uint32_t seconds, uint32_t fraction, int leapAndMode = 0x1C, int stratum = 2) {
    std::string packet(48, '\0');
    packet[0] = char(leapAndMode);
    packet[1] = char(stratum);
    for (int i = 0; i < 4; i++) {
        // Numbers are sent with the highest byte first: i = 0 shifts by 24, i = 3 by 0.
        packet[40 + i] = char(seconds >> (24 - 8 * i));
        packet[44 + i] = char(fraction >> (24 - 8 * i));
    }
    return packet;
}
}  // namespace

TEST(DateTimeService, RejectsInvalidTimeResponses) {
    // The fraction counts in units of 1 / 2^32 seconds, so 1u << 31 is half a second. The seconds
    // count from 1900.
    std::string good = MakePacket(3906250000u, 1u << 31);
    EXPECT_EQ(ParseNetworkTime(good), DateTime(2023, 10, 14, 5, 26, 40).AddSeconds(.5));
    EXPECT_EQ(ParseNetworkTime(MakePacket(100, 0)), DateTime(2036, 2, 7, 6, 29, 56))
        << "the second count of the protocol restarts in 2036";
    // In order: one byte too short, one too long, empty, no time, leap bits 3 for a clock that is
    // not synchronized, mode 3 of a client, and stratum 0 and 16, which are outside the valid
    // range.
    for (auto& bad :
         {good.substr(0, 47), good + "x", std::string(), MakePacket(0, 0), MakePacket(3906250000u, 0, 0xDC),
          MakePacket(3906250000u, 0, 0x1B), MakePacket(3906250000u, 0, 0x1C, 0), MakePacket(3906250000u, 0, 0x1C, 16)})
        EXPECT_FALSE(ParseNetworkTime(bad));
}

TEST(DateTimeService, SupportsIPv4AndIPv6Servers) {
    for (const char* host : {"127.0.0.1", "::1"}) {
        addrinfo hints{.ai_socktype = SOCK_DGRAM}, *localAddress = nullptr;
        // Port 0 lets the system choose a free port. getsockname reads it back below for the
        // request.
        ASSERT_EQ(getaddrinfo(host, "0", &hints, &localAddress), 0);
        int server = socket(localAddress->ai_family, SOCK_DGRAM, 0);
        ASSERT_EQ(bind(server, localAddress->ai_addr, localAddress->ai_addrlen), 0) << host;
        freeaddrinfo(localAddress);
        sockaddr_storage address;
        socklen_t size = sizeof address;
        char port[NI_MAXSERV];
        getsockname(server, reinterpret_cast<sockaddr*>(&address), &size);
        getnameinfo(reinterpret_cast<sockaddr*>(&address), size, nullptr, 0, port, sizeof port, NI_NUMERICSERV);
        // Answers a single request and ends. A request of another size gets no answer.
        std::thread serverThread([&] {
            char request[48];
            sockaddr_storage client;
            socklen_t size = sizeof client;
            if (recvfrom(server, request, sizeof request, 0, reinterpret_cast<sockaddr*>(&client), &size) != 48) return;
            std::string response = MakePacket(3906250000u, 0);
            sendto(server, response.data(), response.size(), 0, reinterpret_cast<sockaddr*>(&client), size);
        });
        // The name is the same in both rounds while the server listens on one address family, so
        // the name has to resolve to both and the request has to find the address that answers.
        auto time = RequestNetworkTime("loopback:" + std::string(port));
        if (!time) shutdown(server, SHUT_RDWR);  // wakes up the server's thread if there was no request
        // The thread uses the socket and local variables by reference, so it must end before the
        // socket is closed and they go out of scope.
        serverThread.join();
        close(server);
        EXPECT_EQ(time, DateTime(2023, 10, 14, 5, 26, 40)) << host;
    }
    EXPECT_FALSE(RequestNetworkTime("no such host:1"));
}

TEST_F(ArchitectureTest, IgnoresChangesOfTheDeviceClock) {
    Start();
    auto& clock = *game.GetService<IDateTimeService>();
    Clock::ShiftSimulatedDeviceClock(-86400);
    // Right after the change, the time may be off by up to the shifted day, but not by more.
    EXPECT_GE(clock.NowUtc(), DateTime(2026, 2, 28, 8));
    AdvanceTime(3.1);
    // Start took .1 seconds and this wait 3.1, so 3.2 seconds have passed since 08:00:00. The
    // shift by a day is gone.
    EXPECT_EQ(clock.NowUtc().ToString(), "2026-03-01 08:00:03");
    Clock::ShiftSimulatedDeviceClock(3600);
    // Moves the clocks without a step, so the right time must not depend on an update: 3.2 + 60
    // seconds give 08:01:03, without the additional hour of the device.
    Clock::AdvanceSimulatedClocks(60);
    EXPECT_EQ(clock.NowUtc().ToString(), "2026-03-01 08:01:03");
}

TEST(DateRange, BothEndsAreIncluded) {
    DateRange range{DateTime(2026, 5, 10), DateTime(2026, 5, 20)};
    EXPECT_TRUE(range.WithInRange(range.Start));
    EXPECT_TRUE(range.WithInRange(range.End));
    EXPECT_FALSE(range.WithInRange(range.End.AddSeconds(1)));
    EXPECT_TRUE(range.WithInRange(DateRange{DateTime(2026, 5, 12), range.End}));
    // Overlapping is not enough, the other range has to lie completely inside.
    EXPECT_FALSE(range.WithInRange(DateRange{DateTime(2026, 5, 9), DateTime(2026, 5, 15)}));
    // A range whose end comes before its start contains nothing, not even a time between the two.
    EXPECT_FALSE((DateRange{range.End, range.Start}.WithInRange(DateTime(2026, 5, 15))));
}
