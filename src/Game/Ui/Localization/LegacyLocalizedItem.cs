namespace Sixfold.Game.Ui;

/// <summary>As its base, without common sizes.</summary>
public sealed class LegacyLocalizedItem : LocalizedItem
{
    protected override void SetString(string text) => textField.Write(ApplyFormat(text));
}
