#!/bin/sh
# compile.sh COMPILER ARGUMENT...: compiles, unless ccache has the result already.
# A precompiled header is made where no older one lies: ccache would take that for one of its sources, and then
# nothing that includes it would be found again.
for argument; do
  case $argument in *.gch) rm -f "$argument" ;; esac
done
export CCACHE_INODECACHE=1 CCACHE_SLOPPINESS=pch_defines,time_macros CCACHE_NOHASHDIR=1
CCACHE_BASEDIR=$(cd "$(dirname "$0")/.." && pwd) exec ccache "$@"
