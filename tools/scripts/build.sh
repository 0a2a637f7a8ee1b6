#!/usr/bin/env bash
# build.sh PRESET [TARGET...]: builds what isn't up to date. One line on the terminal shows how far it is; what
# stays are the messages of compilers.
set -euo pipefail
preset=$1
shift
folder=build/$preset
mkdir -p build

show() {
  local line width
  width=$(tput cols 2>/dev/null || echo 80)
  while IFS= read -r line; do
    case $line in
      '['* | '-- '* | 'ninja: no work'*) [ ! -t 1 ] || printf '\r\e[K%s' "${line:0:width-1}" ;;
      *) [ ! -t 1 ] || printf '\r\e[K'; printf '%s\n' "$line" ;;
    esac
  done
  [ ! -t 1 ] || printf '\r\e[K'
}

if [ ! -f "$folder/build.ninja" ]; then
  echo "The first build takes a few minutes."
fi
if [ ! "$folder/build.ninja" -nt CMakePresets.json ]; then
  cmake --preset "$preset" >"$folder.log" 2>&1 || { cat "$folder.log"; exit 1; }
fi
cmake/includes.sh "$PWD/$folder/includes.txt"
cmake --build "$folder" ${@:+--target "$@"} 2>&1 | show
