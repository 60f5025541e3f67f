namespace Sixfold.Online.Backend;

public sealed record UserDataValue(string Value, bool IsPublic);
