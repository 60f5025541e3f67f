namespace Sixfold.Game.Combat;

/// <summary>What other clients see of a character besides its place and speed, as it travels.</summary>
internal readonly record struct MovementSigns(bool IsGrounded, bool IsSprinting, bool IsAiming, int Jumps)
{
    public static MovementSigns From(uint flags) => new((flags & 1) != 0, (flags & 2) != 0, (flags & 4) != 0, (int)(flags >> 3 & 15));

    public uint ToFlags() => (IsGrounded ? 1u : 0) | (IsSprinting ? 2u : 0) | (IsAiming ? 4u : 0) | ((uint)Jumps & 15) << 3;
}
