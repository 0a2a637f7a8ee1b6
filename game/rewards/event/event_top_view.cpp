/*
 * Shows how the player stands in an event and offers the ways on from there. awake builds the
 * buttons and hides the page; Setup works out the status, shows the page and fills in pictures,
 * texts, the next reward and the standing. viewData and storyBadge have to be set before Setup,
 * which reads them without a check. The buttons read viewData only when they are pressed, so they
 * can be built before the event is known.
 */
#include "game/rewards/event/event_top_view.h"

#include "framework/core/time.h"
#include "framework/scene/manager.h"
#include "framework/ui/manager.h"
#include "game/common/loader.h"
#include "game/common/sound.h"
#include "game/data/context.h"
#include "game/rewards/event/ranking_scene.h"
#include "game/rewards/missions/mission_scene.h"
#include "game/ui/items/item_icon.h"
#include "game/ui/parts/amount.h"
#include "game/ui/window/web_view.h"
#include "platform/core/rect.h"

KNOWN(Vexa::Scenes::EventTop::UI::EventTopView)

namespace Vexa::Scenes::EventTop::UI {

using Common::UI::CommonButton::ButtonManager;
using Loader = Util::Loader::Manager;
using platform::Callback;
using platform::Node;
using platform::Ref;
using SceneManager = QRVFW::Scene::Manager;

void EventTopView::awake() {
  // Puts the OK sound before an action. `act` is copied into the callback, since the button
  // outlives this call. The button is returned because the badge hangs on the one for the story.
  auto add = [this](ButtonManager::Type type, const char* label, const Ref<Node>& place, auto act) {
    auto press = [act] {
      Util::Sound::Player::PlayOk();
      act();
    };
    return ButtonManager::CreateButton(type, label, place, Callback<>(this, press));
  };
  using enum ButtonManager::Type;
  auto story = add(WhiteM, "ストーリー", content.btnBase, [this] {
    SceneManager::ChangeScene("EpisodeChapter", "event_" + std::to_string(viewData.eventId));
  });
  add(WhiteM, "イベント詳細", content.btnBase,
      [this] { Common::UI::WebView::View::Create("イベント詳細", viewData.topInfo->link); });
  add(WhiteM, "ミッション", content.btnBase, [] {
    constexpr int kLimited = 6;
    SceneManager::ChangeScene("Mission", std::make_shared<Mission::Argument>(Mission::Argument{kLimited}));
  });
  add(WhiteS2, "順位報酬", content.rankBtnBase, [this] { OpenRanking(EventRanking::RankReward); });
  add(WhiteS2, "Pt報酬", content.rewardBtnBase, [this] { OpenRanking(EventRanking::PtReward); });
  // Made without `add`, because the scene's handler plays the OK sound itself and it would be
  // heard twice. The lambda looks up onClickChapter at the press: the scene sets it only after the
  // view has been created.
  auto chapter =
      ButtonManager::CreateButton(Sp, "", content.goChapterBtnBase, {this, [this] { onClickChapter(); }});
  chapter->SetMultiTwoLineLabel("イベント", "チャプターへ");
  chapter->node().rect()->stretch();

  constexpr platform::Vec2 kCorner{1, 1}, kInside{-14, -10};
  // Both anchors are the same corner, so the badge keeps its distance from that corner however
  // wide the button gets.
  storyBadgeBase = Common::UI::Badge::View::CreateUpdate(&story->node());
  storyBadgeBase->rect()->setAnchors(kCorner, kCorner);
  storyBadgeBase->rect()->setAnchoredPosition(kInside);
  content.specialEffectDetailBtn->onClick().add({this, [this] { OpenSpecialEffects(); }});
  // Stays hidden until Setup, so that no unfilled texts are seen while the answer is awaited or
  // when there is no event.
  page->setActive(false);
}

void EventTopView::Setup() {
  auto& info = *viewData.topInfo;
  // Counting goes before the open flag: if both are set, the status is Aggre. showStatus relies on
  // this, so it is worked out before that call.
  status = info.is_rank_calc ? Status::Aggre : info.is_event_open ? Status::Opened : Status::Closed;
  page->setActive(true);
  // An event without a node named after its id just shows no idols.
  if (auto idols = cast->find(std::to_string(viewData.eventId))) idols->setActive(true);
  // It fills screens that are taller than wide ones, too.
  content.bgImage->node().setLocalScale(
      platform::Vec3(std::max(1.f, node().rect()->height() / platform::kScreenSize.y)));
  Loader::LoadTexture(info.event_img + ".png", {}, content.bgImage);
  Loader::LoadTexture(info.logo_img + ".png", {}, content.logoImage);
  content.termText->setText(
      QRVFW::Common::Time::UnixTime::ConvertDateTimeString(info.end_tm, "yyyy/MM/dd HH:mm:ss") + "まで");
  content.ptText->setText(amount(info.event_pt) + " Pt");
  content.eventPlayingText->setText(info.is_chapter ? "イベント進行中！" : "イベントPtゲット！");
  storyBadgeBase->setActive(storyBadge);
  showReward();
  showStatus();
}

void EventTopView::showReward() {
  auto& info = *viewData.topInfo;
  // The list may be empty or begin with null. Then the whole block is hidden, with its parent, and
  // nothing below touches next_prize[0].
  bool isThere = !info.next_prize.empty() && info.next_prize[0];
  content.nextRewardBase->parent()->setActive(isThere);
  if (!isThere) return;
  PrizeData prize(info.next_prize[0]);
  content.nextRewardPtText->setText(amount(info.next_pt) + " Pt");
  // The number is left out when it is 0; a prize of 5 gets "×5" after its name.
  content.nextRewardText->setText(prize.name() + (prize.num() > 0 ? "×" + amount(prize.num()) : ""));
  using Icon = Common::UI::Item::ItemIconView;
  auto icon = QRVFW::uGUI::Manager::Create<Icon>(Icon::ITEMICON_PATH, {.root = content.nextRewardBase});
  icon->SetPrize(info.next_prize[0], true);
}

// Who stands in the lower half needn't hear how low.
static std::string praise(int percent, bool isOpen) {
  constexpr int kHalf = 50;
  // 50 still belongs to the upper half: 50 is told as a number, 51 gets only the kind words.
  if (percent > kHalf) return isOpen ? "まだ上がれる！" : "参加ありがとう！";
  return "上位" + amount(percent) + (isOpen ? "%入賞中" : "%入賞");
}

// The photos that help in an event tell when it is on. `ended`: the last second of the one that is over.
static std::string whatComes(std::int64_t ended) {
  auto master = Context::data().basedata();
  // At least a second past the end, even if the clock is behind, so that the photos of the event
  // just over don't count as the next. With an end of 10000 and a clock at 9500, `now` is 11000,
  // and an effect that ends at 10000 is skipped.
  std::int64_t now = std::max(QRVFW::Common::Time::Manager::clientTime(), ended + 1000), next = 0;
  for (auto& [id, photo] : master->GetCardBaseAll())
    for (auto& effect : master->GetEventAility(id)) {
      if (now >= effect->end) continue;
      if (now >= effect->start) return "次のイベントが\nもう始まっています！";
      // 0 means that none has been found yet. Of the starts still to come the earliest stays:
      // 30000 and then 20000 leaves 20000.
      next = next == 0 ? effect->start : std::min(next, effect->start);
    }
  if (next == 0) return {};
  return "次のイベントは\n" + QRVFW::Common::Time::UnixTime::ConvertDateTimeString(next, "M月d日") + "から！";
}

void EventTopView::showStatus() {
  auto& info = *viewData.topInfo;
  bool isOpen = status == Status::Opened, isCounted = status != Status::Aggre, takesPart = info.event_pt > 0;
  // While places are counted, the points make no difference here. After that, 0 points give
  // dashes, and a player with points in place 34 reads "34位".
  content.rankNumText->setText(!isCounted ? "集計中" : takesPart ? amount(info.ranking) + "位" : "----位");
  content.rankPercentText->setText(isCounted && takesPart ? praise(info.ranking_pct, isOpen) : "");
  // isOpen is false while places are counted as well, so the end is shown then, too, and the way
  // to the chapters is gone.
  content.eventEnd->setActive(!isOpen);
  content.specialEffectObj->setActive(isOpen && !info.ability_card.empty());
  content.goChapterBtnBase->setActive(isOpen);
  content.eventPlayingObj->setActive(isOpen);
  coming->setText(isOpen ? "" : whatComes(info.end_tm));
  // whatComes returns an empty text if it finds no later event; the parent is hidden along with
  // it, so that no empty board is left.
  coming->node().parent()->setActive(!coming->text().empty());
}

void EventTopView::OpenRanking(int tab) {
  SceneManager::ChangeScene("EventRanking", std::make_shared<EventRanking::Argument>(
                                                viewData.eventId, static_cast<EventRanking::Tab>(tab)));
}

void EventTopView::OpenSpecialEffects() {
  Util::Sound::Player::PlayOk();
  // Pressing again while the window is still held makes no second one.
  if (!spDetail) spDetail = SpecialEffectDetailView::Create(*viewData.topInfo);
}

}  // namespace Vexa::Scenes::EventTop::UI
