# Sourced by ./play and ./test: installs the system packages that are missing, or prints the one command that does.

export DOTNET_CLI_TELEMETRY_OPTOUT=1 DOTNET_NOLOGO=1 DOTNET_SKIP_FIRST_TIME_EXPERIENCE=1
# The SDK runs without the language package that a bare machine lacks.
export DOTNET_SYSTEM_GLOBALIZATION_INVARIANT=1

# need PACKAGE[|OTHER NAME] ...
need() {
    command -v dpkg-query >/dev/null || return 0
    local wanted missing=() name
    for wanted in "$@"; do
        local found=
        for name in ${wanted//|/ }; do
            [ "$(dpkg-query -W -f='${db:Status-Status}' "$name" 2>/dev/null)" = installed ] && found=yes
        done
        [ -n "$found" ] || missing+=("$wanted")
    done
    [ ${#missing[@]} -eq 0 ] && return 0

    local root=()
    if [ "$(id -u)" -ne 0 ]; then
        if ! sudo -n true 2>/dev/null; then
            echo "Some system packages are missing. This command installs them; then start again:" >&2
            echo "    sudo apt-get update && sudo apt-get install -y --no-install-recommends ${missing[*]%%|*}" >&2
            return 1
        fi
        root=(sudo -n)
    fi
    echo "Installing system packages: ${missing[*]%%|*}" >&2
    "${root[@]}" apt-get update -qq >&2 || return 1
    local names=()
    for wanted in "${missing[@]}"; do
        # Of several names, the one this release has.
        for name in ${wanted//|/ }; do
            if apt-cache show "$name" >/dev/null 2>&1; then
                names+=("$name")
                break
            fi
        done
    done
    "${root[@]}" env DEBIAN_FRONTEND=noninteractive apt-get install -y -qq --no-install-recommends "${names[@]}" >/dev/null
}

need_dotnet() {
    if ! command -v dotnet >/dev/null; then
        echo "Sixfold needs the .NET 10 SDK: https://dotnet.microsoft.com/download" >&2
        return 1
    fi
}

# What the window, its pictures and its sound load.
window_packages=(libgl1 libglx-mesa0 libgl1-mesa-dri libx11-6 libxext6 libxrandr2 libxinerama1 libxcursor1 libxi6 libfontconfig1 "libasound2|libasound2t64")
