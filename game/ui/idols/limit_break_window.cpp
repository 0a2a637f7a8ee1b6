/*
 * Shows raised level limits one entry at a time in a single window, whose button turns the pages
 * and closes it after the last. Create filters the entries, fills the first page and then opens
 * the window; next() counts on from there.
 */
#include "game/ui/idols/limit_break_window.h"

#include "framework/text/manager.h"
#include "game/common/sound.h"
#include "game/data/context.h"
#include "game/data/idol_parameters.h"

KNOWN(Vexa::Common::UI::IdolLimitBrreak::View)

namespace Vexa::Common::UI::IdolLimitBrreak {

platform::Ref<View> View::Create(const std::string& title, const Entries& entries,
                                 platform::Callback<> closed) {
  Entries shown;
  // Nulls are dropped here, so that Set can be handed a reference to any stored entry without
  // another check.
  std::ranges::copy_if(entries, std::back_inserter(shown), [](auto& entry) { return entry != nullptr; });
  if (shown.empty()) return closed(), nullptr;
  auto window = CreateBase<View>(title, "Prefabs/UI/Common/ui_idol_limit_break_window", {});
  if (closed) window->SetCloseWindowDelegate(std::move(closed));
  window->entries_ = std::move(shown);
  window->Set(*window->entries_[0]);
  platform::Callback<> next{window.get(), [self = window.get()] { self->next(); }};
  window->SetButton(0, "閉じる", BUTTON_COLOR::White, std::move(next), false);
  window->OpenWindow();
  return window;
}

void View::next() {
  Util::Sound::Player::PlayCancel();
  // With two entries the first tap makes viewCount 1 and shows the second; the next makes it 2 and
  // closes.
  if (++viewCount < entries_.size())
    Set(*entries_[viewCount]);
  else
    CloseWindow();
}

void View::Set(const Entry& entry) {
  topTitleText->setText("最大レベル上昇");
  std::string parameter = IdolParameters::name(entry.type);
  limitBreakView.paramName->setText(parameter);
  limitBreakView.oldLimitText->setText("Lv" + std::to_string(entry.old_max_lv));
  limitBreakView.newLimitText->setText("Lv" + std::to_string(entry.max_lv));

  auto idol = Context::data().basedata()->GetCharaBase(entry.id);
  // One icon serves all pages. It is created at the first known idol and merely hidden for an
  // unknown one.
  if (idol && !icon_) icon_ = IdolIconItem::Create(limitBreakView.nullIdolIcon);
  if (icon_) icon_->node().setActive(idol != nullptr);
  if (idol) {
    icon_->SetIdolData(idol);
    icon_->SetActiveDeck(false);
    limitBreakView.infoText->setText(
        platform::format("{0}の{1}の最大レベルが上がりました。", idol->name, parameter));
  }
  limitBreakView.parent->setActive(true);
}

}  // namespace Vexa::Common::UI::IdolLimitBrreak
