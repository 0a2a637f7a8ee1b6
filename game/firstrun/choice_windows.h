#pragma once

#include "game/chara/host_idol.h"
#include "game/data/card_data.h"
#include "game/menu/gallery/movie_list.h"
#include "game/ui/parts/touch_parts.h"
#include "game/ui/window/base_window.h"
#include "platform/ui/controls/scroll_view.h"

// The small windows around the choice of the first idol.

namespace Vexa::Scenes::Tutorial::CharaSelect {

// Asks whether she is the one.
namespace CharaDialog::UI {

class View final : public Common::UI::BaseWindow::ContentViewBase {
 public:
  FIELDS_AFTER(ContentViewBase, message_text, card_m_base)
  static platform::Ref<View> Create(const CardData::Ref& card, const std::string& message,
                                    platform::Callback<> agreed, platform::Callback<> closed = {});

 private:
  platform::Ref<platform::Text> message_text;
  platform::Ref<platform::Node> card_m_base;
};

}  // namespace CharaDialog::UI

// She who was chosen says a line of her own, and brings a photo along. Held, it opens its details.
namespace CardDialog::UI {

class View final : public Common::UI::BaseWindow::ContentViewBase {
 public:
  FIELDS_AFTER(ContentViewBase, message_text, card_base, card_button, idol, name)
  static platform::Ref<View> Create(const CardData::Ref& card, bool isNew,
                                    const ::HttpRequest::Chara::SvCharaBase& chara,
                                    platform::Callback<> closed);
  void OpenCardDetail(int card);

 private:
  platform::Ref<platform::Text> message_text;
  platform::Ref<platform::Node> card_base;
  platform::Ref<ButtonLongPress> card_button;
  platform::Ref<Common::HostIdol> idol;
  platform::Ref<platform::Text> name;
  platform::Ref<ContentViewBase> cardDetailView;
};

}  // namespace CardDialog::UI

// Lists the movies of the units.
namespace MvWindow::UI {

class View final : public Common::UI::BaseWindow::ContentViewBase {
 public:
  FIELDS_AFTER(ContentViewBase, mv_scroll)
  static platform::Ref<View> Create(const Gallery::UI::Movies& movies, const Gallery::UI::MovieAct& chosen,
                                    platform::Callback<> closed);

 private:
  Gallery::UI::MovieList mv_list;
  platform::Ref<platform::ScrollView> mv_scroll;
};

}  // namespace MvWindow::UI

}  // namespace Vexa::Scenes::Tutorial::CharaSelect
