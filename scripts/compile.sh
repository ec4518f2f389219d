#!/bin/sh
# compile.sh warnings|strict COMPILER...: CMake runs the compiler with this. With ccache a second clone, wherever it
# lies, builds in seconds. "strict" fails if the compiler has anything to say; -Werror would do so too, but shares no
# results with builds by hand.
kind=$1
shift
export CCACHE_BASEDIR="${0%/scripts/*}" CCACHE_NOHASHDIR=1 CCACHE_ABSSTDERR=1
# The precompiled header needs this slackness, and an old one in the new one's place would count as part of its source.
export CCACHE_SLOPPINESS=pch_defines,time_macros,include_file_mtime,include_file_ctime,locale
all=$* made=${all##* -o }
case "$all" in *"-x c++-header"*) rm -f "${made%% *}" ;; esac

ccache=$(command -v ccache)
[ "$kind" = strict ] || exec $ccache "$@"
said=$($ccache "$@" 2>&1) && [ -z "$said" ] && exit
printf '%s\n' "$said" >&2
exit 1
