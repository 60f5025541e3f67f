in vec3 direction;

out vec4 result;

void main()
{
    vec3 d = normalize(direction);
    // Where a scene has no ground, far land is lost in haze.
    vec3 color = d.y >= 0.0 ? skyAt(d) : mix(hazeAt(d), groundColor.rgb, 0.45 * clamp(-d.y * 2.0, 0.0, 1.0));
    // Brighter than what the same haze does to things, so that hills stand out against it.
    float low = 1.0 - clamp(d.y, 0.0, 1.0);
    color *= 1.04 + 0.34 * low * low * low;
    float toSun = max(0.0, dot(d, sunDirection.xyz));
    color += sunColor.rgb * (smoothstep(0.9993, 0.9997, toSun) * 6.0 + pow(toSun, 180.0) * 0.6 + pow(toSun, 14.0) * 0.12);
    // A trace of noise, or the gradient shows its steps.
    float noise = fract(52.9829189 * fract(dot(gl_FragCoord.xy, vec2(0.06711056, 0.00583715)))) - 0.5;
    result = vec4(develop(color) + noise / 255.0, mode.x > 0.5 ? 1.0 : 0.0);
}
