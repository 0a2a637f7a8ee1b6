/*
 * Sets up the calendar's menu button and the badge for an event bonus. InitMenu gives its entries
 * functions that open their windows, so the chapter and idol windows read `response` when they are
 * opened, while the badge is decided once, as InitMenu runs. For that reason `response` has to be
 * set before InitMenu is called.
 */
#include "framework/scene/manager.h"
#include "game/common/cues.h"
#include "game/data/auto_play.h"
#include "game/data/tutorial.h"
#include "game/training/calendar/calendar_view.h"
#include "game/training/calendar/idol_info_window.h"
#include "game/training/calendar/special_bonus_window.h"
#include "game/training/chapters/chapter_info_window.h"
#include "game/ui/window/dialog_scene.h"

// The calendar's round menu, and the badge of an event's bonus.

namespace Vexa::Scenes::Training::Calendar {

using platform::Callback;
using Entry = Common::CommonMenu;

void View2::InitMenu() {
  auto menu = QRVFW::uGUI::Manager::Create("Prefabs/UI/Adv/ui_adv_menu_btn", {.root = nullMenuObj});
  // The bonus badge is skipped as well, and commonMenu isn't set, which SetActiveMenu allows for.
  if (!menu) return;
  commonMenu = menu->add<Common::CommonMenuBtn>();
  auto add = [this](const char* text, const char* icon, std::function<Entry::Window(Callback<>)> open) {
    auto entry = commonMenu->AddMenuContent({});
    if (!entry) return;
    entry->txt->setText(text);
    entry->img->setSprite(sprManager->GetSprite(icon));
    entry->SetWindow(std::move(open));
  };
  add("チャプター\n情報", "ui_icon_goal", [this](Callback<> closed) -> Entry::Window {
    int chapter = calendar().id;
    return DeckSelect::Menu::CapterInfo::View::Create(
        AdvConditionInfo::Convert(response->mission_info, chapter), response->mgm_border, std::move(closed),
        chapter);
  });
  add("アイドル\n情報", "ui_icon_chara_info", [this](Callback<> closed) -> Entry::Window {
    return Menu::IdolInfo::View::Create(response, std::move(closed), false);
  });
  addSpecialBonus();
  // A tutorial chapter can't be ended from this menu.
  if (!Tutorial::Manager::IsTutorial()) add("チャプター\n終了", "ui_icon_chapter_end", askToEnd);
}

void View2::SetActiveMenu(bool active) {
  if (commonMenu) commonMenu->node().setActive(active);
}

// The back key closes it, and never ends the chapter.
Entry::Window View2::askToEnd(Callback<> closed) {
  namespace Dialog = Vexa::Scenes::Dialog;
  // kEnd is the place in `buttons` and also the number the first callback compares: 0 is the close
  // button, 1 ends the chapter.
  constexpr int kEnd = 1, kCloseSlot = 1;
  auto buttons = Dialog::Button::OkCancel();
  buttons[0].text = "閉じる";
  buttons[0].color = Dialog::Button::Color::White;
  buttons[0].se = static_cast<int>(Vexa::Sound::SE::SE_00_0010);
  buttons[kEnd].text = "チャプターを\n終了する";
  buttons[kEnd].se = static_cast<int>(Vexa::Sound::SE::SE_00_0002);
  auto window = Dialog::UI::View::Create(
      {.title = "チャプター終了",
       .msg =
           "チャプターを終了しますか？\n※目標の達成情報が失われます。\n※途中から開始することは出来ません。\n"
           "※この画面を閉じるとリザルト画面へ移動します。",
       .size = Dialog::Size::S,
       .buttons = buttons,
       .layer = QRVFW::uGUI::Layer::System},
      Callback<int>::always([](int button) {
        if (button == kEnd) QRVFW::Scene::Manager::ChangeSceneNoReturn("Training.ChapterResult");
      }),
      Callback<int>::always([closed](int) { closed(); }));
  if (window) window->SetBackKey(kCloseSlot);
  return window;
}

void View2::addSpecialBonus() {
  constexpr int kSpecialBonus = 1;
  platform::Shared<::HttpRequest::Util::SvKV_IntInt> bonus;
  // The last entry with key 1 counts, as the loop has no break: values 5 and then 20 give 20. A
  // value of 0 or less shows no badge.
  if (response->boost)
    for (auto& ability : response->boost->e_ability)
      if (ability && ability->k == kSpecialBonus) bonus = ability;
  if (!bonus || bonus->v <= 0) return;
  // Another copy is added per call that finds a bonus, so running this twice would leave two
  // badges.
  auto badge = platform::Node::copy(spEffectObj, spEffectRoot);
  badge->setActive(true);
  badge->find("root/btn_question/btn_anim_root")
      ->component<platform::Button>()
      ->onClick()
      .add({this, [bonus] {
              // Tested on the tap, so the badge stays in view during AUTO but opens nothing. The
              // lambda shares ownership of `bonus`, which therefore outlasts a change of
              // `response`.
              if (!ADVAutoPlayManager::Instance().isAutoPlay)
                ScheduleSPeffect::Create("イベント特効ボーナス", *bonus);
            }});
}

}  // namespace Vexa::Scenes::Training::Calendar
