// Light caught in the cracks, and in all of the ice where one looks along it.
void surface(inout Surface s)
{
    float along = 1.0 - abs(dot(s.normal, normalize(eye.xyz - worldPosition)));
    s.glow = vec3(0.16, 0.42, 0.62) * (0.35 * s.alpha + 0.55 * along * along * along);
}
