#pragma once

#include "game/chara/drawn/chara_model_base.h"

namespace Vexa::Scenes::Live2DStandalone {

// One drawn character by itself, filmed into a picture that a screen shows.
class Live2DStandaloneModel final : public platform::Component {
 public:
  using FadePattern = Drama::CharaModelBase::FadePattern;
  template <class T>
  using Ref = platform::Ref<T>;

  // `cb` comes when it is ready; with `defDisp` it is shown then. `failed` comes in its place when there is
  // no such character, and leaves the object to whoever made it.
  static Ref<Live2DStandaloneModel> Create(int id, int pose, int cos, bool defDisp, bool enableAcce,
                                           platform::Callback<> cb = {}, platform::Callback<> failed = {});
  // (1, 7, 2) is "A1_p7_c2".
  static std::string GetModelName(int id, int pose, int cos);

  void FadeIn(FadePattern pattern, FadePattern delay) { fade(true, pattern, delay); }
  void FadeOut(FadePattern pattern, FadePattern delay) { fade(false, pattern, delay); }
  void PlayVoice(int idx);
  void PlayAnime(int id);

  float cameraScale() const { return camScale; }
  void cameraScale(float scale);  // half of what it sees from bottom to top
  platform::Vec2 cameraOffset() const { return camOffset; }
  void cameraOffset(platform::Vec2 offset);
  void enableAccessory(bool on);
  bool isLoaded() const { return isLoaded_; }
  const std::shared_ptr<platform::Texture>& renderTexture() const { return renderTexture_; }
  Ref<Drama::CharaModelBase> character() const { return charaModelBase; }

  void update() override;
  void destroy() override;

 private:
  void Init(const std::string& name);
  void Setup();
  void SetupEnd();
  void fade(bool in, FadePattern pattern, FadePattern delay);
  bool isModelLoaded() const { return charaModelBase && charaModelBase->IsLoaded(); }

  float camScale = 6;
  platform::Vec2 camOffset{0};
  Ref<Drama::CharaModelBase> charaModelBase;
  Ref<platform::Camera> renderTexCamera;
  std::shared_ptr<platform::Texture> renderTexture_;
  bool doneSetup = false, defaultDisp = false, defAccessory = false, isLoaded_ = false;
  platform::Callback<> onLoadEnd, onFailed;
};

}  // namespace Vexa::Scenes::Live2DStandalone
