#pragma once

namespace Network {
// Whether the device has a route to the internet. Sends no data, so a server may still be unreachable.
bool IsReachable();
}  // namespace Network
