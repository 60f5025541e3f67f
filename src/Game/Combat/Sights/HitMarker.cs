using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;

namespace Sixfold.Game.Combat;

/// <summary>
/// Shows a hit to the player who made it, beside the crosshair and by a sound: a body, a head and a kill each in their own way. Hits in a
/// row let the mark grow.
/// </summary>
public sealed class HitMarker : CharacterMonitor
{
    /// <summary>Four strokes, turned to their corners.</summary>
    public CanvasGroup? _alertHit;

    public List<Image> lines = [];

    /// <summary>How fast it shrinks back, a second.</summary>
    public float _speedScaleOut = 9;

    /// <summary>Seconds.</summary>
    public float _timeFadeOut = 0.28f;

    /// <summary>What each hit adds to its size, of 1.</summary>
    public float _additionSizeDelta = 0.28f;

    public float _maxSizeDelta = 0.9f;
    public Color _defaultColor = Color.White;
    public Color shieldColor = new(0.62f, 0.83f, 1);
    public Color _headShotColor = new(1, 0.71f, 0.18f);
    public Color killColor = new(0.94f, 0.28f, 0.24f);

    /// <summary>Strokes of a head shot are so much longer.</summary>
    public float _headShotLineScale = 1.5f;

    public AudioClip? hitSound;
    public AudioClip? headShotSound;

    private float size;
    private double shownUntil, soundTime;
    private bool wasHeadHeard;

    /// <summary>What the mark shows, and the frame of the hit.</summary>
    private (Hit Kind, long Frame) shown;

    private enum Hit { Body, Head, Kill }

    protected override void OnAttachCharacter(SceneObject? character) => _alertHit?.Alpha = 0;

    protected override void Listen(SceneObject character, EventListener ears)
    {
        base.Listen(character, ears);
        ears.Hear(character, CharacterEvents.DealDamage, OnDealDamage);
        ears.Hear(character, CharacterEvents.PlayerPlaying, OnPlaying);
    }

    protected override void PoolUpdate()
    {
        if (_alertHit is null || _alertHit.Alpha == 0)
            return;
        size = float.Lerp(size, 0, Math.Min(1, _speedScaleOut * Time.Delta));
        _alertHit.Transform.LocalScale = new Vector3(1 + size, 1 + size, 1);
        _alertHit.Alpha = Math.Clamp(Time.Until(shownUntil) / _timeFadeOut, 0, 1);
    }

    private void OnDealDamage(float amount, bool hitShield, bool isHeadShot, SceneObject victim)
    {
        Show(isHeadShot ? Hit.Head : Hit.Body, isHeadShot ? _headShotColor : hitShield ? shieldColor : _defaultColor, _additionSizeDelta, 0);
        // All pellets of a shot are one sound, unless one meets a head after others have met a body.
        if ((Time.Since(soundTime) < 0.03f && (!isHeadShot || wasHeadHeard)) || (isHeadShot ? headShotSound : hitSound) is not { } sound)
            return;
        (soundTime, wasHeadHeard) = (Time.Now, isHeadShot);
        AudioManager.PlayHere(sound);
    }

    private void OnPlaying(PlayerPlayingEvent kind, object? data)
    {
        if (kind is PlayerPlayingEvent.Kill or PlayerPlayingEvent.Headshot or >= PlayerPlayingEvent.DoubleKill and <= PlayerPlayingEvent.Rampage)
            Show(Hit.Kill, killColor, _maxSizeDelta, 0.25f);
    }

    private void Show(Hit kind, Color color, float growth, float longer)
    {
        // Of all that the pellets of a shot hit, the best counts.
        if (shown.Frame == Time.FrameCount && kind < shown.Kind)
            return;
        shown = (kind, Time.FrameCount);
        foreach (var line in lines)
        {
            line.Color = color;
            line.Transform.LocalScale = new Vector3(1, kind == Hit.Body ? 1 : _headShotLineScale, 1);
        }
        size = Math.Min(_maxSizeDelta, size + growth);
        shownUntil = Time.Now + _timeFadeOut + 0.08f + longer;
        _alertHit?.Alpha = 1;
    }
}
