// The texture's opacity is heat. It breathes, and runs along the gun in slow waves.
void surface(inout Surface s)
{
    float wave = 0.5 + 0.5 * sin(6.2832 * (uv.x + 0.5 * uv.y) - eye.w * 1.7);
    float heat = s.alpha * (0.55 + 0.45 * wave);
    s.glow = vec3(1.9, 0.42, 0.05) * heat + vec3(0.9, 0.8, 0.35) * heat * heat * heat;
}
