#pragma once

#include "framework/ui/icon_text.h"
#include "game/lesson/cutin_cells.h"

namespace Vexa::Scenes::Drama::Lesson::SkillCutin {

// Slides over the lesson: the photos whose skills help, one after the other and the rarest first, whom they
// help and how, the partner's bonus, and what the lesson brings.
class View final : public platform::Component {
 public:
  FIELDS(root_anim, skill_move_base, nullIdolEffectObj, textIcon, tinted, alone)
  static constexpr std::size_t IDOL_EFFECT_MAX = 5, SKILL_EFFECT_MAX = 3;
  static constexpr int NO_IDOL = -1;
  using Photos = std::vector<CardAndSkill>;
  using Label = platform::Ref<QRVFW::uGUI::TextWithPictures>;

  // The places of the photos with skills, in the order in which they come. Chance decides among the rarest,
  // so a lesson asks once.
  static std::vector<int> GetPhotoRarityOrder(const Photos& photos);

  // `idolId` and `pairId` are NO_IDOL where there is no bonus for the two.
  void SetStatus(const Photos& photos, const std::vector<int>& order,
                 const std::vector<CharaParam>& upParamList, int idolId, int pairId,
                 const std::string& pairRate);
  void Entry(platform::Callback<> ended);
  void EntryPairBonusOnly(platform::Callback<> ended);
  void ScoreEntry(platform::Callback<> ended);
  void Out(platform::Callback<> ended);
  void CardOut();
  void SetActiveParamText(bool flag);
  // In the colour of her unit; she shows herself where no photo does.
  void SetIdol(const ::HttpRequest::Chara::SvCharaBase& idol);
  // Shows whom the i-th card helps, and its skills.
  void RefreshSkillEffectIdol(int i);

  void awake() override;

 private:
  void CardEntry(std::size_t _idx, platform::Callback<> ended);
  void showGains(float share);
  void squeeze(std::size_t photos, bool hasPair);

  platform::Ref<platform::Animator> root_anim;
  platform::Ref<platform::Node> skill_move_base, nullIdolEffectObj;
  std::vector<Label> textIcon;  // each in a row of its own, with the parameter's "name"
  platform::Ref<platform::Image> tinted;
  platform::Ref<platform::Node> alone;
  std::vector<CharaParam> gains_;
  std::vector<platform::Ref<CardCell::ViewBase>> view_card_list;
  std::vector<platform::Ref<SkillCell::View>> idolEffectList;
  std::vector<platform::Ref<platform::Node>> skillIconList;
};

}  // namespace Vexa::Scenes::Drama::Lesson::SkillCutin
