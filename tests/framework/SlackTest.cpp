#include "framework/SlackAPI.h"

#include <gtest/gtest.h>
#include <unistd.h>

#include "engine/Step.h"
#include "engine/base/Time.h"
#include "framework/DeveloperDevices.h"
#include "tests/support/Local.h"

namespace {
template <class T>
T Await(Task<T> task) {
    while (!task.IsDone()) StepWorld();
    return task.Get();
}
}  // namespace

TEST(SlackAPI, TellsTheTeamWhatItIsGiven) {
    Clock::StartSimulation(DateTime(2026, 3, 1, 8));
    setenv("TZ", "UTC", true);
    tzset();
    Local<httplib::Server> chat;
    std::string told;
    auto hear = [&](const httplib::Request& request, httplib::Response& response) {
        told = request.path;
        for (auto& [name, value] : request.params) told += "|" + name + "=" + value;
        for (auto& [name, part] : request.files) told += "|" + name + ":" + part.filename + "=" + part.content;
        if (told.find("fail") != told.npos) response.status = 500;
    };
    chat->Post("/api/chat.postMessage", hear);
    chat->Post("/api/files.upload", hear);
    SlackSettings to;
    EXPECT_EQ(Await(SlackAPI::PostMessage("hello", "", 0, to)), "The settings contain no address");
    to.address = chat.Start("http") + "/";
    to.apiToken = "a&b";

    std::string head = "*" + GetSetting("CompanyName") + " | Rumblemoon*\n01/03/2026, 08:00:0";
    EXPECT_EQ(Await(SlackAPI::PostMessage("1 + 1\n= 100%", " #de#v ", 2, to)), "");
    EXPECT_EQ(told, "/api/chat.postMessage|channel=#dev|text=" + head + "2 | " + GetDeviceName() +
                        "\n```1 + 1\n= 100%```\n|token=a&b");
    EXPECT_EQ(Await(SlackAPI::PostSnippet("as it is", "", "note.txt", to)), "");
    EXPECT_EQ(told, "/api/files.upload|channels=#bug|content=as it is|filename=note.txt|token=a&b");
    std::string bytes("\r\n--part--\r\n\0\xFF", 14);
    EXPECT_EQ(Await(SlackAPI::PostBinary(bytes, "a\"b.log", "look", "", to)), "");
    EXPECT_NE(told.find("|file:a_b.log=" + bytes), told.npos) << told;
    EXPECT_NE(told.find("```look```"), told.npos) << told;
    EXPECT_EQ(Await(SlackAPI::PostSnippet("fail", "", "", to)), "HTTP 500");
}

TEST(DeveloperDevices, AreKnownByTheirExactNames) {
    EXPECT_TRUE(InBlacklist("Lab-2", "ada,Lab-2"));
    for (const char* other : {"lab-2", "Lab", "ada,Lab-2", ""}) EXPECT_FALSE(InBlacklist(other, "ada,Lab-2")) << other;
    EXPECT_FALSE(InBlacklist("", ""));
}
