#include "engine/base/Log.h"

#include <cstdio>
#include <mutex>

namespace {
using HttpServer = std::function<void(LogKind, const std::string&)>;

bool printing = true;
std::recursive_mutex mutex;  // recursive, because listeners may log; worker threads log too
std::vector<std::shared_ptr<HttpServer>> listeners;

void Write(LogKind kind, const std::string& line) {
    std::lock_guard lock(mutex);
    if (printing)
        std::fprintf(stderr, "%s%s\n", kind == LogKind::Log ? "" : (NameOf(kind) + ": ").c_str(), line.c_str());
    auto walked = listeners;
    for (auto& listener : walked) (*listener)(kind, line);
}
}  // namespace

void Log(const std::string& message) { Write(LogKind::Log, message); }
void LogWarning(const std::string& message) { Write(LogKind::Warning, message); }
void LogError(const std::string& message) { Write(LogKind::Error, message); }
void LogAssert(const std::string& message) { Write(LogKind::Assert, message); }
void LogException(const std::string& context, const std::exception& exception) {
    Write(LogKind::Exception, context + ": " + exception.what());
}

bool IsError(LogKind kind) { return kind != LogKind::Log && kind != LogKind::Warning; }

void SetLogPrinting(bool enabled) { printing = enabled; }

Hold AddLogListener(HttpServer listener) {
    std::lock_guard lock(mutex);
    auto added = std::make_shared<HttpServer>(std::move(listener));
    listeners.push_back(added);
    return Hold([added] {
        std::lock_guard lock(mutex);
        std::erase(listeners, added);
    });
}
