in vec3 worldPosition;
in vec3 worldNormal;
in vec2 uv;
in vec4 shade;
flat in vec4 rim;

out vec4 result;

// Colour and opacity; metal, roughness, 1 where it only adds light; glow; moving texture (vertex stage); unused.
uniform vec4 material[5];
uniform sampler2D mainTexture;
uniform sampler2DShadow shadowTexture;

struct Surface
{
    vec3 color;
    float alpha;
    float metal;
    float roughness;
    vec3 glow;
    vec3 normal;
    float kept; // share of its colours that stays in a picture that loses them
};

//SURFACE

// Glow from which on a thing keeps its colours in a picture that loses them, as what tells the sides does. So little is not seen to glow.
#define KEPT 0.12

#ifdef SHADOWS
// Shadow texels between a surface and where its shadow is looked up, or it would lie in its own.
#ifdef SOFTSHADOWS
#define SHADOWLIFT 2.2
#else
#define SHADOWLIFT 1.5
#endif

float sunlightAt(vec3 normal, float facing)
{
    // Light that grazes a wall draws the texels of a shadow out into a comb. There the shadow of what stands out but little, as a lid, is left away.
    float lift = horizonColor.w * SHADOWLIFT * clamp(11.0 - 26.0 * facing, 1.0, 2.7);
    vec3 lifted = worldPosition + normal * lift + sunDirection.xyz * mode.z;
#ifndef TRANSPARENT
    // The wind moves leaves and flags away from where they were when their shadow was drawn.
    lifted += sunDirection.xyz * ((1.0 - shade.a) * 0.4);
#endif
    vec4 at = shadowMatrix * vec4(lifted, 1.0);
    vec3 place = at.xyz;
    vec2 edge = abs(place.xy * 2.0 - 1.0);
    float inside = clamp((1.0 - max(edge.x, edge.y)) * 8.0, 0.0, 1.0);
    if (inside <= 0.0 || place.z >= 1.0)
        return 1.0;
#ifdef SOFTSHADOWS
    // A tent five texels wide, read by nine taps between texels: an even slope, or slanting edges show stairs.
    vec2 size = vec2(textureSize(shadowTexture, 0));
    vec2 texel = place.xy * size + 0.5;
    vec2 corner = (floor(texel) - 0.5) / size;
    vec2 s = fract(texel);
    vec2 weight[3] = vec2[](4.0 - 3.0 * s, vec2(7.0), 1.0 + 3.0 * s);
    vec2 tap[3] = vec2[]((3.0 - 2.0 * s) / weight[0] - 2.0, (3.0 + s) / 7.0, s / weight[2] + 2.0);
    float light = 0.0;
    for (int y = 0; y < 3; y++)
        for (int x = 0; x < 3; x++)
            light += weight[x].x * weight[y].y * texture(shadowTexture, vec3(corner + vec2(tap[x].x, tap[y].y) / size, place.z));
    light /= 144.0;
#else
    float light = texture(shadowTexture, place);
#endif
    return 1.0 - (1.0 - light) * inside * sunDirection.w;
}
#endif

#ifdef ONSHOW
// Nearly white light, as bright as it is: an evening would give every paint another colour.
vec3 daylight(vec3 light)
{
    return mix(light, vec3(dot(light, vec3(0.3, 0.59, 0.11))), 0.85);
}

// A broad lamp above the viewer's left shoulder and a narrow one at his right.
vec3 mirroredAt(vec3 direction)
{
    float right = dot(direction, normalize(vec3(viewProjection[0][0], viewProjection[1][0], viewProjection[2][0])));
    float up = dot(direction, normalize(vec3(viewProjection[0][1], viewProjection[1][1], viewProjection[2][1])));
    float broad = smoothstep(0.2, 0.4, up) * (1.0 - smoothstep(0.8, 0.95, up)) * (1.0 - smoothstep(0.1, 0.35, right));
    float narrow = smoothstep(0.6, 0.68, right) * (1.0 - smoothstep(0.82, 0.9, right)) * smoothstep(-0.6, -0.3, up);
    return daylight(skyAt(direction)) * 0.7 + vec3(1.5, 1.4, 1.25) * broad + vec3(0.55, 0.75, 1.0) * narrow;
}
#else
#define daylight(light) (light)
#define mirroredAt skyAt
#endif

