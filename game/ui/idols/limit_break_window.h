#pragma once

#include "game/api/records/chara.h"
#include "game/ui/idols/idol_icon.h"
#include "game/ui/window/base_window.h"

namespace Vexa::Common::UI::IdolLimitBrreak {

// Tells, one page after the other, which parameters of which idols can rise further than before.
class View final : public BaseWindow::ContentViewBase {
 public:
  FIELDS_AFTER(ContentViewBase, topTitleText, limitBreakView)
  using Entry = ::HttpRequest::Chara::SvCharaParamMaxLvUp;
  using Entries = ::HttpRequest::Records<Entry>;

  // Without any entry there is no window, and `closed` is called at once.
  static platform::Ref<View> Create(const std::string& title, const Entries& entries,
                                    platform::Callback<> closed = {});
  void Set(const Entry& entry);

 private:
  void next();

  struct ParamLimitBreakView {
    FIELDS(parent, nullIdolIcon, paramName, oldLimitText, newLimitText, infoText)
    platform::Ref<platform::Node> parent, nullIdolIcon;
    platform::Ref<platform::Text> paramName, oldLimitText, newLimitText, infoText;
  };

  platform::Ref<platform::Text> topTitleText;
  ParamLimitBreakView limitBreakView;
  platform::Ref<IdolIconItem> icon_;
  Entries entries_;
  std::size_t viewCount = 0;
};

}  // namespace Vexa::Common::UI::IdolLimitBrreak
