/*
 * Ends days of a chapter at the server without playing them, when the player's AUTO settings allow
 * it. SkipDrama and SkipMemberProduce look at a day that has just been started; if they return
 * false, the caller has to let it be played. Otherwise a ChapterEventEndRequest goes out through
 * send(), straight away for a story day and by way of the Send state for a unit. Its reply is
 * passed on to showDay or showUnit, and without a reply GiveUp switches AUTO off and resets the
 * calendar.
 */
#include "game/training/calendar/autoplay/auto_driver.h"

#include "framework/scene/manager.h"
#include "game/api/play/calendar.h"
#include "game/data/connection.h"
#include "game/data/context.h"
#include "game/data/handover.h"
#include "game/data/tutorial.h"
#include "game/story/script/script_manager.h"
#include "game/training/calendar/calendar_scene.h"
#include "game/training/unit/unit_edit.h"
#include "platform/core/clock.h"
#include "platform/values/random.h"

KNOWN(Vexa::Scenes::Training::Calendar::ADVAutoPlayUIManager)

namespace Vexa::Scenes::Training::Calendar {

using ::HttpRequest::Adv::ChapterEventEndRequest;
using Type = ADVAutoPlayManager::AutoPlayType;

namespace {

ADVAutoPlayManager& settings() { return ADVAutoPlayManager::Instance(); }
// The result serves as an index into a list of `count` entries, so the list must not be empty.
int pick(int count) { return platform::Random::range(0, count); }

}  // namespace

// Adding the component to a new node is what makes the singleton available, so it is looked up
// again afterwards.
platform::Ref<ADVAutoPlayUIManager> ADVAutoPlayUIManager::Instance() {
  if (!Singleton::Instance()) platform::Node::create("ADVAutoPlayUIManager")->add<ADVAutoPlayUIManager>();
  return Singleton::Instance();
}

void ADVAutoPlayUIManager::setGaugeAction(platform::Callback<int> show, platform::Callback<int> climb,
                                          const platform::Ref<platform::Node>& score) {
  gaugeDefault = std::move(show);
  gaugeStart = std::move(climb);
  scoreTrans = score;
}

// Adds up the frame times while AUTO is on. Switching AUTO off sets the sum back to 0, so the full
// wait starts again later. Reaching the wait also clears it, which gives one true for each wait
// and not one for every frame after it.
bool ADVAutoPlayUIManager::UpdateAutoNextDay() {
  autoScheduleViewWait = settings().isAutoPlay ? autoScheduleViewWait + platform::Clock::delta() : 0;
  if (autoScheduleViewWait < AUTO_SCHEDULE_WAIT) return false;
  autoScheduleViewWait = 0;
  return true;
}

void ADVAutoPlayUIManager::Stop() {
  settings().isAutoPlay = false;
  DestroyAutoPlayOverlayUI();
}

// It shows how things stand, and goes on.
void ADVAutoPlayUIManager::resetCalendar() const { changeStateAction(static_cast<int>(Scene::State::Reset)); }

void ADVAutoPlayUIManager::BeginDay() const {
  changeStateAction(static_cast<int>(Scene::State::AutoSchedule));
}

void ADVAutoPlayUIManager::GiveUp() {
  // The mask goes first, since it would otherwise stay over the calendar that the player now has
  // to use.
  removeMask();
  Stop();
  resetCalendar();
}

// ---------------------------------------------------------------- deciding

bool ADVAutoPlayUIManager::SkipDrama(const Block& day, const Reply& reply) {
  if (!settings().isAutoPlay) return false;
  auto allowed = AutoRules::Allowed::now();
  // A day that isn't marked as read passes only if the player allows unread ones.
  if (!allowed.unread && !day->is_r) return false;
  auto& event = *reply->data;
  auto* text = Drama::ScriptManager::Get()->script(event.script_type, event.script_id, event.script_index);
  if (!text) {
    // The story's own screen tells the player. AUTO would run into it again and again.
    Stop();
    return false;
  }
  DayScript script(*text);
  if (!AutoRules::CanSkip(script, event, allowed)) return false;
  // -1 tells the server that no idol takes a lesson.
  int idol = -1;
  if (script.hasLesson) {
    if (event.lesson) idol = AutoRules::LessonIdol(event.lesson->chara_list, platform::Random::value(), pick);
    // With nobody who can learn, the day is left to the player. Nothing has been sent up to here.
    if (idol == -1) return false;
  }

  // Kept in a member, because the reply arrives after this call has returned.
  block = day;
  constexpr int kDecks = 6;
  auto request = ChapterEventEndRequest::Create();
  request->choice_list = std::vector{AutoRules::Answer(script, event, pick)};
  request->lesson_chara_id = idol;
  // A story day sends no unit, so all six places hold -1.
  request->deck = std::vector(kDecks, -1);
  send(request, {this, [this](const End& end) { showDay(end); }});
  return true;
}

bool ADVAutoPlayUIManager::SkipMemberProduce(const Reply& reply, int) {
  if (!settings().isAutoPlayType(Type::SKIP_MEMBER_PRODUCE) || !reply->deck_edit) return false;
  // Only chosen here. Send_Init turns it into the request once the mode has entered Send.
  unit_ = AutoRules::Unit(reply->deck_edit->chara_column, MemberProduce::UnitEdit::getAutoDeckPower);
  mode_.set(State::Send);
  return true;
}

// ---------------------------------------------------------------- telling the server

// Without its word the day isn't over: the player takes over.
void ADVAutoPlayUIManager::send(std::shared_ptr<ChapterEventEndRequest> request,
                                platform::Callback<const End&> take) {
  Connection::Http::Request(std::move(request),
                            {this,
                             [this, take](auto& reply, int, auto&) {
                               // Done before the reply is looked at, so that failure leaves the
                               // Send state as well.
                               mode_.set(State::None);
                               if (!reply) return GiveUp();
                               Tutorial::Manager::UpdateFromServer(reply->tuto_up);
                               // One that is still up is used again, so masks don't pile up.
                               if (!commonMask) commonMask = UI::MaskView::Create();
                               take(reply);
                             }},
                            false);
}

void ADVAutoPlayUIManager::Send_Init() {
  auto request = ChapterEventEndRequest::Create();
  // A day for a unit has neither a choice nor a lesson, which -1 stands for in both.
  request->choice_list = std::vector{-1};
  request->lesson_chara_id = -1;
  request->chara.clear();
  request->deck.clear();
  ::HttpRequest::Array<int>* cards[] = {&request->use_card0, &request->use_card1, &request->use_card2,
                                        &request->use_card3, &request->use_card4};
  auto& data = Context::data();
  // `cards` has five places and AutoRules::Unit returns at most five members, so `i` stays inside.
  // Raising that limit needs more places here.
  for (std::size_t i = 0; i < unit_.size(); ++i) {
    auto [idol, deck] = unit_[i];
    request->chara.push_back(idol);
    request->deck.push_back(deck);
    // Deck -1 means the automatic deck, whose cards come from the user data. For any other deck
    // the idol's main deck is used, and without one her cards stay unset.
    auto own = deck == -1 ? nullptr : data.GetMainDeckList(idol);
    if (deck == -1)
      *cards[i] = data.userdata().GetAutoDeck(idol);
    else if (own)
      *cards[i] = own->card_id_list;
  }
  send(request, {this, [this](const End& end) { showUnit(end); }});
}

}  // namespace Vexa::Scenes::Training::Calendar
