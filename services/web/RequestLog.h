#pragma once
#include "services/web/WebRequestService.h"

// Returns the body of a request or of its response for the log, without secrets and large data.
std::string GetLogText(const std::string& body, const WebRequest& request);
