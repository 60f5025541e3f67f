// Lets zombies be seen at night.

void finishSurface(inout Surface s) { }

void finishLight(inout Surface s, inout vec3 light)
{
    vec3 toEye = eye.xyz - worldPosition;
    float away = length(toEye);
    float edge = 1.0 - clamp(dot(s.normal, toEye / away), 0.0, 1.0);
    // From afar he would be as blue and dark as the houses behind him, so there his sallow skin and worn clothes show by themselves. Near by a
    // little of it is left, or he would be a black cut-out in the shade.
    float bright = dot(s.color, vec3(0.3, 0.59, 0.11));
    light += (light * 1.5 + vec3(0.11, 0.135, 0.025) * (0.25 + sqrt(bright))) * clamp((away - 5.0) * 0.1, 0.3, 1.0);
    // The moon shines from above, so heads and shoulders stand out of the night, from afar the more so, and the rest stays in it.
    // So does who lies on the square: his whole front looks up, and the dead would be the brightest there.
    float shone = edge * edge * edge * smoothstep(-0.15, 0.55, s.normal.y) * smoothstep(0.5, 1.0, worldPosition.y) * (1.0 + clamp((away - 7.0) * 0.2, 0.0, 1.0));
    light += vec3(0.625, 0.885, 1.2) * shone;
}
