#define UNLIT
// Shines while it is yellow or orange; what has burned down to red is brown smoke.
void surface(inout Surface s)
{
    float heat = smoothstep(0.08, 0.25, s.color.g / max(s.color.r, 0.001));
    s.color = mix(s.color.r * vec3(0.60, 0.43, 0.31), s.color * (0.5 + 1.9 * max(s.color.r, s.color.g)), heat);
}
