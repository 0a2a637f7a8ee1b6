/*
 * Lays the days of a login card out in rows of equal length and runs the animations that lead to
 * the day's prize. Create hands over to the base class, which calls Setup before it starts the
 * card; Setup picks the layout and fills the visible cells through fillCell. The rest follows from
 * callbacks: the stamp lands, stamped() sets off the mark of the next day if there is one, and the
 * prize shows when that mark has ended.
 */
#include "game/rewards/login/stamp_card.h"

#include "game/common/cues.h"
#include "game/common/sound.h"
#include "platform/ui/text.h"

KNOWN(Vexa::Common::UI::LoginBonus::Universal::View)

namespace Vexa::Common::UI::LoginBonus::Universal {

using platform::Ref;

namespace {

// How much of the picture the days cover, and how large what lies in them is, for one row to four.
struct Room {
  float foot, icon, mark;
};
constexpr Room kRooms[] = {{236, 0.9f, 0.95f}, {330, 0.78f, 0.85f}, {400, 0.62f, 0.75f}, {470, 0.54f, 0.66f}};

}  // namespace

Ref<View> View::Create(const Card& card, const std::string& loadGroup, Closed closed) {
  return open<View>(card, loadGroup, std::move(closed));
}

void View::Setup(const ::HttpRequest::Home::SvAddLoginBonus& card) {
  constexpr int kLongest = 7, kOldStampsShow = 0;
  loadTopImage(card.file);
  const Nodes* item_list[] = {&null_daily_item_list0, &null_daily_item_list1, &null_daily_item_list2,
                              &null_daily_item_list3};
  constexpr int kMost = static_cast<int>(std::size(item_list));
  int days = static_cast<int>(card.detail_list.size());
  // Both divisions round up. 22 days give 28 / 7 = 4 rows and 25 / 4 = 6 columns, which leaves 4
  // for the last row. 29 days ask for 5 rows of 6, of which the loop below shows four.
  int rows = (days + kLongest - 1) / kLongest, columns = rows ? (days + rows - 1) / rows : 0, day = 0;
  // Clamped because no days give 0 rows, and more than 28 give more than the table has.
  const Room& room = kRooms[std::clamp(rows, 1, kMost) - 1];
  foot->setActive(rows > 0);
  foot->rect()->setHeight(room.foot);
  // Taken from the list and not from a cell, so a day beyond the last cell still brings its prize.
  if (card.today >= 1 && card.today <= days && card.detail_list[card.today - 1])
    today_prize = prizeOf(card.detail_list[card.today - 1]->prize);
  for (int row = 0; row < kMost; ++row) {
    root_daily_item_list[row]->setActive(row < rows);
    for (int column = 0; column < kLongest; ++column) {
      auto& cell = (*item_list[row])[column];
      bool isShown = row < rows && column < columns && day < days;
      cell->setActive(isShown);
      if (!isShown) continue;
      cell->find("icon")->setLocalScale({room.icon, room.icon, 1});
      cell->find("mark")->setLocalScale({room.mark, room.mark, 1});
      cell->find("best")->setActive(day + 1 == days);
      // From here on `day` counts from 1, as card.today does.
      auto& entry = card.detail_list[day++];
      fillCell(cell, day, card.today, entry ? prizeOf(entry->prize) : nullptr);
    }
  }
  root_anim_event->onEvent = {this, [this](int id) {
                                if (id != kOldStampsShow) return;
                                for (auto& stamp : stay_anim) stamp->setTrigger("stay");
                              }};
}

void View::fillCell(const Ref<Node>& cell, int day, int today, const Prize& prize) {
  constexpr int kRings = 20;
  cell->find("day")->component<platform::Text>()->setText(std::to_string(day));
  addIcon(cell->find("icon"), prize);
  cell->find("done")->setActive(day < today);
  cell->find("today")->setActive(day == today);
  cell->find("next")->setActive(day == today + 1);
  auto mark = cell->find("mark");
  if (day < today) {
    stay_anim.push_back(place(kStamp, mark));
  } else if (day == today) {
    // next_anim isn't set yet, as tomorrow's cell is filled after this one; stamped() looks at it
    // once the stamp has landed.
    placeTodaysStamp(mark, {this, [this] { stamped(); }});
  } else if (day == today + 1) {
    next_anim = place(kNext, mark);
    auto events = Animation::EventReceiver::Of(next_anim);
    events->onEvent = {this, [](int id) {
                         if (id == kRings) Util::Sound::Player::Play(Vexa::Sound::SE::SE_00_0033);
                       }};
    events->onEnd = {this, [this](int) { showTodaysReward(); }};
  }
}

// On the last day, or when the next day has no cell, there is no mark to wait for.
void View::stamped() { next_anim ? next_anim->setTrigger("entry") : showTodaysReward(); }

}  // namespace Vexa::Common::UI::LoginBonus::Universal
