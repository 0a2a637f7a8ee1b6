/*
 * Fills the window that describes a calendar day. Create makes the window and Connect asks the
 * server about the block; only an answer leads on to Setup and then to opening. Setup draws the
 * day with the same ScheduleItem as the calendar, adds the effects and conditions from the reply,
 * and numbers the buttons according to whether the day is past.
 */
#include "game/training/calendar/days/daily_info.h"

#include "framework/http/define.h"
#include "game/common/sound.h"
#include "game/data/connection.h"
#include "game/data/context.h"
#include "game/story/windows/text_log.h"
#include "game/training/calendar/days/schedule_item.h"

KNOWN(Vexa::Scenes::Training::Calendar::UI::DailyInfo::View)

namespace Vexa::Scenes::Training::Calendar::UI::DailyInfo {

using Frame = Vexa::Common::UI::BaseWindow::Frame;
using Icon = QRVFW::Server::IconDef;
using Sound = Util::Sound::Player;

platform::Ref<View> View::Create(const Block& block, platform::Callback<> closed) {
  auto window = CreateBase<View>("デイリー情報", "Prefabs/Scenes/Training/Calendar/UI/ui_daily_info_ui", {});
  if (window) window->Connect(block, std::move(closed));
  return window;
}

void View::Connect(const Block& block, platform::Callback<> closed) {
  Connection::Http::Request(::HttpRequest::Adv::ChapterBlockInfoRequest::Create(block->id),
                            {this, [this, block, closed](auto& reply, int, auto&) {
                               // Without a reply the window is disposed of before the close
                               // delegate is set or anything is opened.
                               if (!reply) return Dispose();
                               Setup(block, *reply);
                               SetCloseWindowDelegate(closed);
                               OpenWindow();
                             }});
}

void View::Setup(const Block& block, const Reply& reply) {
  // The item's own tap handler would open this very window again, so its button is switched off.
  // With no next block, the right arrow stays hidden.
  if (auto picture = ScheduleItem::Create(item_root, {})) {
    picture->SetData(block, nullptr);
    picture->blockButton()->setInteractable(false);
  }
  dayTxt->setText(block->text);
  scheduleItemObj->setActive(!block->icon_text.empty());
  scheduleTxt->setText(block->icon_text);
  if (auto text = noEventRoot->component<platform::Text>(); text && block->icon >= Icon::BLOCK_MINIGAME_LIVE)
    text->setText("レッスンの成果を見せる日です");
  setEventIcon(reply);

  // `close` is the index of the closing button. On a past day the log takes 0 and closing moves to
  // 1; on other days closing is 0. The back key has to be given the same index.
  int close = 0;
  if (ScheduleItem::IsPassed(*block)) {
    BaseWindowView()->SetButtonType(Frame::BUTTON_TYPE::Type2);
    SetButton(close++, "会話ログ確認",
              {this,
               [id = block->id] {
                 if (auto log = Drama::UI::TextLog::View::Create()) log->CreateHistoryLogData(id);
                 Sound::PlayOk();
               }},
              false);
  }
  SetBackKey(close);
  SetButton(close, "閉じる", BUTTON_COLOR::White, platform::Callback<>::always([] { Sound::PlayCancel(); }),
            true);
}

void View::setEventIcon(const Reply& reply) {
  for (auto& icon : icons) icon->setActive(false);
  for (int id : reply.sel_eff) {
    auto effect = Context::data().basedata()->GetAdvBlockEffBase(id);
    // Ids count from 1 and places from 0, so id 2 lights icons[1]. An id of 0 wraps round to the
    // largest size_t and fails the range check, as do ids beyond either list.
    auto place = static_cast<std::size_t>(id) - 1;
    if (!effect || place >= icons.size() || place >= iconText.size()) continue;
    icons[place]->setActive(true);
    iconText[place]->setText(effect->name);
  }
  eventIconRoot->setActive(!reply.sel_eff.empty());
  noEventRoot->setActive(reply.sel_eff.empty());

  std::string conditions;
  // The line break goes before each condition but the first, so none is left at the end.
  for (auto& condition : reply.condition) conditions += (conditions.empty() ? "" : "\n") + condition;
  branchTxt->setText(conditions.empty() ? "なし" : conditions);
}

}  // namespace Vexa::Scenes::Training::Calendar::UI::DailyInfo
