#pragma once
#include "services/account/CloudSaveInfo.h"

// Update the signed-in account on this device with what the server has returned about the account and its cloud save.
// Responses about other accounts do not change the account.

void ApplyServerResponse(const SaveVersionInfo& response);
// Also remembers the version of the cloud save, because this device has just uploaded or downloaded it.
void ApplyServerResponse(const CloudSaveInfo& response);
