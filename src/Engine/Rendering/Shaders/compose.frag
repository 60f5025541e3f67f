in vec2 uv;

out vec4 result;

// Glow, grey-scale, vignette, blur; then 1 where the picture covers all.
uniform vec4 material[5];
uniform sampler2D mainTexture;
uniform sampler2D glowTexture;
uniform sampler2D blurTexture;

//SURFACE

// Where the picture is as large as what is drawn into, its pixels need no search. That is for machines without a graphics card, which
// also go without the far pair below: one pixel in 250 shows it, and each costs time.
#ifdef EQUAL
#define PLACE(size) ivec2(gl_FragCoord.xy)
#else
#define PLACE(size) ivec2(uv * vec2(size))
#endif

#ifdef SMOOTH
float brightness(ivec2 shift)
{
    ivec2 size = textureSize(mainTexture, 0);
    return dot(texelFetch(mainTexture, clamp(PLACE(size) + shift, ivec2(0), size - 1), 0).rgb, vec3(0.3, 0.59, 0.11));
}

// A picture without samples has steps along its edges. Where brightness jumps, colour is taken from along the edge.
vec4 smoothed(vec4 c)
{
    vec2 texel = 1.0 / vec2(textureSize(mainTexture, 0));
    float a = brightness(ivec2(-1, 1)), b = brightness(ivec2(1)), d = brightness(ivec2(-1)), e = brightness(ivec2(1, -1));
    float middle = dot(c.rgb, vec3(0.3, 0.59, 0.11));
    float least = min(middle, min(min(a, b), min(d, e))), most = max(middle, max(max(a, b), max(d, e)));
    if (most - least < max(0.04, most * 0.1))
        return c;
    vec2 along = vec2(a + b - d - e, a + d - b - e);
    along = clamp(along / (min(abs(along.x), abs(along.y)) + (a + b + d + e) * 0.03 + 0.008), -6.0, 6.0) * texel;
    // What is covered goes with the colour, or the rim of whatever stands before another picture would be dotted.
    vec4 near = (texture(mainTexture, uv - along / 6.0) + texture(mainTexture, uv + along / 6.0)) * 0.5;
#ifdef EQUAL
    return near;
#else
    vec4 far = near * 0.5 + (texture(mainTexture, uv - along * 0.5) + texture(mainTexture, uv + along * 0.5)) * 0.25;
    float reached = dot(far.rgb, vec3(0.3, 0.59, 0.11));
    return reached < least || reached > most ? near : far;
#endif
}
#endif

void main()
{
#ifdef EQUAL
    vec4 c = texelFetch(mainTexture, PLACE(0), 0);
#else
    vec4 c = texture(mainTexture, uv);
#endif
#ifdef SMOOTH
    c = smoothed(c);
#endif
#ifdef BLUR
    c = mix(c, texture(blurTexture, uv), material[0].w);
#endif
    float covered = max(c.a, material[1].x);
#ifdef GLOW
    vec3 glow = texture(glowTexture, uv).rgb * material[0].x;
    c.rgb += glow * (1.0 - c.rgb * 0.6);
#endif
#ifdef COLORED
    // What glows keeps its colours, and so does what surfaces let keep them (KEPT there).
    c.rgb = mix(c.rgb, vec3(dot(c.rgb, vec3(0.3, 0.59, 0.11))), material[0].y * (1.0 - material[1].x * min(1.0, c.a / 0.12)));
    vec2 off = uv - 0.5;
    c.rgb *= 1.0 - material[0].z * smoothstep(0.15, 0.75, dot(off, off) * 1.6);
#endif
    result = vec4(c.rgb, covered);
}
