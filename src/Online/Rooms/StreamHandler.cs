namespace Sixfold.Online.Rooms;

internal delegate void StreamHandler(Player sender, ReadOnlySpan<byte> bytes);
