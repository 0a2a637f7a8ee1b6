#pragma once

// The opacity that shaders of characters, layers and effects have in common.
inline constexpr const char* kModelOpacity = "_ModelOpacity";
