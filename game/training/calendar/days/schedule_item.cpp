/*
 * Shows a block of the calendar as an item with its frame, arrows, icons, colours and text. Create
 * makes it from its template, awake ties the button to OnClickButton, and SetData then fills in
 * everything from the block and the one lived through next. The lesson icon can be changed on its
 * own later, which the drawn lesson's animation does. An opened route is played through the
 * animation receiver that awake sets up, so awake has to come before it.
 */
#include "game/training/calendar/days/schedule_item.h"

#include "framework/http/define_game.h"
#include "game/api/play/calendar.h"
#include "game/common/cues.h"
#include "game/common/loader.h"
#include "game/common/sound.h"
#include "game/data/context.h"
#include "game/training/calendar/two_lines.h"
#include "game/training/common/server_values.h"
#include "platform/ui/canvas.h"

KNOWN(Vexa::Scenes::Training::Calendar::ScheduleItem)

namespace Vexa::Scenes::Training::Calendar {

using Sound = Util::Sound::Player;
using QRVFW::Server::GameDef;

bool ScheduleItem::IsPassed(const ::HttpRequest::Adv::SvAdvCalendarBlock& block) {
  return block.state == GameDef::CHAPTER_BLOCK_STATE_PASS;
}
bool ScheduleItem::IsSelectable(const ::HttpRequest::Adv::SvAdvCalendarBlock& block) {
  return block.state == GameDef::CHAPTER_BLOCK_STATE_ALLOWED ||
         block.state == GameDef::CHAPTER_BLOCK_STATE_RUNNING;
}

platform::Ref<ScheduleItem> ScheduleItem::Create(const platform::Ref<platform::Node>& parent,
                                                 const std::string& group) {
  auto item = QRVFW::uGUI::Manager::Create<ScheduleItem>("Prefabs/UI/Calendar/schedule_item",
                                                         {.root = parent, .group = group});
  if (item) item->groupName = group;
  return item;
}

void ScheduleItem::awake() {
  eventRecv = Vexa::Common::Animation::EventReceiver::Of(rootAnimator);
  // This is only the first handler: a later SetTapCallback takes its place, and the tap then no
  // longer begins the day.
  SetTapCallback({this, [this] { OnClickButton(); }});
}

void ScheduleItem::destroy() {
  // The mask is created without a parent, so it doesn't go away with the item by itself.
  if (mask_) mask_->Destroy();
}

void ScheduleItem::SetTapCallback(platform::Callback<> tapped) {
  // Clearing first keeps a single listener, so a tap can't be handled twice.
  button->onClick().clear();
  button->onClick().add(std::move(tapped));
}

void ScheduleItem::SetData(const Block& block, const Block& next) {
  blockData = block;
  const bool isPassed = IsPassed(*block);
  const bool isOn = IsSelectable(*block);

  passFrameObj->setActive(isPassed);
  // The arrows join neighbouring past days. The first day, x = 0, has none to its left, and the
  // last one lived through has none to its right.
  passArrowLObj->setActive(isPassed && block->x > 0);
  passArrowRObj->setActive(isPassed && next);
  for (auto& mark : {iconBgONObj, nextIconObj, nextArrowObj, selectableEffectObj}) mark->setActive(isOn);
  iconBgOFFObj->setActive(!isOn);
  for (auto& gradient : {iconBgONGradient, iconBgOFFGradient}) {
    // The colours are optional, and a missing one leaves that end of the gradient as it was.
    if (block->btclr) gradient->setTop(SvParam2Obj::GetColor(*block->btclr));
    if (block->bbclr) gradient->setBottom(SvParam2Obj::GetColor(*block->bbclr));
  }

  SetLessonIcon(block->icon);
  // A pair of 0 means that nobody is shown with the day.
  if (block->pair != 0) SetPairidolIcon(block->pair);
  rootIconObj->setActive(true);
  checkmarkIconObj->setActive(isPassed);
  diamondIconObj->setActive(false);
  enableLockIcon(block->is_l);

  // Such a day is dimmed in three ways: the pair's picture is tinted to half brightness, the grey
  // effect is set to full and rebuilt, and the icons fade to 0.4.
  if (block->is_d) {
    pairIconRawImage->setColor({0.5f, 0.5f, 0.5f, 1});
    vexaGray->m_gray = 1;
    vexaGray->BuildObject();
    rootIconObj->component<platform::CanvasGroup>()->setAlpha(0.4f);
  }
  constexpr int kOneLine = 10;
  eventInfoText->setText(InTwoLines(block->sub_text, kOneLine));
  if (isPassed && !next) rootAnimator->setTrigger("passed");  // it is the last one
  eventInfoSubText->setText("");
}

void ScheduleItem::SetLessonIcon(int id) {
  auto icon = Context::data().basedata()->GetIconBase(id);
  if (!icon) return;
  // Keeps what follows the last slash, so "a/b/c" gives "c". Without a slash rfind returns npos,
  // which plus 1 is 0, and the whole name is kept.
  std::string name = icon->file.substr(icon->file.rfind('/') + 1);
  if (auto sprite = sprManager->GetSprite(name)) eventTypeIconImage->setSprite(sprite);
}

void ScheduleItem::SetPairidolIcon(int id) {
  auto idol = Context::data().basedata()->GetCharaBase(id);
  if (!idol) return;
  pairIconObj->setActive(true);
  // Switched off before loading begins, so the template's own picture isn't seen meanwhile.
  pairIconRawImage->setEnabled(false);
  Util::Loader::Manager::LoadTexture("img_chara_" + idol->alias + "_s_00_0.png", groupName, pairIconRawImage);
}

void ScheduleItem::StartRouteOpenAnimation(platform::Callback<> done) {
  // The handler is in place before the trigger starts the animation. At its end the lock goes
  // first and `done` is called last, so the caller finds the day already unlocked.
  eventRecv->onEnd = {this, [this, done = std::move(done)](int) {
                        eventRecv->Clean();
                        enableLockIcon(false);
                        done();
                      }};
  rootAnimator->setTrigger("entry");
  Sound::Play(Vexa::Sound::SE::SE_00_0046);
}

}  // namespace Vexa::Scenes::Training::Calendar
