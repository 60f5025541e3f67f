using System.Numerics;
using System.Runtime.InteropServices;

namespace Sixfold.Engine;

/// <summary>What every program knows about the camera and the light; laid out as the shaders' block "Frame".</summary>
[StructLayout(LayoutKind.Sequential, Pack = 4)]
internal struct FrameValues
{
    public Matrix4x4 ViewProjection, Shadow;
    public Vector4 Eye, SunDirection, SunColor, SkyColor, HorizonColor, GroundColor, Fog, Mode;
    public LampValues Lamps;

    [System.Runtime.CompilerServices.InlineArray(MostLamps * 2)]
    public struct LampValues
    {
        private Vector4 first;
    }

    public const int MostLamps = 4;

    public void SetLight(SceneLight light, double now, Vector3 eye, ShadowMap? shadows)
    {
        Eye = new Vector4(eye, Clock.PhaseOf(now));
        SunDirection = new Vector4(light.ToSun, light.shadowStrength);
        SunColor = Material.Linear(light.sunColor) * light.sunStrength;
        SunColor.W = light.exposure;
        SkyColor = Material.Linear(light.skyColor) with { W = light.skyStrength };
        HorizonColor = Material.Linear(light.horizonColor) with { W = shadows?.TexelSize ?? 0 };
        GroundColor = Material.Linear(light.groundColor) with { W = light.groundStrength };
        Fog = new Vector4(light.hazeDistance > 0 ? 1 / light.hazeDistance : 0, Math.Max(0.1f, light.hazeHeight), light.hazeStart, 0.92f);
        Shadow = shadows?.Matrix ?? Matrix4x4.Identity;
    }

    /// <summary>See <see cref="Camera.sparesPaint"/>. The light stays as bright as it is.</summary>
    public void SparePaint(float share)
    {
        Mode.W = share;
        SunColor = Whitened(SunColor);
        SkyColor = Whitened(SkyColor);
        HorizonColor = Whitened(HorizonColor);
        GroundColor = Whitened(GroundColor);

        Vector4 Whitened(Vector4 color) => Vector4.Lerp(color, new Vector4(color.X * 0.3f + color.Y * 0.59f + color.Z * 0.11f), share) with { W = color.W };
    }

    /// <summary>The nearest lamps that reach into the view.</summary>
    public void SetLamps(List<Lamp> lamps, Vector3 eye, in Frustum frustum)
    {
        var count = 0;
        Span<float> distances = stackalloc float[MostLamps];
        foreach (var lamp in lamps)
        {
            var place = lamp.Transform.Position;
            var reach = new Vector3(lamp.reach);
            if (lamp.strength <= 0 || !frustum.Sees(new Bounds(place - reach, place + reach)))
                continue;
            var distance = Vector3.DistanceSquared(place, eye);
            var at = count;
            while (at > 0 && distances[at - 1] > distance)
                at--;
            if (at == MostLamps)
                continue;
            count = Math.Min(count + 1, MostLamps);
            for (var i = count - 1; i > at; i--)
                (distances[i], Lamps[i * 2], Lamps[i * 2 + 1]) = (distances[i - 1], Lamps[i * 2 - 2], Lamps[i * 2 - 1]);
            distances[at] = distance;
            Lamps[at * 2] = new Vector4(place, lamp.reach);
            Lamps[at * 2 + 1] = Material.Linear(lamp.color) * lamp.strength;
        }
        Mode.Y = count;
    }
}
