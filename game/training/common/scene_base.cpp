/*
 * Gives the training screens their common way of changing scenes, and a node for the control that
 * lives from the scene's creation to its end.
 */
#include "game/training/common/scene_base.h"

namespace Vexa::Scenes::Training::Scene {

void SceneBase::ChangeSceneTransition(const QRVFW::Scene::SceneName& scene, QRVFW::Scene::Argument argument,
                                      const platform::Ref<QRVFW::Scene::ITransition>& transition,
                                      QRVFW::Scene::Manager::Finished finished) {
  auto attribute = QRVFW::Scene::Attribute::BackableNoAnim();
  attribute->arg = std::move(argument);
  attribute->transition = transition;
  attribute->unload = true;
  QRVFW::Scene::Manager::ChangeSceneAttribute(scene, std::move(attribute), std::move(finished));
}

void SceneBase::OnCreateScene(const std::string&, const std::string& id,
                              const platform::Ref<platform::Node>& parent) {
  controlObj = platform::Node::create(id, parent);
}

// The UI made under the scene's group goes first, then the hook runs, which SceneOf passes on to
// the control while its node still stands. The node itself goes last.
void SceneBase::OnDestroyScene() {
  QRVFW::uGUI::Manager::ClearGroup(sceneId->text());
  OnOverrideDestroyScene();
  if (controlObj) controlObj->remove();
}

}  // namespace Vexa::Scenes::Training::Scene
