/*
 * Fills one goal line from an AdvConditionInfo. The progress comes from the server's half and can
 * be shown alone; title, idols and reward need the master data's half. Pictures are loaded by name
 * into images that are hidden first.
 */
#include "game/ui/training/chapter_goal.h"

#include "framework/ui/manager.h"
#include "game/common/loader.h"
#include "game/data/context.h"

KNOWN(Vexa::Scenes::Training::UI_cell_chapter_goal)

namespace Vexa::Scenes::Training {

using Loader = Util::Loader::Manager;

void UI_cell_chapter_goal::setParam(const AdvConditionInfo& goal) {
  setProgress(goal.conditionInfo);
  // The helpers below read clearBase without a check, so they must stay behind this line.
  if (!goal.clearBase) return;
  title_txt_title->setText(goal.clearBase->text.value_or(""));
  title_txt_item->setText(goal.clearBase->reward_tx);
  setIdols(goal.clearBase->chara_ids);
  setReward(goal);
}

void UI_cell_chapter_goal::setProgress(const AdvConditionInfo::Progress& progress) {
  // A goal of 0 doesn't count as cleared, though 0 >= 0 would hold.
  bool isCleared = progress.complete != 0 && progress.progress >= progress.complete;
  gauge_clear->setActive(isCleared);
  disable->setActive(isCleared);
  if (isCleared) return;
  // With 3 of 5 the gauge fills to 0.6 and the texts read "3" and "/5". A goal of 0 gives an empty
  // gauge instead of a division by zero.
  float part =
      progress.complete ? static_cast<float>(progress.progress) / static_cast<float>(progress.complete) : 0;
  gauge_bg_gauge_gauge->setFillAmount(part);
  gauge_bg_gauge_txt01->setText(std::to_string(progress.progress));
  gauge_bg_gauge_txt02->setText("/" + std::to_string(progress.complete));
}

void UI_cell_chapter_goal::setIdols(const ::HttpRequest::Array<int>& ids) {
  // All go dark first, so places without an idol don't keep the ornament of an earlier goal.
  for (auto& ornament : icon_chara_ornament) ornament->setActive(false);
  // The shortest of the three lists sets the limit: with four ids and three places, the fourth
  // idol is left out.
  std::size_t places = std::min({ids.size(), icon_chara_image.size(), icon_chara_ornament.size()});
  for (std::size_t i = 0; i < places; ++i) {
    auto idol = Context::data().basedata()->GetCharaBase(ids[i]);
    // An unknown idol leaves a gap; those after it keep their own places.
    if (!idol) continue;
    icon_chara_image[i]->setEnabled(false);
    Loader::LoadTexture("img_chara_" + idol->alias + "_s_00_0.png", {}, icon_chara_image[i]);
    icon_chara_ornament[i]->setActive(true);
  }
}

void UI_cell_chapter_goal::setReward(const AdvConditionInfo& goal) {
  icon_item_info->setActive(goal.conditionInfo.is_get);
  // A goal may have no picture. It is worth a warning only when a reward text promises one.
  if (goal.clearBase->reward_icon.empty()) {
    if (!goal.clearBase->reward_tx.empty())
      platform::Log::warning("リワードエラー" + goal.clearBase->text.value_or(""));
    return;
  }
  auto icon =
      QRVFW::uGUI::Manager::Create("Prefabs/UI/Common/ui_icon_item", {.root = icon_item_null_item_icon});
  if (!icon) return;
  auto picture = icon->find("root/icon")->component<platform::RawImage>();
  picture->setEnabled(false);
  Loader::LoadTexture(goal.clearBase->reward_icon + ".png", {}, picture);
  // The common icon prefab has a label of its own, which this line doesn't use.
  for (const char* label : {"root/txt", "root/txt_bg"}) icon->find(label)->setActive(false);
}

}  // namespace Vexa::Scenes::Training
