#include "panels/video/VideoClip.h"

#include <stdexcept>

namespace {
const Template* FindScene(const std::string& name) { return Template::Find("Clip/" + name); }
}  // namespace

bool VideoClip::Exists(const std::string& name) { return FindScene(name); }

Task<VideoClip> VideoClip::Load(std::string name) {
    if (!Exists(name)) throw std::runtime_error("There is no clip " + name);
    co_return VideoClip{FindScene(name)};
}
