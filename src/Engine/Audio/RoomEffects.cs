using Silk.NET.OpenAL;

namespace Sixfold.Engine;

/// <summary>
/// What air, walls and the own head do to the voices of a device. Of a far sound little arrives on the straight way, and that is dull: it is
/// the place that rolls on. What is behind is duller and softer, so that one knows it without headphones, but the place answers it alike.
/// </summary>
internal sealed unsafe class RoomEffects
{
    /// <summary>Metres over which treble falls to a third. What is near loses hardly any.</summary>
    private const float DullDistance = 30;

    /// <summary>Metres from which on the place answers all of a sound, and the share of it that arrives straight from there.</summary>
    private const float FarDistance = 35, FarDirect = 0.7f;

    /// <summary>The share of a sound beside the ear that the place answers, and the strength of that answer.</summary>
    private const float NearAnswer = 0.42f, NearStrength = 0.7f;

    /// <summary>What is left of the treble straight behind the head.</summary>
    private const float BehindTreble = 0.2f;

    // Names of the library's extension for effects.
    private const int EffectType = 0x8001, EaxReverb = 0x8000, LowPass = 1, LowPassGain = 1, LowPassTreble = 2;
    private const int SlotEffect = 1, DirectFilter = 0x20005, SendFilter = 0x20006;
    private const int Diffusion = 2, Strength = 3, Decay = 6, TrebleDecay = 7, FirstGain = 9, FirstDelay = 10, LateGain = 12, LateDelay = 13;

    private readonly delegate* unmanaged[Cdecl]<uint, int, float, void> setFilter;
    private readonly delegate* unmanaged[Cdecl]<uint, int, float, void> setEffect;
    private readonly delegate* unmanaged[Cdecl]<uint, int, int, void> setSlot;
    private readonly delegate* unmanaged[Cdecl]<uint, int, int, int, int, void> setSend;
    private readonly AL al;
    private readonly uint filter, effect, slot;
    private Reverb? place;

    private RoomEffects(SoundDevice device)
    {
        al = device.Al;
        setFilter = (delegate* unmanaged[Cdecl]<uint, int, float, void>)device.Find("alFilterf");
        setEffect = (delegate* unmanaged[Cdecl]<uint, int, float, void>)device.Find("alEffectf");
        setSlot = (delegate* unmanaged[Cdecl]<uint, int, int, void>)device.Find("alAuxiliaryEffectSloti");
        setSend = (delegate* unmanaged[Cdecl]<uint, int, int, int, int, void>)device.Find("alSource3i");
        filter = Make("alGenFilters");
        effect = Make("alGenEffects");
        slot = Make("alGenAuxiliaryEffectSlots");
        ((delegate* unmanaged[Cdecl]<uint, int, int, void>)device.Find("alFilteri"))(filter, EffectType, LowPass);
        ((delegate* unmanaged[Cdecl]<uint, int, int, void>)device.Find("alEffecti"))(effect, EffectType, EaxReverb);

        uint Make(string name)
        {
            uint made;
            ((delegate* unmanaged[Cdecl]<int, uint*, void>)device.Find(name))(1, &made);
            return made;
        }
    }

    /// <summary>Null where the library can't do it: everything is heard plainly then.</summary>
    public static RoomEffects? Open(SoundDevice device) => device.Find("alGenAuxiliaryEffectSlots") is null ? null : new RoomEffects(device);

    /// <param name="next">Null for none.</param>
    public void Enter(Reverb? next)
    {
        if (next == place)
            return;
        place = next;
        if (next is null)
        {
            setSlot(slot, SlotEffect, 0);
            return;
        }
        setEffect(effect, Strength, Math.Clamp(next.strength, 0, 1));
        setEffect(effect, Diffusion, Math.Clamp(next.diffusion, 0, 1));
        setEffect(effect, Decay, Math.Clamp(next.decay, 0.1f, 20));
        setEffect(effect, TrebleDecay, Math.Clamp(next.brightness, 0.1f, 2));
        setEffect(effect, FirstGain, NearStrength / NearAnswer);
        setEffect(effect, FirstDelay, Math.Clamp(next.delay, 0, 0.3f));
        setEffect(effect, LateGain, 1.26f * NearStrength / NearAnswer);
        setEffect(effect, LateDelay, Math.Clamp(next.delay / 2, 0, 0.1f));
        setSlot(slot, SlotEffect, (int)effect);
    }

    /// <param name="source">A voice of the device.</param>
    /// <param name="distance">Metres to the ear; below 0 for what comes from no place.</param>
    /// <param name="behind">0 for all before and beside the ears, up to 1 for what is straight behind.</param>
    public void Apply(uint source, float distance, float behind)
    {
        if (distance < 0)
        {
            al.SetSourceProperty(source, (SourceInteger)DirectFilter, 0);
            setSend(source, SendFilter, 0, 0, 0);
            return;
        }
        var treble = MathF.Exp(-MathF.Pow(distance / DullDistance, 1.3f));
        var far = MathF.Pow(Math.Min(1, distance / FarDistance), 2);
        setFilter(filter, LowPassGain, float.Lerp(1, FarDirect, far));
        setFilter(filter, LowPassTreble, treble * float.Lerp(1, BehindTreble, behind));
        al.SetSourceProperty(source, (SourceInteger)DirectFilter, (int)filter);
        setFilter(filter, LowPassGain, float.Lerp(NearAnswer, 1, far));
        setFilter(filter, LowPassTreble, treble);
        setSend(source, SendFilter, (int)slot, 0, (int)filter);
    }
}
