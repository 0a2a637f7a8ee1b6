/*
 * Moves to Wait only when AnalyzeCustomScheme returns true; until then the state stays unchanged.
 */
#include "framework/device/resident_process.h"

#include "framework/device/native_plugin.h"

KNOWN(QRVFW::Common::ResidentProcess::Manager)

void QRVFW::Common::ResidentProcess::Manager::CustomSchemeAnalyze_Proc() {
  if (NativePlugin::CustomScheme::AnalyzeCustomScheme()) mode_.set(State::Wait);
}
