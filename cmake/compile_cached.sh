#!/bin/sh
# compile_cached.sh SOURCE_FOLDER COMPILER ARGUMENT...: asks the compiler cache, which hits across checkouts: paths below
# the source folder are hashed relative to it.
export CCACHE_BASEDIR="$1" CCACHE_NOHASHDIR=1 CCACHE_DEPEND=1
export CCACHE_SLOPPINESS=pch_defines,time_macros
# Or it reads the large precompiled headers again for each file, which takes ten times as long as all else.
export CCACHE_INODECACHE=1
shift
for argument; do
    case $argument in
        *.gch)
            # An old precompiled header would count as part of the source of the new one, which then is never found. And in
            # a new checkout that source is only just written, which else keeps the header, and all that use it, out.
            rm -f "$argument"
            CCACHE_SLOPPINESS=$CCACHE_SLOPPINESS,include_file_mtime,include_file_ctime
            ;;
    esac
done
exec ccache "$@"
