/*
 * Checks the server's command line from the outside. Each command runs in a forked process, whose
 * exit code and first printed line are all that the tests see of it. A test usually starts a
 * server, reads its address from that line, sends requests to it and stops it with SIGTERM. The
 * commands of a test share one folder, through which a second process can add gift codes to the
 * running server.
 */
#include "app/ServerCommands.h"

#include <gtest/gtest.h>
#include <sys/wait.h>
#include <unistd.h>

#include <chrono>
#include <filesystem>
#include <fstream>
#include <thread>

#include "server/AuthProvider.h"
#include "tests/support/ApiClient.h"
#include "tests/support/Certificate.h"

namespace {
using Arguments = std::vector<std::string>;

// Runs a command line in a separate process.
class CommandProcess {
public:
    CommandProcess(const Arguments& arguments, const std::string& profile) {
        int pipeEnds[2];
        EXPECT_EQ(pipe(pipeEnds), 0);
        // The child inherits a copy of any text still in the buffers. Without this, it could write
        // that text into the pipe, ahead of the address.
        std::fflush(nullptr);
        child = fork();
        if (child == 0) {
            dup2(pipeEnds[1], STDOUT_FILENO);
            // Ends the child here without running exit handlers or destructors. If it returned, it
            // would carry on with a second copy of the tests.
            _exit(ServerCommands::RunServerCommand(arguments, profile));
        }
        // While the parent held this end open, reading from a child that ends without printing
        // would block forever.
        close(pipeEnds[1]);
        output = pipeEnds[0];
    }
    ~CommandProcess() {
        if (child != 0) Stop();
        close(output);
    }

    // Returns the last word of the first line that the process prints, or an empty string if it prints nothing.
    std::string ReadAddress() const {
        std::string line;
        for (char letter; read(output, &letter, 1) == 1 && letter != '\n';) line += letter;
        // Without a space, rfind returns npos, and adding 1 gives 0, so the whole line is
        // returned.
        return line.substr(line.rfind(' ') + 1);
    }
    // Returns the exit code, or -1 if a signal ended the process.
    int Wait() {
        int status = 0;
        // Clearing child first tells the destructor that there is no process left to stop.
        waitpid(std::exchange(child, 0), &status, 0);
        return WIFEXITED(status) ? WEXITSTATUS(status) : -1;
    }
    int Stop() {
        // Must not be called after Wait: child is then 0, and kill would signal the whole process
        // group, including the tests. The process has to handle SIGTERM and exit by itself for a
        // result other than -1.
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
        // The variable belongs to the whole test process, so it would otherwise affect later
        // tests.
        unsetenv("SSL_CERT_FILE");
        std::filesystem::remove_all(folder);
    }

    CommandProcess Serve(Arguments options = {}) const {
        // Port 0 lets the system choose a free port, which is why tests have to read the address.
        // The profile passed below differs from the one in Run, so the server's folder comes from
        // this option alone.
        options.insert(options.begin(), {"--server", folder + "/server", "0"});
        return CommandProcess(options, folder + "/unused");
    }
    int Run(const Arguments& arguments) const { return CommandProcess(arguments, folder).Wait(); }

    static HttpResponse Redeem(const ApiClient& caller, const std::string& code) {
        return caller.Send("PUT", "/gift-code/{id}", ToJson(Value::Map{{"Id", code}, {"Progress", caller.Id}}));
    }
    static int LinkAda(const std::string& address) {
        Value::Map ada = {{"ProviderId", ToProviderID(AuthProvider::Google)},
                          {"UserId", "ada"},
                          {"IdToken", MakeTestUserToken(AuthProvider::Google, "ada")}};
        return ApiClient::SignIn(address, "phone").Send("POST", "/users/{id}/link", ToJson(ada)).Status;
    }

