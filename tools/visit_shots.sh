#!/bin/sh
# Plays the visits of tests/plays/visits in Korean and English at 4:3, 16:9 and 21:9.
#
#   tools/visit_shots.sh [VISIT…]    pictures go to build/release/shots/visits/VISIT/LANGUAGE_SIZE/
set -eu
cd "$(dirname "$0")/.."
[ $# -gt 0 ] || set -- $(basename -s .play tests/plays/visits/*.play)

for visit; do
  for language in ko en; do
    for size in 960x720 1280x720 1680x720; do
      echo --play "tests/plays/visits/$visit.play" --language $language --size $size \
        --shots "build/release/shots/visits/$visit/${language}_$size"
    done
  done
done | xargs -L 1 -P "${JOBS:-4}" build/release/brimvale
