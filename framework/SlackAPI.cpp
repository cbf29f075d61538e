#include "framework/SlackAPI.h"

#include "engine/base/Format.h"
#include "engine/base/Time.h"
#include "engine/device/Form.h"
#include "framework/DeveloperDevices.h"
#include "framework/LocalTime.h"

namespace {
std::string ValidateChannel(std::string channel, const SlackSettings& settings) {
    if (channel.empty()) channel = settings.defaultChannel;
    std::erase(channel, '#');
    constexpr const char* Whitespace = " \t\r\n";
    size_t begin = std::min(channel.find_first_not_of(Whitespace), channel.size());
    return "#" + channel.substr(begin, channel.find_last_not_of(Whitespace) + 1 - begin);
}

std::string GenerateMessage(const std::string& message) {
    std::string now = ToLocalTime(Clock::GetDeviceTime()).ToString("dd/MM/yyyy, HH:mm:ss");
    return Format("*{0} | {1}*\n{2} | {3}\n```{4}```\n", GetSetting("CompanyName"), GetSetting("ProductName"), now,
                  GetDeviceName(), message);
}

Task<std::string> Post(SlackSettings settings, std::string method, std::vector<FormField> fields) {
    if (settings.address.empty()) co_return "The settings contain no address";
    fields.insert(fields.begin(), {"token", settings.apiToken});
    co_return (
        co_await SendHttpRequest(MakeFormRequest(RemoveTrailingSlash(settings.address) + "/api/" + method, fields)))
        .GetErrorText();
}
}  // namespace

namespace SlackAPI {
Task<std::string> PostMessage(std::string message, std::string channel, double delay, SlackSettings settings) {
    co_await Delay(delay);
    co_return co_await Post(settings, "chat.postMessage",
                            {{"channel", ValidateChannel(channel, settings)}, {"text", GenerateMessage(message)}});
}

Task<std::string> PostSnippet(std::string message, std::string channel, std::string fileName, SlackSettings settings) {
    std::vector<FormField> fields = {{"channels", ValidateChannel(channel, settings)}, {"content", message}};
    if (!fileName.empty()) fields.push_back({"filename", fileName});
    return Post(settings, "files.upload", fields);
}

Task<std::string> PostBinary(std::string bytes, std::string fileName, std::string message, std::string channel,
                             SlackSettings settings) {
    return Post(settings, "files.upload",
                {{"channels", ValidateChannel(channel, settings)},
                 {"initial_comment", GenerateMessage(message)},
                 {"file", bytes, fileName}});
}
}  // namespace SlackAPI
