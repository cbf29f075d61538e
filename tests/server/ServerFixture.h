#pragma once
#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>

#include "engine/base/Time.h"
#include "server/AuthProvider.h"
#include "server/Server.h"
#include "server/ServerDatabase.h"
#include "tests/support/ApiClient.h"

// Returns the body of a request that links an account to a test user.
inline std::string MakeLinkBody(const std::string& user, AuthProvider provider = AuthProvider::Google) {
    return ToJson(Value::Map{{"ProviderId", ToProviderID(provider)},
                             {"UserId", user},
                             {"UserName", user},
                             {"IdToken", MakeTestUserToken(provider, user)}});
}

// Starts a separate server for each test, with the gift code MOON.
class ServerFixture : public testing::Test {
protected:
    ServerFixture() {
        Clock::StartSimulatedClocks(DateTime(2026, 1, 6, 8));
        settings.AcceptsTestUsers = true;
        // In seconds. The timeouts are long, because requests can be slow on a busy machine.
        settings.IdleTimeout = settings.TransferTimeout = 600;
        Start();
        server->AddGiftCode({"MOON", "Currency;Coin;5"});
    }
    ~ServerFixture() {
        server = nullptr;
        std::filesystem::remove_all(settings.Folder);
    }

    void Start() {
        server = nullptr;
        server = std::make_unique<Server>(settings);
    }
    ApiClient SignIn(const std::string& device) { return ApiClient::SignIn(server->GetAddress(), device); }
    // Redeems a gift code, and returns the response's status.
    static int Redeem(const ApiClient& caller, const std::string& code) {
        return caller.Send("PUT", "/gift-code/{id}", ToJson(Value::Map{{"Id", code}, {"Progress", caller.Id}})).Status;
    }

    ServerSettings settings = ServerSettings::Load(testing::TempDir() + "server-" + std::to_string(getpid()));
    std::unique_ptr<Server> server;
};
