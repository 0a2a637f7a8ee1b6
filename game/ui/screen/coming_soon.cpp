/*
 * Locks buttons whose scene class does not exist and puts a sign on them. Check() asks IsThere()
 * and calls Close() when the class is missing; a tap on the sign runs Tell(), which opens a
 * window.
 */
#include "game/ui/screen/coming_soon.h"

#include "framework/ui/manager.h"
#include "game/common/sound.h"
#include "game/ui/window/text_window.h"

namespace Vexa::Common::UI::ComingSoon {

using Sound = Util::Sound::Player;

// "Gacha.GachaTop" looks up the class "Vexa.Scenes.Gacha.GachaTop.Scene".
bool IsThere(const std::string& scene) { return platform::findClass("Vexa.Scenes." + scene + ".Scene"); }

bool Check(const platform::Ref<platform::Button>& button, const std::string& scene, Note note) {
  bool isThere = IsThere(scene);
  if (!isThere) Close(button, note);
  return isThere;
}

void Close(const platform::Ref<platform::Button>& button, Note note) {
  constexpr const char* kSign = "ui_coming_soon";
  button->setInteractable(false);
  // A second call adds no further sign, and the note stays where the first call put it.
  if (button->node().find(kSign)) return;
  auto sign = QRVFW::uGUI::Manager::Create("Prefabs/UI/Common/ui_coming_soon", {.root = &button->node()});
  sign->component<platform::Button>()->onClick().add({sign.get(), [] { Tell(); }});
  if (note == Note::OnEdge) return;
  constexpr platform::Vec2 kInside{-12, -20};
  auto* rect = sign->find("note")->rect();
  rect->setAnchoredPosition(rect->anchoredPosition() + kInside);
}

void Tell() {
  Sound::PlayOk();
  auto window =
      TextWindow::View::Create("準備中", "ただいま準備中です。\n公開まで、もうしばらくお待ちください。");
  window->SetButtonDelegate(0, {window.get(), [] { Sound::PlayCancel(); }}, true);
}

}  // namespace Vexa::Common::UI::ComingSoon
