namespace Sixfold.Game.Data;

/// <summary>A medkit or a shot of adrenaline.</summary>
public sealed class ConsumableRecord : WriteableDBRecord
{
    [DBField("idItem")] public int idItem;

    /// <summary>The item that counts its charges; 0 for none.</summary>
    [DBField("idItemAmmo")] public int idItemAmmo;

    [DBField("consumablePrefab")] public string consumablePrefab = "";
    [DBField("consumableIcon")] public string consumableIcon = "";
    [DBField("consumableClass")] public int idConsumableClass;
    [DBField("consumableValue")] public float consumableValue = 50;

    /// <summary>Seconds until the next use.</summary>
    [DBField("consumableCooldown")] public float consumableCooldown = 2;

    /// <summary>Seconds for which it works.</summary>
    [DBField("consumableLifetime")] public float consumableLifetime;

    [DBLink(typeof(ItemTable), "idItem", "id")] public ItemRecord? item;
    [DBLink(typeof(ItemTable), "idItemAmmo", "id")] public ItemRecord? itemAmmo;

    public ConsumableClass ConsumableClass
    {
        get => (ConsumableClass)idConsumableClass;
        set => idConsumableClass = (int)value;
    }
}
