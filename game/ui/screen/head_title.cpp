/*
 * Fills the title bar with the texts, buttons and width of a `Content`. The manager first
 * completes the content: without a help action of its own it gets one that opens the page for
 * `help_id`. Create builds a new bar and fills it at once, while Reset refills the existing bar,
 * either directly or between its leaving and its return.
 */
#include "game/ui/screen/head_title.h"

#include "framework/ui/manager.h"
#include "game/common/sound.h"
#include "game/data/context.h"
#include "game/data/tutorial.h"
#include "game/ui/window/web_view.h"
#include "platform/core/rect.h"
#include "platform/ui/layout.h"

KNOWN(Vexa::Common::UI::HeadTitle::View)

namespace Vexa::Common::UI::HeadTitle {

using platform::Callback;

// ---------------------------------------------------------------- the bar

void View::awake() {
  // Has to run as well: it turns touches off and looks for the event receiver that the animations
  // need.
  Strip::awake();
  btnActionBack.listen(this);
  btnActionHelp.listen(this);
}

// Sets the visibility both ways, so a refill can bring back a button that earlier content had
// hidden.
void View::setAction(ButtonAction& button, const Callback<>& act) {
  button.act = act;
  if (button.btn) button.btn->node().setActive(static_cast<bool>(act));
}

void View::SetData(const Content& content) {
  title_text->setText(content.title);
  info_text->setText(content.info);
  // Where both are too long only the second one gets smaller.
  if (auto element = title_text->node().component<platform::LayoutElement>())
    element->setMin({title_text->preferredWidth(), -1});
  if (auto seam = info_text->node().parent()->find("bar")) seam->setActive(!content.info.empty());
  setAction(btnActionBack, content.back);
  setAction(btnActionHelp, content.help);
  btn_back_icon->setActive(content.icon);
  btn_back_txt->setActive(!content.icon);
  constexpr float kBesideButton = 8, kAlone = 28;
  if (auto line = title_text->node().parent()->component<platform::HorizontalLayout>())
    line->setPadding({content.back ? kBesideButton : kAlone, 0, 0, 0});
  // A width of 0 leaves the rect alone, also one that earlier content has set.
  if (content.width > 0) standAtTop(content.width);
}

// Joins both anchors in the upper left corner, so that the offsets alone give the size. Height 60
// and width 400 lead to offsets (16, -76) and (416, -16). The height is read first because moving
// the anchors can change it.
void View::standAtTop(float width) {
  constexpr float kMargin = 16;
  platform::Rect& rect = *bar->rect();
  float height = rect.height();
  platform::Vec2 corner(rect.lowerAnchor().x, rect.upperAnchor().y);
  rect.setAnchors(corner, corner);
  rect.setOffsets({kMargin, -kMargin - height}, {kMargin + width, -kMargin});
}

// ---------------------------------------------------------------- the one that is there

static Content completed(Content content) {
  if (!content.help) content.help = Manager::GetHelpAction(content.help_id);
  return content;
}

void Manager::Create(Content content) {
  Dispose();
  _view = QRVFW::uGUI::Manager::Create<View>("Prefabs/UI/Common/ui_top_title_part", {.group = GroupName});
  if (_view) _view->SetData(completed(std::move(content)));
}

void Manager::Reset(Content content, bool animated) {
  // Without a bar the content is dropped, not kept for the next one.
  if (!_view) return;
  content = completed(std::move(content));
  if (!animated) return _view->SetData(content);
  // The callback owns the content, since this method has returned long before the bar is out of
  // sight.
  _view->Out({_view.get(), [content = std::move(content)] {
                _view->SetData(content);
                _view->Entry();
              }});
}

Callback<> Manager::GetHelpAction(int help_id) {
  constexpr int kHelpPages = 2;
  // An empty action makes setAction hide the help button.
  if (help_id < 1 || Scenes::Tutorial::Manager::IsTutorial()) return {};
  return Callback<>::always([help_id] {
    Util::Sound::Player::PlayOk();
    auto master = Context::data().basedata();
    std::string page = master->GetMessage("HELP_URL", help_id);
    // A page such as "03.html" gets the base address in front; one that contains "://" is opened
    // as it is.
    if (page.find("://") == page.npos) page = master->GetUrlData(kHelpPages) + page;
    WebView::View::Create("ヘルプ", page);
  });
}

}  // namespace Vexa::Common::UI::HeadTitle
