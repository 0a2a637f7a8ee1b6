/*
 * Joins the pages of the styling scene and passes the scene's calls on to them. Init gives them
 * the ways to change page and the callbacks by which one page fills another; Setup opens the page
 * that belongs to a state, while Clear and Cleanup go over all of them.
 */
#include "game/styling/styling_view.h"

#include "game/common/loader.h"

KNOWN(Vexa::Scenes::Styling::UI::View)

namespace Vexa::Scenes::Styling::UI {

using Enhance::EnhanceView;
using Enhance::MaterialData;

void View::Init(const platform::Callback<>& back, const CallChangeScene& change) {
  Enhance::SetEnhanceData showMaterial{this, [this](const MaterialData& style, bool isFromEquip) {
                                         material->SetEnhanceData(style, isFromEquip);
                                       }};
  menu->Init(back, change);
  equip->Init(back, change, showMaterial);
  enhance->Init(back, change, showMaterial);
  // Setup of the material and result pages takes no data, so what they show must have come through
  // these callbacks before the change.
  material->Init(back, change, {this, [this](const MaterialData& style, SceneState next) {
                                  result->SetStyleData(style, next);
                                }});
  result->Init(change);
}

void View::Setup(SceneState page) {
  switch (page) {
    case SceneState::Menu: return menu->Setup();
    case SceneState::Equip: return equip->Setup(data);
    case SceneState::Enhance: return enhance->Setup(EnhanceView::Type::Enhance, data);
    case SceneState::List: return enhance->Setup(EnhanceView::Type::List, data);
    case SceneState::Material: return material->Setup();
    case SceneState::Result: return result->Setup();
    // States without a page, such as None and Initialize, open nothing.
    default: return;
  }
}

void View::Clear() {
  // Pages that aren't shown are cleared as well, so a page's Clear must bear being called without
  // a Setup before it.
  menu->Clear();
  equip->Clear();
  enhance->Clear();
  material->Clear();
  result->Clear();
  Util::Loader::Manager::UnloadUnusedAsset(1);
}

void View::Cleanup() {
  menu->Cleanup();
  equip->Cleanup();
  enhance->Cleanup();
  material->Cleanup();
  result->Cleanup();
  Util::Loader::Manager::UnloadUnusedAsset(1);
}

}  // namespace Vexa::Scenes::Styling::UI
