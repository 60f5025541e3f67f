layout(std140) uniform Frame
{
    mat4 viewProjection; // of places as seen from the eye: far from the world's middle a number is too coarse for thin things
    mat4 shadowMatrix;
    vec4 eye;            // 0 for shadows; w: seconds, for what moves by itself
    vec4 sunDirection;   // towards the sun; w: how much of its light a shadow takes
    vec4 sunColor;       // w: exposure
    vec4 skyColor;       // w: strength of the light from above
    vec4 horizonColor;   // w: size of a shadow texel in metres
    vec4 groundColor;    // w: strength of the light from below
    vec4 fog;            // density, height at which it is half as thick, distance it begins at, most it covers
    vec4 mode;           // x: opacity keeps what is covered, not what glows; y: number of lamps; z: how near a shadow's thrower is overlooked; w: share of its gloss that paint loses
    vec4 lamps[8];       // place and reach, then colour
};

// Brightness as a film takes it, ready for the screen.
vec3 develop(vec3 light)
{
    vec3 c = max(vec3(0.0), light * sunColor.w);
    // The brighter a colour, the more of it reaches all three layers: a sunlit red wall grows pale instead of glaring.
    float most = max(c.r, max(c.g, c.b));
    c = mix(c, vec3(dot(c, vec3(0.4, 0.45, 0.15))), 0.13 * most / (most + 0.7));
    c = (c * (2.51 * c + 0.03)) / (c * (2.43 * c + 0.59) + 0.14);
    return sqrt(clamp(c, 0.0, 1.0));
}

vec3 hazeAt(vec3 direction)
{
    float toSun = max(0.0, dot(direction, sunDirection.xyz));
    float near = toSun * toSun;
    return horizonColor.rgb + sunColor.rgb * (0.17 * near * near);
}

vec3 skyAt(vec3 direction)
{
    float low = 1.0 - clamp(direction.y, 0.0, 1.0);
    float band = low * low * low;
    vec3 color = mix(skyColor.rgb, hazeAt(direction), band * band * 0.65 + band * 0.35);
    return mix(color, groundColor.rgb, clamp(-direction.y * 3.0, 0.0, 1.0));
}
