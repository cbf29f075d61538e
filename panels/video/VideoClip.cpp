#include "panels/video/VideoClip.h"

#include <stdexcept>

namespace {
const Template* SceneAt(const std::string& address) { return Template::Find("Clip/" + address); }
}  // namespace

bool VideoClip::Exists(const std::string& address) { return SceneAt(address); }

Task<VideoClip> VideoClip::Load(std::string address) {
    if (!Exists(address)) throw std::runtime_error("There is no clip " + address);
    co_return VideoClip{SceneAt(address)};
}
