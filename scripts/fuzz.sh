#!/usr/bin/env bash
# Looks for bytes from the network that break something, for 10 seconds or as many as told: scripts/fuzz.sh 600
# What it finds it keeps in tests/net/failed, and the ordinary tests replay it from then on.
set -euo pipefail
cd "$(dirname "$0")/.."
packages=(clang libclang-rt-dev)
source scripts/setup.sh
build fuzz frames_fuzz -DCMAKE_CXX_COMPILER=clang++ -DCMAKE_BUILD_TYPE=RelWithDebInfo

# It begins with frames that are right, each as a stream (0), as a reply (1) and as a request (2).
corpus=build/fuzz/corpus
mkdir -p $corpus
bytes() { printf "$(sed 's/../\\x&/g' <<<"$1")"; }
n=0
while read -r line; do
  n=$((n + 1)) frame=${line##*$'\t'}
  bytes "00$frame" >$corpus/stream$n
  bytes "01${frame:8}" >$corpus/reply$n
  bytes "02${frame:8}" >$corpus/request$n
done <tests/net/frames/frames.txt

if ! build/fuzz/frames_fuzz -max_total_time="${1:-10}" -timeout=10 -rss_limit_mb=2048 -max_len=65536 \
  -artifact_prefix=tests/net/failed/ $corpus tests/net/failed &>build/fuzz.log; then
  tail -n 60 build/fuzz.log >&2
  exit 1
fi
grep '^Done' build/fuzz.log
