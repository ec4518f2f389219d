#!/usr/bin/env bash
# Kills game and server, damages files and fills disks for a minute or as many seconds as told, and then adds up
# what the player has: scripts/faults.sh 600
set -euo pipefail
cd "$(dirname "$0")/.."
unset LOCPATH  # with it, the C library leaks
source scripts/setup.sh
build test game_tests -DCMAKE_BUILD_TYPE=Debug -DPALISADE_SANITIZE=address
PALISADE_FAULTS=${1:-60} build/test/game_tests --gtest_filter='Faults.NothingIsLostOrCountedTwice'
