#pragma once

#include "framework/ui/text_hyphenation.h"
#include "game/common/voice_line.h"
#include "game/data/card_data.h"
#include "game/data/chara_data.h"
#include "game/ui/window/base_window.h"
#include "platform/ui/controls/toggle.h"

namespace Vexa::Scenes::Tutorial::CharaSelect::ProfDialog::UI {

// Everything about an idol who can be chosen, and about the photo that comes with her.
class View final : public Common::UI::BaseWindow::ContentViewBase {
 public:
  FIELDS_AFTER(ContentViewBase, chara_name_text, chara_name_sub_text, chara_prof_root, status_param_base,
               status_param_icon_sprite, card_skill_root, voice_btn, card_image, card_name_text, card_rarity,
               card_icon_base, card_icon, property_sprite, ui_arrow_left_root, ui_arrow_right_root, prof_tab,
               status_tab, toggle_btn_1, toggle_btn_2, unit_colours)

  // Each is called once the window has gone, `closed` first.
  struct Actions {
    platform::Callback<> decide, previous, next, closed;
  };
  static platform::Ref<View> Create(const CharaData::Ref& idol, const CardData::Ref& card,
                                    const std::string& caption, Actions actions);
  void AddProfTextCell(const std::string& title, const std::string& text);
  // A few words of hers; what she was saying before ends.
  void PlayVoice(const std::string& name);

 private:
  using Node = platform::Ref<platform::Node>;
  using Sprites = std::vector<std::shared_ptr<platform::Sprite>>;
  void showCard(const CardData::Ref& card);
  void showIdol(const CharaData& idol);
  void showStatus(const CardData::Ref& card);
  void addSkill(int number, const ::HttpRequest::Card::SvCardSkillBase& skill);
  void addArrow(const Node& root, platform::Callback<> leads);
  void setTabs();

  platform::Ref<platform::Text> chara_name_text, chara_name_sub_text;
  platform::Ref<QRVFW::uGUI::TextHyphenation> card_name_text;
  Node chara_prof_root, card_skill_root;
  std::vector<Node> status_param_base, card_rarity;   // a place for each parameter; a star for each rarity
  Sprites status_param_icon_sprite, property_sprite;  // by parameter, from 1
  platform::Ref<platform::Button> voice_btn;
  platform::Ref<platform::RawImage> card_image;
  platform::Ref<platform::Image> card_icon_base, card_icon;
  Node ui_arrow_left_root, ui_arrow_right_root, prof_tab, status_tab;
  platform::Ref<platform::Toggle> toggle_btn_1, toggle_btn_2;
  std::vector<Node> unit_colours;  // behind the title, by unit
  platform::Ref<Util::Sound::VoiceLine> voice_;
};

}  // namespace Vexa::Scenes::Tutorial::CharaSelect::ProfDialog::UI
