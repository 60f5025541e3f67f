using System.Globalization;
using Sixfold.Game.Data;
using Sixfold.Game.Economy;

namespace Sixfold.Game.Arsenal;

/// <summary>Numbers as cards write them.</summary>
internal static class CardNumbers
{
    /// <summary>Empty for what has no such number.</summary>
    public static string Of(float? number) => number?.ToString("0.##", CultureInfo.InvariantCulture) ?? "";

    /// <summary>How many of an item the player carries.</summary>
    public static string Charges(ItemRecord? item) => item is not null && Belongings.ChargesOf(item) is { } charge
        ? string.Create(CultureInfo.InvariantCulture, $"x{UserDBManager.userInventory.GetItemCount(charge.id)}")
        : "";
}
