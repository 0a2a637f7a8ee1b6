/*
 * Fills a dialog about one style from the master data for its id and level. Create makes the
 * window and runs Setup, which sets the name, the icon, two rows and up to two parameter cells,
 * and leaves the opening to the caller. SetOnEnhanceButton may then add a button that runs an
 * action and closes the window.
 */
#include "game/styling/info/info_window.h"

#include "game/common/sound.h"
#include "game/ui/buttons/button_view.h"

KNOWN(EquipInfoParamItem)
KNOWN(Vexa::Scenes::Styling::UI::EquipInfoDialog)

void EquipInfoParamItem::awake() {
  // Blanks the texts of a row that nobody has filled yet. The flag keeps it from wiping values if
  // Setup ran first.
  if (!isSetup) Setup("", "");
}

void EquipInfoParamItem::Setup(const std::string& name, const std::string& value) {
  isSetup = true;
  nameText->setText(name);
  valueText->setText(value);
}

namespace Vexa::Scenes::Styling::UI {

using Maker = QRVFW::uGUI::Manager;
using Sound = Util::Sound::Player;

platform::Ref<EquipInfoDialog> EquipInfoDialog::Create(const SvCharaStyle& style) {
  auto window = CreateBase<EquipInfoDialog>({}, "Prefabs/Scenes/Styling/UI/ui_clothing_info_dialog", {});
  if (window) window->Setup(style);
  return window;
}

std::vector<EquipInfoDialog::ParamData> EquipInfoDialog::GetParmaList(const SvCharaStyleBase& style) {
  std::vector<ParamData> list;
  // Turns parameters counted from 1 into indexes from 0. A style that raises 2, 5 and 6 by 15, 10
  // and 5 gives {1, 15} and {4, 10}; the third no longer fits.
  for (int parameter : raised(style))
    if (list.size() < STYLE_PARAM_COUNT_MAX) list.push_back({parameter - 1, raise(style, parameter)});
  return list;
}

void EquipInfoDialog::Setup(const SvCharaStyle& style) {
  styleId_ = style.id;
  // Set before the lookup, so the window can be closed even if the master data has no such style
  // and level and the rest stays unfilled.
  SetButton(0, "閉じる", BUTTON_COLOR::White, {this, [] { Sound::PlayCancel(); }}, true);
  auto master = Context::data().basedata();
  auto base = master->GetCharaStyleBase(style.id, style.level);
  if (!base) return;
  auto idol = master->GetCharaBase(base->character_id);
  content.itemName->setText(base->name);
  if (auto icon = Maker::Create<StyleIcon>(content.styleIcon, {.root = content.styleIconBase})) {
    icon->SetData(*base);
    icon->SetActiveLevelText(false);
  }
  addRow("セット可能", idol ? idol->name : "");
  addRow("レベル", platform::format("{0}/{1}", style.level, style.max_level));

  auto raises = GetParmaList(*base);
  const CellParam* cells[] = {&content.effectParam1, &content.effectParam2};
  // Visits both cells, so that one without a parameter is hidden.
  for (std::size_t i = 0; i < std::size(cells); ++i) {
    cells[i]->root->setActive(i < raises.size());
    if (i >= raises.size()) continue;
    // Back to counting from 1, as IdolParameters expects.
    int parameter = raises[i].index + 1;
    cells[i]->icon->setSprite(platform::Sprite::get("parameter/" + IdolParameters::icon(parameter)));
    cells[i]->value->setText(IdolParameters::name(parameter));
  }
  // One number stands for both cells, and it is the first one's: gains of 15 and 10 show 15.
  content.effectValueText->setText(
      raises.empty() ? "" : withNumber(content.effectValueTextKey, raises.front().value));
}

void EquipInfoDialog::addRow(const std::string& name, const std::string& value) {
  if (auto row = Maker::Create<EquipInfoParamItem>(content.row, {.root = content.paramBase}))
    row->Setup(name, value);
}

void EquipInfoDialog::SetOnEnhanceButton(platform::Callback<> action, int idol, const Badges& badges) {
  // A second call is ignored with its action and badges. Otherwise the window would grow by
  // another 104 and get a second button.
  if (enhanceButton_) return;
  constexpr float kRoom = 104;  // below all else
  node().rect()->setHeight(node().rect()->height() + kRoom);
  auto made = Maker::Create<Common::UI::CommonButton::ButtonView>(content.enhanceBtn,
                                                                  {.root = content.enhanceBtnBase});
  // The action is copied into the handler, which runs long after this call has returned.
  made->Setup(content.enhanceBtnTextKey, {this, [this, action] {
                                            Sound::PlayOk();
                                            // The action runs while the window still exists;
                                            // closing comes last.
                                            action();
                                            CloseWindow();
                                          }});
  enhanceButton_ = made->button();
  if (IsOnBedge(idol, badges)) Common::UI::Badge::View::CreateUpdate(content.badgeBase);
}

}  // namespace Vexa::Scenes::Styling::UI
