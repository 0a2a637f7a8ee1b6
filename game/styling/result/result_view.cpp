/*
 * Shows what a style has grown into and leads on when OK is pressed. SetStyleData notes ids only,
 * ahead of time; Setup then looks the style up at its present level, fills in the cut-in, the icon
 * and the parameter rows and starts the animation. Setup also takes the footer and header away and
 * Clear creates them again, so the two belong together, with isSetup telling whether there is
 * something to undo.
 */
#include "game/styling/result/result_view.h"

#include "framework/ui/manager.h"
#include "game/common/sound.h"
#include "game/data/chara_data.h"
#include "game/ui/buttons/button_view.h"
#include "game/ui/parts/touch_parts.h"
#include "game/ui/screen/footer.h"
#include "game/ui/screen/head_title.h"
#include "game/ui/screen/header.h"

KNOWN(Vexa::Scenes::Styling::Enhance::ResultView)

namespace Vexa::Scenes::Styling::Enhance {

using namespace Vexa::Common::UI;
using Maker = QRVFW::uGUI::Manager;
using Sound = Util::Sound::Player;

void ResultView::Init(CallChangeScene change) {
  changeScene = std::move(change);
  cutInItem.Create(content.cutInItem, content.cutInItemBase);
  auto exit = Maker::Create<CommonButton::ButtonView>(content.exitBtn, {.root = content.exitBtnBase});
  exit->Setup(content.exitBtnTextKey, {this, [this] { OnButton(); }});
  exit->button()->node().add<UIEscClicker>();
  content.resultDescText->setText(content.resultDescTextKey);
  content.rootObj->setActive(false);
}

void ResultView::SetStyleData(const MaterialData& data, SceneState back) {
  // The idol's id comes from baseStyle if there is one, else from style, whose field has another
  // name.
  targetStyle = {data.baseStyle ? data.baseStyle->character_id : data.style->chara_id, data.style->id};
  moveScene = back;
}

void ResultView::Setup() {
  content.rootObj->setActive(true);
  // Testing and setting in one go keeps a second Setup before Clear from adding another icon and
  // more rows.
  if (std::exchange(isSetup, true)) return;
  isLeaving_ = false;
  Footer::Manager::Dispose();
  Header::Manager::Dispose();
  auto style = targetStyle ? GetStyleBase(targetStyle->styleId) : nullptr;
  content.cutInItemBase->setActive(style != nullptr);
  content.costume->setActive(style && style->costume_id != 0);
  if (style) show(*style);
}

// Null for an id that no idol has and for a level below 1; Setup then hides the cut-in and adds no
// rows.
ResultView::Style ResultView::GetStyleBase(int styleId) {
  for (auto& idol : CharaData::getList()) {
    auto& own = *idol->data->style;
    for (auto& style : {own.style1, own.style2, own.style3})
      if (style && style->id == styleId)
        return style->level < 1 ? nullptr
                                : Context::data().basedata()->GetCharaStyleBase(styleId, style->level);
  }
  return nullptr;
}

void ResultView::show(const SvCharaStyleBase& style) {
  auto idol = CharaData::getByCharaId(style.character_id);
  cutInItem.SetDataMulti(content.cutInTextKey, (idol ? idol->base_data->name : "") + "　" + style.name);
  auto icon = Maker::Create<StyleIcon>(content.styleIcon, {.root = content.styleIconBase});
  icon->SetActiveLevelText(false);
  icon->SetData(style);
  // Kept so that Clear can remove it; otherwise the next showing would add to this one.
  made_.push_back(&icon->node());
  for (int parameter : raised(style)) {
    auto row = Maker::Create<ParamUpItem>(content.paramUpItem, {.root = content.paramUpItemBase});
    row->SetData(style, parameter);
    made_.push_back(&row->node());
  }
  content.anim->setTrigger("entry");
}

void ResultView::OnButton() {
  // Only the first press after Setup goes on to the sound and the change.
  if (std::exchange(isLeaving_, true)) return;
  Sound::PlayOk();
  changeScene(moveScene);
}

void ResultView::Clear() {
  // View::Clear calls this at every page change, so without the test the bars would be created
  // anew even when this page was not shown.
  if (!std::exchange(isSetup, false)) return;
  for (auto& object : std::exchange(made_, {}))
    if (object) object->remove();
  Footer::Manager::Create(Footer::Manager::NowTab::Style);
  Footer::Manager::Start();
  Header::Manager::Create(Header::TYPE::SIMPLE);
  Header::Manager::Start();
  HeadTitle::Manager::Dispose();
  content.rootObj->setActive(false);
}

}  // namespace Vexa::Scenes::Styling::Enhance
