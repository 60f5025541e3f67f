in vec2 uv;

out vec4 result;

// Half a pixel of the smaller picture, then the factor.
uniform vec4 material[5];
uniform sampler2D mainTexture;

//SURFACE

vec4 take(vec2 shift)
{
    vec4 c = texture(mainTexture, uv + shift * material[0].xy);
#ifdef GLOWING
    // Opacity says how much glows; where it says what is covered, only the brightest does.
    return vec4(c.rgb * (material[0].w > 0.5 ? smoothstep(0.75, 1.0, max(c.r, max(c.g, c.b))) : c.a), 1.0);
#else
    return c;
#endif
}

void main()
{
#ifdef WIDEN
    result = (take(vec2(-2.0, 0.0)) + take(vec2(2.0, 0.0)) + take(vec2(0.0, -2.0)) + take(vec2(0.0, 2.0))
        + 2.0 * (take(vec2(-1.0)) + take(vec2(1.0)) + take(vec2(-1.0, 1.0)) + take(vec2(1.0, -1.0)))) / 12.0 * material[0].z;
#else
    result = take(vec2(0.0)) * 0.5 + (take(vec2(-1.0)) + take(vec2(1.0)) + take(vec2(-1.0, 1.0)) + take(vec2(1.0, -1.0))) * 0.125;
#endif
}
