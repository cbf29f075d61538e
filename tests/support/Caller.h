#pragma once
#include "engine/device/Http.h"
#include "framework/Settings.h"

// A client that sends requests to the game's server.
struct Caller {
    std::string Address;
    std::string Id, Token, ApiKey = GetSetting("ApiKey");

    // Sends a request and returns the response. Replaces {id} in the path with the client's account ID.
    HttpResponse Ask(const std::string& method, std::string path, const std::string& body = "{}") const {
        if (size_t mark = path.find("{id}"); mark != path.npos) path.replace(mark, 4, Id);
        HttpRequest request{.Url = Address + "/api/v1" + path, .Method = method};
        request.Headers = {{"x-api-key", ApiKey}, {"Authorization", "Bearer " + Token}};
        if (method != "GET") request.Body = body;
        return SendHttpRequestAndWait(request);
    }
    // Returns a member of the JSON response, or "missing".
    static std::string Member(const HttpResponse& answer, const char* name) {
        std::string error;
        Value json = ParseJson(answer.Body, error);
        return json.Find(name) ? json.Find(name)->ToText() : "missing";
    }
    // Uploads a cloud save that replaces the current one.
    HttpResponse Store(const std::string& copy) const {
        std::string there = Member(Ask("GET", "/users/{id}/versions"), "SaveMark");
        return Ask("PUT", "/users/{id}", ToJson(Value::Map{{"Metadata", copy}, {"Replaces", there}}));
    }
    // Uses the account from this response for all further requests.
    void Become(const HttpResponse& answer) {
        Id = Member(answer, "Id");
        Token = Member(answer, "Token");
    }
    static Caller SignIn(const std::string& address, const std::string& device,
                         const std::string& key = GetSetting("ApiKey")) {
        Caller caller{.Address = address, .ApiKey = key};
        caller.Become(caller.Ask("POST", "/users", R"({"Id":")" + device + R"("})"));
        return caller;
    }
};
