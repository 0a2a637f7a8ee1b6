/*
 * Shows each parameter's old value beside its new one and lets the new one count up. Show fills
 * the rows and creates a CountingNumber at rest on its final value for each visible row. CountUp
 * sets these back to their old values with staggered delays, and from then on update moves them
 * forward by the time of each frame.
 */
#include "game/photo/growth/parameter_rows.h"

#include "game/data/idol_parameters.h"
#include "game/ui/parts/amount.h"
#include "platform/core/clock.h"

KNOWN(Vexa::Scenes::PhotoGrowth::ParameterRows)

namespace Vexa::Scenes::PhotoGrowth {

void CountingNumber::Show(platform::Ref<platform::Text> text, std::string before, int from, int to) {
  text_ = std::move(text);
  before_ = std::move(before);
  from_ = from, to_ = to;
  time_ = kLength;
  write(to);
}

void CountingNumber::CountUp(float delay) {
  // Time below 0 is the wait: step clamps it to 0, so the old value stands until the delay is
  // over.
  time_ = -delay;
  write(from_);
}

void CountingNumber::step(float seconds) {
  if (time_ >= kLength) return;
  time_ += seconds;
  float rest = 1 - std::clamp(time_ / kLength, 0.f, 1.f);  // it slows down towards the end
  // Going from 100 to 200, at 0.25 s rest is 0.5 and 200 - 100 * 0.25 = 175 is shown; at the end
  // rest is 0, which gives exactly to_.
  write(to_ - static_cast<int>(std::lround(static_cast<float>(to_ - from_) * rest * rest)));
}

void CountingNumber::write(int value) const { text_->setText(before_ + amount(value)); }

void ParameterRows::Show(const CardData::Params& before, const CardData::Params& after) {
  numbers_.clear();
  for (std::size_t i = 0; i < rows.size(); ++i) {
    Row& row = rows[i];
    // Entry 0 of the parameters has no row. Rows beyond the shorter of the two lists are hidden,
    // so the numbers keep the same index as their rows.
    std::size_t number = i + 1;
    bool isThere = number < before.size() && number < after.size();
    row.root->setActive(isThere);
    if (!isThere) continue;
    row.paramIcon->setSprite(
        platform::Sprite::get("parameter/" + IdolParameters::icon(static_cast<int>(number))));
    row.paramName->setText(IdolParameters::name(static_cast<int>(number)));
    row.paramNowPoint->setText(amount(before[number]));
    numbers_.emplace_back().Show(row.paramNextPoint, {}, before[number], after[number]);
  }
}

void ParameterRows::CountUp() {
  constexpr float kFirst = 0.35f, kBetween = 0.08f;  // the panel has come in by then
  for (std::size_t i = 0; i < numbers_.size(); ++i)
    numbers_[i].CountUp(kFirst + kBetween * static_cast<float>(i));
}

void ParameterRows::update() {
  for (auto& number : numbers_) number.step(platform::Clock::delta());
}

}  // namespace Vexa::Scenes::PhotoGrowth
