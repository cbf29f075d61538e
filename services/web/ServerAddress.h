#pragma once
#include "engine/device/Http.h"

class Server;

// Where the game's server is: "https://play.example.org". If the settings name none, the game runs its own, on this
// machine and with its database in the profile's folder. That one starts with the first question for its address.
std::string GetServerAddress();
// Which each call to it brings. The game's own has one that no other program on this machine can know.
std::string GetServerKey();
// Whether it is the game's own: then nothing leaves this machine.
bool UsesBuiltInServer();
// Whether it can set this device's clock right, and keeps what is lost with the device. A script's server can, too.
bool UsesRemoteServer();
// The game's own; nothing if it cannot be started.
Server* FindBuiltInServer();
// Where it keeps its database.
std::string GetBuiltInServerFolder(const std::string& profile);
// Ends it; the next question starts it again.
void StopBuiltInServer();

// Sends a request. In a script, time waits for the answer, which comes with the next step: so it plays the same each
// time.
Task<HttpResponse> SendServerRequest(HttpRequest request);
