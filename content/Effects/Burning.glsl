#define UNLIT
// Shines by itself, brightest in its lightest facets.
void surface(inout Surface s)
{
    s.color *= 0.5 + 1.9 * max(s.color.r, s.color.g);
}
