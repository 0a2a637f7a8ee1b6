/*
 * Keeps one story player ready behind a start button and replaces it after each run. awake makes
 * the first player, initialize shows the button after a short wait, OnStart loads the script, and
 * DramaSceneEnd brings back the state before the press.
 */
#include "game/debug/story_starter.h"

#include "game/story/player/script_controller.h"
#include "platform/files/preferences.h"

KNOWN(Vexa::Scenes::Drama::TestScene)

namespace Vexa::Scenes::Drama {

void TestScene::awake() {
  button->setActive(false);
  makePlayer();
  platform::Preferences::write("OptionStoryAutoPlay", 0);
}

// A player plays one story.
void TestScene::makePlayer() {
  // The first call, from awake, has no earlier player to remove.
  if (m_DramaScene) m_DramaScene->node().remove();
  m_DramaScene = platform::Node::copy(m_DarmaScenePrefab, &node())->component<ScriptController>();
  m_DramaScene->node().setActive(false);
  m_DramaScene->SetSceneEndCallback({this, [this] { DramaSceneEnd(); }});
  m_DramaScene->EnableMenuBtn(false);
  m_DramaScene->isStoryMode = true;  // the server isn't asked
}

void TestScene::start() {
  if (!debug_init) startRoutine(initialize());
}

platform::Routine TestScene::initialize() {
  constexpr float kSeconds = 0.1f;
  co_yield platform::Wait{kSeconds};
  debug_init = true;
  button->setActive(!push_start);
}

void TestScene::OnStart() {
  // Presses before the wait is over or during a story have no effect.
  if (!debug_init || std::exchange(push_start, true)) return;
  button->setActive(false);
  m_DramaScene->AwakeStoryScene();
  m_DramaScene->EnableMenuBtn(true);
  if (script_asset.empty())
    m_DramaScene->LoadScript(script_filename);
  else
    m_DramaScene->SetLoadAsset(script_asset);
}

void TestScene::DramaSceneEnd() {
  m_DramaScene->SetEnd();
  // The finished player is told of its end first, since this call removes it. The button returns
  // only when the next one exists.
  makePlayer();
  push_start = false;
  button->setActive(true);
}

}  // namespace Vexa::Scenes::Drama
