using Sixfold.Engine;

namespace Sixfold.Game.Ui;

/// <summary>Opens the links of a text in the player's browser. Only for whoever builds on the game, which itself uses <c>Links</c>.</summary>
public sealed class TextProLinkClickHandler : Component, IPointerClick
{
    private Label? text_mesh;

    void IPointerClick.OnPointerClick(PointerEvent pointer)
    {
        text_mesh ??= Get<Label>();
        if (text_mesh?.FindLink(Input.PointerPosition) is { } link)
            Open(link);
    }

    /// <summary>Texts come from others too: anything but a web address could start a program.</summary>
    internal static bool IsWebAddress(string link) =>
        Uri.TryCreate(link, UriKind.Absolute, out var address) && (address.Scheme == Uri.UriSchemeHttp || address.Scheme == Uri.UriSchemeHttps);

    private static void Open(string link)
    {
        if (!IsWebAddress(link))
        {
            Log.Warning($"A link that is no web address stays closed: {link}");
            return;
        }
        Links.Open(link);
    }
}
