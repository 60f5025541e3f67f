layout(location = 0) in vec3 position;
layout(location = 1) in vec4 normal;
layout(location = 2) in vec2 texturePlace;
layout(location = 3) in vec4 vertexColor;
layout(location = 4) in uvec4 joints;
layout(location = 5) in vec4 weights;

// Per object: three rows of its world matrix, then its rim's colour and strength.
layout(std140) uniform Objects { vec4 objects[256]; };

#ifdef SKINNED
layout(std140) uniform Bones { vec4 bones[384]; };
#endif

uniform vec4 material[5];

// Several coats over one surface must lie at the same depth.
invariant gl_Position;

out vec3 worldPosition;
out vec3 worldNormal;
out vec2 uv;
out vec4 shade;
flat out vec4 rim;

void main()
{
    int at = gl_InstanceID * 4;
#ifdef SKINNED
    ivec4 j = ivec4(joints) * 3;
    vec4 rowX = bones[j.x] * weights.x + bones[j.y] * weights.y + bones[j.z] * weights.z + bones[j.w] * weights.w;
    vec4 rowY = bones[j.x + 1] * weights.x + bones[j.y + 1] * weights.y + bones[j.z + 1] * weights.z + bones[j.w + 1] * weights.w;
    vec4 rowZ = bones[j.x + 2] * weights.x + bones[j.y + 2] * weights.y + bones[j.z + 2] * weights.z + bones[j.w + 2] * weights.w;
#else
    vec4 rowX = objects[at];
    vec4 rowY = objects[at + 1];
    vec4 rowZ = objects[at + 2];
#endif
    vec4 place = vec4(position, 1.0);
    worldPosition = vec3(dot(rowX, place), dot(rowY, place), dot(rowZ, place));
#ifdef WIND
    // Solid things have no use for opacity: what it lacks tells how far the wind moves a leaf, a quarter of a metre at most.
    if (vertexColor.a < 1.0)
    {
        float gust = eye.w * 1.3 + dot(worldPosition.xz, vec2(0.31, 0.23));
        float flutter = eye.w * 3.7 + dot(worldPosition, vec3(1.9, 1.3, 2.3));
        worldPosition.xz += (1.0 - vertexColor.a) * 0.25 * vec2(sin(gust) + 0.22 * sin(flutter), 0.6 * sin(gust * 0.8 + 1.0) + 0.22 * cos(flutter));
    }
#endif
    gl_Position = viewProjection * vec4(worldPosition - eye.xyz, 1.0);
#ifndef DEPTHONLY
    // Stretched objects need the cofactors, or their normals lean.
    vec3 x = cross(rowY.xyz, rowZ.xyz);
    vec3 y = cross(rowZ.xyz, rowX.xyz);
    vec3 z = cross(rowX.xyz, rowY.xyz);
    worldNormal = vec3(dot(x, normal.xyz), dot(y, normal.xyz), dot(z, normal.xyz)) * sign(dot(x, rowX.xyz));
    // Kept as roots, or dark colours would have too few steps.
    shade = vec4(vertexColor.rgb * vertexColor.rgb, vertexColor.a);
    rim = objects[at + 3];
#endif
    uv = texturePlace * material[3].zw + material[3].xy;
}
