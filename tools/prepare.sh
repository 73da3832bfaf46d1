# Shared by ./play and ./test: sees to it that everything in packages.txt is installed.
# Sourced from the top folder.

missing_packages() {
    sed 's/#.*//' packages.txt | while read -r package; do
        [ -n "$package" ] || continue
        [ "$(dpkg-query -W -f='${db:Status-Status}' "$package" 2>/dev/null)" = installed ] || echo "$package"
    done
}

install_packages() {
    if ! command -v dpkg-query >/dev/null || ! command -v apt-get >/dev/null; then
        echo "This system has no apt-get. Kestravin is built on Debian 12; elsewhere install the counterparts of the packages in packages.txt, then: cmake --preset game && cmake --build --preset game" >&2
        return 1
    fi
    local missing as_root=()
    missing=$(missing_packages)
    [ -n "$missing" ] || return 0
    echo "Installing what is missing:" $missing
    if [ "$(id -u)" != 0 ]; then
        if ! command -v sudo >/dev/null; then
            echo "These packages can only be installed by root, and there is no sudo here. Ask for: apt-get install" $missing >&2
            return 1
        fi
        as_root=(sudo)
    fi
    # The lists may be old or empty on a fresh machine: refresh them before installing.
    "${as_root[@]}" apt-get -qq update &&
        "${as_root[@]}" env DEBIAN_FRONTEND=noninteractive \
            apt-get -qq install -y --no-install-recommends $missing >/dev/null || {
        echo "Installing failed. The packages are needed before the game can be built:" $missing >&2
        return 1
    }
}

# build game: the optimised game in build/. build test: the tests, with sanitizers, in build-test/.
build() {
    local folder=build
    [ "$1" = game ] || folder=build-$1
    [ -f "$folder/build.ninja" ] || cmake --preset "$1"
    cmake --build --preset "$1"
}
