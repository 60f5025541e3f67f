#define UNLIT
// White where the texture is brightest, and of its own colour towards the tips.
void surface(inout Surface s)
{
    float heat = max(s.color.r, max(s.color.g, s.color.b));
    vec3 hue = s.color / max(heat, 0.01);
    s.color = mix(hue * (0.9 + heat), vec3(2.6), smoothstep(0.3, 0.9, heat));
}
