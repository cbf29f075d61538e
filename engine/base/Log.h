#pragma once
#include <functional>
#include <string>

#include "engine/base/Fields.h"
#include "engine/base/ScopedHold.h"

ENUM(LogKind, Error, Assert, Warning, Log, Exception)

// Logs a normal event. Never log secrets, because players can read the log.
void Log(const std::string& message);
// Logs a problem outside of the game, such as a server that does not respond.
void LogWarning(const std::string& message);
// Logs a failure that the game can handle.
void LogError(const std::string& message);
// Logs a programming or content error, such as an unknown name or a missing component.
void LogFailedAssertion(const std::string& message);
// Logs an exception. `context` describes the operation that has failed.
void LogException(const std::string& context, const std::exception& exception);
// Whether messages of this kind report a failure. False for normal messages and warnings.
bool IsError(LogKind kind);

// Enables or disables printing to stderr. Log listeners are called in both cases.
void SetStderrLogging(bool enabled);
// Calls `listener` for each message, on the thread that logs it, until the hold is released.
ScopedHold AddLogListener(std::function<void(LogKind, const std::string&)> listener);
