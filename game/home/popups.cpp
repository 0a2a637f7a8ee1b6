/*
 * Chains the windows of the home screen through callbacks: each opener gets a Closed, calls it at
 * once when it has nothing to show, and otherwise hands it on to be called when its window closes.
 * openPopups links the reward message, the mini game, the picture notices, the page of the day and
 * the story in that order; the login bonuses form a chain of their own in OpenLoginBonus.
 * Preferences remember between visits what has been shown or still waits.
 */
#include "framework/core/time.h"
#include "framework/scene/manager.h"
#include "game/common/sound.h"
#include "game/data/adv_text_util.h"
#include "game/data/connection.h"
#include "game/data/context.h"
#include "game/home/home_scene.h"
#include "game/ui/window/dialog_scene.h"
#include "platform/files/preferences.h"

// What shows one after the other when the player comes home, each only when the reply or the device asks for
// it.

namespace Vexa::Scenes::Home {

using platform::Preferences;
using QRVFW::Scene::Manager;
using Time = QRVFW::Common::Time::Manager;
using Web = Common::UI::WebView::View;

namespace {

// Counts from 1 for the first of January. Both dates are taken in UTC, so no change of clocks can
// shorten the difference: for 1 March 2023 it is 59 days, which gives 60.
int dayOfYear(const platform::DateTime& date) {
  constexpr std::int64_t kDay = 24 * 60 * 60 * 1000;
  auto day = [&](int month, int day) {
    return platform::unixMilliseconds({date.year, month, day}, platform::TimeZone::Utc) / kDay;
  };
  return static_cast<int>(day(date.month, date.day) - day(1, 1)) + 1;
}

}  // namespace

// A window may lead to another screen; what comes after it then waits for the next visit.
bool Scene::leaves() const { return state == Base::State::Destroy || Manager::NextScene(); }

void Scene::openPopups() {
  // The mark is cleared before the jump, or each return to the home screen would lead away again.
  if (Preferences::read(kShootWaits, 0) != 0) {
    Preferences::write(kShootWaits, 0);
    return Manager::ChangeScene("Gacha.GachaTop");
  }
  // Tests leaves() when the window before has closed, not when the chain is built, since that
  // window may have started a change of scene.
  auto step = [this](std::function<void()> open) {
    return Closed(this, [this, open] {
      if (!leaves()) open();
    });
  };
  // The chain is built from its end, because each step captures the one that follows it.
  Closed story = step([this] { OpenEventStory({}); });
  Closed news = step([this, story] { OpenDailyInfoView(story, false); });
  Closed pictures = step([this, news] { OpenPictureWebViewList(news); });
  bool newsWaits = Preferences::read(kNewsWaits, 0) != 0;
  if (newsWaits) Preferences::write(kNewsWaits, 0);
  // When the news mark was set, the chain goes from the mini game straight to the story and passes
  // over the pictures and the page of the day.
  Closed restart = step([this, next = newsWaits ? story : pictures] { OpenMiniGameRestart(next); });
  OpenKelvoReward(restart);
}

void Scene::OpenLoginBonus(int num, Closed closed) {
  auto bonus = LocalHomeResponse ? LocalHomeResponse->login_bonus : nullptr;
  if (!bonus || num >= static_cast<int>(bonus->add_login_bonus.size()) || state == Base::State::Destroy)
    return closed();
  using Card = Hooks::BonusCard;
  auto& entry = bonus->add_login_bonus[num];
  // An empty entry is passed over, so it can't stop the bonuses behind it.
  if (!entry) return OpenLoginBonus(num + 1, closed);
  Card card = entry->view_type == 1 ? Card::Regular : entry->view_type == 2 ? Card::Birth : Card::Universal;
  hooks().openLoginBonus(card, *bonus, entry, {this, [=, this] { OpenLoginBonus(num + 1, closed); }});
}

void Scene::OpenKelvoReward(Closed closed) {
  constexpr const char* kMessage = "KelvoRewardSuccessMessage";
  std::string message = Preferences::read(kMessage, std::string());
  if (message.empty()) return closed();
  // Cleared and written out before the dialog opens, so the message doesn't come back if the game
  // ends while it shows.
  Preferences::write(kMessage, std::string());
  Preferences::flush();
  Dialog::Open({.msg = AdvTextUtil::ReplaceLineBreak(message),
                .size = Dialog::Size::S,
                .closed = {this, [closed](int) { closed(); }},
                .buttons = Dialog::Button::OK()});
}

void Scene::OpenMiniGameRestart(Closed closed) {
  if (!LocalHomeResponse->is_minigame) return closed();
  // Resuming leaves the home screen, so only the other callback continues the chain.
  hooks().openMiniGameRestart({this, [] { Manager::ChangeSceneNoReturn("MiniGame.MGDeck"); }}, closed);
}

// ---------------------------------------------------------------- picture notices

void Scene::OpenPictureWbView(int num, Closed closed) {
  auto& notices = LocalHomeResponse->notice;
  // Runs on to the first notice that may show, then returns; the callback of its window comes back
  // with num + 1. When the player is leaving, the loop ends and closed() is still called, whose
  // step then opens nothing.
  for (; num < static_cast<int>(notices.size()) && !leaves(); ++num) {
    auto& notice = *notices[num];
    std::int64_t now = Time::clientTime();
    std::string key = "PictViewIdCount_" + std::to_string(notice.id);
    int count = Preferences::read(key, 0);
    // Both ends of the period count as inside it. With a view_cnt of 3 the notice opens at counts
    // 0, 1 and 2 and is passed over at 3.
    if (now < notice.start_time || now > notice.end_time || count >= notice.view_cnt) continue;
    pict_view = Web::CreatePict(notice.file, {this, [=, this] { tapPicture(num, closed); }},
                                {this, [=, this] {
                                   pict_view = {};
                                   OpenPictureWbView(num + 1, closed);
                                 }});
    // Counted on opening, so a picture counts as seen however its window ends.
    return Preferences::write(key, count + 1);
  }
  closed();
}

void Scene::tapPicture(int num, const Closed& closed) {
  constexpr int kPage = 2;
  auto jump = LocalHomeResponse->notice[num]->act;
  if (!jump) return;
  Util::Sound::Player::PlayOk();
  if (jump->type != kPage) {
    JumpAction(jump);
    // Closing runs the callback set in OpenPictureWbView, which shows the next notice unless the
    // jump is leaving this screen.
    if (pict_view) pict_view->CloseWindow();
    return;
  }
  // Ignores a second tap while the page is open; without an address the picture stays.
  if (pict_info_view || jump->target.empty()) return;
  if (auto picture = std::exchange(pict_view, {})) {
    // Otherwise closing the picture would open the next notice at the same time as the page.
    picture->SetCloseWindowDelegate({});  // the page goes on with the next one
    picture->CloseWindow();
  }
  pict_info_view = Web::Create({}, jump->target, {this, [=, this] {
                                                    pict_info_view = {};
                                                    OpenPictureWbView(num + 1, closed);
                                                  }});
}

// ---------------------------------------------------------------- the page of the day, and a story

void Scene::OpenDailyInfoView(Closed closed, bool force) {
  constexpr const char *kHidden = "IsUnViewHomeInfo", *kDay = "HomeInfoViewDay", *kYear = "HomeInfoViewYear";
  constexpr int kNewsPage = 6;
  platform::DateTime today = Time::GetDateTime();
  bool hidden = Preferences::read(kHidden, 0) != 0;
  // The year is compared too, since day 60 comes round every year. A page hidden on day 60 shows
  // again on day 61.
  bool isNew = Preferences::read(kYear, -1) != today.year || Preferences::read(kDay, -1) != dayOfYear(today);
  // `force` passes over both the player's wish to hide the page and the limit of one showing per
  // session.
  if (!force && ((hidden && !isNew) || is_dailyinfo_view_session)) return closed();

  is_dailyinfo_view_session = true;
  auto page = info_view = Web::Create("お知らせ", Context::data().basedata()->GetUrlData(kNewsPage));
  page->SetButtonColor(0, Web::BUTTON_COLOR::White);
  page->SetToDayUnView(true, hidden || isNew);
  // Set after creation because the callback needs the page itself to read its checkbox. The date
  // is taken anew, so a page left open past midnight counts for the day on which it was closed.
  page->SetCloseWindowDelegate({this, [=, this] {
                                  platform::DateTime closedOn = Time::GetDateTime();
                                  if (page) Preferences::write(kHidden, page->isOnToDayUnView() ? 1 : 0);
                                  Preferences::write(kDay, dayOfYear(closedOn));
                                  Preferences::write(kYear, closedOn.year);
                                  Preferences::flush();
                                  // Another page may have taken its place in the meantime; that
                                  // one must stay noted.
                                  if (info_view == page) info_view = {};
                                  closed();
                                }});
}

void Scene::OpenEventStory(Closed closed) {
  auto story = LocalHomeResponse->auto_script;
  if (!story) return closed();
  Connection::Http::Request(
      ::HttpRequest::Script::ScriptRequest::Create(story->id, story->block_id, story->type, story->index),
      {this, [closed](auto& reply, int, auto&) {
         // A story that plays takes over and closed() isn't called; a failed or empty reply
         // continues the chain.
         reply && !reply->script.empty() ? hooks().playStory(reply) : closed();
       }});
}

}  // namespace Vexa::Scenes::Home
