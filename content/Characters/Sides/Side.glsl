// Tells friend from foe by what a fighter wears and by the light around him: a foe's are red, a friend's blue.

// 0 for a friend.
uniform float isFoe;

// 0 for skin, hair, masks and what is in hand: they keep their colours, and have less of the light.
uniform float isClothing = 1.0;

// Brightness to the eye.
#define BRIGHT vec3(0.3, 0.59, 0.11)

#define SIDE (isFoe > 0.5 ? vec3(0.8836, 0.0064, 0.0025) : vec3(0.2304, 0.5184, 1.0))

// 0 without perspective: there nothing is far and nobody a target, and clothes on show keep their colours.
float inMatch;

float away;
float near;

// Shares of a vest, pads or boots, and of a chest.
float gear;
float chest;

// A foe's red has tones of its own: mixed with red, blue would be violet. None is as dark as a red barn, nor as light as a red wall in the sun,
// or he would be lost before them. A friend's blue is lighter, for those who can't tell red.
vec3 sideOf(vec3 cloth)
{
    float most = max(cloth.r, max(cloth.g, cloth.b)) + 0.001;
    float pale = min(cloth.r, min(cloth.g, cloth.b)) / most;
    return isFoe > 0.5
        ? (sqrt(most) * 0.28 + 0.12) * mix(vec3(1.0, 0.02, 0.015), vec3(1.0, 0.12, 0.09), pale)
        : (sqrt(most) * 0.38 + 0.42) * mix(vec3(0.06, 0.4, 1.0), vec3(0.26, 0.62, 1.0), pale);
}

// Near by, clothes are to be seen, and only as bright as their side's colour. Sleeves and trousers lean towards their own, so a blue may be
// violet or turquoise, and a red crimson or orange. The chest shows its own. Both do so the less, the more of the other side's colour is in it.
vec3 dressed(vec3 cloth, vec3 side)
{
    float others = isFoe > 0.5 ? 1.0 - cloth.r / (cloth.b + 0.001) : 1.5 - 3.0 * max(cloth.g, cloth.b) / (cloth.r + 0.001);
    others = clamp(others, 0.0, 1.0);
    float bright = dot(side, BRIGHT);
    float grey = dot(cloth, BRIGHT);
    vec3 own = cloth * (bright / (grey + 0.002));
    vec3 hue = side - bright;
    vec3 leaning = own - bright;
    leaning = side + (0.5 - 0.35 * others) * (leaning - hue * (dot(leaning, hue) / dot(hue, hue)));
    // Its pattern is as clear as on the hanger.
    return max(vec3(0.0), mix(leaning, own * (0.6 + 0.5 * sqrt(grey)), chest * (1.0 - others)));
}

// What is worn over the clothes is of no side: dark, or a fighter would look dipped in paint.
vec3 geared(vec3 cloth)
{
    float grey = dot(cloth, BRIGHT);
    return mix(vec3(grey), cloth, 0.85) * (0.75 / (1.0 + 8.0 * grey)) + SIDE * 0.015;
}

void finishSurface(inout Surface s)
{
    inMatch = min(1.0, length(vec3(viewProjection[0][3], viewProjection[1][3], viewProjection[2][3])));
    away = length(eye.xyz - worldPosition);
    near = mix(1.0, clamp((12.0 - away) * 0.2, 0.0, 1.0), inMatch);
    float worn = isClothing * inMatch;
#ifdef TRANSPARENT
    float share = 1.0;
#else
    // Cloth is solid: the opacity of its picture is how much it takes on of its side's colour. Gear has none, a chest half.
    float share = s.alpha;
#endif
    // From afar only the side matters.
    gear = clamp(1.0 - 2.0 * share, 0.0, 1.0) * worn * (1.0 - clamp((away - 12.0) / 16.0, 0.0, 1.0));
    chest = 0.9 - 0.9 * abs(2.0 * share - 1.0);
    vec3 side = sideOf(s.color);
    side = mix(side, dressed(s.color, side), near);
    s.color = mix(s.color, mix(side, geared(s.color), gear), worn);
}

void finishLight(inout Surface s, inout vec3 light)
{
    float worn = isClothing * inMatch;
    float strength = (isFoe > 0.5 ? 0.5 : 0.44) * (isClothing > 0.5 ? 1.0 : 0.4);
    float ungeared = strength * (1.0 - 0.8 * gear);
    float closed = 1.0 - near;
    float edge = 1.0 - clamp(dot(s.normal, (eye.xyz - worldPosition) / away), 0.0, 1.0);
    float edge2 = edge * edge;
    float outline = strength * edge * edge2 * mix(edge2, 1.0, closed);
    // From afar the light also draws the whole towards its colour.
    float afar = clamp((away - 10.0) / 28.0, 0.0, 1.0) * inMatch;
    float drawn = min(0.75, strength * (0.22 + 1.3 * afar)) * (1.0 - 0.8 * gear) * inMatch;
    vec3 drawnTo = SIDE * (0.12 * afar + dot(light, vec3(0.5, 0.9, 0.4)));
    if (isFoe > 0.5)
    {
        // Near by, where clothes are to be seen, only his outline shines. Then it closes in and covers the whole.
        float reddened = smoothstep(0.0, 0.3, edge - mix(0.35, -0.3, closed));
        // His clothes shine by themselves, from afar the more so, and end in a pale line, or he would be lost before a red wall.
        light = mix(light, drawnTo, drawn * reddened) + SIDE * (ungeared * ((0.12 + 0.12 * closed) * worn * reddened + 0.14 * afar));
        light += vec3(1.7, 1.05, 0.8) * (outline * (1.0 + 2.0 * edge2 * closed));
        s.kept = min(1.0, strength * 2.2) * max(reddened, worn);
    }
    else
    {
        // A friend also grows lighter there, so that both sides differ without their colours.
        float lighter = 1.0 + 0.7 * afar;
        light = mix(light, drawnTo * lighter, drawn) + SIDE * (lighter * (ungeared * (0.06 * inMatch + 0.14 * afar) + 1.2 * outline));
        s.kept = min(1.0, strength * 2.2);
    }
}
