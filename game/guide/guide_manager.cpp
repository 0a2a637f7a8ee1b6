/*
 * Leads the player through the steps of a guide, drawn above the other screens, and calls back at
 * its end. A screen calls Create first, which clears earlier registrations, then registers
 * targets, buttons, actions and the end callback, and then calls Start. A guide is either a window
 * with pages or a talk, where a tap goes through CheckNextGuide to a button press, a named action
 * and the next step. started_ goes up with each guide created, so that routines and callbacks can
 * tell when theirs has been replaced. Meanwhile update closes a guide whose subject has gone.
 */
#include "game/guide/guide_manager.h"

#include "game/data/context.h"
#include "game/guide/guide_images.h"
#include "game/guide/guide_window.h"
#include "platform/core/clock.h"
#include "platform/ui/controls/selectable.h"

KNOWN(Vexa::Scenes::Tutorial::GuideSystem::Manager)

namespace Vexa::Scenes::Tutorial::GuideSystem {

using platform::EventSystem;
using platform::Node;
using platform::Ref;
using platform::Routines;

namespace {

constexpr const char* kGuide = "たまこ";  // the gull of the theatre
constexpr int kWindow = 1;                // the guide_type of guides with pages
// A guide gives up when what it is about stays away for so many seconds. It would hold the player for ever.
constexpr float kPatience = 2;

// What a tap on the target would press if there were no guide.
Ref<Node> takerBehind(const Node& guide, const Node& target, platform::Vec2 place) {
  // Hits of the guide itself are skipped, and the first other hit decides: if its click handler
  // does not lie below target, something else is in the way and there is nobody to press.
  for (auto& hit : EventSystem::hitTest(place)) {
    if (hit.node->isBelow(guide)) continue;
    auto taker = EventSystem::taker<platform::PointerClickHandler>(hit.node);
    return taker && taker->isBelow(target) ? taker : nullptr;
  }
  return {};
}

}  // namespace

// ---------------------------------------------------------------- for the screens

bool Manager::Create(int flag) {
  auto guide = Context::data().basedata()->GetTutorialData(flag);
  GuideList steps;
  if (guide)
    std::ranges::copy_if(guide->list, std::back_inserter(steps), [](auto& step) { return bool(step); });
  // Leaves before anything is touched: a flag without steps does not disturb a guide that is
  // running.
  if (steps.empty()) return false;

  if (!Instance()) Node::create("TutorialGuideSystem")->add<Manager>();
  auto self = Instance();
  self->node().setActive(true);
  // Routines of the former guide go first, since they read the step and the lists that are
  // replaced below.
  self->stopRoutines();
  if (!self->ui_view_) self->createView();
  self->clear();
  self->guide_list = std::move(steps);
  self->now_guide_id = flag;
  ++self->started_;
  return true;
}

void Manager::createView() {
  constexpr auto kLayer = QRVFW::uGUI::Layer::OverlayTop;
  ui_view_ = QRVFW::uGUI::Manager::Create<UI::View>("Prefabs/UI/Tutorial/ui_tutorial_guide",
                                                    {.group = GroupName, .layer = kLayer});
  ui_view_->CreateChild(GroupName, kLayer);
  ui_view_->onNextTalk = {this, [this](auto& tap) { CheckNextGuide(tap); }};
}

void Manager::Start() {
  auto self = Instance();
  if (!self || self->guide_list.empty()) return;
  // Waking goes on to the next step: a guide put to sleep at step 0 resumes at step 1.
  if (std::exchange(self->is_sleep, false)) {
    self->ui_view_->node().setActive(true);
    return self->SetNextGuide();
  }
  if (std::exchange(self->is_start, true)) return;
  if (self->isWindow()) {
    // A window that closes late must not end its successor, so the number taken now is compared
    // then.
    auto closed = [manager = self.get(), guide = self->started_] {
      if (guide == manager->started_) manager->OnGuideEnd(0);
    };
    self->window_ = GuideWindow::UI::View::Create(self->guide_list, {self.get(), closed});
  } else {
    self->ui_view_->node().setActive(true);
    self->SetupGuideData();
  }
}

bool Manager::IsNowGuideActive(int flag) { return Instance() && Instance()->now_guide_id == flag; }
bool Manager::IsTargetTapped() { return Instance() && Instance()->is_target_tapped_; }

void Manager::Dispose() {
  if (Instance()) Instance()->node().remove();
}

void Manager::SetEndFunc(platform::Callback<> ended) {
  if (Instance()) Instance()->end_func.add(std::move(ended));
}

void Manager::SetActionFunc(const std::string& name, platform::Callback<int> action) {
  if (Instance()) Instance()->action_func_list.emplace_back(name, std::move(action));
}

void Manager::SetTargetTransform(const std::string& key, const Ref<Node>& target) {
  if (Instance()) Instance()->target_transform_list[key] = target;
}

void Manager::SetOnClickButton(const std::string& key, const Ref<platform::Component>& control) {
  if (Instance()) Instance()->onclick_button_list[key] = control;
}

// ---------------------------------------------------------------- the steps

bool Manager::isWindow() const { return guide_list.at(0)->guide_type == kWindow; }

void Manager::SetNextGuide() {
  if (++guide_count < static_cast<int>(guide_list.size()))
    SetupGuideData();
  else
    OnGuideEnd(guide_count);  // nothing is left that a tap could lead to
}

void Manager::SetupGuideData() {
  const GuideFormat& now = step();
  ui_view_->ActiveChara(now.guide_type != 0);

  bool isUpper = now.text.empty() && !now.text_upper.empty();
  const std::string& text = isUpper ? now.text_upper : now.text;
  ui_view_->SetTalkText(text.empty() ? "" : kGuide, text, isUpper);
  ui_view_->ActiveTalk(!text.empty());
  if (!text.empty()) ui_view_->StartTalk();

  ui_view_->ActiveArrow(false);
  // The old wait reads step() afresh on each pass, so left running it would put up an arrow for
  // the new step.
  Routines::stop(arrow_wait_);
  if (now.arrow_type != 0) arrow_wait_ = startRoutine(SetArrowTarget());

  ui_view_->ActiveImage(!now.image.empty());
  ui_view_->SetImage(now.image);
  // Off only for an arrow without a spot, such as arrow_type 1 with spot_scale 0.
  ui_view_->ActiveMask(now.arrow_type == 0 || now.spot_scale > 0);
}

platform::Routine Manager::SetArrowTarget() {
  Ref<Node> target;
  while (!target) {
    // Searched again on each pass, because a screen may register its target after Start. A null
    // entry counts as not yet there.
    auto found = target_transform_list.find(step().target_key);
    if (found != target_transform_list.end()) target = found->second;
    co_yield platform::Wait{};
  }
  ui_view_->ActiveArrow(true);
  ui_view_->SetArrow(target, step().arrow_type, step().spot_scale);
}

// ---------------------------------------------------------------- taps

void Manager::CheckNextGuide(const platform::PointerEvent& tap) {
  tap_ = tap;  // one that waits for its button takes the latest place
  // One wait at a time: otherwise several taps made before the button is ready would each press
  // it.
  if (!tap_wait_ || tap_wait_->ended) tap_wait_ = startRoutine(CheckNextGuideWait());
}

platform::Routine Manager::CheckNextGuideWait() {
  const int guide = started_;
  const std::string key = step().button_key, action = step().action_name;
  auto found = target_transform_list.find(step().target_key);
  Ref<Node> target = found == target_transform_list.end() ? nullptr : found->second;
  is_target_tapped_ = key.empty() && ui_view_->IsPointedAt(tap_);
  // Asked now: the server is told when the guide ends, and what waits for it takes all touches.
  Ref<Node> pointedOut =
      is_target_tapped_ && target ? takerBehind(ui_view_->node(), *target, tap_.position) : nullptr;
  if (!key.empty()) {
    for (float waited = 0; !canPress(key); waited += platform::Clock::delta()) {
      // The limit applies to a button that is registered but cannot be pressed; an unregistered
      // key does not end the guide here.
      if (onclick_button_list.contains(key) && waited > kPatience) {
        OnGuideEnd(guide_count);
        co_return;
      }
      co_yield platform::Wait{};
    }
    Ref<Node> button = &onclick_button_list[key]->node();
    bool isHit = false;
    for (auto& hit : EventSystem::hitTest(tap_.position)) isHit = isHit || hit.node->isBelow(*button);
    // A tap beside the button ends this routine only; the step stays and the next tap tries again.
    if (!isHit) co_return;
    EventSystem::send(button, &platform::SubmitHandler::onSubmit);
  }
  // The button, or an action, may have brought the next guide.
  if (guide == started_ && is_start) act(action);
  // A sleeping guide is not moved on here, because Start does so on waking; otherwise a step would
  // be skipped.
  if (guide == started_ && is_start && !is_sleep) SetNextGuide();
  // The last tap is meant for the button that was pointed out as well.
  if (pointedOut && !is_start) EventSystem::click(pointedOut, tap_);
}

bool Manager::canPress(const std::string& key) const {
  auto found = onclick_button_list.find(key);
  if (found == onclick_button_list.end() || !found->second || !found->second->isActive()) return false;
  auto control = found->second.as<platform::Selectable>();
  return !control || control->isInteractable();
}

void Manager::act(const std::string& name) {
  const int guide = started_;
  // Goes through a copy, since an action may end the guide, and clear would empty the list under
  // the loop.
  for (auto& [known, action] : std::vector(action_func_list))
    if (known == name) action(guide_count);
  // A guide created by the action must not be put to sleep or ended by the name that its
  // predecessor's step carried.
  if (guide != started_) return;
  if (name == "OnGuideSleep") OnGuideSleep(guide_count);
  if (name == "OnGuideEnd") OnGuideEnd(guide_count);
}

void Manager::OnGuideSleep(int) {
  is_sleep = true;
  ui_view_->node().setActive(false);
}

// ---------------------------------------------------------------- the end

void Manager::OnGuideEnd(int) {
  // Taken out before Close, which clears end_func, and called after it, so that a guide begun by
  // the callback is not wiped.
  auto ended = std::exchange(end_func, {});
  Close();
  ended();  // may begin the next guide
}

// started_ is left as it is: if it went back, an old routine or window could take a new guide for
// its own.
void Manager::clear() {
  is_start = is_sleep = false;
  guide_list.clear();
  now_guide_id = -1;
  guide_count = 0;
  lost_time_ = 0;
  window_ = nullptr;
  end_func.clear();
  action_func_list.clear();
  target_transform_list.clear();
  onclick_button_list.clear();
  if (ui_view_) ui_view_->node().setActive(false);
}

void Manager::Close() {
  if (ui_view_) ui_view_->SetImage("");
  clear();
  node().setActive(false);
  GuideImages::Release();
}

void Manager::update() {
  if (!is_start || is_sleep) return;
  // Only an unbroken absence counts: after 1.5 seconds, a single frame with the target back starts
  // the count from 0 again.
  lost_time_ = isLost() ? lost_time_ + platform::Clock::delta() : 0;
  if (lost_time_ > kPatience) Close();  // not seen to its end, so nobody hears of it
}

// The screen has gone that it is about, or its window has been removed.
bool Manager::isLost() const {
  // isWindow would throw on an empty list; update asks only while is_start is set, and Start sets
  // it only with steps present.
  if (isWindow()) return !window_;
  // A guide for which nothing was registered has nothing to lose.
  if (target_transform_list.empty() && onclick_button_list.empty()) return false;
  auto isThere = [](auto& registered) { return bool(registered.second); };
  return std::ranges::none_of(target_transform_list, isThere) &&
         std::ranges::none_of(onclick_button_list, isThere);
}

void Manager::OnSingletonDestroy() {
  QRVFW::uGUI::Manager::ClearGroup(GroupName);
  GuideImages::Release();
}

}  // namespace Vexa::Scenes::Tutorial::GuideSystem