    const std::string folder = testing::TempDir() + "commands-" + std::to_string(getpid());
};

TEST_F(ServerCommandsTest, ValidatesGiftCodesAndAddsThemToARunningServer) {
    CommandProcess server = Serve();
    std::string address = server.ReadAddress();
    ASSERT_TRUE(address.starts_with("http://127.0.0.1:")) << address;

    EXPECT_EQ(Run({"--gift", "MOON", "Currency;Coin;500|Hero;3", "--uses", "1"}), 0);
    // Each command has one mistake: a code that exists already, a misspelled currency, no uses, no
    // gift, an option without its value, a code of 25 letters, a folder that does not exist, and a
    // port that is in use. The 901 for ODD below shows that none of them stored the code.
    const Arguments invalidCommands[] = {{"--gift", "MOON", "Currency;Coin;1"},
                                         {"--gift", "ODD", "Currency;Cion;5"},
                                         {"--gift", "ODD", "Currency;Coin;5", "--uses", "0"},
                                         {"--gift", "ODD"},
                                         {"--gift", "ODD", "Currency;Coin;5", "--profile", "--uses", "1"},
                                         {"--gift", std::string(25, 'A'), "Currency;Coin;5"},
                                         {"--gift", "ODD", "Currency;Coin;5", "--server", folder + "/sever"},
                                         {"--server", folder + "/second", address.substr(address.rfind(':') + 1)}};
    for (const Arguments& arguments : invalidCommands)
        EXPECT_EQ(Run(arguments), 1) << testing::PrintToString(arguments);

    ApiClient first = ApiClient::SignIn(address, "phone"), second = ApiClient::SignIn(address, "tablet");
    EXPECT_EQ(ApiClient::GetMember(Redeem(first, "MOON"), "Value"), "Currency;Coin;500|Hero;3");
    EXPECT_EQ(Redeem(second, "MOON").Status, 900);
    EXPECT_EQ(Redeem(second, "ODD").Status, 901);
    EXPECT_EQ(server.Stop(), 0);
}

TEST_F(ServerCommandsTest, PrintsAUsableAddressForIPv6) {
    EXPECT_TRUE(Serve({"--host", "::1"}).ReadAddress().starts_with("http://[::1]:"));
}

TEST_F(ServerCommandsTest, AcceptsTestUsersOnlyIfEnabled) {
    // The temporary process lives until the end of the full expression, so the server still runs
    // while LinkAda calls it.
    EXPECT_EQ(LinkAda(Serve().ReadAddress()), 401);
    EXPECT_EQ(LinkAda(Serve({"--test-persons"}).ReadAddress()), 200);
}

TEST_F(ServerCommandsTest, UsesHttpsOnlyWithATrustedCertificateForTheHost) {
    auto requestTime = [&](const char* host, bool isTrusted) {
        std::string file = folder + "/certificate.pem";
        WriteCertificate(file, host);
        // OpenSSL reads its trusted certificates from this file, so the client accepts exactly the
        // certificate that the server is about to use.
        if (isTrusted) setenv("SSL_CERT_FILE", file.c_str(), true);
        else unsetenv("SSL_CERT_FILE");
        return ApiClient{Serve({"--certificate", file, file}).ReadAddress()}.Send("GET", "/arena/time");
    };
    EXPECT_EQ(requestTime("127.0.0.1", true).Status, 200);
    EXPECT_EQ(requestTime("127.0.0.1", false).Error, HttpError::NotTrusted);
    EXPECT_EQ(requestTime("play.example.org", true).Error, HttpError::NotTrusted);
    EXPECT_EQ(Serve({"--certificate", "missing.pem", "missing.pem"}).Wait(), 1);
}

TEST_F(ServerCommandsTest, LoadsRenewedCertificatesWithoutARestart) {
    // Both certificates are for the same host, but the client trusts only the second. Whether a
    // request succeeds therefore shows which one the server is using.
    std::string file = folder + "/certificate.pem", trusted = folder + "/trusted.pem";
    WriteCertificate(file, "127.0.0.1");
    WriteCertificate(trusted, "127.0.0.1");
    setenv("SSL_CERT_FILE", trusted.c_str(), true);
    CommandProcess server = Serve({"--certificate", file, file});
    ApiClient caller{server.ReadAddress()};
    auto isTrusted = [&] { return caller.Send("GET", "/arena/time").Status == 200; };
    auto startTime = std::chrono::steady_clock::now();
    auto waitUntilTrusted = [&](bool expected) {
        while (isTrusted() != expected && std::chrono::steady_clock::now() < startTime + std::chrono::seconds(30))
            std::this_thread::sleep_for(std::chrono::milliseconds(50));
        return isTrusted() == expected;
    };
    EXPECT_FALSE(isTrusted());
    std::filesystem::copy(trusted, file, std::filesystem::copy_options::overwrite_existing);
    EXPECT_TRUE(waitUntilTrusted(true));
    std::ofstream(file) << "half of it";
    // The expected state is the same as before, so there is no change to wait for. The pause gives
    // the server time to notice the broken file.
    std::this_thread::sleep_for(std::chrono::seconds(2));
    EXPECT_TRUE(isTrusted()) << "an invalid file must not replace the last valid certificate";
    // This new certificate is not the trusted one, so failing requests prove that the server still
    // loads changes after an invalid file.
    WriteCertificate(file, "127.0.0.1");
    EXPECT_TRUE(waitUntilTrusted(false));
    EXPECT_EQ(server.Stop(), 0);
}

TEST_F(ServerCommandsTest, TransfersLargeCloudSavesOverHttps) {
    std::string file = folder + "/certificate.pem", cloudSave(1 << 20, 'x');
    WriteCertificate(file, "127.0.0.1");
    setenv("SSL_CERT_FILE", file.c_str(), true);
    CommandProcess server = Serve({"--certificate", file, file});
    ApiClient ada = ApiClient::SignIn(server.ReadAddress(), "phone");
    EXPECT_EQ(ada.Send("PUT", "/users/{id}", ToJson(Value::Map{{"Metadata", cloudSave}})).Status, 200);
    // EXPECT_EQ would print both texts of 1048576 letters on failure.
    EXPECT_TRUE(ApiClient::GetMember(ada.Send("GET", "/users/{id}"), "Metadata") == cloudSave);
}
}  // namespace
