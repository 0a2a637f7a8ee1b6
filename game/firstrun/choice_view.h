#pragma once

#include "game/api/player/menu.h"
#include "game/firstrun/profile_window.h"
#include "game/ui/parts/page_scroll.h"
#include "platform/render/texture.h"

namespace Vexa::Scenes::Tutorial::CharaSelect {

// A unit's promotion movie.
struct ExUnitData {
  std::string title, flavor, movie, movie_img, movie_name;
};

namespace UI {

// All idols who can be chosen first, a page for each unit. Whoever is tapped introduces herself in a window,
// and from there the player can go on to the next one.
class View final : public platform::Component {
 public:
  FIELDS(ui_character_scroll, ui_character_list_root, ui_page_list_root, ui_anim_root, ui_arrow_left_root,
         ui_arrow_right_root, _page_scroll, null_ui_mv_btn, ui_mv_btn_anim_root, ui_mv_btn_anim_root_l,
         ui_mv_btn_anim_root_r, mv_sleep_object, unit_rails)
  using Units = ::HttpRequest::Records<::HttpRequest::Chara::SvCharaUnitSelect>;
  using Logos = std::vector<std::shared_ptr<platform::Texture>>;

  platform::Callback<> onClickNextScene;
  platform::Callback<int, bool> onClickOpenMovie;  // the page, and whether the player asked for it

  void SetGroupCharaList(const Units& units, std::vector<ExUnitData> movies, Logos logos, std::string group);
  void SetPage(int page);
  void OnClickChara(int index);
  void OnClickPrevChara();
  void OnClickNextChara();
  // The page on which an idol stands.
  int GetSelectPage(int index) const;
  int GetSelectCharaID() const { return selected(_chara_id_list); }
  int GetSelectCardID() const { return selected(_card_id_list); }
  // What would stand over a movie.
  void MvSleepObject(bool shown);

  void awake() override;
  void update() override;
  void destroy() override;

 private:
  using Node = platform::Ref<platform::Node>;
  void addArrow(const Node& root, int way);
  void addLogo(int unit);
  void addIdol(const Node& page, const ::HttpRequest::Chara::SvCharaSelect& idol, int unit, int place,
               int count);
  void show(int index);
  int selected(const std::vector<int>& ids) const;
  static void showOnly(const Node& group, int child);

  platform::Ref<platform::ScrollView> ui_character_scroll;
  Node ui_character_list_root, ui_page_list_root, ui_anim_root, ui_arrow_left_root, ui_arrow_right_root;
  platform::Ref<SimplePageScrollLoop> _page_scroll;
  Node null_ui_mv_btn;
  platform::Ref<platform::Animator> ui_mv_btn_anim_root, ui_mv_btn_anim_root_l, ui_mv_btn_anim_root_r;
  std::vector<Node> mv_sleep_object;
  Node unit_rails;  // one for each unit, in its colour and with its place

  Units _unit_list;
  std::vector<ExUnitData> _ex_unit_list;
  Logos _logo_tex_list;
  std::string _ab_group;
  std::vector<Node> _page_mark, _chara_object_list;
  // For each idol, over all units.
  std::vector<int> _chara_id_list, _card_id_list;
  std::vector<std::string> _card_text_list;
  int selected_id = -1, _page = -1;
  platform::Ref<ProfDialog::UI::View> _view_profdialog;
};

}  // namespace UI

}  // namespace Vexa::Scenes::Tutorial::CharaSelect
