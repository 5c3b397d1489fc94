#!/bin/sh
# compile_cached.sh SOURCE_FOLDER COMPILER ARGUMENT...: asks the compiler cache, which hits across checkouts: paths below
# the source folder are hashed relative to it.
export CCACHE_BASEDIR="$1" CCACHE_NOHASHDIR=1 CCACHE_DEPEND=1
export CCACHE_SLOPPINESS=pch_defines,time_macros
# Or it reads the large precompiled headers again for each file, which takes ten times as long as all else.
export CCACHE_INODECACHE=1
shift
# An old precompiled header would count as part of the source of the new one, which then is never found.
for argument; do
    case $argument in *.gch) rm -f "$argument" ;; esac
done
exec ccache "$@"
