// Two colours that drift through each other.
uniform vec4 from;
uniform vec4 to;

vec4 effect(vec4 color, vec2 place)
{
    float wave = place.x * 1.4 + place.y * 0.6 + 0.25 * sin(place.y * 5.0 + seconds * 0.9) - seconds * 0.22;
    vec3 tint = mix(from.rgb, to.rgb, 0.5 + 0.5 * sin(wave * 3.1416));
    return vec4(color.rgb * tint, color.a);
}
