#!/usr/bin/env bash
# build.sh PRESET [TARGET...]: configures when that hasn't been done, and builds. Says something only when
# there is something to do.
set -euo pipefail
preset=$1
shift
folder=build/$preset
if [ ! -f "$folder/build.ninja" ]; then
  echo "Preparing the first build..."
  cmake --preset "$preset" >"$folder.log" 2>&1 || { cat "$folder.log"; exit 1; }
fi
targets=()
for target in "$@"; do targets+=(--target "$target"); done
cmake --build "$folder" "${targets[@]}" -- --quiet
