#pragma once

#include <array>

#include "platform/models/solid.h"

// The face of a small 3D idol: where she looks, how she blinks, and the patterns of eyes, brows, mouth and
// cheeks. It sits on the mesh of the face. Motions tell what they want by the sizes of the bones c_eye_l,
// c_eye_r, c_mouth and c_eyebrows; an expression goes before that.
class CatEyeController final : public platform::Component {
 public:
  enum FacialType : std::int32_t {
    通常,
    怒り,
    半ベソ,
    ニコ,
    照れ,
    ニヤリ,
    いじけ,
    元気,
    混乱,
    激怒,
    ガーン,
    キャー,
    驚愕,
    寝起き,
    うとう,
    しらー,
    キメ顔,
    緊張,
    ぐえ,
    ぷぺぺ,
    悪い顔1,
    悪い顔2,
    悪い顔3,
    Max
  };

  FIELDS(m_lookAt, m_head, m_chest, m_eyePoint, m_leftEyeControl, m_rightEyeControl, m_mouthControl,
         m_eyebrowControl, m_facialExpression, m_leftEyeIdx, m_rightEyeIdx, m_skinIdx, m_mouthIdx,
         m_eyeTargetLimit, m_closeSpeed, m_openSpeed, m_closeTime, m_openTime, m_eyeUvMax, m_eyeUvMin,
         m_rotMin, m_rotMax, m_randomMouth, m_mabataki, m_preInterpolate, m_interpolate, m_lowTension,
         m_freezeScale, m_spotLightValue, m_doSpotLight)

  platform::Ref<platform::Node> m_lookAt, m_head, m_chest;  // the head turns when there are all three
  platform::Ref<platform::Node> m_eyePoint;                 // the eyes look there
  platform::Ref<platform::Node> m_leftEyeControl, m_rightEyeControl, m_mouthControl, m_eyebrowControl;
  int m_facialExpression = 通常;  // 通常: the motion decides
  bool m_mabataki = false;        // she blinks
  bool m_lowTension = false;      // sleepy eyes
  bool m_freezeScale = false;     // the figure stays where it is, whatever a motion says
  bool m_forceControlEyePoint = false;
  platform::Vec3 m_eyePoint2{0};  // in the world; looked at while that is set
  float m_spotLightValue = 1;     // taken when m_doSpotLight is set, by an animation for example
  bool m_doSpotLight = false;
  int faceMode = 0;  // 1 holds the next blink off for a second

  void SetFacialExpression(int index);
  // From 0, in the light of the stage, to 1, in a spotlight of her own, with a bright rim. The show gives her
  // another one, for a solo; the brighter is seen.
  void SetSpotLight(float value) { spotLight_ = value, showSpotLight(); }
  void SetSoloLight(float value, platform::Color tint = {}) {
    soloLight_ = value, soloTint_ = tint, showSpotLight();
  }
  // Finds the meshes "body" and "hair" beside its own.
  void CollectMaterials();
  void CollectMaterials(const platform::Ref<platform::Node>& body, const platform::Ref<platform::Node>& hair);
  bool hasMaterials() const { return !materials_.empty(); }
  // Of the face, counted from 0. None when the face has fewer.
  platform::Material* GetMat(int index);

  void SetEyePattern(int index, int pattern);
  // Shows a mouth with a little swing.
  void ChangeMouth(int pattern);
  float GetLeftEyeValue() { return eyeValue(m_leftEyeIdx); }
  float GetRightEyeValue() { return eyeValue(m_rightEyeIdx); }
  platform::Vec3 GetLeftEyeVec() const { return bkup_left; }
  platform::Vec3 GetRightEyeVec() const { return bkup_right; }
  void RetryLeft() { EyeControlCore(bkup_left, m_leftEyeIdx); }
  void RetryRight() { EyeControlCore(bkup_right, m_rightEyeIdx); }
  static void ResetAmbientColor();
  // Lets hair and clothes swing once, two seconds from now.
  platform::Routine MoveBone();

  void start() override;
  void update() override;
  void lateUpdate() override;

 private:
  struct Slot {
    platform::Ref<platform::Solid> solid;
    int index;
  };
  // How wide the mouth is at which time of a change.
  struct Squash {
    float time, scale;
  };

  void showSpotLight();
  platform::Material* materialAt(std::size_t slot);
  void set(int index, std::string_view name, float value);
  float eyeValue(int index);
  bool turnHead();
  void lookAtPoint();
  void lookAtPoint(int index, float side, platform::Vec3 target);
  void EyeControl(const platform::Ref<platform::Node>& control, int index);
  void EyeControlCore(platform::Vec3 scale, int index);
  void EyebrowControl(int index);
  void MouthControl();
  void DoMabataki(bool blinks);
  void bothEyes(int pattern);
  bool lidsMove() const { return mode > 0 && mode < 7; }
  void showCheeks(int pattern);
  void moveMouth();
  bool mouthRests() const { return nextSquash_ == squashes_; }

  int m_leftEyeIdx = 2, m_rightEyeIdx = 3, m_skinIdx = 0, m_mouthIdx = 0;  // which of the face's materials
  float m_eyeTargetLimit = 0.76f;
  float m_closeSpeed = 0.1f, m_openSpeed = 0.1f, m_closeTime = 0.5f, m_openTime = 0.5f;  // seconds
  float m_eyeUvMax = 0.1f, m_eyeUvMin = -0.25f, m_rotMin = -36, m_rotMax = 40;
  bool m_randomMouth = false;
  bool m_preInterpolate = false, m_interpolate = false;  // the swing before and after a mouth changes

  float spotLight_ = 0, soloLight_ = 0;
  platform::Color soloTint_;
  std::vector<Slot> materials_;  // body, hair, four of the face, and the hair's second if it has one
  int mode = 0;                  // the step of a blink
  float eyeTime = 0;
  bool isBlushing_ = false;
  int m_mouthIdxBkup = 0;  // the mouth shown last
  std::array<Squash, 8> squash_{};
  int squashes_ = 0, nextSquash_ = 0;
  int mouthStep_ = 0;  // the one that shows the new mouth
  float mouthTime_ = 0;
  platform::Vec3 bkup_left{1}, bkup_right{1};
};
