#pragma once
#include "engine/device/Http.h"
#include "framework/Settings.h"

// A client that sends requests to the game's server.
struct ApiClient {
    std::string Address;
    std::string Id, Token, ApiKey = GetSetting("ApiKey");

    // Sends a request and returns the response. Replaces {id} in the path with the client's account ID.
    HttpResponse Send(const std::string& method, std::string path, const std::string& body = "{}") const {
        if (size_t placeholder = path.find("{id}"); placeholder != path.npos) path.replace(placeholder, 4, Id);
        HttpRequest request{.Url = Address + "/api/v1" + path, .Method = method};
        request.Headers = {{"x-api-key", ApiKey}, {"Authorization", "Bearer " + Token}};
        if (method != "GET") request.Body = body;
        return SendHttpRequestAndWait(request);
    }
    // Returns a member of the JSON response, or "missing" if it does not exist.
    static std::string GetMember(const HttpResponse& response, const char* name) {
        std::string error;
        Value json = ParseJson(response.Body, error);
        return json.FindMember(name) ? json.FindMember(name)->ToText() : "missing";
    }
    // Uploads a cloud save that replaces the current one.
    HttpResponse UploadSave(const std::string& data) const {
        std::string currentSave = GetMember(Send("GET", "/users/{id}/versions"), "SaveMark");
        return Send("PUT", "/users/{id}", ToJson(Value::Map{{"Metadata", data}, {"Replaces", currentSave}}));
    }
    // Uses the account from this response for all following requests.
    void UseAccount(const HttpResponse& response) {
        Id = GetMember(response, "Id");
        Token = GetMember(response, "Token");
    }
    static ApiClient SignIn(const std::string& address, const std::string& device,
                            const std::string& key = GetSetting("ApiKey")) {
        ApiClient caller{.Address = address, .ApiKey = key};
        caller.UseAccount(caller.Send("POST", "/users", R"({"Id":")" + device + R"("})"));
        return caller;
    }
};
