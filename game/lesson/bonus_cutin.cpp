/*
 * Makes the cut-in from its prefab under the given root. It starts no animation, so the caller
 * goes on with SetBonus and Entry.
 */
#include "game/lesson/bonus_cutin.h"

#include "framework/ui/manager.h"

KNOWN(Vexa::Scenes::Drama::Lesson::BonusCutin::View)

namespace Vexa::Scenes::Drama::Lesson::BonusCutin {

platform::Ref<View> View::Create(const platform::Ref<platform::Node>& root, const std::string& group) {
  return QRVFW::uGUI::Manager::Create<View>("Prefabs/UI/Lesson/ui_lesson_skill_bonus_cut_in",
                                            {.root = root, .group = group});
}

}  // namespace Vexa::Scenes::Drama::Lesson::BonusCutin
