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

// Glow from which on a thing keeps its colours in a picture that loses them. So little is not seen to glow.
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
    light = mix(light, rim.rgb * dot(light, vec3(0.5, 0.9, 0.4)), min(0.75, rim.a * 0.22));
    light += rim.rgb * (rim.a * (0.06 + 1.2 * edge2 * edge2 * edge));
    s.kept = min(1.0, rim.a * 2.2);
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
