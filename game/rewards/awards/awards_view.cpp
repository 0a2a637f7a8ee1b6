/*
 * Shows awards in a case of six places per page, with medal counts, a title and arrows for
 * turning. Setup joins the two server lists by id into awardList, from which the counts and pages
 * are taken. Opening, turning and closing are tied to animations: routines wait for an animator to
 * reach a tagged state before they go on. Both lists have to be handed over before StartEntryAnim,
 * which reads them once.
 */
#include "game/rewards/awards/awards_view.h"

#include "framework/core/time.h"
#include "framework/ui/manager.h"
#include "game/common/camera_registry.h"
#include "game/common/cues.h"
#include "game/common/event_receiver.h"
#include "game/common/sound.h"
#include "game/data/context.h"
#include "game/ui/buttons/button_view.h"
#include "game/ui/parts/touch_parts.h"
#include "platform/core/rect.h"

KNOWN(Vexa::Scenes::AwardsReceived::UI::AwardItemContent)
KNOWN(Vexa::Scenes::AwardsReceived::UI::View)

namespace Vexa::Scenes::AwardsReceived::UI {

using platform::Animator;
using platform::Ref;
using QRVFW::uGUI::Manager;
using Cameras = Util::Cam::Manager;
using Sound = Util::Sound::Player;

// These are the values of a record's renk, and also the indices into the sprite arrays, where 0
// means no medal.
enum { kBronze = 1, kSilver, kGold };

// ---------------------------------------------------------------- a place

void AwardItemContent::SetActiveContent(bool active) {
  content.nodataText->node().setActive(!active);
  for (platform::Node* part :
       {&content.baseImg->node(), &content.miniIconImg->node(), &*content.awardDate,
        &content.nameText->node(), &content.requirementText->node(), &content.rankIconImg->node()})
    part->setActive(active);
}

void AwardItemContent::Setup(const std::shared_ptr<Award>& award, const std::shared_ptr<Record>& record) {
  if (!award || !record) return SetupNoData();
  // Turns every part on, so it has to come before the medal icons are switched off again below.
  SetActiveContent(true);
  content.requirementText->setText(record->text);
  auto date = QRVFW::Common::Time::UnixTime::ConvertDateTime(award->time);
  int parts[] = {date.year, date.month, date.day};
  const char* names[] = {"txt_value_01", "txt_value_02", "txt_value_03"};
  for (int i = 0; i < 3; ++i)
    content.awardDate->find(names[i])->component<platform::Text>()->setText(std::to_string(parts[i]));

  // A renk above gold is drawn as gold, so 5 becomes 3. Each sprite array needs an entry for every
  // medal up to 3, because at() throws beyond the end.
  int medal = std::clamp(record->renk, 0, int{kGold});
  content.baseImg->setSprite(content.baseSpriteArray.at(medal));
  content.miniIconImg->node().setActive(medal > 0);
  content.rankIconImg->node().setActive(medal > 0);
  content.nameText->setText(medal > 0 ? record->career : "‐");
  if (medal == 0) return;
  content.miniIconImg->setSprite(content.miniMedalSpriteArray.at(medal));
  content.rankIconImg->setSprite(content.medalSpriteArray.at(medal));
}

// ---------------------------------------------------------------- opening

void View::awake() {
  using Common::UI::CommonButton::ButtonManager;
  auto close = ButtonManager::CreateButton(ButtonManager::Type::WhiteM, "閉じる", nullBtnMainWhite,
                                           {this, [this] { CloseAwardsReceived(); }});
  close->button()->node().add<UIEscClicker>();
  missingText->node().setActive(false);
}

// Expects one call per view, since Setup appends to awardList and creates the arrows. closed_func
// is set here; until then the close button has no effect.
void View::StartEntryAnim(platform::Callback<> closed, const Argument& arg) {
  closed_func = std::move(closed);
  blurs = true;
  Cameras::AddDrawOverlayStack(&node());
  Cameras::EnableCameraBlur(true);
  Setup(arg);
  awardsReceivedAnim->setTrigger("entry");
  startRoutine(entry());
}

void View::Setup(const Argument& arg) {
  // An empty list counts as an answer; the missing text is for a list that was not received at
  // all.
  bool isKnown = recordArray && awardArray;
  missingText->node().setActive(!isKnown);
  if (isKnown)
    for (auto& award : *awardArray) {
      auto record = std::ranges::find_if(
          *recordArray, [&](auto& record) { return award && record && record->id == award->id; });
      // Awards without a matching record, or whose record has a renk of 0, are left out of both
      // pages and counts.
      if (record != recordArray->end() && (*record)->renk > 0) awardList.push_back({*record, award});
    }
  // Rounds up, with at least one page: 0 and 6 awards give 1, 7 give 2. The cast keeps 0 - 1 from
  // wrapping around as an unsigned number.
  pageMax = std::max((static_cast<int>(awardList.size()) - 1) / MAX_ITEM_COUNT, 0) + 1;

  auto arrow = [this](const NodeRef& origin, const NodeRef& place, int way) {
    auto made = Manager::Create(origin, {.root = place});
    made->component<platform::Button>()->onClick().add({this, [this, way] {
                                                          Sound::Play(Vexa::Sound::SE::SE_00_0007);
                                                          ChangePage(way);
                                                        }});
    return made;
  };
  LeftArrowBtn = arrow(uiLeftBtnArrow, nullLeftBtnArrow, -1);
  RightArrowBtn = arrow(uiRightBtnArrow, nullRightBtnArrow, 1);
  showArrows();
  SetMedalNum();
  SetupTitle(arg);
  if (isKnown) showPage();
}

void View::SetMedalNum() {
  auto show = [this](const TextRef& text, int medal) {
    // Counts over all pages, not just the one shown.
    text->setText(std::to_string(
        std::ranges::count_if(awardList, [&](auto& one) { return one.record->renk == medal; })));
  };
  show(goldMedalValue, kGold);
  show(silverMedalValue, kSilver);
  show(copperMedalValue, kBronze);
}

void View::SetupTitle(const Argument& arg) {
  auto& data = Context::data();
  // An id unknown to the master data gives an empty name, which leaves the title with its fixed
  // ending.
  auto name = [](const auto& record) { return record ? record->name : std::string(); };
  std::string whose;
  if (arg.type == Argument::Type::Idol)
    whose = name(data.basedata()->GetCharaBase(arg.id));
  else if (arg.type == Argument::Type::Unit)
    whose = name(data.basedata()->GetCharaUnitBase(arg.id));
  else if (auto& player = data.userdata().userData)
    whose = player->user_name;
  titleText->setText(whose + Title);
}

platform::Routine View::entry() {
  constexpr float kOpen = 0.95f;
  // The tag is checked along with the time, because a state that was playing before the trigger
  // may also be past 95 percent.
  auto isOpen = [](const Animator::Info& now) { return now.isTag("Entry") && now.normalizedTime > kOpen; };
  while (!isOpen(awardsReceivedAnim->current())) co_yield platform::Wait{};
  itemSlideAnim->setTrigger("entry_first");
}

// ---------------------------------------------------------------- pages

void View::CreateItem() {
  for (auto& old : achievementItem) old->node().remove();
  achievementItem.clear();
  for (int i = 0; i < MAX_ITEM_COUNT; ++i) {
    auto item = Manager::Create<AwardItemContent>(
        uiAchievementItem, {.root = i < MAX_ITEM_HALF ? nullLeftUIAchievement : nullRightUIAchievement});
    // With 7 awards, page 2 starts at entry 6: its first place is filled and the other five say
    // there is no data.
    std::size_t entry = (pageNum - 1) * MAX_ITEM_COUNT + i;
    entry < awardList.size() ? item->Setup(awardList[entry].award, awardList[entry].record)
                             : item->SetupNoData();
    achievementItem.push_back(item);
  }
}

void View::showPage() {
  pageValue->setText(std::to_string(pageNum) + "/" + std::to_string(pageMax));
  CreateItem();
}

void View::showArrows() {
  LeftArrowBtn->setActive(pageNum > 1);
  RightArrowBtn->setActive(pageNum < pageMax);
}

// Further taps while a page slides out change which one comes in.
void View::ChangePage(int num) {
  // The page number and arrows change before the check for a running turn. Two quick taps to the
  // right on page 1 of 3 therefore play one slide and bring in page 3.
  pageNum = std::clamp(pageNum + num, 1, pageMax);
  showArrows();
  if (std::exchange(isTurning, true)) return;
  itemSlideAnim->setTrigger(num < 1 ? "out_l" : "out_r");
  startRoutine(turn());
}

platform::Routine View::turn() {
  constexpr float kAway = 0.9f;
  auto isAway = [](const Animator::Info& now) { return now.isTag("FeedOut") && now.normalizedTime > kAway; };
  while (!isAway(itemSlideAnim->current())) co_yield platform::Wait{};
  // From here on a tap starts a turn of its own; earlier ones have already been counted in
  // pageNum, which showPage now reads.
  isTurning = false;
  showPage();
  itemSlideAnim->setTrigger("entry");
}

// ---------------------------------------------------------------- closing

void View::CloseAwardsReceived() {
  // An empty closed_func means the window is not open yet or is already closing, so a second tap
  // does nothing.
  if (!closed_func) return;
  Sound::PlayCancel();
  Dispose();
  awardsReceivedAnim->setTrigger("out");
  Common::Animation::EventReceiver::Of(awardsReceivedAnim)->onEnd = {
      // The callback moves into the handler, which empties closed_func at once although it is
      // called when the animation ends. Removing the node comes last because the view goes with
      // it.
      this, [this, closed = std::exchange(closed_func, nullptr)](int) {
        closed();
        node().remove();
      }};
}

void View::Dispose() {
  // The flag allows several callers: closing, the end of the scene and the destruction of the
  // component. Just the first one after an opening takes the overlay and blur away.
  if (!std::exchange(blurs, false)) return;
  Cameras::DelDrawOverlayStack(&node());
  Cameras::EnableCameraBlur(false);
}

}  // namespace Vexa::Scenes::AwardsReceived::UI
