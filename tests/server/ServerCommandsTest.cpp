#include "app/ServerCommands.h"

#include <gtest/gtest.h>
#include <sys/wait.h>
#include <unistd.h>

#include <chrono>
#include <filesystem>
#include <fstream>
#include <thread>

#include "server/AuthProvider.h"
#include "tests/support/Caller.h"
#include "tests/support/Certificate.h"

namespace {
using Words = std::vector<std::string>;

// A command line, carried out in a process of its own.
class Program {
public:
    Program(const Words& words, const std::string& profile) {
        int ends[2];
        EXPECT_EQ(pipe(ends), 0);
        std::fflush(nullptr);
        child = fork();
        if (child == 0) {
            dup2(ends[1], STDOUT_FILENO);
            _exit(ServerCommands::Run(words, profile));
        }
        close(ends[1]);
        output = ends[0];
    }
    ~Program() {
        if (child != 0) Stop();
        close(output);
    }

    // The last word of the first line that it prints; empty if it ends without one.
    std::string Address() const {
        std::string line;
        for (char letter; read(output, &letter, 1) == 1 && letter != '\n';) line += letter;
        return line.substr(line.rfind(' ') + 1);
    }
    // What it ends with; -1 if a signal has ended it.
    int Wait() {
        int status = 0;
        waitpid(std::exchange(child, 0), &status, 0);
        return WIFEXITED(status) ? WEXITSTATUS(status) : -1;
    }
    int Stop() {
        kill(child, SIGTERM);
        return Wait();
    }

private:
    pid_t child = 0;
    int output = 0;
};

class ServerCommandsTest : public testing::Test {
protected:
    ServerCommandsTest() { std::filesystem::create_directories(folder); }
    ~ServerCommandsTest() {
        unsetenv("SSL_CERT_FILE");
        std::filesystem::remove_all(folder);
    }

    Program Serve(Words options = {}) const {
        options.insert(options.begin(), {"--server", folder + "/server", "0"});
        return Program(options, folder + "/unused");
    }
    int Run(const Words& words) const { return Program(words, folder).Wait(); }

    static HttpResponse Redeem(const Caller& caller, const std::string& code) {
        return caller.Ask("PUT", "/gift-code/{id}", ToJson(Value::Map{{"Id", code}, {"Progress", caller.Id}}));
    }
    static int LinkAda(const std::string& address) {
        Value::Map ada = {{"ProviderId", ToProviderID(AuthProvider::Google)},
                          {"UserId", "ada"},
                          {"IdToken", MakeTestUserToken(AuthProvider::Google, "ada")}};
        return Caller::SignIn(address, "phone").Ask("POST", "/users/{id}/link", ToJson(ada)).Status;
    }

