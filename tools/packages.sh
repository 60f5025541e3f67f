# Sourced by ./play and ./test: installs the system packages that are missing, or prints the one command that does.

export DOTNET_CLI_TELEMETRY_OPTOUT=1 DOTNET_NOLOGO=1 DOTNET_SKIP_FIRST_TIME_EXPERIENCE=1
# The SDK runs without the language package that a bare machine lacks.
export DOTNET_SYSTEM_GLOBALIZATION_INVARIANT=1
# Build processes that stay behind would keep a pipe open, and whoever reads it waiting.
export MSBUILDDISABLENODEREUSE=1

# The SDK keeps packages and settings in the home folder; services and containers often have none.
if [ ! -w "${HOME:-}" ]; then
    export HOME="$PWD/artifacts/home"
    mkdir -p "$HOME"
fi

# need PACKAGE ...: names, or ^patterns$ where releases name a package differently.
need() {
    command -v dpkg-query >/dev/null || return 0
    local missing
    mapfile -t missing < <(missing_of "$@")
    [ ${#missing[@]} -eq 0 ] && return 0

    local root=()
    if [ "$(id -u)" -ne 0 ]; then
        if ! sudo -n true 2>/dev/null; then
            local as_root="su -lc"
            command -v sudo >/dev/null && as_root="sudo sh -c"
            # Who has to ask somebody for it asks once, whatever he starts next.
            mapfile -t missing < <(missing_of "${game_packages[@]}" "${test_packages[@]}")
            echo "Some system packages are missing. This command installs them; then start again:" >&2
            echo "    $as_root \"apt-get update; apt-get install -y --no-install-recommends $(sed -E "s/\^[^ ]+/'&'/g" <<<"${missing[*]}")\"" >&2
            return 1
        fi
        root=(sudo -n)
    fi
    echo "Installing system packages: ${missing[*]}" >&2
    local log
    # A source that can't be reached may be one that isn't needed: the installation tells.
    if ! log=$("${root[@]}" apt-get update 2>&1; "${root[@]}" env DEBIAN_FRONTEND=noninteractive \
        apt-get -o DPkg::Lock::Timeout=300 install -y --no-install-recommends "${missing[@]}" 2>&1 </dev/null); then
        echo "$log" >&2
        return 1
    fi
}

missing_of() {
    local installed wanted
    installed=$(dpkg-query -W -f='${db:Status-Status} ${Package}\n' | sed -n 's/^installed //p')
    for wanted in "$@"; do
        grep -Eqx -- "$wanted" <<<"$installed" || echo "$wanted"
    done
}

need_dotnet() {
    if ! command -v dotnet >/dev/null; then
        echo "Sixfold needs the .NET 10 SDK: https://dotnet.microsoft.com/download" >&2
        return 1
    fi
}

# What the build downloads with, then what the window, its pictures and its sound load.
game_packages=(
    ca-certificates
    libgl1 libglx-mesa0 libgl1-mesa-dri libx11-6 libxext6 libxrandr2 libxinerama1 libxcursor1 libxi6
    libfontconfig1 '^libasound2(t64)?$'
)

# A screen without a display, and the hands that tests play with: mouse, keys, windows, signals.
test_packages=(xvfb xauth xdotool twm procps)
