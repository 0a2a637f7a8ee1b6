#include "game/ui/items/check_window.h"

#include "game/common/sound.h"
#include "game/ui/items/item_icon.h"

KNOWN(Vexa::Common::UI::Item::View)

namespace Vexa::Common::UI::Item {

using platform::Ref;
using Manager = QRVFW::uGUI::Manager;
using Sounds = Util::Sound::Player;

// ---------------------------------------------------------------- making

Ref<View> View::make(const std::string& title, QRVFW::uGUI::Layer layer) {
  return CreateBase<View>(title, windowPath, {.layer = layer});
}

Ref<View> View::open(Closed closed) {
  SetCloseWindowDelegate(std::move(closed));
  OpenWindow();
  return this;
}

Ref<View> View::Create(const std::string& _tit, const Prizes& prizes, const Label& _text, Closed _close,
                       bool _detail, bool _iconnum) {
  auto window = make(_tit);
  window->setCloseButton(&Sounds::PlayOk);
  window->SetItemData(prizes, _text, _detail, _iconnum);
  return window->open(std::move(_close));
}

Ref<View> View::Create(const std::string& _tit, const Prizes& prizes, Closed _close, bool _detail,
                       bool _iconnum) {
  auto window = make(_tit, QRVFW::uGUI::Layer::System);
  window->setCloseButton(&Sounds::PlayOk);
  window->SetItemData(prizes, {}, _detail, _iconnum);
  return window->open(std::move(_close));
}

Ref<View> View::CreateItemText(const std::string& _tit, const Icons& _icon, const std::string& _text,
                               Closed _close) {
  auto window = make(_tit);
  window->setCloseButton(&Sounds::PlayCancel);
  window->SetItemText(_icon, _text);
  return window->open(std::move(_close));
}

Ref<View> View::CreateConfirm(const std::string& _tit, const Prizes& prizes, const Label& _text,
                              Closed _close, bool _detail, bool _iconnum) {
  auto window = make(_tit);
  window->setAnswerButtons();
  window->SetItemData(prizes, _text, _detail, _iconnum);
  return window->open(std::move(_close));
}

Ref<View> View::CreateItemTextBtnTwo(const std::string& _tit, const Icons& _icon, const std::string& _text,
                                     Closed _close) {
  auto window = make(_tit);
  window->setAnswerButtons();
  window->SetItemText(_icon, _text);
  return window->open(std::move(_close));
}

// ---------------------------------------------------------------- filling

void View::setCloseButton(int (*sound)()) {
  SetButton(0, "閉じる", BUTTON_COLOR::White, {this, [sound] { sound(); }}, true);
}

void View::setAnswerButtons() {
  decideFlag = false;  // what counts when nobody presses anything
  BaseWindowView()->SetButtonType(BaseWindow::View::BUTTON_TYPE::Type2);
  auto answer = [this](bool decides, int (*sound)()) {
    return platform::Callback<>(this, [decides, sound] {
      sound();
      decideFlag = decides;
    });
  };
  SetButton(0, "キャンセル", BUTTON_COLOR::Red, answer(false, &Sounds::PlayCancel), true);
  SetButton(1, "OK", BUTTON_COLOR::Blue, answer(true, &Sounds::PlayOk), true);
}

void View::SetItemData(const Prizes& prizes, const Label& _text, bool _detail, bool _iconnum) {
  for (auto& prize : prizes) {
    const char* path = _detail ? ItemIconView::TAPPABLE_PATH : ItemIconView::ITEMICON_PATH;
    auto icon = Manager::Create<ItemIconView>(path, {.root = items});
    icon->SetPrize(prize, _iconnum, false);
    if (_detail) icon->AddItemDetailed(prize, true);
  }
  infoText->setText(_text.value_or("アイテムを獲得しました。"));
}

void View::SetItemText(const Icons& _go, const std::string& _desc) {
  infoText->setText(_desc);
  for (auto& icon : _go) {
    icon->setParent(items, false);
    icon->setLocalPosition({0, 0, 0});
    icon->setLocalScale({1, 1, 1});
  }
}

}  // namespace Vexa::Common::UI::Item
