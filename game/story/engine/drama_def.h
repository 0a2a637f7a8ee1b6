#pragma once

#include "platform/core/math.h"

// Names and measures that the story's parts share.
namespace Vexa::Scenes::Drama::DramaDef {

// A script writes effects on people with where they belong.
inline constexpr const char *EMO_POS_HEAD = "_head", *EMO_POS_BODY = "_body";
inline constexpr const char *EMO_BREATH_C_PREFAB_NAME = "eff_adfa_breath_00_c_head",
                            *EMO_BREATH_L_PREFAB_NAME = "eff_adfa_breath_00_l_head",
                            *EMO_BREATH_R_PREFAB_NAME = "eff_adfa_breath_00_r_head";

// Who speaks, besides the idols.
namespace CharaID {
inline constexpr const char *PLAYER = "PLAYER", *EX01 = "X1", *EX02 = "X2", *SUB = "SUB", *OTHER = "OTHER",
                            *SYSTEM = "SYSTEM";
}

// The colour of a speaker's name plate.
namespace TxtWinColor {
inline constexpr const char *PLAYER = "#424445FF", *EX = "#38c4FFFF", *OTHER = "#9B9B9BFF", *A = "#0045DEFF",
                            *B = "#F81E0BFF", *C = "#D2A000FF", *D = "#47266eff", *E = "#908BB8FF";
}

}  // namespace Vexa::Scenes::Drama::DramaDef
