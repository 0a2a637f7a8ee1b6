/*
 * Builds the window that offers a locked story for diamonds: cost, condition and icon are filled
 * in, then the buttons, and it opens last. It pays nothing itself; the second button runs the
 * caller's callback whether there are enough diamonds or not.
 */
#include "game/album/event_story_open.h"

#include "game/album/album_page.h"
#include "game/common/loader.h"
#include "game/common/sound.h"
#include "game/data/context.h"
#include "game/ui/items/item_icon.h"
#include "game/ui/parts/amount.h"
#include "platform/values/format.h"

KNOWN(Vexa::Scenes::EpisodeChapter::UI::EventStoryOpenView)

namespace Vexa::Scenes::EpisodeChapter::UI {

using Sound = Util::Sound::Player;

platform::Ref<EventStoryOpenView> EventStoryOpenView::CreateEventStoryOpenWindow(
    int owned, const ::HttpRequest::Story::SvStoryBase& story, platform::Callback<> chosen) {
  auto window = CreateBase<EventStoryOpenView>("ストーリー開放",
                                               "Prefabs/Scenes/EpisodeChapter/UI/ui_event_story_open_window",
                                               {.layer = QRVFW::uGUI::Layer::UI});
  window->showCost(owned, story.cost_cp_num);
  window->OpenConditionText->setText(story.open_condition);
  window->SetItemIcon();
  window->SetButton(0, "閉じる", BUTTON_COLOR::White, {window.get(), [] { Sound::PlayCancel(); }}, true);
  // Only the label depends on the count. The callback has to make the same comparison again to
  // choose between buying and opening.
  window->SetButton(1, owned < story.cost_cp_num ? "ダイヤ購入" : "開放する", BUTTON_COLOR::Blue,
                    std::move(chosen), true);
  window->OpenWindow();
  return window;
}

void EventStoryOpenView::showCost(int owned, int cost) {
  using platform::format;
  // At a cost of 30, 50 owned gives 50→20, while 20 owned gives 10 missing and 20/30 with the 20
  // in red. HeldText is set only when there are too few.
  if (owned >= cost) return ValueText->setText(format("{0}→{1}", amount(owned), amount(owned - cost)));
  HeldText->setText(format("ダイヤが {0}個不足しています", amount(cost - owned)));
  ValueText->setText(format("<color=red>{0}</color>/{1}", amount(owned), amount(cost)));
}

void EventStoryOpenView::SetItemIcon() {
  using Common::UI::Item::ItemIconView;
  constexpr int kDiamond = 20001;
  auto picture = Context::data().basedata()->GetIconBase(kDiamond);
  auto icon = QRVFW::uGUI::Manager::Create<ItemIconView>(ItemIconView::ITEMICON_PATH, {.root = RectItemIcon});
  icon->OnSetActiveHaveNum(false, 0);
  // Without a master record the icon stays but gets no texture.
  if (picture) Util::Loader::Manager::LoadTexture(picture->file + ".png", GroupName, icon->OnGetIcon());
}

}  // namespace Vexa::Scenes::EpisodeChapter::UI
