#pragma once

#include "game/api/play/event_start.h"
#include "game/lesson/cell_chara.h"

namespace Vexa::Scenes::Drama::Lesson::Grow {

// The lesson begins: the chosen idol's cell glides to the middle and gives way to the room in which she
// trains. Then her photos come, and shrink into her.
class View final : public platform::Component {
 public:
  using NodeRef = platform::Ref<platform::Node>;
  // Places for so many photos.
  struct null_obj_array {
    FIELDS(null_obj)
    std::vector<NodeRef> null_obj;
  };
  FIELDS(root_anim, cell_chara_base, photo_root, model_render, effect_base, shadow_one, shadow_two)

  void SetStatus(const ChoiceCharaData& idol, const platform::Ref<CellChara::View>& cell,
                 const ::HttpRequest::Adv::SvAdvLesson& lesson);
  void SetRenderTexture(std::shared_ptr<platform::Texture> texture) {
    model_render->setTexture(std::move(texture));
  }
  const NodeRef& EffectBase() const { return effect_base; }

  // `playVoice` is called when the room is seen.
  void Entry(platform::Callback<> playVoice, platform::Callback<> ended);
  void CardEntry(platform::Callback<> ended);
  void CardOut(platform::Callback<> ended);
  void Out(platform::Callback<> ended);
  // Without the photos; the room stays.
  void Off() { root_anim->node().setActive(false); }

  void awake() override;

 private:
  void addPhoto(const CardAndSkill& photo, const NodeRef& place);
  void showRoom(bool show);
  void after(float seconds, platform::Callback<> act);
  static platform::Routine WaitCorutine(float wait, platform::Callback<> cb);

  platform::Ref<platform::Animator> root_anim;
  NodeRef cell_chara_base, effect_base;
  NodeRef shadow_one, shadow_two;          // below one idol, or below a pair
  std::vector<null_obj_array> photo_root;  // the k-th holds places for k + 1 photos
  platform::Ref<platform::RawImage> model_render;

  platform::Ref<CellChara::View> view_cell;
  std::vector<NodeRef> _null_photo;  // those in use
};

}  // namespace Vexa::Scenes::Drama::Lesson::Grow
