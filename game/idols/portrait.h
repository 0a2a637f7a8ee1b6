#pragma once

#include "game/chara/drawn/standalone_model.h"
#include "platform/ui/image.h"

namespace Vexa::Scenes::IdolInfo::UI {

// What an idol does at a tap.
struct Motion {
  int pose = 1;  // of her model
  int anim = 0;  // the expression, by the number that stories use
  std::string voice;
};

// An idol who lives in the picture beside it. A tap brings another motion with a word of hers, and she has
// five costumes.
class Portrait final : public platform::Component {
 public:
  OPERATIONS(L2dMoveAction)
  using Motions = std::array<Motion, 7>;
  static constexpr int kCostumes = 5;

  // In her first costume, with her first motion; 0: nobody.
  void SetIdolVisual(int idol);
  void L2dMoveAction();
  void ChangeCostume();
  void Clear() { SetIdolVisual(0); }

  int costumeId() const { return costumeId_; }
  int motion() const { return oldMotion_; }  // its place among hers
  bool isChanging() const { return next_ || leaving_; }

  static const Motions& GetMotions(int idol);
  // Where the camera stands, so that she fits into the picture.
  static platform::Vec2 GetOffsetCamera(int idol);

  void awake() override { charaRawImage = component<platform::RawImage>(); }
  void update() override;
  void destroy() override { letGo(); }

 private:
  static constexpr float kFade = 0.15f;
  using Model = platform::Ref<Scenes::Live2DStandalone::Live2DStandaloneModel>;
  void load(int pose, int costume, platform::Callback<> arrived, platform::Callback<> failed = {});
  // `fade` is where the fade begins: kFade is its end, 0 lets her come in, and -kFade the one before her go
  // first.
  void takePlace(float fade);
  void showModel();
  void wear(int costume);
  void letGo();
  void loadVoice();
  void speak(const std::string& cue);
  static void remove(Model& model);

  platform::Ref<platform::RawImage> charaRawImage;
  Model model_, next_, leaving_;  // she, as she will be, and as she was
  float fade_ = 0;                // seconds; less than 0 until the one before her has gone
  int idol_ = 0, costumeId_ = 1, oldMotion_ = 0;
  float actionWait_ = 0;  // seconds until she answers again
  std::string voiceFile_;
  bool hasVoice_ = false;
};

}  // namespace Vexa::Scenes::IdolInfo::UI
