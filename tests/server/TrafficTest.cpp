// Tests of the server's connections: access control, the order of calls, and responses.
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

// An IPv6 client is identified by its network: the first two addresses differ from the fourth
// group on and must give the same ID, while the third address differs in the third group and must
// not. An IPv4 address written in IPv6 form counts as the IPv4 address itself, down to its last
// byte.
TEST(ConnectionsTest, IdentifiesClientsByAddressOrNetwork) {
    auto getClientId = [](const char* address) {
        sockaddr_storage storage{};
        auto* four = reinterpret_cast<sockaddr_in*>(&storage);
        auto* six = reinterpret_cast<sockaddr_in6*>(&storage);
        // Only IPv6 text contains a colon. Both typed pointers view the same storage, so the
        // family decides which address field inet_pton fills.
        storage.ss_family = std::strchr(address, ':') ? AF_INET6 : AF_INET;
        void* bytes = storage.ss_family == AF_INET ? static_cast<void*>(&four->sin_addr) : &six->sin6_addr;
        EXPECT_EQ(inet_pton(storage.ss_family, address, bytes), 1) << address;
        return Connections::GetClientId(reinterpret_cast<sockaddr*>(&storage));
    };
    EXPECT_EQ(getClientId("2001:db8:1:2::1"), getClientId("2001:db8:1:3::ffff"));
    EXPECT_NE(getClientId("2001:db8:1:2::1"), getClientId("2001:db8:2:2::1"));
    EXPECT_EQ(getClientId("::ffff:1.2.3.4"), getClientId("1.2.3.4"));
    EXPECT_NE(getClientId("::ffff:1.2.3.4"), getClientId("::ffff:1.2.3.5"));
}

TEST(FairQueueTest, PrefersClientsWithFewWaitingCalls) {
    FairQueue queue(1);
    // The tasks append to a plain string without a lock, so they must run one at a time.
    std::promise<void> start;
    std::string order;
    // This task blocks the queue until every other task has been added. Without it, the thief's
    // first tasks could run before the others are waiting, and the order would depend on timing.
    queue.AddTask("thief", [&] { start.get_future().wait(); });
    for (int i = 0; i < 300; i++) queue.AddTask("thief", [&] { order += 't'; });
    for (int i = 0; i < 2; i++) queue.AddTask("ada", [&] { order += 'a'; });
    queue.AddTask("bao", [&] { order += 'b'; });
    start.set_value();
    queue.FinishAllTasks();
    // The last "a" must be among the first six tasks although 300 tasks were queued earlier. If no
    // "a" ran, rfind would return npos, which also fails the check.
    EXPECT_LT(order.rfind('a'), 6u) << order;
    EXPECT_LT(order.find('b'), 4u) << order;
    // 300 + 2 + 1 tasks: the thief's tasks are postponed but not dropped. A finished queue refuses
    // new tasks.
    EXPECT_EQ(order.size(), 303u);
    EXPECT_FALSE(queue.AddTask("ada", [] {}));
}

TEST(DiskSyncTest, ReportsToEachCallerWhetherTheDataIsStored) {
    std::string file = testing::TempDir() + "sync-" + std::to_string(getpid());
    WriteFile(file, "text");
    // Data cannot be synced to /dev/null, so its 40 callers must be told false, but they must
    // still be called.
    for (auto& [path, expectedStored] : {std::pair(file, 40), std::pair(std::string("/dev/null"), 0)}) {
        DiskSync sync(path);
        std::atomic<int> callbackCount = 0, storedCount = 0;
        {
            // The threads are joined at the end of this block, so both counts are final when they
            // are checked.
            std::vector<std::jthread> threads;
            for (int i = 0; i < 40; i++)
                threads.emplace_back([&] {
                    sync.FlushThenCall([&](bool isStored) {
                        callbackCount++;
                        storedCount += isStored;
                    });
                });
        }
        EXPECT_EQ(callbackCount, 40);
        EXPECT_EQ(storedCount, expectedStored) << path;
    }
    std::filesystem::remove(file);
}

// Each client sends incomplete requests, and reconnects when the server closes the connection.
TEST(ConnectionsTest, ClosesAConnectionOfTheClientWithTheMostConnections) {
    Connections connections(8, {});
    int sockets[2][2];
    for (auto& pair : sockets) ASSERT_EQ(socketpair(AF_UNIX, SOCK_STREAM, 0, pair), 0);
    // With a timeout of 0, poll returns at once. It gives 0 while nothing has happened on the
    // socket, and 1 after the other end was closed, because that also counts as an event.
    auto isOpen = [](int socket) {
        pollfd other{.fd = socket, .events = POLLIN};
        return poll(&other, 1, 0) == 0;
    };
    std::vector<Connections::Connection*> open = {connections.AddConnection("ada", sockets[0][0]),
                                                  connections.AddConnection("thief", sockets[1][0])};
    // These connections have no socket. Of the thief's five connections, only the first can be
    // observed, through sockets[1][1].
    for (int i = 0; i < 4; i++) open.push_back(connections.AddConnection("thief", -1));
    EXPECT_TRUE(isOpen(sockets[1][1]));
    EXPECT_FALSE(connections.CanConnect("thief"));
    open.push_back(connections.AddConnection("bao", -1));
    // The seventh connection is Bao's, but one of the thief's is closed, and Ada's single
    // connection stays open.
    EXPECT_FALSE(isOpen(sockets[1][1]));
    EXPECT_TRUE(isOpen(sockets[0][1]));
    for (auto* connection : open) connections.RemoveConnection(connection);
    EXPECT_TRUE(connections.CanConnect("thief"));
    for (auto& pair : sockets)
        for (int socket : pair) close(socket);
}

TEST(ConnectionsTest, ClosesConnectionsOfClientsThatReadSlowly) {
    Connections connections(8, {.MaxTransferMemory = 100});
    int sockets[2][2];
    for (auto& pair : sockets) ASSERT_EQ(socketpair(AF_UNIX, SOCK_STREAM, 0, pair), 0);
    Connections::Connection *ada = connections.AddConnection("ada", sockets[0][0]),
                            *thief = connections.AddConnection("thief", sockets[1][0]);
    for (auto* connection : {ada, thief}) connections.MarkRequestReceived(connection);
    // 70 + 40 = 110 exceeds the limit of 100 when Ada's response starts. The thief's connection
    // must be closed because it holds more memory, although Ada's response came last.
    connections.StartSendingResponse(thief, 70);
    connections.StartSendingResponse(ada, 40);
    pollfd closed[] = {{.fd = sockets[0][1], .events = POLLIN}, {.fd = sockets[1][1], .events = POLLIN}};
    // poll returns the number of sockets with events, so 1 means that just one connection was
    // closed. The next check shows that it was the thief's.
    EXPECT_EQ(poll(closed, 2, 0), 1);
    EXPECT_TRUE(closed[1].revents);
    for (auto* connection : {ada, thief}) connections.RemoveConnection(connection);
    for (auto& pair : sockets)
        for (int socket : pair) close(socket);
}
