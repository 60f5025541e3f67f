namespace Sixfold.Game.Ui;

/// <summary>As its base, without common sizes. Only for whoever builds on the game, which itself uses <c>LocalizedItem</c>.</summary>
public sealed class LegacyLocalizedItem : LocalizedItem
{
    protected override void SetString(string text) => textField.Write(ApplyFormat(text));
}
