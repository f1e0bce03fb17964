#!/bin/sh
# Compiles with the compiler cache. That would tell a precompiled header by its bytes, which hold the checkout's path: it
# is told to read the checksum beside it instead, so that all checkouts on a machine share what one has compiled.
for word; do
  if [ "${last:-}" = -include-pch ]; then
    export CCACHE_IGNOREHEADERS="${word#"$PWD"/}" CCACHE_EXTRAFILES="$word.sum"
  fi
  last=$word
done
exec ccache "$@"
