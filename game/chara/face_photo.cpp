/*
 * DoIt needs two things, the face's place and the picture, which may come in either order. Each
 * answer sets its flag and calls showWhenReady, which shows the photo once both are there. Places
 * that were read stay in a table shared by all instances, so a photo's text need not be loaded
 * again.
 */
#include "game/chara/face_photo.h"

#include "game/common/common_load.h"

KNOWN(VexaFaceDetector)

using platform::Box;
using platform::Ref;
using platform::Vec2;
using platform::Vec3;

namespace {

constexpr const char* L_PHOTO_PATH = "Assets/DownloadAssets/AssetBundle/Images/Card/Card/L/";
constexpr Vec2 kPhotoSize{711, 500};
constexpr float kLeastScale = 0.3f;  // for a face that fills the picture

}  // namespace

void VexaFaceDetector::awake() {
  if (m_debug) DoIt(m_photo);
}

void VexaFaceDetector::DoIt(const std::string& LPhotoName) {
  m_photo = LPhotoName;
  m_img = component<platform::RawImage>();
  if (!m_img) return platform::Log::error(node().path() + " has no picture that could show a photo");
  isFramed_ = hasPicture_ = m_isLoadEnd = false;
  // Scale 0 hides the old photo until showWhenReady sets the new scale.
  node().setLocalScale({0, 0, 1});
  // What comes for an earlier photo is too late.
  int request = ++request_;
  auto forThis = [this, request](auto act) {
    return [this, request, act](auto&&... found) {
      if (request == request_) act(found...), showWhenReady();
    };
  };

  if (auto known = locateTbl.find(m_photo); known != locateTbl.end()) {
    frame(known->second);
  } else {
    auto read = forThis([this](auto& text) { frame(locateTbl[m_photo] = frameOf(*text)); });
    // Without a text the photo is centred at scale 1. This is not put into the table, so a later
    // DoIt asks for the text again.
    auto whole = forThis([this] { frame({}); });
    Vexa::MGCommonLoad<const std::string>(L_PHOTO_PATH + m_photo + ".txt", {}, {this, read}, {this, whole});
  }
  auto take = forThis([this](auto& picture) {
    m_img->setTexture(picture);
    hasPicture_ = true;
  });
  auto missing = [this, request] {
    if (request == request_) m_isLoadEnd = true;  // nothing shows, and nobody waits for it
  };
  Vexa::MGCommonLoad<platform::Texture>(L_PHOTO_PATH + m_photo + ".png", {}, {this, take}, {this, missing});
}

// Reads four numbers and skips brackets, commas and blanks. If the text ends early, the result is
// the middle of the picture at scale 1.
VexaFaceDetector::assetParam VexaFaceDetector::frameOf(const std::string& text) {
  float box[4] = {};
  std::size_t at = 0;
  for (float& value : box) {
    at = text.find_first_not_of("[], \t\r\n", at);
    if (at == std::string::npos) return {};
    value = std::strtof(text.c_str() + at, nullptr);
    at = text.find(',', at);
    if (at == std::string::npos) at = text.size();
  }
  auto [x, y, width, height] = box;
  // The text counts y from above, the pivot from below. For [0.4,0.2,0.2,0.3] the pivot is (0.5,
  // 0.65) and the scale -0.986 + 2.165 = 1.179. A width of 0.4 would give 0.193, so 0.3 is taken.
  return {{x + width * 0.5f, 1 - (y + height * 0.5f)}, std::max(width * -4.93f + 2.165f, kLeastScale)};
}

void VexaFaceDetector::frame(const assetParam& place) {
  if (auto* rect = node().rect()) {
    // With the face as pivot, both the position and the scale below refer to the face.
    rect->setPivot(place.pivot);
    rect->setSizeDelta(kPhotoSize);
  }
  Vec2 at{0, m_offset};
  scale_ = place.scale * m_scale;
  // A face near the edge leaves the middle: the photo covers what it stands in.
  if (auto* frame = node().parent() ? node().parent()->rect() : nullptr) {
    // The photo must be at least as large as the frame in both directions, or low would exceed
    // high below.
    Box box = frame->box();
    Vec2 least = box.size() / kPhotoSize;
    scale_ = std::max({scale_, least.x, least.y});
    Vec2 size = kPhotoSize * scale_;
    // At low the photo's right and upper edges meet the frame's, at high the left and lower ones.
    // For a frame from -200 to 200, scale 1 and pivot x 0.9, low is 200 - 71.1 = 128.9, so the
    // face moves from 0 to there.
    Vec2 low = Vec2(box.right(), box.top()) - (Vec2(1) - place.pivot) * size,
         high = Vec2(box.x, box.y) + place.pivot * size;
    at = glm::min(glm::max(at, low), high);
  }
  node().setLocalPosition({at, 0});
  isFramed_ = true;
}

void VexaFaceDetector::showWhenReady() {
  if (!isFramed_ || !hasPicture_) return;
  node().setLocalScale({scale_, scale_, 1});
  m_img->setEnabled(true);
  m_isLoadEnd = true;
}
