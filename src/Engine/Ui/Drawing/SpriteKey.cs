namespace Sixfold.Engine;

internal readonly record struct SpriteKey(SpriteSource Source, int Width, int Height);
