/*
 * Sends messages and files to a local server and compares what arrives there. The handler writes
 * path, parameters and file parts into one string, which the test checks after each request has
 * finished. The functions return an empty text on success and a description of the error
 * otherwise. A second test covers the matching of device names.
 */
#include "framework/SlackAPI.h"

#include <gtest/gtest.h>
#include <unistd.h>

#include "engine/Step.h"
#include "engine/base/Time.h"
#include "framework/DeveloperDevices.h"
#include "tests/support/LocalServer.h"

namespace {
template <class T>
T Await(Task<T> task) {
    while (!task.IsDone()) StepWorld();
    return task.Get();
}
}  // namespace

TEST(SlackAPI, PostsMessagesAndFiles) {
    Clock::StartSimulatedClocks(DateTime(2026, 3, 1, 8));
    setenv("TZ", "UTC", true);
    tzset();
    LocalServer<httplib::Server> server;
    std::string receivedRequest;
    auto recordRequest = [&](const httplib::Request& request, httplib::Response& response) {
        receivedRequest = request.path;
        // The parameters are kept sorted by name, which is why the expected texts list them
        // alphabetically.
        for (auto& [name, value] : request.params) receivedRequest += "|" + name + "=" + value;
        for (auto& [name, part] : request.files)
            receivedRequest += "|" + name + ":" + part.filename + "=" + part.content;
        if (receivedRequest.find("fail") != receivedRequest.npos) response.status = 500;
    };
    server->Post("/api/chat.postMessage", recordRequest);
    server->Post("/api/files.upload", recordRequest);
    SlackSettings settings;
    EXPECT_EQ(Await(SlackAPI::PostMessage("hello", "", 0, settings)), "The settings contain no address");
    // The extra slash must not show up as a double slash in the received path.
    settings.address = server.Start("http") + "/";
    // Without percent-encoding, the & would split the token into two parameters.
    settings.apiToken = "a&b";

    std::string head = "*" + GetSetting("CompanyName") + " | Rumblemoon*\n01/03/2026, 08:00:0";
    // Blanks and # signs are removed from the channel and one # is put in front: " #de#v " becomes
    // "#dev". An empty channel becomes "#bug", as the snippet below shows.
    EXPECT_EQ(Await(SlackAPI::PostMessage("1 + 1\n= 100%", " #de#v ", 2, settings)), "");
    EXPECT_EQ(receivedRequest, "/api/chat.postMessage|channel=#dev|text=" + head + "2 | " + GetDeviceName() +
                                   "\n```1 + 1\n= 100%```\n|token=a&b");
    EXPECT_EQ(Await(SlackAPI::PostSnippet("as it is", "", "note.txt", settings)), "");
    EXPECT_EQ(receivedRequest, "/api/files.upload|channels=#bug|content=as it is|filename=note.txt|token=a&b");
    // The length is given because the text contains a zero byte, at which it would otherwise end.
    // The line breaks and dashes resemble the separators of a multipart request.
    std::string bytes("\r\n--part--\r\n\0\xFF", 14);
    EXPECT_EQ(Await(SlackAPI::PostBinary(bytes, "a\"b.log", "look", "", settings)), "");
    // A quotation mark would end the quoted file name in the part's header, so it arrives as an
    // underscore.
    EXPECT_NE(receivedRequest.find("|file:a_b.log=" + bytes), receivedRequest.npos) << receivedRequest;
    EXPECT_NE(receivedRequest.find("```look```"), receivedRequest.npos) << receivedRequest;
    EXPECT_EQ(Await(SlackAPI::PostSnippet("fail", "", "", settings)), "HTTP 500");
}

TEST(DeveloperDevices, AreIdentifiedByTheirExactNames) {
    EXPECT_TRUE(InBlacklist("Lab-2", "ada,Lab-2"));
    // Neither another case, a part of a name nor the whole list counts as a match.
    for (const char* other : {"lab-2", "Lab", "ada,Lab-2", ""}) EXPECT_FALSE(InBlacklist(other, "ada,Lab-2")) << other;
    EXPECT_FALSE(InBlacklist("", ""));
}
