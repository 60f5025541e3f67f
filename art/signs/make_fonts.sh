#!/bin/sh
# Makes content/Fonts from Debian's font packages, cut down to the letters the game's languages use.
# Needs python3-fonttools. The letters of Play stay as they came: its licence keeps the name for unchanged files.
set -eu
out=$(cd "$(dirname "$0")/../.." && pwd)/content/Fonts
tmp=$(mktemp -d)
trap 'rm -rf "$tmp"' EXIT

cd "$tmp"
apt-get download fonts-play fonts-noto-core fonts-noto-extra fonts-noto-cjk
for package in *.deb; do dpkg -x "$package" .; done
noto=usr/share/fonts/truetype/noto
cjk=usr/share/fonts/opentype/noto

subset() {
    source=$1 target=$2
    shift 2
    /usr/bin/python3 -m fontTools.subset "$source" --output-file="$out/$target" --no-hinting \
        --name-IDs='*' --name-legacy --notdef-outline --drop-tables+=DSIG,vhea,vmtx,VORG,BASE,meta "$@"
}

# Latin, Greek, Cyrillic and the signs people put into names.
latin=U+0020-007E,U+00A0-0304,U+0306-052F,U+1E00-1EFF,U+2000-20CF,U+2100-214F,U+2190-22FF,U+25A0-25FF,U+FB00-FB06,U+FFFD

# Symbols, kana and the 2,965 kanji of JIS level 1, plus whatever else the Japanese texts use.
japanese=$(/usr/bin/python3 - "$out/../Localization/text_JA.json" <<'P'
import json, sys
letters = {letter for entry in json.load(open(sys.argv[1], encoding='utf-8')) for letter in entry['text']}
for row in [1, 2, 4, 5, *range(16, 48)]:
    for cell in range(1, 95):
        letters.update(bytes([0xA0 + row, 0xA0 + cell]).decode('euc_jp', 'ignore'))
print(','.join(f'U+{ord(letter):04X}' for letter in sorted(letters) if letter > '\u2000'))
P
)

for weight in Regular SemiBold Bold; do
    subset $noto/NotoSans-$weight.ttf NotoSans-$weight.ttf --unicodes=$latin \
        --layout-features=kern,mark,mkmk,ccmp,locl,liga,calt,tnum,pnum,lnum,case
done
for weight in Regular Bold; do
    subset $noto/NotoSansThai-$weight.ttf NotoSansThai-$weight.ttf --unicodes='*' --layout-features='*'
    subset $cjk/NotoSansCJK-$weight.ttc NotoSansJP-$weight.otf --font-number=0 \
        --unicodes="$japanese,U+3000-30FF,U+31F0-31FF,U+FF00-FFEF" --layout-features=kern,ccmp,locl,liga,palt
    subset $cjk/NotoSansCJK-$weight.ttc NotoSansKR-$weight.otf --font-number=1 \
        --unicodes=U+AC00-D7A3,U+3131-318E,U+1100-1112,U+1161-1175,U+11A8-11C2 --layout-features=ccmp,locl,ljmo,vjmo,tjmo
done
cp usr/share/fonts/truetype/play/Play-Bold.ttf "$out/"
chmod 644 "$out"/*
