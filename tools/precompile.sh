#!/bin/sh
# Compiles a header, and leaves a checksum of what it says beside the result: the result itself holds the checkout's path,
# so the compiler cache would take it for another one in every checkout.
set -eu
"$@"
for word; do
  [ "${last:-}" != -o ] || result=$word
  last=$word
done
"$@" -E -P -o - | sha1sum >"$result.sum"
