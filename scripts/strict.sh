#!/bin/sh
# Runs a compiler, and fails if it has anything to say. Unlike -Werror, this shares ccache's results with builds by hand.
said=$("$@" 2>&1) && [ -z "$said" ] && exit
printf '%s\n' "$said" >&2
exit 1
