#pragma once

#include <optional>
#include <string>
#include <vector>

#include "game/data/prize_data.h"
#include "game/ui/window/base_window.h"

namespace Vexa::Common::UI::Item {

// Prizes as a row of icons, with a text below: what the player has got, what something is, or what a purchase
// would bring.
class View final : public BaseWindow::ContentViewBase {
 public:
  FIELDS_AFTER(ContentViewBase, items, infoText, photoPlace)
  using Node = platform::Node;
  using Closed = platform::Callback<>;
  using Prize = std::shared_ptr<PrizeData>;
  using Prizes = PrizeData::List;
  using Icons = std::vector<platform::Ref<Node>>;
  using Label = std::optional<std::string>;  // none: "アイテムを獲得しました。"

  static constexpr const char *iconPath = "Prefabs/UI/Common/ui_icon_item",
                              *windowPath = "Prefabs/UI/Common/ui_item_check_window",
                              *photoWindowPath = "Prefabs/UI/Common/ui_photo_got_window",
                              *discription = "アイテム";

  // All open the window. `_detail` lets icons answer a long press with what they are, `_iconnum` shows how
  // many.
  static platform::Ref<View> Create(const std::string& _tit, const Prizes& prizes, const Label& _text,
                                    Closed _close, bool _detail, bool _iconnum);
  static platform::Ref<View> Create(const std::string& _tit, const Prize& prize, const Label& _text,
                                    Closed _close, bool _detail, bool _iconnum) {
    return Create(_tit, Prizes{prize}, _text, std::move(_close), _detail, _iconnum);
  }
  // Above the other windows.
  static platform::Ref<View> Create(const std::string& _tit, const Prizes& prizes, Closed _close,
                                    bool _detail, bool _iconnum);
  static platform::Ref<View> Create(const std::string& _tit, const Prize& prize, Closed _close, bool _detail,
                                    bool _iconnum) {
    return Create(_tit, Prizes{prize}, std::move(_close), _detail, _iconnum);
  }
  // With icons of the caller's, which move into the window.
  static platform::Ref<View> CreateItemText(const std::string& _tit, const Icons& _icon,
                                            const std::string& _text, Closed _close);

  // ---- questions; `Decide` has the answer when the window has closed, false if nobody gave one

  static platform::Ref<View> CreateConfirm(const std::string& _tit, const Prizes& prizes, const Label& _text,
                                           Closed _close, bool _detail, bool _iconnum);
  static platform::Ref<View> CreateConfirm(const std::string& _tit, const Prize& prize, const Label& _text,
                                           Closed _close, bool _detail, bool _iconnum) {
    return CreateConfirm(_tit, Prizes{prize}, _text, std::move(_close), _detail, _iconnum);
  }
  static platform::Ref<View> CreateItemTextBtnTwo(const std::string& _tit, const Icons& _icon,
                                                  const std::string& _text, Closed _close);
  static bool Decide() { return decideFlag; }

  void SetItemData(const Prizes& prizes, const Label& _text, bool _detail, bool _iconnum);
  void SetItemText(const Icons& _go, const std::string& _desc);

 private:
  bool addPhoto(const Prize& prize, bool _detail);
  static platform::Ref<View> make(const std::string& title, QRVFW::uGUI::Layer layer = QRVFW::uGUI::Layer::UI,
                                  const char* path = windowPath);
  static const char* pathFor(const Prizes& prizes);
  platform::Ref<View> open(Closed closed);
  void setCloseButton(int (*sound)());
  void setAnswerButtons();

  platform::Ref<Node> items, photoPlace;
  platform::Ref<platform::Text> infoText;
  static inline bool decideFlag = false;
};

}  // namespace Vexa::Common::UI::Item
