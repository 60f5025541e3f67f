// A band of light that passes now and then.
uniform vec4 period;

vec4 effect(vec4 color, vec2 place)
{
    float at = fract(seconds / max(period.x, 0.1)) * 4.0 - 0.5;
    float band = 1.0 - smoothstep(0.0, 0.18, abs(place.x + place.y * 0.35 - at));
    return vec4(color.rgb + color.a * 0.45 * band, color.a);
}
