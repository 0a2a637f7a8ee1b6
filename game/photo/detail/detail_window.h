#pragma once

#include "framework/ui/text_hyphenation.h"
#include "game/common/voice_line.h"
#include "game/ui/buttons/button_view.h"
#include "game/ui/cards/card_detail.h"
#include "game/ui/cards/card_image.h"
#include "platform/ui/controls/toggle.h"

namespace Vexa::Scenes::CardDetail::UI {

// All about one photo, whether the player has it or not: how far it has grown, what it can do, its stories,
// her voice. Once it has bloomed the player can choose which of its pictures is shown everywhere. It opens
// through `CardDetail::hooks()` for whoever shows photos.
class View final : public Common::UI::BaseWindow::ContentViewBase {
 public:
  using Card = CardData::Ref;
  using Node = platform::Ref<platform::Node>;
  using Text = platform::Ref<platform::Text>;
  using hartObj = Common::UI::CardImage::View::hartObj;
  FIELDS_AFTER(ContentViewBase, card_image_base, card_name, level, max_level, limit_break_num,
               limit_break_max, limit_break_icon, evo_num, evo_max, evo_icon, param_base, skill_list_base,
               story_rank_num, story_rank_max, story_rank, photo_story_base, photo_no_story, flavor_text,
               voice_btn, voice_play, voice_stop, view_btn, switch_base, special_effect_root,
               special_effect_text, total_photo_text, tab_btn_status, tab_btn_story, status_page, story_page)

  // By its id in the master data, as the player has it. An unknown one opens nothing, as if it had been
  // closed.
  static platform::Ref<View> Create(int baseId, CardDetail::Options options = {});
  static platform::Ref<View> Create(const Card& card, CardDetail::Options options = {});

  void setStoryRankIcon(const Card& card);
  void enableStoryRankIcon(bool on) { story_rank.root->setActive(on); }
  void destroy() override;

 private:
  void Setup();
  void showGrowth();
  void showParameters();
  void showSkills();
  void showStories();
  void showEventEffects();
  void setTabs();
  void setVoice();
  void setSwitch();
  void addStory(const ::HttpRequest::Card::SvCardEpisodeBase& story);
  void openStory();
  void switchPicture();
  void showSwitch();
  void finish(platform::Callback<> then);
  void takeBack();

  Node card_image_base;
  Text card_name, level, max_level, limit_break_num, limit_break_max, evo_num, evo_max;
  std::vector<Node> limit_break_icon, evo_icon;  // a mark for each step, with "on" and "off"
  std::vector<Node> param_base;                  // by parameter, from 1
  Node skill_list_base;
  Text story_rank_num, story_rank_max;
  hartObj story_rank;
  Node photo_story_base, photo_no_story;
  platform::Ref<QRVFW::uGUI::TextHyphenation> flavor_text;
  platform::Ref<platform::Button> voice_btn, view_btn;
  Node voice_play, voice_stop, switch_base, special_effect_root;
  Text special_effect_text, total_photo_text;
  platform::Ref<platform::Toggle> tab_btn_status, tab_btn_story;
  Node status_page, story_page;

  Card card_;
  CardDetail::Options options_;
  platform::Ref<Common::UI::CardImage::View> picture_;
  platform::Ref<Common::UI::CommonButton::ButtonView> switch_;
  platform::Ref<Util::Sound::VoiceLine> voice_;
  int pre_card_disp_type = 0;  // what it showed when the window opened
  bool isFinished_ = false;
};

}  // namespace Vexa::Scenes::CardDetail::UI
