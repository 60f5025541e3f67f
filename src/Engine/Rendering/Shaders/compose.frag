in vec2 uv;

out vec4 result;

// Glow, grey-scale, vignette, blur; then 1 where the picture covers all.
uniform vec4 material[5];
uniform sampler2D mainTexture;
uniform sampler2D glowTexture;
uniform sampler2D blurTexture;

//SURFACE

void main()
{
    vec4 c = texture(mainTexture, uv);
#ifdef BLUR
    c = mix(c, texture(blurTexture, uv), material[0].w);
#endif
    float covered = max(c.a, material[1].x);
#ifdef GLOW
    vec3 glow = texture(glowTexture, uv).rgb * material[0].x;
    c.rgb += glow * (1.0 - c.rgb * 0.6);
#endif
#ifdef COLORED
    c.rgb = mix(c.rgb, vec3(dot(c.rgb, vec3(0.3, 0.59, 0.11))), material[0].y);
    vec2 off = uv - 0.5;
    c.rgb *= 1.0 - material[0].z * smoothstep(0.15, 0.75, dot(off, off) * 1.6);
#endif
    result = vec4(c.rgb, covered);
}
