#pragma once

#include <map>
#include <string>

#include "platform/ui/image.h"

// Shows a photo so that the idol's face is in the middle, as large as on other photos. Where it is stands in
// a text beside the picture, "[x,y,w,h]": the face's left and upper edge and its size, as parts of the
// picture.
class VexaFaceDetector final : public platform::Component {
 public:
  FIELDS(m_offset, m_scale, m_debug, m_photo)
  float m_offset = 80;  // how high it stands
  float m_scale = 1;

  // The picture's name without ".png". The photo of before is hidden at once.
  void DoIt(const std::string& LPhotoName);
  bool IsLoadEnd() const { return m_isLoadEnd; }  // it is shown, or can't be had

  void awake() override;

 private:
  struct assetParam {
    platform::Vec2 pivot{0.5f};
    float scale = 1;
  };
  static assetParam frameOf(const std::string& text);
  void frame(const assetParam& place);
  void showWhenReady();

  static inline std::map<std::string, assetParam, std::less<>> locateTbl;
  bool m_debug = false;  // shows m_photo at once
  std::string m_photo;
  platform::Ref<platform::RawImage> m_img;
  float scale_ = 1;
  bool isFramed_ = false, hasPicture_ = false, m_isLoadEnd = false;
  int request_ = 0;
};