#ifdef RIM
// Brightness to the eye.
#define BRIGHT vec3(0.3, 0.59, 0.11)

// What a foe wears is red in tones of its own: mixed with red, blue would be violet. None is as dark as a red barn, nor as light as a
// red wall in the sun, or he would be lost before them.
vec3 foes(vec3 cloth)
{
    float most = max(cloth.r, max(cloth.g, cloth.b)) + 0.001;
    float pale = min(cloth.r, min(cloth.g, cloth.b)) / most;
    return (sqrt(most) * 0.28 + 0.12) * mix(vec3(1.0, 0.02, 0.015), vec3(1.0, 0.12, 0.09), pale);
}

// What a friend wears is blue, and lighter than a foe's, for those who can't tell red.
vec3 friends(vec3 cloth)
{
    float most = max(cloth.r, max(cloth.g, cloth.b)) + 0.001;
    float pale = min(cloth.r, min(cloth.g, cloth.b)) / most;
    return (sqrt(most) * 0.38 + 0.42) * mix(vec3(0.06, 0.4, 1.0), vec3(0.26, 0.62, 1.0), pale);
}

// Near by, clothes are to be seen, and only as bright as their side's colour. Sleeves and trousers lean towards their own, so a blue may be
// violet or turquoise, and a red crimson or orange. The chest shows its own. Both do so the less, the more of the other side's colour is in it.
vec3 dressed(vec3 cloth, vec3 side, float others, float chest)
{
    float bright = dot(side, BRIGHT);
    float grey = dot(cloth, BRIGHT);
    vec3 own = cloth * (bright / (grey + 0.002));
    vec3 hue = side - bright;
    vec3 leaning = own - bright;
    leaning = side + (0.5 - 0.35 * others) * (leaning - hue * (dot(leaning, hue) / dot(hue, hue)));
    // Its pattern is as clear as on the hanger.
    return max(vec3(0.0), mix(leaning, own * (0.6 + 0.5 * sqrt(grey)), chest * (1.0 - others)));
}

// What is worn over the clothes, as a vest, pads and boots, is of no side: dark, or a fighter would look dipped in paint.
vec3 geared(vec3 gear)
{
    float grey = dot(gear, BRIGHT);
    return mix(vec3(grey), gear, 0.85) * (0.75 / (1.0 + 8.0 * grey)) + rim.rgb * 0.015;
}
#endif

