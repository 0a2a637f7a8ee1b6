/*
 * Makes the backdrop of a menu screen and swaps the background on it. The ways to create one meet
 * in make, which applies the player's setting for the decorations. SetHomeBgFile only picks a name
 * and leaves the rest to SetBgFile, which loads the asset and replaces the children of render_bg
 * once it has arrived.
 */
#include "game/ui/screen/system_bg.h"

#include "framework/ui/manager.h"
#include "game/common/loader.h"
#include "game/common/settings.h"
#include "game/data/tutorial.h"

KNOWN(Vexa::Common::UI::SystemBG::View)

namespace Vexa::Common::UI::SystemBG {

using platform::Callback;
using platform::Node;
using platform::Ref;
using Loader = Util::Loader::Manager;

Hooks& hooks() {
  static Hooks hooks;
  return hooks;
}

Ref<View> View::make(const char* path, const std::string& group) {
  auto view = QRVFW::uGUI::Manager::Create<View>(path, {.group = group});
  // Only ever switches the decorations off; with the setting on they stay as the prefab has them.
  if (view && !Util::UserSetting::Manager::EnvBackground) view->EnableAnimationObject(false);
  return view;
}

Ref<View> View::Create(const std::string& group, const std::string& file) {
  auto view = make("Prefabs/Common/UI/ui_system_bg_seasons01", group);
  if (view && !file.empty()) view->SetBgFile(file);
  return view;
}

Ref<View> View::CreateRanking(const std::string& group) {
  return make("Prefabs/Common/UI/bg_idole_ranking", group);
}

void View::SetBgFile(const std::string& file, Callback<> shown, Callback<> failed) {
  Loader::Load(file + ".prefab", {},
               {this,
                [this, file, shown = std::move(shown), failed](auto& entry) {
                  auto background = Loader::Store::LoadAsset<Node>(entry, file);
                  // Has to leave before the loop below, or the old background would be gone with
                  // nothing in its place.
                  if (!background) return failed();
                  // Goes over a copy of the list, since removing a child may change the list
                  // itself.
                  for (auto& old : std::vector(render_bg->children())) old->remove();
                  auto place = Node::copy(background, render_bg);
                  // The places of stories are ten units high.
                  constexpr float kUnit = platform::kScreenSize.y / 10;
                  if (!place->rect()) place->setLocalScale({kUnit, kUnit, 0.01f});
                  shown();
                }},
               failed);
}

void View::SetHomeBgFile(Callback<> shown) {
  std::string file = Scenes::Tutorial::Manager::IsTutorial() ? std::string() : hooks().homeBackground();
  // The default serves both the tutorial, where the hook isn't asked, and a reply that named
  // nothing.
  SetBgFile(file.empty() ? "0022_2_dd" : file, std::move(shown));
}

void View::EnableAnimationObject(bool enable) {
  for (auto& object : option_object) object->setActive(enable);
}

}  // namespace Vexa::Common::UI::SystemBG
