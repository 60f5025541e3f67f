// Curtains of light, whose colours drift from green to violet and which flare up one after the other.
void surface(inout Surface s)
{
    float drift = 0.5 + 0.5 * sin(6.2832 * uv.x * 0.5 + uv.y * 5.0 - eye.w * 0.8);
    float flare = 0.6 + 0.4 * sin(6.2832 * uv.x - eye.w * 1.3);
    s.glow = mix(vec3(0.05, 0.88, 0.6), vec3(0.32, 0.2, 1.0), drift) * s.alpha * flare;
}
