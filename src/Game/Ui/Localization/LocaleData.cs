namespace Sixfold.Game.Ui;

/// <summary>A text of one language.</summary>
public sealed record LocaleData(string LocaleId, string Text)
{
    public override string ToString() => $"[id={LocaleId}, Text={Text}]";
}
