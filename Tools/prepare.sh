# Sourced by play and check: installs what is missing and configures a build folder.
set -euo pipefail
cd "$(dirname "${BASH_SOURCE[0]}")/.."

say() { printf '\033[1m== %s\033[0m\n' "$*"; }

install_missing() {
    local wanted missing
    wanted=$(grep -v '^#' Tools/packages.txt)
    missing=$(for package in $wanted; do
        dpkg-query -W -f='${Status}' "$package" 2>/dev/null | grep -q 'ok installed' || echo "$package"
    done)
    [ -n "$missing" ] || return 0
    say "Installing:" $missing
    local root=""
    [ "$(id -u)" = 0 ] || root=sudo
    $root apt-get update -qq
    # Behind sudo, which hands on no variables: a question that nobody sees would wait for ever.
    $root env DEBIAN_FRONTEND=noninteractive apt-get install -y -qq --no-install-recommends $missing >/dev/null
}

# build FOLDER TARGET [cmake options]
build() {
    local folder=$1 target=$2
    shift 2
    say "Building $target"
    mkdir -p build
    cmake -G Ninja -S . -B "$folder" "$@" >"$folder.configure.log" 2>&1 || { cat "$folder.configure.log"; return 1; }
    ninja -C "$folder" ${JOBS:+-j"$JOBS"} "$target" --quiet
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
