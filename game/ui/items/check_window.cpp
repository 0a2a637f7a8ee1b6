/*
 * Builds popups that show prizes or the caller's icons with a text, and either one button to close
 * or a pair to answer. Each factory goes the same way: make the window from a template, give it
 * buttons, fill it, then open it with the close callback. The buttons of a question write to one
 * flag that all these windows share, so a caller reads Decide after its window has closed and
 * before it asks the next question.
 */
#include "game/ui/items/check_window.h"

#include "framework/http/define_game.h"
#include "game/common/sound.h"
#include "game/ui/cards/card_detail.h"
#include "game/ui/cards/card_image.h"
#include "game/ui/items/item_icon.h"

KNOWN(Vexa::Common::UI::Item::View)

namespace Vexa::Common::UI::Item {

using platform::Ref;
using Manager = QRVFW::uGUI::Manager;
using Sounds = Util::Sound::Player;

// ---------------------------------------------------------------- making

Ref<View> View::make(const std::string& title, QRVFW::uGUI::Layer layer, const char* path) {
  return CreateBase<View>(title, path, {.layer = layer});
}

static bool isPhoto(const View::Prize& prize) {
  return prize->type() == QRVFW::Server::GameDef::PRIZE_TYPE_CARD;
}

// A photo that comes alone is a moment of its own.
const char* View::pathFor(const Prizes& prizes) {
  // The size is tested first, so an empty list never reaches prizes[0] and gets the ordinary
  // window.
  return prizes.size() == 1 && isPhoto(prizes[0]) ? photoWindowPath : windowPath;
}

Ref<View> View::open(Closed closed) {
  // The callback is in place before the window opens, so the window is never open without it.
  SetCloseWindowDelegate(std::move(closed));
  OpenWindow();
  return this;
}

Ref<View> View::Create(const std::string& _tit, const Prizes& prizes, const Label& _text, Closed _close,
                       bool _detail, bool _iconnum) {
  auto window = make(_tit, QRVFW::uGUI::Layer::UI, pathFor(prizes));
  window->setCloseButton(&Sounds::PlayOk);
  window->SetItemData(prizes, _text, _detail, _iconnum);
  return window->open(std::move(_close));
}

Ref<View> View::Create(const std::string& _tit, const Prizes& prizes, Closed _close, bool _detail,
                       bool _iconnum) {
  auto window = make(_tit, QRVFW::uGUI::Layer::System, pathFor(prizes));
  window->setCloseButton(&Sounds::PlayOk);
  // The empty label makes SetItemData fall back to its standard text.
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
  // Both buttons share this recipe: play the sound, then store what the button stands for. The
  // flag is static, so it outlives the window.
  auto answer = [this](bool decides, int (*sound)()) {
    return platform::Callback<>(this, [decides, sound] {
      sound();
      decideFlag = decides;
    });
  };
  SetButton(0, "キャンセル", BUTTON_COLOR::Red, answer(false, &Sounds::PlayCancel), true);
  SetButton(1, "OK", BUTTON_COLOR::Blue, answer(true, &Sounds::PlayOk), true);
}

// A photo shows itself.
bool View::addPhoto(const Prize& prize, bool _detail) {
  // False means that the caller has to draw an icon instead. That is so for prizes of other kinds,
  // and also for a card that CardData::create can't make from the id.
  auto card = isPhoto(prize) ? CardData::create(prize->id()) : nullptr;
  if (!card) return false;
  auto place = Manager::Create(photoPlace, {.root = items});
  auto photo = place->find("photo")->component<CardImage::View>();
  photo->SetCardData(card);
  photo->disableLevel();
  if (_detail)
    place->add<ButtonLongPress>()->onLongPress.add(
        platform::Callback<>::always([card] { Scenes::CardDetail::hooks().open(card, {}); }));
  return true;
}

void View::SetItemData(const Prizes& prizes, const Label& _text, bool _detail, bool _iconnum) {
  for (auto& prize : prizes) {
    if (addPhoto(prize, _detail)) continue;
    // Only the tappable template is used where AddItemDetailed is to follow.
    const char* path = _detail ? ItemIconView::TAPPABLE_PATH : ItemIconView::ITEMICON_PATH;
    auto icon = Manager::Create<ItemIconView>(path, {.root = items});
    icon->SetPrize(prize, _iconnum, false);
    // The window behind the long press shows the amount even if `_iconnum` hides it here.
    if (_detail) icon->AddItemDetailed(prize, true);
  }
  // Only a missing label brings the standard text; an empty string is a label too and leaves the
  // line blank.
  infoText->setText(_text.value_or("アイテムを獲得しました。"));
}

void View::SetItemText(const Icons& _go, const std::string& _desc) {
  infoText->setText(_desc);
  for (auto& icon : _go) {
    icon->setParent(items, false);
    // The icon may carry an offset and a scale from its former place, which would upset the row.
    icon->setLocalPosition({0, 0, 0});
    icon->setLocalScale({1, 1, 1});
  }
}

}  // namespace Vexa::Common::UI::Item
