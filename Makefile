# make          builds build/release/brimvale with its pictures and sounds
# make play     and starts it; ARGS="--language en" reaches the game
# make test     format and layers, tests and asset check; with CI=true also the tests under the sanitizers
# make debug    the game for a debugger, in build/debug
# make format   formats the sources
# make bench    our engine beside its peers
#
# Each of them first installs what is missing (tools/packages.txt).

JOBS ?= $(shell nproc)
CTEST = ctest --parallel $(JOBS) --output-on-failure --no-tests=error --timeout 900 --test-dir

.PHONY: game play test check format debug bench packages clean
.NOTPARALLEL:

game: build/release/build.ninja
	@ninja -C build/release -j$(JOBS) brimvale

play: game
	@build/release/brimvale $(ARGS)

test: check build/release/build.ninja $(if $(filter true,$(CI)),build/sanitize/build.ninja)
	@ninja -C build/release -j$(JOBS)
	@$(CTEST) build/release
	@build/release/asset_check
ifeq ($(CI),true)
	@ninja -C build/sanitize -j$(JOBS)
	@$(CTEST) build/sanitize
endif

check: packages
	@tools/check_sources.py

format: packages
	@tools/check_sources.py --format

debug: build/debug/build.ninja
	@ninja -C build/debug -j$(JOBS) brimvale

bench: build/release/build.ninja
	@bench/run.py

packages:
	@tools/install_packages.sh

build/%/build.ninja: | packages
	@cmake --preset $*

clean:
	rm -rf build
