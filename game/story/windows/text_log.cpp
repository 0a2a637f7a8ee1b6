/*
 * Shows the conversation log in a window that Create opens at once. SetLogData turns records into
 * cells, each from the template for its type, and shown_ remembers how many were handled.
 * CreateHistoryLogData asks the server for a block, has TextLogCreater replay it and passes the
 * result to SetLogData. Closing the window stops the voice.
 */
#include "game/story/windows/text_log.h"

#include "framework/sound/voice_player.h"
#include "game/api/play/chapter_end.h"
#include "game/common/sound.h"
#include "game/data/connection.h"
#include "game/story/windows/text_log_cells.h"
#include "game/story/windows/text_log_creater.h"

KNOWN(Vexa::Scenes::Drama::UI::TextLog::View)

namespace Vexa::Scenes::Drama::UI::TextLog {

using Voice = QRVFW::CRI::Sound::Voice::Player;

namespace {

// The player's lines, their thoughts and the game's messages share the default cell.
const char* templateFor(TEXTTYPE type) {
  switch (type) {
    case TEXTTYPE::_OTHER: return "Prefabs/UI/Adv/ui_cell_chara_talk";
    case TEXTTYPE::_SELECT: return "Prefabs/UI/Adv/ui_cell_select_talk_log";
    default: return "Prefabs/UI/Adv/ui_cell_player_talk";
  }
}

}  // namespace

platform::Ref<View> View::Create(platform::Callback<> closed) {
  auto window = CreateBase<View>("会話ログ", "Prefabs/UI/Adv/ui_adv_log_window", {});
  if (!window) return {};
  window->SetButton(0, "閉じる", BUTTON_COLOR::White,
                    {window.get(), [] { Util::Sound::Player::PlayCancel(); }}, true);
  if (closed) window->AddCloseWindowDelegate(std::move(closed));
  window->AddCloseWindowDelegate(platform::Callback<>::always([] { Voice::Stop(); }));
  window->OpenWindow();
  return window;
}

void View::start() { startRoutine(scrollToNewest()); }

platform::Routine View::scrollToNewest() {
  co_yield platform::Wait{};  // its lines have their heights then
  scrollRect->setNormalizedPosition(1, 0);
}

// Expects the same list, grown at its end: after two records, a list of three adds the third
// alone. A list that isn't longer adds nothing.
void View::SetLogData(const std::vector<TextLogData>& records) {
  for (; shown_ < records.size(); ++shown_) {
    auto& record = records[shown_];
    auto cell = QRVFW::uGUI::Manager::Create<TextLogContentBase>(templateFor(record.type),
                                                                 {.root = scrollRect->content()});
    // A record whose cell couldn't be made still counts as shown and isn't tried again.
    if (cell) cell->SetLog(record);
  }
  emptyText->setActive(shown_ == 0);
}

void View::CreateHistoryLogData(int blockId) {
  auto request = ::HttpRequest::Adv::ChapterReadLogRequest::Create();
  request->block_id = blockId;
  // A failed reply becomes an empty list, so a fresh window shows emptyText.
  Connection::Http::Request(request, {this, [this](auto& reply, int, auto&) {
                                        SetLogData(reply && reply->info
                                                       ? TextLogCreater::CreateLog(*reply->info)
                                                       : std::vector<TextLogData>());
                                      }});
  // Outside a story nobody else lets go of the voices.
  AddCloseWindowDelegate(platform::Callback<>::always([] { Voice::Clear(); }));
}

}  // namespace Vexa::Scenes::Drama::UI::TextLog
