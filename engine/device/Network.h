#pragma once

namespace Network {
// Whether the device has a way into the internet. Nothing is sent; who is at the other end may still be silent.
bool IsReachable();
}  // namespace Network
