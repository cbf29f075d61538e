#include "panels/video/VideoClip.h"

#include <stdexcept>

namespace {
const Template* SceneAt(const std::string& address) { return Template::Find("Clip/" + address); }
}  // namespace

bool VideoClip::Exists(const std::string& name) { return SceneAt(name); }

Task<VideoClip> VideoClip::Load(std::string name) {
    if (!Exists(name)) throw std::runtime_error("There is no clip " + name);
    co_return VideoClip{SceneAt(name)};
}
