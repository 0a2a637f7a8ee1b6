/*
 * Fills the silver and gold tabs from the server's replies. CreateTab has to run first: it keeps
 * the content, makes the buttons and puts the tab into an empty state, which Setup then replaces
 * as far as there are replies. The gold list works in two steps: SetData turns the periods of the
 * top reply into events with names from the master data, and SetEventView draws a row from each.
 * If gold isn't open, its tab is locked instead, and a tap on it explains why.
 */
#include "game/rewards/ranking/ranking_tabs.h"

#include "framework/core/time.h"
#include "game/common/loader.h"
#include "game/common/sound.h"
#include "game/data/context.h"
#include "game/ui/window/text_window.h"

namespace Vexa::Scenes::Ranking::UI {

using QRVFW::Common::Time::UnixTime;
using Sound = Util::Sound::Player;

namespace {

std::string fill(std::string text, const std::string& a, const std::string& b) {
  // Only the first of each mark is replaced, and a missing mark is skipped: "[a] - [b]" with "x"
  // and "y" gives "x - y". [b] is searched after [a] has been filled in, so a value holding "[b]"
  // would be hit too.
  for (auto& [mark, value] : {std::pair(std::string("[a]"), a), std::pair(std::string("[b]"), b)})
    if (auto at = text.find(mark); at != std::string::npos) text.replace(at, mark.size(), value);
  return text;
}

// "月曜日" and "00".
std::string fillEnd(const std::string& text, std::int64_t end) {
  return fill(text, UnixTime::ConvertDateTimeString(end, "dddd"), UnixTime::ConvertDateTimeString(end, "HH"));
}

void hideUnits(const std::vector<UnitIcon>& places) {
  for (auto& place : places) place.obj->setActive(false);
}
void showUnits(const std::vector<UnitIcon>& places, const std::vector<std::string>& icons) {
  // Hiding everything first clears places left over from a longer list. With 5 places and 3 icons
  // the last 2 stay hidden; icons beyond the number of places are dropped.
  hideUnits(places);
  for (std::size_t i = 0; i < std::min(places.size(), icons.size()); ++i) {
    places[i].obj->setActive(true);
    // Switched off before the load, so that a texture from an earlier set-up isn't drawn in the
    // meantime.
    places[i].image->setEnabled(false);
    Util::Loader::Manager::LoadTexture(icons[i] + ".png", "Ranking", places[i].image);
  }
}

}  // namespace

// ---------------------------------------------------------------- silver

void SilverTabList::CreateTab(const TabVertical::Content& tabs, const NodeRef& blueButton,
                              const ListContent& content) {
  listContent = content;
  Create(tabs, content);
  content.colorObj->setActive(false);
  content.allClearObj->setActive(false);
  button = std::make_unique<RankingButton>(blueButton, content.goRankingButton.objBase,
                                           content.goRankingButton.textKey, RankingButton::TextType::Single);
  // The button exists from now on but stays hidden until Setup knows that silver is open.
  content.goRankingButton.objBase->setActive(false);
  content.aggregateText->setText("");
  hideUnits(content.unitIconList);
  // Icons and sprites are paired by index; what the longer list has over is ignored.
  for (std::size_t i = 0; i < std::min(content.typeIconList.size(), content.iconSpriteList.size()); ++i)
    content.typeIconList[i].image->setSprite(content.iconSpriteList[i]);
}

void SilverTabList::Setup(const Info& info, const Data& data, platform::Callback<> go) {
  button->onClickCallback = std::move(go);
  if (!info.response) return;
  // The all-clear object and the ranking button are opposites: once there is a reply, exactly one
  // of them is shown.
  listContent.allClearObj->setActive(!info.isSilver());
  listContent.goRankingButton.objBase->setActive(info.isSilver());
  auto& now = info.response->now_data;
  listContent.aggregateText->setText(fillEnd(listContent.aggregateformatTextKey, now ? now->end_ts : 0));
  // The closing time is already set by now, so it shows even if silver is closed or its own reply
  // is missing.
  if (!info.isSilver() || !data.response) return;
  // Collected first, so that skipped units leave no gaps: gu values of 0, 1, 0 fill places 0 and
  // 1.
  std::vector<std::string> icons;
  for (auto& unit : data.response->group_info)
    if (unit && unit->gu == 0) icons.push_back(unit->icon);  // the others have risen
  showUnits(listContent.unitIconList, icons);
}

void SilverTabList::OnChangeToggle() {
  TabList::OnChangeToggle();
  listContent.colorObj->setActive(tab->isOn());
}

// ---------------------------------------------------------------- gold

void GoldTabList::CreateTab(const TabVertical::Content& tabs, const NodeRef& blueButton,
                            const ListContent& content) {
  // Needed before the rows are drawn below, since SetEventView makes their buttons from it.
  blueButton_ = blueButton;
  listContent = content;
  Create(tabs, content);
  content.colorObj->setActive(false);
  content.descText->setText("");
  hideUnits(content.unitIconList);
  // The rows must be those of `listContent`, not of `content`, because SetEventView stores the new
  // button in the row. The empty event has isView false, so each row starts with dashes.
  for (auto* row : {&listContent.nowEvent, &listContent.nextEvent, &listContent.prevEvent})
    SetEventView(*row, {}, {});
}

std::string GoldTabList::GetDateTimeString(std::int64_t unixTime) {
  return UnixTime::ConvertDateTimeString(unixTime, "yy/MM/dd HH:mm");
}

void GoldTabList::SetData(const Info& info, Data& data) {
  auto read = [](const std::shared_ptr<::HttpRequest::Rank::SvRankingTopInfo>& period, bool isNow) {
    Data::Event event;
    // A null period or one without a positive id gives the default event, which is drawn as
    // dashes.
    if (!period || period->minigame_id <= 0) return event;
    // This assignment resets the members that aren't listed, so the flags have to be set after it.
    event = {period->start_ts, period->end_ts, period->minigame_id};
    event.isView = true;
    event.isGoRanking = isNow;
    auto& master = *Context::data().basedata();
    // A mini-game that the master data doesn't know keeps type 0 and an empty name, but its row
    // still shows the times.
    if (auto game = master.GetMinigameBase(period->minigame_id)) {
      event.type = game->type;
      event.programStr = game->name;
    }
    if (auto type = master.GetMinigameTypeBase(event.type)) event.typeStr = type->name;
    return event;
  };
  if (!info.response) return;
  data.nowEvent = read(info.response->now_data, true);
  data.nextEvent = read(info.response->next_data, false);
  data.prevEvent = read(info.response->prev_data, false);
  // Without a current period this is 0, which Setup takes as a sign to leave the description
  // empty.
  data.finishTime = info.response->now_data ? info.response->now_data->end_ts : 0;
}

void GoldTabList::SetEventView(ListContent::Event& row, const Data::Event& event,
                               const OnGoRankingButton& go) {
  // Made on the first call and reused later, so repeated set-ups don't put a second button into
  // the place.
  if (!row.button)
    row.button =
        std::make_shared<RankingButton>(blueButton_, row.goRankingButton.objBase, row.goRankingButton.textKey,
                                        RankingButton::TextType::Single);
  row.goRankingButton.objBase->setActive(event.isView && event.isGoRanking);
  // Types count from 1 and the list from 0: with 3 sprites, type 3 takes index 2, while types 0
  // and 4 give no sprite and hide the icons.
  auto icon = event.type > 0 && event.type <= static_cast<int>(listContent.iconSpriteList.size())
                  ? listContent.iconSpriteList[event.type - 1]
                  : nullptr;
  for (auto& place : row.typeIconList) {
    place.obj->setActive(icon != nullptr);
    if (icon) place.image->setSprite(icon);
  }
  if (!event.isView) {
    row.durationText->setText(fill(listContent.durationFormatTextKey, "--/--/-- --", "--"));
    row.programText->setText(fill(listContent.programFormatTextKey, "--", "--"));
    return;
  }
  row.durationText->setText(fill(listContent.durationFormatTextKey, GetDateTimeString(event.startUnixTime),
                                 GetDateTimeString(event.finishUnixTime)));
  row.programText->setText(fill(listContent.programFormatTextKey, event.typeStr, event.programStr));
  // The callback and the id are copied, because the click comes long after the references passed
  // to this call have ended.
  row.button->onClickCallback = {this, [go, id = event.minigameId] {
                                   Sound::PlayOk();
                                   go(id);
                                 }};
}

void GoldTabList::Setup(const Info& info, Data& data, const OnGoRankingButton& go) {
  SetData(info, data);
  if (!info.response) return;
  // SetData has already run, but nothing is drawn: the rows keep their present state behind the
  // lock.
  if (!info.isGold()) return tab->SetLockOn({this, [this] { OnLockButton(); }});
  listContent.descText->setText(
      data.finishTime < 1 ? "" : fillEnd(listContent.descFormatTextKey, data.finishTime));
  std::vector<std::string> icons;
  // A missing gold reply leaves the list empty and so hides all the emblems, while the rows below
  // are still filled from the top reply.
  if (data.response)
    for (auto& unit : data.response->info)
      if (unit && unit->group_info) icons.push_back(unit->group_info->icon);
  showUnits(listContent.unitIconList, icons);
  SetEventView(listContent.nowEvent, data.nowEvent, go);
  SetEventView(listContent.nextEvent, data.nextEvent, go);
  SetEventView(listContent.prevEvent, data.prevEvent, go);
}

void GoldTabList::OnLockButton() const {
  using Window = Common::UI::TextWindow::View;
  Sound::PlayOk();
  auto window = Window::Create(listContent.lockTitleTextKey, listContent.lockDescTextKey, {},
                               Window::BUTTON_TYPE::Type1, true);
  window->SetButton(0, "OK", Window::BUTTON_COLOR::Blue, {window.get(), [] { Sound::PlayOk(); }}, true);
}

void GoldTabList::OnChangeToggle() {
  // The base handles the change first, then the colour object follows the tab's state.
  TabList::OnChangeToggle();
  listContent.colorObj->setActive(tab->isOn());
}

}  // namespace Vexa::Scenes::Ranking::UI
