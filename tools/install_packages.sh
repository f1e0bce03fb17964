#!/bin/sh
# Installs the packages of packages.txt that are missing. When none is, it asks nothing and takes no time.
set -eu

installed=$(dpkg-query -W -f '${db:Status-Status} ${Package}\n' | sed -n 's/^installed //p' | tr '\n' ' ')
missing=
for entry in $(sed 's/#.*//' "$(dirname "$0")/packages.txt"); do
  case " $installed" in *" ${entry%:*} "*) continue ;; esac
  case $entry in *:*) command -v "${entry#*:}" >/dev/null && continue ;; esac
  missing="$missing ${entry%:*}"
done
[ -n "$missing" ] || exit 0

echo "Installing:$missing"
[ "$(id -u)" = 0 ] && sudo= || sudo=sudo
$sudo apt-get update -qq
$sudo env DEBIAN_FRONTEND=noninteractive apt-get install -y -qq --no-install-recommends $missing
