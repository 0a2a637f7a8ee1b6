/*
 * Shows a guide as a window of pictures, one page for each step, with buttons and arrows to turn
 * them. Create builds the window, has setUp fill in the pages and opens it. A turn then goes
 * through turnTo, which moves page_ and lets showPage bring number, text and buttons in line with
 * it. text_list and img_list are both indexed by page_, so they have to grow together.
 */
#include "game/guide/guide_window.h"

#include "game/common/cues.h"
#include "game/common/sound.h"
#include "game/data/adv_text_util.h"
#include "game/guide/guide_images.h"

KNOWN(Vexa::Scenes::Tutorial::GuideWindow::UI::View)

namespace Vexa::Scenes::Tutorial::GuideWindow::UI {

using Util::Sound::Player;
using Vexa::Sound::SE;

namespace {

enum Buttons { kBack, kClose, kNext };

}  // namespace

platform::Ref<View> View::Create(const GuideList& list, platform::Callback<> closed) {
  auto window =
      CreateBase<View>({}, "Prefabs/UI/Common/ui_tutorial_guide_window", {.layer = QRVFW::uGUI::Layer::UI});
  // Without a window nothing is opened, and `closed` is not called.
  if (!window) return {};
  View* self = window.get();
  auto frame = window->BaseWindowView();
  frame->SetButtonType(Common::UI::BaseWindow::View::BUTTON_TYPE::Type3);
  auto turns = [self](void (View::*turn)()) {
    return platform::Callback<>(self, [=] {
      Player::Play(SE::SE_00_0001);
      (self->*turn)();
    });
  };
  window->SetButton(kBack, "戻る", BUTTON_COLOR::White, turns(&View::LeftScroll), false);
  window->SetButton(kClose, "閉じる", BUTTON_COLOR::White, {self, [] { Player::PlayCancel(); }}, true);
  window->SetButton(kNext, "次へ", BUTTON_COLOR::White, turns(&View::RightScroll), false);
  // Has to come before setUp, whose showPage switches on what the first page allows.
  for (int button : {kBack, kClose, kNext}) frame->GetButton(button)->setInteractable(false);
  window->SetBackKey(kClose);

  window->setUp(list);
  // Its pictures go before anybody opens the next guide, which has its own in the same group.
  window->SetCloseWindowDelegate({self, [self, closed] {
                                    self->releaseImages();
                                    closed();
                                  }});
  window->OpenWindow();
  return window;
}

// Needs at least one step, because showPage reads the text of page 0 at the end.
void View::setUp(const GuideList& list) {
  // The cell is only a pattern: it stays hidden, and its copies are switched on one by one.
  cell_tex->setActive(false);
  holdsImages_ = true;
  for (auto& step : list) {
    auto page = QRVFW::uGUI::Manager::Create(cell_tex, {.root = scroll->content()});
    page->setActive(true);
    GuideImages::Show(step->image, page->find("raw")->component<platform::RawImage>());
    text_list.push_back(AdvTextUtil::ReplaceLineBreak(step->text));
    img_list.push_back(step->image);
  }
  page_scroll->Reset();
  auto arrow = [this](const platform::Ref<platform::Button>& button, void (View::*turn)()) {
    button->onClick().add({this, [this, turn] {
                             Player::Play(SE::SE_00_0007);
                             (this->*turn)();
                           }});
  };
  arrow(left_arrow, &View::LeftScroll);
  arrow(right_arrow, &View::RightScroll);
  bool turns = list.size() > 1;  // else there is nothing to count and nowhere to turn to
  for (int button : {kBack, kNext}) BaseWindowView()->GetButton(button)->node().setActive(turns);
  page_text->node().setActive(turns);
  showPage();
}

void View::turnTo(int page) {
  // At either end the scroll has no further page to give, so the number stays the same and nothing
  // is redrawn.
  int before = std::exchange(page_, page);
  if (before == page) return;
  // Sliding between equal pictures would show no change. With pictures a, b, b the turn from 1 to
  // 2 slides and the one from 2 to 3 jumps; the text changes in both.
  if (img_list[before] == img_list[page]) page_scroll->Jump();
  showPage();
}

void View::showPage() {
  const int pages = static_cast<int>(text_list.size());
  const bool isFirst = page_ == 0, isLast = page_ == pages - 1;
  page_text->setText(std::to_string(page_ + 1) + "/" + std::to_string(pages));
  content_text->setText(text_list[page_]);
  left_arrow->node().setActive(!isFirst);
  right_arrow->node().setActive(!isLast);
  auto frame = BaseWindowView();
  frame->GetButton(kBack)->setInteractable(!isFirst);
  frame->GetButton(kNext)->setInteractable(!isLast);
  // Never switched off again here, so the window can still be closed after turning back. A single
  // page is first and last at once and can be closed immediately.
  if (isLast) frame->GetButton(kClose)->setInteractable(true);
}

void View::releaseImages() {
  // Closing and destroy() both lead here; the flag lets only the first of them release the
  // pictures.
  if (std::exchange(holdsImages_, false)) GuideImages::Release();
}

}  // namespace Vexa::Scenes::Tutorial::GuideWindow::UI
