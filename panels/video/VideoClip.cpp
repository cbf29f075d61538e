#include "panels/video/VideoClip.h"

#include <stdexcept>

namespace {
const Template* FindScene(const std::string& name) { return Template::Find("Clip/" + name); }
}  // namespace

bool VideoClip::Exists(const std::string& clipName) { return FindScene(clipName); }

Task<VideoClip> VideoClip::Load(std::string clipName) {
    if (!Exists(clipName)) throw std::runtime_error("There is no clip " + clipName);
    co_return VideoClip{FindScene(clipName)};
}
