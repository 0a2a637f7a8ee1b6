/*
 * Fills the pieces that tell of a style's growth: a material with its counts, a parameter before
 * and after, and a banner. The first two may be filled before they wake, so their preparation runs
 * once, from awake or from the first call that fills them, whichever is earlier. The banner is no
 * component and needs its Create before any text is set.
 */
#include "game/styling/parts/growth_parts.h"

#include "framework/ui/manager.h"
#include "game/ui/parts/amount.h"
#include "platform/animation/animator.h"

KNOWN(Vexa::Scenes::Styling::MaterialIcon)
KNOWN(Vexa::Scenes::Styling::ParamUpItem)

namespace Vexa::Scenes::Styling {

using platform::Ref;
using Maker = QRVFW::uGUI::Manager;

// ---------------------------------------------------------------- a material

void MaterialIcon::awake() {
  if (uiIconObj) return;  // it was filled on a hidden page
  makeIcon();
  uiIconObj->OnSeticonBaseObj(false);
  costText->setText("");
  stockText->setText("");
}

void MaterialIcon::makeIcon() {
  if (!uiIconObj)
    uiIconObj = Maker::Create<Common::UI::Item::InactiveItemIconView>(iconTemplate, {.root = uiIconBase});
}

void MaterialIcon::Setup(int itemId, int needed, int owned) {
  auto item = Context::data().basedata()->GetItemData(itemId);
  // An unknown item leaves everything as it was.
  if (!item) return;
  makeIcon();
  uiIconObj->OnSeticonBaseObj(true);
  uiIconObj->OnSetActiveHaveNum(false, 0);
  uiIconObj->OnSetLoadAssetTexture(item->icon_s);
  costText->setText(amount(needed));
  stockText->setText(amount(owned));
  // Just enough is no shortage: of 15 needed, 15 owned keep the normal color and 14 don't.
  stockText->setColor(owned < needed ? shortageColor : normalColor);
}

void MaterialIcon::Cleanup() {
  if (uiIconObj) uiIconObj->node().remove();
}

// ---------------------------------------------------------------- a parameter

bool ParamUpItem::isReady() {
  // The first call checks and empties the fields, and later ones only repeat its verdict.
  // Otherwise an awake after SetData would wipe the values.
  if (std::exchange(isPrepared, true)) return !isError;
  isError = lacks({{"iconImage", !!iconImage},
                   {"paramText", !!paramNameText},
                   {"beforeValueText", !!beforeValueText},
                   {"afterValueText", !!afterValueText}});
  if (isError) return false;
  iconImage->node().setActive(false);
  for (auto& text : {paramNameText, beforeValueText, afterValueText}) text->setText("");
  return true;
}

int ParamUpItem::GetBeforeValue(const SvCharaStyleBase& style, int parameter) {
  // Level 1 has nothing below it and is compared with itself, so before and after are equal. Level
  // 2 is compared with level 1. Without such a row the value is 0.
  auto before = Context::data().basedata()->GetCharaStyleBase(style.id, std::max(style.level - 1, 1));
  return before ? GetValue(*before, parameter) : 0;
}

void ParamUpItem::SetData(const SvCharaStyleBase& style, int parameter) {
  if (!isReady()) return;
  // Parameters count from 1 and sprites from 0, so parameter 4 takes sprite 3. The max keeps a 0
  // from wrapping round to a huge index; at() throws if the list is too short.
  std::size_t index = std::max(parameter - 1, 0);
  iconImage->node().setActive(true);
  iconImage->setSprite(iconSpriteList.at(index));
  paramNameText->setText(IdolParameters::name(parameter));
  beforeValueText->setText("+" + amount(GetBeforeValue(style, parameter)));
  afterValueText->setText("+" + amount(GetValue(style, parameter)));
}

// ---------------------------------------------------------------- the banner

Ref<platform::Node> CutInItem::Create(const Ref<platform::Node>& original, const Ref<platform::Node>& root) {
  instance = Maker::Create(original, {.root = root});
  // The animator is off from the start, so the banner stands still until it is enabled elsewhere.
  instance->find("anim_root")->component<platform::Animator>()->setEnabled(false);
  // Keeps each text with its node and hides it; a setter then shows only those it fills. The
  // template must have all of these paths, as the results are used unchecked.
  auto bind = [this](CutInText& holder, const std::string& name) {
    holder.object = instance->find("anim_root/base_cut_in/" + name);
    holder.text = holder.object->component<platform::Text>();
    holder.object->setActive(false);
  };
  bind(multiMain, "txt_desc_01");
  bind(multiSub, "txt_desc_02");
  bind(single, "txt_desc_03");
  return instance;
}

void CutInItem::SetDataMulti(const std::string& main, const std::string& sub) {
  multiMain.object->setActive(true);
  multiMain.text->setText(main);
  multiSub.object->setActive(true);
  multiSub.text->setText(sub);
}

}  // namespace Vexa::Scenes::Styling
