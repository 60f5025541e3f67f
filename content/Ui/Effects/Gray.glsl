// 1 takes all colour out, 0 none.
uniform vec4 _GrayScale;

vec4 effect(vec4 color, vec2 place)
{
    float light = dot(color.rgb, vec3(0.299, 0.587, 0.114));
    return vec4(mix(color.rgb, vec3(light), clamp(_GrayScale.x, 0.0, 1.0)), color.a);
}
