using Sixfold.Game.Ui;

namespace Sixfold.Game.Services;

internal static class ProductNames
{
    /// <summary>What a product or an exchange is called in the player's language.</summary>
    /// <param name="locale">The texts of the player's language.</param>
    /// <param name="productId">Empty for an exchange.</param>
    /// <param name="displayName">The id of a text, or the name itself where there is none.</param>
    public static string GetProductName(this ILocaleService locale, string productId, string displayName)
    {
        var name = locale.GetString("ids_product_" + productId);
        if (string.IsNullOrWhiteSpace(name))
            name = locale.GetString(displayName);
        return string.IsNullOrWhiteSpace(name) ? displayName : name;
    }
}
