#define UNLIT
// Arrows along x, in metres, brighter in their middle; the ribbon's edges stay soft.
void surface(inout Surface s)
{
    float aside = abs(uv.y - 0.5 - floor(uv.y - 0.5 + 0.5));
    float way = fract(uv.x / 0.9 + aside * 0.9);
    float arrow = smoothstep(0.0, 0.06, way) * (1.0 - smoothstep(0.34, 0.42, way));
    s.alpha *= mix(0.1, 0.85, arrow) * (1.0 - smoothstep(0.4, 0.5, aside));
}
