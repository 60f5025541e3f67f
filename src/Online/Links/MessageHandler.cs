namespace Sixfold.Online.Links;

internal delegate void MessageHandler(ReadOnlySpan<byte> message);
