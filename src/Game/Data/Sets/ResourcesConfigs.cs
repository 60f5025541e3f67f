using Sixfold.Engine;

namespace Sixfold.Game.Data;

/// <summary>How the currencies look. An unknown one has no icon and clear colours.</summary>
public sealed class ResourcesConfigs : DataAsset
{
    public List<ResourceConfig> Configs = [];

    public static ResourcesConfigs Instance => DataSet.Load<ResourcesConfigs>("Settings/DataSets/ResourcesConfigs");

    public Sprite? GetIconByType(MoneyType type) => Find(type).icon;

    public Sprite? GetPictureByType(MoneyType type) => Find(type).picture;

    public Color GetColorByType(MoneyType type) => Find(type).color;

    public Color GetSubColorByType(MoneyType type) => Find(type).subColor;

    private ResourceConfig Find(MoneyType type) => Configs.Find(config => config.type == type);
}
