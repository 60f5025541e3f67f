namespace Sixfold.Engine;

/// <summary>A named moment of a clip, set where the movement was made.</summary>
/// <param name="Name">What <see cref="Animator.OnMark"/> tells.</param>
/// <param name="Time">Seconds.</param>
public readonly record struct ClipMark(string Name, float Time);