void main()
{
    Surface s;
    vec4 base = material[0];
#ifdef TEXTURED
    vec4 texel = texture(mainTexture, uv);
#ifdef CUTOUT
    if (texel.a < 0.5)
        discard;
#endif
    base *= vec4(texel.rgb * texel.rgb, texel.a);
#endif
    s.color = base.rgb * shade.rgb;
    s.alpha = base.a * shade.a;
    s.metal = material[1].x;
    s.roughness = material[1].y;
    s.glow = material[2].rgb;
    s.normal = normalize(gl_FrontFacing ? worldNormal : -worldNormal);
    s.kept = 0.0;
    surface(s);
#ifdef FINISHED
    finishSurface(s);
#endif

    vec3 toEye = eye.xyz - worldPosition;
    float away = length(toEye);
    toEye /= away;

#ifdef UNLIT
    vec3 light = s.color + s.glow;
#else
#ifdef RIM
    // Sides are told by what fighters wear. Skin, hair and amber glows are no side, and a weak rim leaves all colours as they are.
    // Without perspective nothing is far, and nobody a target: clothes on show keep their colours.
    float depth = min(1.0, length(vec3(viewProjection[0][3], viewProjection[1][3], viewProjection[2][3])));
    // Its colour says what the rim tells: red is a foe's, blue a friend's, and pale blue the moon's, as on zombies. All others are of no side.
    bool isRed = rim.r > rim.g * 8.0;
    bool isBlue = rim.b > rim.r;
    bool isMoons = isBlue && rim.r > rim.b * 0.4;
    float worn = clamp(rim.a * 5.0 - 1.2, 0.0, 1.0) * depth;
    float near = mix(1.0, clamp((12.0 - away) * 0.2, 0.0, 1.0), depth);
    // A solid thing needs no opacity, so clothes tell with it what they are: none for gear, half for what shows its own colour. From afar only
    // the side matters.
    float gear = 0.0;
    float chest = 0.0;
#ifndef TRANSPARENT
    gear = clamp(1.0 - 2.0 * base.a, 0.0, 1.0) * worn * (1.0 - clamp((away - 12.0) / 16.0, 0.0, 1.0));
    chest = 0.9 - 0.9 * abs(2.0 * base.a - 1.0);
#endif
    if (isRed || isBlue)
    {
        vec3 side = isRed ? foes(s.color) : friends(s.color);
        float others = isRed ? 1.0 - s.color.r / (s.color.b + 0.001) : 1.5 - 3.0 * max(s.color.g, s.color.b) / (s.color.r + 0.001);
        side = mix(side, dressed(s.color, side, clamp(others, 0.0, 1.0), chest), near);
        s.color = mix(s.color, mix(side, geared(s.color), gear), worn);
    }
#endif
    vec3 n = s.normal;
    vec3 toSun = sunDirection.xyz;
    float facing = dot(n, toSun);
    float sun = max(0.0, facing);
#ifdef SHADOWS
    if (sun > 0.0)
        sun *= sunlightAt(n, facing);
#endif

    // Cool from above, warm from the ground, and a little more from the sun's side of the sky.
    float up = n.y * 0.5 + 0.5;
    vec3 above = mix(skyColor.rgb, horizonColor.rgb, 0.45) * skyColor.w;
    vec3 around = mix(groundColor.rgb * groundColor.w, above, up * up * (3.0 - 2.0 * up));
    // Walls throw the sun's warmth back, so even in the shade each side of a thing has a colour of its own.
    around *= mix(vec3(0.82, 0.89, 1.02), vec3(1.24, 1.13, 1.0), facing * 0.5 + 0.5);

    around = daylight(around);
    vec3 sunlight = daylight(sunColor.rgb) * sun;
    vec3 arriving = around + sunlight;
#ifdef LAMPS
    for (int i = 0; i < int(mode.y); i++)
    {
        vec3 toLamp = lamps[i * 2].xyz - worldPosition;
        float distance = dot(toLamp, toLamp);
        float reach = lamps[i * 2].w;
        float fade = max(0.0, 1.0 - distance / (reach * reach));
        arriving += daylight(lamps[i * 2 + 1].rgb) * (fade * fade * max(0.0, dot(n, toLamp) * inversesqrt(distance) * 0.8 + 0.2) / (1.0 + distance));
    }
#endif
    float edge = 1.0 - clamp(dot(n, toEye), 0.0, 1.0);
    float edge2 = edge * edge;
    vec3 light = s.color * arriving * (1.0 - s.metal);
#ifdef WIND
    // Leaves let the sun through where one looks against it, the more the less of a crown lies behind them.
    if (shade.a < 1.0)
    {
        float against = max(0.0, -dot(toEye, toSun));
        float thin = min(1.0, (1.0 - shade.a) * 8.0) * (1.0 - 0.55 * abs(facing));
        light += s.color * daylight(sunColor.rgb) * (0.23 * thin * against * against);
    }
#endif

#ifdef SHINE
    vec3 gloss = mix(vec3(0.04 - 0.04 * mode.w), s.color, s.metal);
    float rough = max(0.08, s.roughness * s.roughness);
    vec3 halfway = normalize(toSun + toEye);
    float nh = max(0.0, dot(n, halfway));
    float lh = max(0.1, dot(toSun, halfway));
    float d = nh * nh * (rough * rough - 1.0) + 1.00001;
    light += gloss * sunlight * min(12.0, rough * rough / (d * d * lh * lh * (rough * 4.0 + 2.0)));
#ifdef REFLECTIONS
    vec3 seen = mix(mirroredAt(reflect(-toEye, n)), around, s.roughness);
#else
    vec3 seen = around;
#endif
    light += seen * (gloss + (max(vec3(1.0 - s.roughness), gloss) - gloss) * (edge2 * edge2 * edge));
#else
    light += s.color * arriving * s.metal * 0.8;
#endif
#ifdef RIM
    float closed = 1.0 - near;
    if (isMoons)
    {
        // From afar he would be as blue and dark as the houses behind him, so there his sallow skin and worn clothes show by themselves. Near by a
        // little of it is left, or he would be a black cut-out in the shade.
        float afar = clamp((away - 5.0) * 0.1, 0.3, 1.0);
        light += (light * 1.5 + vec3(0.11, 0.135, 0.025) * (0.25 + sqrt(dot(s.color, BRIGHT)))) * afar;
        // The moon shines from above, so heads and shoulders stand out of the night, and the rest stays in it.
        light += rim.rgb * (6.0 * rim.a * edge2 * edge * smoothstep(-0.15, 0.55, n.y) * (1.0 + closed));
    }
    else
    {
        // From afar, where only the side matters, the rim also draws the whole towards its colour.
        float afar = clamp((away - 10.0) / 28.0, 0.0, 1.0) * depth;
        // Near by, where clothes are to be seen, only a foe's outline shines. Then it closes in and covers the whole.
        float reddened = isRed ? smoothstep(0.0, 0.3, edge - mix(0.35, -0.3, closed)) : 1.0;
        float sided = 1.0 - 0.8 * gear;
        float drawn = min(0.75, rim.a * (0.22 + 1.3 * afar)) * reddened * sided * depth;
        // A blue rim also grows lighter there, so that both sides differ without their colours.
        vec3 side = rim.rgb * (isBlue ? 1.0 + 0.7 * afar : 1.0);
        light = mix(light, side * (0.12 * afar + dot(light, vec3(0.5, 0.9, 0.4))), drawn);
        // Clothes with a red rim shine by themselves, from afar the more so, and end in a pale line, or who wears them is lost before a red wall.
        light += side * (rim.a * sided * ((isRed ? (0.12 + 0.12 * closed) * worn * reddened : 0.06 * depth) + 0.14 * afar));
        light += (isRed ? vec3(1.7, 1.05, 0.8) * (edge + 2.0 * edge * edge2 * closed) : side * 1.2 * edge) * (rim.a * edge2 * mix(edge2, 1.0, closed));
        s.kept = min(1.0, rim.a * 2.2) * max(reddened, worn);
    }
#endif
#ifdef FINISHED
    finishLight(s, light);
#endif
    light += s.glow;
#endif

    float thickness = clamp((away - fog.z) * fog.x, 0.0, 8.0) * exp2(-max(0.0, worldPosition.y) / fog.y);
    float covered = min(fog.w, 1.0 - exp2(-thickness));
#ifdef UNLIT
    vec3 developed = mix(sqrt(max(light, 0.0)), develop(hazeAt(-toEye)), covered);
#else
    vec3 developed = develop(mix(light, hazeAt(-toEye), covered));
#endif

    float shining = clamp(max(s.glow.r, max(s.glow.g, s.glow.b)) * (1.0 - covered), 0.0, 1.0);
#ifdef TRANSPARENT
    // What adds light glows by it.
    float brightness = max(developed.r, max(developed.g, developed.b));
    result = vec4(developed * s.alpha, material[1].z > 0.5 ? 0.5 * brightness * s.alpha : s.alpha);
#else
    result = vec4(developed, mode.x > 0.5 ? 1.0 : max(shining, KEPT * s.kept));
#endif
}