    const std::string folder = testing::TempDir() + "commands-" + std::to_string(getpid());
};

TEST_F(ServerCommandsTest, ACodeIsCheckedFirstAndPaysOnAServerThatRuns) {
    Program server = Serve();
    std::string address = server.Address();
    ASSERT_TRUE(address.starts_with("http://127.0.0.1:")) << address;

    EXPECT_EQ(Run({"--gift", "MOON", "Currency;Coin;500|Hero;3", "--uses", "1"}), 0);
    const Words refused[] = {{"--gift", "MOON", "Currency;Coin;1"},
                             {"--gift", "ODD", "Currency;Cion;5"},
                             {"--gift", "ODD", "Currency;Coin;5", "--uses", "0"},
                             {"--gift", "ODD"},
                             {"--gift", "ODD", "Currency;Coin;5", "--profile", "--uses", "1"},
                             {"--gift", std::string(25, 'A'), "Currency;Coin;5"},
                             {"--gift", "ODD", "Currency;Coin;5", "--server", folder + "/sever"},
                             {"--server", folder + "/second", address.substr(address.rfind(':') + 1)}};
    for (const Words& words : refused) EXPECT_EQ(Run(words), 1) << testing::PrintToString(words);

    Caller first = Caller::SignIn(address, "phone"), second = Caller::SignIn(address, "tablet");
    EXPECT_EQ(Caller::Member(Redeem(first, "MOON"), "Value"), "Currency;Coin;500|Hero;3");
    EXPECT_EQ(Redeem(second, "MOON").Status, 900);
    EXPECT_EQ(Redeem(second, "ODD").Status, 901);
    EXPECT_EQ(server.Stop(), 0);
}

TEST_F(ServerCommandsTest, ItsAddressCanBeTakenAsItIsPrinted) {
    EXPECT_TRUE(Serve({"--host", "::1"}).Address().starts_with("http://[::1]:"));
}

TEST_F(ServerCommandsTest, TestPersonsAreTakenOnlyWhereItWasToldTo) {
    EXPECT_EQ(LinkAda(Serve().Address()), 401);
    EXPECT_EQ(LinkAda(Serve({"--test-persons"}).Address()), 200);
}

TEST_F(ServerCommandsTest, TheGameSpeaksHttpsOnlyWithACertificateThatItTrustsForThatHost) {
    auto askTime = [&](const char* host, bool isTrusted) {
        std::string file = folder + "/certificate.pem";
        WriteCertificate(file, host);
        if (isTrusted) setenv("SSL_CERT_FILE", file.c_str(), true);
        else unsetenv("SSL_CERT_FILE");
        return Caller{Serve({"--certificate", file, file}).Address()}.Ask("GET", "/arena/time");
    };
    EXPECT_EQ(askTime("127.0.0.1", true).Status, 200);
    EXPECT_EQ(askTime("127.0.0.1", false).Error, HttpError::NotTrusted);
    EXPECT_EQ(askTime("play.example.org", true).Error, HttpError::NotTrusted);
    EXPECT_EQ(Serve({"--certificate", "missing.pem", "missing.pem"}).Wait(), 1);
}

TEST_F(ServerCommandsTest, ARenewedCertificateCountsWithoutARestart) {
    std::string file = folder + "/certificate.pem", trusted = folder + "/trusted.pem";
    WriteCertificate(file, "127.0.0.1");
    WriteCertificate(trusted, "127.0.0.1");
    setenv("SSL_CERT_FILE", trusted.c_str(), true);
    Program server = Serve({"--certificate", file, file});
    Caller caller{server.Address()};
    auto isTrusted = [&] { return caller.Ask("GET", "/arena/time").Status == 200; };
    auto begin = std::chrono::steady_clock::now();
    auto waitUntil = [&](bool trusts) {
        while (isTrusted() != trusts && std::chrono::steady_clock::now() < begin + std::chrono::seconds(30))
            std::this_thread::sleep_for(std::chrono::milliseconds(50));
        return isTrusted() == trusts;
    };
    EXPECT_FALSE(isTrusted());
    std::filesystem::copy(trusted, file, std::filesystem::copy_options::overwrite_existing);
    EXPECT_TRUE(waitUntil(true));
    std::ofstream(file) << "half of it";
    std::this_thread::sleep_for(std::chrono::seconds(2));
    EXPECT_TRUE(isTrusted()) << "what cannot be used took the place of the last one";
    WriteCertificate(file, "127.0.0.1");
    EXPECT_TRUE(waitUntil(false));
    EXPECT_EQ(server.Stop(), 0);
}

TEST_F(ServerCommandsTest, ALargeCopyTravelsBothWaysOverHttps) {
    std::string file = folder + "/certificate.pem", copy(1 << 20, 'x');
    WriteCertificate(file, "127.0.0.1");
    setenv("SSL_CERT_FILE", file.c_str(), true);
    Program server = Serve({"--certificate", file, file});
    Caller ada = Caller::SignIn(server.Address(), "phone");
    EXPECT_EQ(ada.Ask("PUT", "/users/{id}", ToJson(Value::Map{{"Metadata", copy}})).Status, 200);
    EXPECT_TRUE(Caller::Member(ada.Ask("GET", "/users/{id}"), "Metadata") == copy);
}
}  // namespace
