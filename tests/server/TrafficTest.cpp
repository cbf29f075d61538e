// Who may call a server, whose turn it is, and when he is answered.
#include <arpa/inet.h>
#include <gtest/gtest.h>
#include <poll.h>
#include <unistd.h>

#include <atomic>
#include <cstring>
#include <filesystem>
#include <future>
#include <thread>

#include "engine/base/Files.h"
#include "server/Connections.h"
#include "server/DiskSync.h"
#include "server/FairQueue.h"

TEST(Lines, OneCallerHasOneAddressOrOneNetwork) {
    auto callerAt = [](const char* address) {
        sockaddr_storage at{};
        auto* four = reinterpret_cast<sockaddr_in*>(&at);
        auto* six = reinterpret_cast<sockaddr_in6*>(&at);
        at.ss_family = std::strchr(address, ':') ? AF_INET6 : AF_INET;
        void* bytes = at.ss_family == AF_INET ? static_cast<void*>(&four->sin_addr) : &six->sin6_addr;
        EXPECT_EQ(inet_pton(at.ss_family, address, bytes), 1) << address;
        return Connections::GetClientId(reinterpret_cast<sockaddr*>(&at));
    };
    EXPECT_EQ(callerAt("2001:db8:1:2::1"), callerAt("2001:db8:1:3::ffff"));
    EXPECT_NE(callerAt("2001:db8:1:2::1"), callerAt("2001:db8:2:2::1"));
    EXPECT_EQ(callerAt("::ffff:1.2.3.4"), callerAt("1.2.3.4"));
    EXPECT_NE(callerAt("::ffff:1.2.3.4"), callerAt("::ffff:1.2.3.5"));
}

TEST(Rounds, WhoHasFewCallsWaitingComesBeforeWhoHasHundreds) {
    FairQueue turns(1);
    std::promise<void> begin;
    std::string order;
    turns.Add("thief", [&] { begin.get_future().wait(); });
    for (int i = 0; i < 300; i++) turns.Add("thief", [&] { order += 't'; });
    for (int i = 0; i < 2; i++) turns.Add("ada", [&] { order += 'a'; });
    turns.Add("bao", [&] { order += 'b'; });
    begin.set_value();
    turns.FinishAll();
    EXPECT_LT(order.rfind('a'), 6u) << order;
    EXPECT_LT(order.find('b'), 4u) << order;
    EXPECT_EQ(order.size(), 303u);
    EXPECT_FALSE(turns.Add("ada", [] {}));
}

TEST(SharedSync, TellsEverybodyWhetherHisCallIsStored) {
    std::string file = testing::TempDir() + "sync-" + std::to_string(getpid());
    WriteFile(file, "text");
    for (auto& [path, stored] : {std::pair(file, 40), std::pair(std::string("/dev/null"), 0)}) {
        DiskSync sync(path);
        std::atomic<int> told = 0, kept = 0;
        {
            std::vector<std::jthread> all;
            for (int i = 0; i < 40; i++)
                all.emplace_back([&] {
                    sync.CallWhenSynced([&](bool isStored) {
                        told++;
                        kept += isStored;
                    });
                });
        }
        EXPECT_EQ(told, 40);
        EXPECT_EQ(kept, stored) << path;
    }
    std::filesystem::remove(file);
}

// Each of them sends too little to be done, and comes again when he is hung up on.
TEST(Lines, WhoHasManyGivesOneUpForWhoHasFew) {
    Connections lines(8, {});
    int ends[2][2];
    for (auto& pair : ends) ASSERT_EQ(socketpair(AF_UNIX, SOCK_STREAM, 0, pair), 0);
    auto isOpen = [](int end) {
        pollfd other{.fd = end, .events = POLLIN};
        return poll(&other, 1, 0) == 0;
    };
    std::vector<Connections::Connection*> open = {lines.Open("ada", ends[0][0]), lines.Open("thief", ends[1][0])};
    for (int i = 0; i < 4; i++) open.push_back(lines.Open("thief", -1));
    EXPECT_TRUE(isOpen(ends[1][1]));
    EXPECT_FALSE(lines.CanConnect("thief"));
    open.push_back(lines.Open("bao", -1));
    EXPECT_FALSE(isOpen(ends[1][1]));
    EXPECT_TRUE(isOpen(ends[0][1]));
    for (auto* line : open) lines.Close(line);
    EXPECT_TRUE(lines.CanConnect("thief"));
    for (auto& pair : ends)
        for (int end : pair) close(end);
}

TEST(Lines, WhoHardlyReadsMakesRoomForOthersToo) {
    Connections lines(8, {.MaxTransferMemory = 100});
    int ends[2][2];
    for (auto& pair : ends) ASSERT_EQ(socketpair(AF_UNIX, SOCK_STREAM, 0, pair), 0);
    Connections::Connection *ada = lines.Open("ada", ends[0][0]), *thief = lines.Open("thief", ends[1][0]);
    for (auto* line : {ada, thief}) lines.MarkRequestReceived(line);
    lines.BeginResponse(thief, 70);
    lines.BeginResponse(ada, 40);
    pollfd isOver[] = {{.fd = ends[0][1], .events = POLLIN}, {.fd = ends[1][1], .events = POLLIN}};
    EXPECT_EQ(poll(isOver, 2, 0), 1);
    EXPECT_TRUE(isOver[1].revents);
    for (auto* line : {ada, thief}) lines.Close(line);
    for (auto& pair : ends)
        for (int end : pair) close(end);
}
