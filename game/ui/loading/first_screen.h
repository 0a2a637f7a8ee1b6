#pragma once

#include "game/ui/loading/progress_view.h"

// Introduces the idols, one unit a page, while the first files are fetched.
namespace Vexa::Common::UI::DownloadFirst {

namespace CharaItem {

class View final : public platform::Component {
 public:
  FIELDS(imageA, imageB, name, name_sub, unit_info_obj)
  void SetChara(int chara_id, int group_id);

 private:
  platform::Ref<platform::RawImage> imageA, imageB;
  platform::Ref<platform::Text> name, name_sub;
  std::vector<platform::Ref<platform::Node>> unit_info_obj;  // by unit, from 1
};

}  // namespace CharaItem

class View final : public SimpleAnimView {
 public:
  FIELDS_AFTER(SimpleAnimView, download_view, character_root, unit_info_obj, _unit_logo_list, left_arrow,
               right_arrow)

  platform::Ref<Download::View> DownloadView() const { return download_view; }
  // All logos are there, or can't be had.
  bool IsInitialized() const { return _is_setup && _load_count < 1; }
  void SetStatus();
  void Entry(platform::Callback<> ended = {});
  void OnClickRightArrow() { turn(1); }
  void OnClickLeftArrow() { turn(-1); }

  void destroy() override;

 private:
  void turn(int pages);
  void SetupGroup();

  platform::Ref<Download::View> download_view;
  platform::Ref<platform::Node> character_root, left_arrow, right_arrow;
  std::vector<platform::Ref<platform::Node>> unit_info_obj;  // these two by unit, from 1
  std::vector<platform::Ref<platform::RawImage>> _unit_logo_list;
  std::size_t group_num = 0;  // the page
  bool _is_setup = false;
  int _load_count = 0;
};

}  // namespace Vexa::Common::UI::DownloadFirst
