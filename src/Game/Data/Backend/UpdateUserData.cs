using System.Text;
using System.Text.Json;
using System.Text.Json.Serialization;
using Sixfold.Engine;

namespace Sixfold.Game.Data;

/// <summary>The patch by which the server's operator changes a player's profile. It is applied at the player's next login.</summary>
public sealed class UpdateUserData
{
    // What a patch leaves out keeps its default, also inside its values.
    private static readonly JsonSerializerOptions Json = new()
    {
        IncludeFields = true,
        PreferredObjectCreationHandling = JsonObjectCreationHandling.Populate,
    };

    [JsonInclude] public IntValue softCurrency = new();
    [JsonInclude] public IntValue goldCurrency = new();
    [JsonInclude] public IntValue keysCurrency = new();
    [JsonInclude] public IntValue rating = new();
    [JsonInclude] public StringValue nickName = new();
    [JsonInclude] public List<InventoryItemValue> inventoryList = [];

    public enum UpdateValueType
    {
        Append = 0,
        Assign = 1,
    }

    /// <exception cref="FormatException">This is no Base64.</exception>
    /// <exception cref="InvalidDataException">This is no gzip.</exception>
    /// <exception cref="JsonException">This is no patch.</exception>
    public static UpdateUserData FromDataField(string text)
    {
        Log.Info("[UpdateUserData.Read] field: " + text);
        return FromBytes(Convert.FromBase64String(text));
    }

    /// <inheritdoc cref="FromDataField"/>
    public static UpdateUserData FromBytes(byte[] bytes)
    {
        var json = Encoding.UTF8.GetString(Gzip.Unpack(bytes));
        Log.Info("[UpdateUserData.Read] jsonString: " + json);
        var patch = JsonSerializer.Deserialize<UpdateUserData>(json, Json);
        return patch is { softCurrency: not null, goldCurrency: not null, keysCurrency: not null, rating: not null, nickName.value: not null, inventoryList: not null }
            && !patch.inventoryList.Contains(null!)
            ? patch
            : throw new JsonException("The patch has empty values.");
    }

    public string ToJson() => JsonSerializer.Serialize(this, Json);

    public byte[] ToBytes()
    {
        var json = ToJson();
        Log.Info("[UpdateUserData.Write] jsonString: " + json);
        return Gzip.Pack(Encoding.UTF8.GetBytes(json));
    }

    public string ToBase64() => Convert.ToBase64String(ToBytes());

    /// <summary>Changes the profile and the inventory. The caller saves the profile.</summary>
    public void ApplyToUser()
    {
        var user = UserDBManager.user.Current;
        user.softCurrency = softCurrency.GetUpdatedValue(user.softCurrency);
        user.goldCurrency = goldCurrency.GetUpdatedValue(user.goldCurrency);
        user.keysCurrency = keysCurrency.GetUpdatedValue(user.keysCurrency);
        user.playerRating = rating.GetUpdatedValue(user.playerRating);
        UserDBManager.user.AddRating(0);
        user.playerName = nickName.GetUpdatedValue(user.playerName ?? "");
        user.isNameChosen |= nickName.enabled;
        foreach (var entry in inventoryList)
            ApplyInventoryItem(entry);
    }

    public void ApplyInventoryItem(InventoryItemValue entry)
    {
        var inventory = UserDBManager.userInventory;
        var assign = entry.updateType == UpdateValueType.Assign;
        if (!inventory.HasItem(entry.itemID))
        {
            if (!entry.enabled)
                return;
            inventory.AddItem(entry.itemID, entry.value, true);
            UserDBManager.user.Current.AddNewUnlockedItem = entry.itemID;
        }
        else if (!entry.enabled)
        {
            inventory.RemoveItem(entry.itemID, 0, true);
        }
        else if (entry.value > inventory.GetItemCount(entry.itemID))
        {
            inventory.AddItem(entry.itemID, entry.value, assign);
        }
        else
        {
            inventory.RemoveItem(entry.itemID, entry.value, assign);
        }
    }
}
