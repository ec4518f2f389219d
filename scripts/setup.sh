# Sourced by ./play and ./test: installs what is missing on a Debian machine, and builds. `packages` can name more.

packages+=(
  g++ lld cmake ninja-build ccache pkg-config
  libsdl2-dev libsndfile1-dev libimgui-dev libfreetype-dev libfribidi-dev libutf8proc-dev libpng-dev
  libssl-dev libcurl4-openssl-dev zlib1g-dev libasio-dev libgtest-dev libbenchmark-dev nlohmann-json3-dev rapidjson-dev
  fonts-noto-core fonts-noto-cjk nodejs mawk
)

install_packages() {
  local missing=() package
  for package in "${packages[@]}"; do
    dpkg-query -W -f '${db:Status-Status}\n' "$package" 2>/dev/null | grep -qx installed || missing+=("$package")
  done
  [ ${#missing[@]} -eq 0 ] && return

  echo "Palisade needs these packages: ${missing[*]}" >&2
  local as_root=()
  if [ "$(id -u)" -ne 0 ]; then
    as_root=(sudo)
    # Only at a terminal can somebody type a password.
    if ! command -v sudo >/dev/null || ! { sudo -n true 2>/dev/null || { [ -t 0 ] && sudo -v; }; }; then
      echo "Install them with: su -c 'apt-get update; apt-get install -y --no-install-recommends ${missing[*]}'" >&2
      exit 1
    fi
  fi
  echo "Installing them" >&2
  # It waits for an upgrade that runs, and takes "g++" for nothing but a name.
  local options=(-o DPkg::Lock::Timeout=600 -o APT::Cmd::Pattern-Only=true) shown
  if [ -t 2 ]; then
    options+=(-o Dpkg::Progress-Fancy=1)  # how far it is
    exec {shown}>&2
  else
    options+=(-qq)
    exec {shown}>/dev/null
  fi
  # An old list of packages will do: one of apt's sources may be a disc that lies in a drawer.
  "${as_root[@]}" apt-get update "${options[@]}" >&"$shown" || true
  "${as_root[@]}" env DEBIAN_FRONTEND=noninteractive apt-get install -y "${options[@]}" --no-install-recommends \
    "${missing[@]}" >&"$shown" ||
    { echo "The packages could not be installed. Is this machine online? Then try again." >&2; exit 1; }
  exec {shown}>&-
}

# alone NAME COMMAND...: waits for whoever does the same just now, as another ./play that was started meanwhile.
alone() {
  exec 7>"build/$1.lock"
  shift
  flock --nonblock 7 || { echo "Waiting for another build" >&2; flock 7; }
  "$@" 7>&-
  exec 7>&-
}

# build FOLDER TARGETS [CMAKE OPTION...]: builds the targets in build/FOLDER, and shows how far it is.
build() { alone "$1" build_here "$@"; }

build_here() {
  local folder=build/$1 targets=$2
  shift 2
  set -- -S . -B "$folder" -G Ninja "$@"
  cmake "$@" >"$folder.log" 2>&1 ||
    { grep -q 'CMakeCache.txt directory' "$folder.log" && cmake --fresh "$@" >"$folder.log" 2>&1; } ||  # it was moved
    { cat "$folder.log" >&2; exit 1; }
  NINJA_STATUS="%p " ninja -C "$folder" $targets | mawk -W interactive -v folder="$folder" -v same_line="$([ -t 2 ] && echo 1)" '
    function end_line() { if (same_line && shown != "") printf "\n"; shown = "" }
    /^ninja: (Entering|no work)/ { next }
    !/^ *[0-9]+% / { end_line(); print; next }
    same_line ? $1 != shown : substr($1, 1, length($1) - 2) != substr(shown, 1, length(shown) - 2) {
      shown = $1
      printf same_line ? "\rBuilding %s: %s " : "Building %s: %s\n", folder, shown
      fflush()
    }
    END { end_line() }' >&2
}

mkdir -p build
foreign=$(find build ! -user "$(id -u)" ! -writable -printf '%u' -quit 2>/dev/null) || true  # others may build just now
if [ -n "$foreign" ]; then
  echo "Some of build/ is $foreign's, as after \"sudo ./play\". Remove it with: sudo rm -r '$PWD/build'" >&2
  exit 1
fi
alone packages install_packages

unset CXX  # the game is built by g++
# In a container for another user, nobody can write to the home.
kept=$(ccache --get-config cache_dir)
{ mkdir -p "$kept" && [ -w "$kept" ]; } 2>/dev/null || export CCACHE_DIR=$PWD/build/ccache
