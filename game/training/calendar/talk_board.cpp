/*
 * Slides in a board with a face and a text, slides it out again and then calls the caller's
 * callback. The caller creates the View, fills it with one of the SetText overloads and then
 * starts it with Entry or EntryTips. After Entry a tap ends it, or a timer under auto play; after
 * EntryTips the timers do. Both ways meet in TapEvent, where isTapped lets the exit start just
 * once. The entry and the exit share eventRecv->onEnd, so each puts its own handler there before
 * it sets its trigger.
 */
#include "game/training/calendar/talk_board.h"

#include "framework/ui/manager.h"
#include "framework/ui/text_manager.h"
#include "game/common/loader.h"
#include "game/data/auto_play.h"
#include "game/data/context.h"
#include "game/training/calendar/two_lines.h"
#include "platform/input/input.h"

KNOWN(Vexa::Scenes::Training::Calendar::UI::Talk::View)

namespace Vexa::Scenes::Training::Calendar::UI::Talk {

using platform::Wait;

platform::Ref<View> View::Create(const std::string& group, const platform::Ref<platform::Node>& parent) {
  return QRVFW::uGUI::Manager::Create<View>(
      "Prefabs/Scenes/Training/Calendar/UI/ui_chapter_calendar_talk_board_item",
      {.root = parent, .group = group});
}

// ---------------------------------------------------------------- who says what

void View::showFace(const std::string& picture) {
  auto face = bgCharacter->find("bg/mask/raw_chara")->component<platform::RawImage>();
  // Switched off before the load begins, so the previous picture does not stay on show beside a
  // new text.
  face->setEnabled(false);
  Util::Loader::Manager::LoadTexture(picture, {}, face);
}

void View::SetChara(int idolId) {
  auto idol = Context::data().basedata()->GetCharaBase(idolId);
  if (idol) showFace("img_chara_" + idol->alias + "_s_00_0.png");
  // Units count from 1 and the plates from 0, so unit_id 2 shows nameBoard[1]. An unknown idol
  // hides all plates and leaves the face as it was.
  for (std::size_t unit = 0; unit < nameBoard.size(); ++unit) {
    bool isHers = idol && idol->unit_id == static_cast<int>(unit) + 1;
    nameBoard[unit]->setActive(isHers);
    if (isHers) nameBoard[unit]->find("txt_name")->component<platform::Text>()->setText(idol->name);
  }
}

void View::SetText(int idolId, const std::string& text) {
  SetChara(idolId);
  constexpr int kOneLine = 15;
  talkBoard->find("base/txt_desc")->component<platform::Text>()->setText(InTwoLines(text, kOneLine));
}

void View::SetText(const std::string& file, const std::string& text) {
  showFace(file + ".png");
  for (auto& board : nameBoard) board->setActive(false);
  auto line = talkBoard->find("base/txt_desc")->component<QRVFW::uGUI::TextWithIcon>();
  QRVFW::uGUI::TextManager::SetTextRaw(line, text);
}

// ---------------------------------------------------------------- coming and going

void View::Entry(platform::Callback<> finished) {
  onFinished = std::move(finished);
  type = TYPE::SCHEDULE;
  isStarted = true;
  // The wait begins when the entry animation has ended, so sliding in takes nothing from the
  // reading time. Whether AUTO runs is asked at that moment, not when Entry is called.
  eventRecv->onEnd = {this, [this](int) {
                        eventRecv->onEnd = nullptr;
                        if (ADVAutoPlayManager::Instance().isAutoPlay)
                          startRoutine(leaveLater(AutoPlayTimes::AUTO_IDOLTALK_WAIT));
                      }};
  SetTrigger("entry");
}

void View::EntryTips(platform::Callback<> finished, float time, float wait) {
  onFinished = std::move(finished);
  // With this type update ignores taps.
  type = TYPE::CHAPTER_SELECT;
  isStarted = true;
  startRoutine(showTips(time, wait));
}

platform::Routine View::leaveLater(float wait) {
  co_yield Wait{wait};
  // A tap may have come first; TapEvent then ignores this call.
  TapEvent();
}

// With a wait of 1 and a time of 3 the board starts to enter after 1 second and to leave after 4,
// so the entry animation is part of `time`.
platform::Routine View::showTips(float time, float wait) {
  co_yield Wait{wait};
  SetTrigger("entry");
  co_yield Wait{time};
  TapEvent();
}

void View::update() {
  if (isStarted && type == TYPE::SCHEDULE && platform::Input::pointerDown()) TapEvent();
}

void View::TapEvent() {
  if (std::exchange(isTapped, true)) return;
  // A tap during the entry replaces the handler from Entry, so the wait for auto play is not
  // started then.
  eventRecv->onEnd = {this, [this](int) {
                        eventRecv->onEnd = nullptr;
                        // The callback is taken out of the member before it runs, so it cannot be
                        // called a second time.
                        std::exchange(onFinished, nullptr)();
                      }};
  SetTrigger("out");
}

}  // namespace Vexa::Scenes::Training::Calendar::UI::Talk
