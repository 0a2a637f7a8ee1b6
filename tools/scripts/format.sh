#!/usr/bin/env bash
# Formats all code by .clang-format. With --check it changes nothing and names what isn't formatted.
# Each version of clang-format breaks lines in its own way, so everybody takes this one.
set -euo pipefail
cd "$(dirname "${BASH_SOURCE[0]}")/../.."
[ "${1:-}" = --check ] && how=(--dry-run -Werror) || how=(-i)
find app framework game platform server tools -name '*.h' -o -name '*.cpp' | xargs clang-format-19 "${how[@]}"
