#pragma once

#include "framework/ui/icon_text.h"
#include "game/chara/face_photo.h"
#include "game/lesson/candidates.h"
#include "platform/animation/animator.h"
#include "platform/ui/controls/button.h"
#include "platform/ui/image.h"

namespace Vexa::Scenes::Drama::Lesson::CellChara {

// One candidate of a lesson: what she would learn, and why: her photos, her form, her partner.
class View final : public platform::Component {
 public:
  FIELDS(root_anim, chara_name, cat_name, card_num, chara_image, card_skill, select_icon, select_frame,
         recommend_icon, paraUpArrow, noEntryObj, select_btn, info_btn_base, param_frame, skill_frame,
         pairbonus_fram, condition, condition_sprites, band, head, state)
  using NodeRef = platform::Ref<platform::Node>;

  void SetStatus(const ChoiceCharaData& candidate, int index);
  void SetSelected(bool on);
  void SetRecommend(bool on) { recommend_icon->setActive(on); }
  void SetParaUpArrow(bool on) { paraUpArrow->setActive(on); }

  void Entry(platform::Callback<> ended = {});
  void StatusOut(platform::Callback<> ended = {});
  void Out(platform::Callback<> ended = {});

  const platform::Ref<platform::Button>& SelectBtn() const { return select_btn; }
  const platform::Ref<platform::Button>& InfoBtn() const { return info_btn; }
  int charaId() const { return charaData.CharaId; }
  bool isExclusion() const { return charaData.isExclusion(); }

  void awake() override { node().setActive(false); }

  // Which of the five badges tells how many of her photos help.
  static int BadgeOf(const ChoiceCharaData& candidate);

 private:
  void showCards();
  void showGains();
  void showPicture();
  void shareRoom();

  platform::Ref<platform::Animator> root_anim;
  platform::Ref<platform::Text> chara_name, cat_name, card_num;
  platform::Ref<platform::RawImage> chara_image;
  std::vector<NodeRef> card_skill;
  NodeRef select_icon, select_frame, recommend_icon, paraUpArrow, noEntryObj, info_btn_base;
  platform::Ref<platform::Button> select_btn, info_btn;
  std::vector<NodeRef> param_frame;     // a row for each gain; "like" in it marks what comes easily to her
  NodeRef skill_frame, pairbonus_fram;  // each with a text "txt"
  platform::Ref<platform::Image> condition, band;  // her name's band has the colour of her unit
  std::vector<std::shared_ptr<platform::Sprite>> condition_sprites;  // from the worst to the best

  NodeRef head, state;  // her photo, and what stands below it

  ChoiceCharaData charaData;
};

}  // namespace Vexa::Scenes::Drama::Lesson::CellChara
