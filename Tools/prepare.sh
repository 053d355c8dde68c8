# Sourced by play, check and the tools: builds a program, after installing what that needs.
set -euo pipefail
# By its real path: reached by another one, all would be compiled again.
cd -P "$(dirname "${BASH_SOURCE[0]}")/.."

say() { printf '\033[1m== %s\033[0m\n' "$*"; }

# build FOLDER TARGET [cmake options]. In a subshell: others may build here as soon as it ends.
build() (
    folder=$1 target=$2
    shift 2
    mkdir -p build
    exec {turn}<build
    # Another status than 1 says that folders can't be locked here at all.
    flock -n "$turn" || [ $? != 1 ] || { say "Waiting until another build in this folder has ended"; flock "$turn"; }
    # What somebody who builds here by hand deletes meanwhile doesn't count.
    foreign=$(find build ! -writable -exec test -e {} \; -print -quit 2>/dev/null || true)
    [ -z "$foreign" ] || { say "Root has built here: $foreign can't be written. Run: sudo rm -r build"; exit 1; }

    install_missing
    say "Building $target"
    # The compiler cache gives up without a home, and wherever it can't write: root may have filled some of its folders.
    { cache=$(ccache --get-config cache_dir) && mkdir -p "$cache" &&
        [ -z "$(find "$cache" -maxdepth 2 -type d ! -writable -print -quit)" ]; } 2>/dev/null ||
        export HOME=$PWD/build CCACHE_DIR=$PWD/build/ccache
    # A folder that was moved or copied since its last build has to be configured afresh.
    configure "$@" || configure --fresh "$@" || { cat "$folder.configure.log"; exit 1; }
    [ -t 1 ] || quiet=--quiet
    ninja -C "$folder" ${JOBS:+-j"$JOBS"} ${quiet:-} "$target"
)

configure() { cmake -G Ninja -S . -B "$folder" "$@" >"$folder.configure.log" 2>&1; }

install_missing() {
    local wanted missing root=""
    wanted=$(grep -v '^#' Tools/packages.txt)
    missing=$(for package in $wanted; do
        [[ $(dpkg-query -W -f='${Status}' ${package//|/ } 2>/dev/null) == *'ok installed'* ]] || echo "${package%%|*}"
    done)
    [ -n "$missing" ] || return 0
    if [ "$(id -u)" != 0 ]; then
        root=sudo
        if ! { command -v sudo && sudo -p "Your password, to install packages: " true; } >/dev/null; then
            say "You can't install packages here. Let root run this, then start again:"
            echo "apt-get update; apt-get install --no-install-recommends" $missing
            exit 1
        fi
    fi
    say "Installing:" $missing
    # Ctrl+C may end only a part of apt-get, which then complains of a source that can't be read. Behind sudo it reaches
    # nobody else, and only the status tells of it.
    trap 'exit 130' INT
    $root apt-get update -qq || {
        [ $? != 130 ] || exit 130
        say "Going on without the package lists that can't be read"
    }
    # Behind sudo, which hands on neither variables nor open files: a question that nobody sees would wait for ever.
    if ! $root env DEBIAN_FRONTEND=noninteractive sh -c \
        'apt-get install -y -qq --no-remove --no-install-recommends -o APT::Status-Fd=3 "$@" 3>&1 >&2' - $missing \
        2>build/packages.log | show_progress; then
        # Being quiet, it kept to itself which packages would have to go, and which can't have what they need.
        apt-get install -s --no-install-recommends $missing 2>/dev/null | grep '^Remv\|^ [^ ]' || true
        tail -n 20 build/packages.log
        say "Not everything could be installed. Try it by hand, then start again:"
        echo $root "apt-get install --no-install-recommends" $missing
        exit 1
    fi
}

# Shows on a terminal how far apt-get is. It must be heard to its end, even after Ctrl+C: without a listener it fails amid a
# package.
show_progress() {
    local kind percent what status=0
    trap 'status=130' INT
    while IFS=: read -r kind _ percent what; do
        # Other lines ask for a disc, for instance.
        [[ $kind != *status || ! -t 1 ]] || printf '\r\033[K%3d %% %s' "${percent%.*}" "${what:0:30}"
    done
    [ ! -t 1 ] || printf '\r\033[K'
    return $status
}

# build_look [optimised]: builds the program `look` and puts its path into $look. The one that was linked last has the
# least to compile, and ./check links one, too. That has the sanitizers on and runs at half the speed: what measures
# times asks for the optimised one.
build_look() {
    if [ "${1:-}" != optimised ] && [ build/check/look -nt build/look/look ]; then
        look=build/check/look
        build build/check look -DCHECKED=ON -DCMAKE_BUILD_TYPE=None
    else
        look=build/look/look
        build build/look look -DCMAKE_BUILD_TYPE=Release
    fi
}
