#pragma once
#include <functional>
#include <string>

#include "engine/base/Fields.h"
#include "engine/base/Hold.h"

ENUM(LogKind, Error, Assert, Warning, Log, Exception)

// One line for whoever looks after the game. Never a secret: players can switch the log on.
void Log(const std::string& message);
// Something outside the game that does not do its part, as a server that is silent.
void LogWarning(const std::string& message);
// Something that should not happen, though the game goes on.
void LogError(const std::string& message);
// What whoever writes the game has got wrong: a name that nothing has, a part that is missing.
void LogAssert(const std::string& message);
// What was thrown, and in what. Only that has ended.
void LogException(const std::string& context, const std::exception& exception);
// All but notes and warnings.
bool IsError(LogKind kind);

// Whether lines are printed. Listeners hear them either way.
void SetLogPrinting(bool enabled);
// Calls back for each line, on the thread that logs it, until the hold is given back.
Hold AddLogListener(std::function<void(LogKind, const std::string&)> listener);
