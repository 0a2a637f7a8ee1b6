#pragma once

#include "game/chara/sd_load_manager.h"
#include "platform/render/camera.h"
#include "platform/ui/image.h"

namespace Vexa::Scenes::Styling::UI {

// A small 3D idol, filmed for a picture of the UI:
//
//   auto idol = QRVFW::uGUI::Manager::Create<StylingSDCharacterManager>(
//       "Prefabs/Scenes/Styling/UI/styling_SDCharacter", {.group = "Styling"});
//   idol->Init(image);
//   idol->Create(costumeGroup, idolId, {this, [this] { openCurtain(); }});
class StylingSDCharacterManager final : public platform::Component {
 public:
  FIELDS(sdCharaBase, sdLoadManager, tagCamera, localPosition, localRotation, localScale)
  using Idol = platform::Ref<Vexa::Common::SDCharacter>;

  // The picture in which she is seen.
  void Init(const platform::Ref<platform::RawImage>& image);
  // Another idol, or the same in other clothes. Until she is there, the picture is hidden. If another one is
  // wanted meanwhile, `loaded` comes with that one.
  void Create(int groupId, int charaId, platform::Callback<> loaded = {});
  void SetAnimTrigger(const std::string& name);
  void AddRotation(float x, float y, float z);  // in degrees, about her own axes
  void Clear();
  void ReleaseTargetRenderTexture();
  void loadEnd();
  const Idol& sdCharacterNow() const { return sdCharacterNow_; }

  void destroy() override;

 private:
  void OnLoadFinished(const Idol& idol);
  void show(const Idol& idol);
  void rest(bool isResting);

  platform::Ref<platform::Node> sdCharaBase;
  platform::Ref<Vexa::Common::SDLoadManager> sdLoadManager;
  platform::Ref<platform::Camera> tagCamera;
  platform::Ref<platform::RawImage> sdCharaImage;
  platform::Vec3 localPosition{0, -0.5f, 1.5f}, localScale{1};
  platform::Vec4 localRotation{0};  // x, y, z, w; all of them 0: none
  platform::Event<> onLoadEnd;
  Idol sdCharacterNow_;
  int old_char_id = -1;
  bool isResting_ = false;  // the idols' hair and clothes
};

}  // namespace Vexa::Scenes::Styling::UI
