#pragma once

#include "game/lesson/candidates.h"
#include "platform/animation/animator.h"
#include "platform/core/callback.h"
#include "platform/ui/image.h"
#include "platform/ui/text.h"

// What the cut-in of a lesson is made of.

namespace Vexa::Scenes::Drama::Lesson::SkillCutin {

namespace CardCell {

class ViewBase : public platform::Component {
 public:
  FIELDS(root_anim)
  virtual void Entry(platform::Callback<> ended);
  virtual void Out(platform::Callback<> ended);

 private:
  platform::Ref<platform::Animator> root_anim;
};

// A photo whose skills help.
class View final : public ViewBase {
 public:
  FIELDS_AFTER(ViewBase, cardRawImg, card_rerity, card_name)
  static platform::Ref<View> Create(const platform::Ref<platform::Node>& parent);
  void SetStatus(const CardAndSkill& photo);
  const CardAndSkill& photo() const { return cardAndSkill; }
  // Silent when its voice isn't on the device.
  void PlayPhotoVoice();
  void destroy() override;

 private:
  platform::Ref<platform::RawImage> cardRawImg;
  std::vector<platform::Ref<platform::Node>> card_rerity;  // a mark for each rarity, from 1
  platform::Ref<platform::Text> card_name;
  std::string voiceFile;
  CardAndSkill cardAndSkill;
};

// The two who train together, and what that is worth.
class PairView final : public ViewBase {
 public:
  FIELDS_AFTER(ViewBase, mainIdolImage, pairIdolImage, infoText)
  static platform::Ref<PairView> Create(const platform::Ref<platform::Node>& parent);
  void SetStatus(int mainIdol, int pairIdol, const std::string& rate);

 private:
  platform::Ref<platform::RawImage> mainIdolImage, pairIdolImage;
  platform::Ref<platform::Text> infoText;
};

}  // namespace CardCell

namespace SkillCell {

// An idol whom a skill helps.
class View final : public platform::Component {
 public:
  FIELDS(charaIcon)
  void SetIdolIcon(int id);

 private:
  platform::Ref<platform::RawImage> charaIcon;
};

}  // namespace SkillCell

namespace MoveCell {

// A photo that moves on, step by step, as the next ones come: the first of three goes furthest.
class View final : public platform::Component {
 public:
  FIELDS(root_anim, skill_card_base)
  void SetStatus(int _id, int _max, const CardAndSkill& photo);
  void Entry(platform::Callback<> ended);
  void Out(platform::Callback<> ended) { view_card->Out(std::move(ended)); }
  void awake() override { node().setActive(false); }

 private:
  void Move(int step);

  platform::Ref<platform::Animator> root_anim;
  platform::Ref<platform::Node> skill_card_base;
  int CellId = 0, CellMax = 0;
  platform::Ref<CardCell::View> view_card;
};

}  // namespace MoveCell

// The face of an idol, as small pictures show it.
void ShowFace(int idol, const platform::Ref<platform::RawImage>& image);

}  // namespace Vexa::Scenes::Drama::Lesson::SkillCutin
