#!/bin/sh
# Writes into the given file which folder includes which, tests apart. The file changes only when that does.
cd "$(dirname "$0")/.." || exit
folders='platform framework game server app tools'
grep -rE --include='*.h' --include='*.cpp' '^#include "[a-z]+/' $folders |
  sed -E 's|/[^/:]*(_test\|_bench)\.cpp:|\1:|; s|/[^/:]*:|:|; s|/[^/]*"$||' | sort -u >"$1.new"
if cmp -s "$1.new" "$1"; then rm "$1.new"; else mv "$1.new" "$1"; fi
