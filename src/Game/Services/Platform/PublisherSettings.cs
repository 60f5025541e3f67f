using Sixfold.Engine;
using Sixfold.Game.Data;

namespace Sixfold.Game.Services;

/// <summary>
/// What a publisher fills in to sell the game's products and to show advertisements: the names of the publisher's adapters and the keys that they
/// need. For what is empty there is a stand-in, which takes and pays no money.
/// </summary>
public sealed class PublisherSettings : DataAsset
{
    /// <summary>The class that talks to the store, an <see cref="IStorePlatform"/>.</summary>
    public string store = "";

    /// <summary>Products that the store knows by another id than the game.</summary>
    public List<StoreId> storeIds = [];

    /// <summary>The class that talks to the advertisers, an <see cref="IAdsPlatform"/>.</summary>
    public string ads = "";

    /// <summary>Of the account with the advertisers.</summary>
    public string adsKey = "";

    /// <summary>
    /// Places of that account: for videos with a reward, for the advertisement after a match, and for the strip on the death screen. An empty one
    /// shows nothing.
    /// </summary>
    public string rewardedUnit = "", interstitialUnit = "", bannerUnit = "";

    /// <summary>The class that collects what players do, an <see cref="IAnalyticsPlatform"/>. Without one it stays in each player's own log.</summary>
    public string analytics = "";

    /// <summary>Of the account with the collector.</summary>
    public string analyticsKey = "";

    /// <summary>By what name the store knows the game.</summary>
    public string packageId = "";

    /// <summary>Where players find the game and rate it; "{0}" in it becomes the <see cref="packageId"/>. Nobody is sent anywhere without one.</summary>
    public string storePage = "";

    /// <summary>The address of <see cref="storePage"/>; null without one.</summary>
    public string? StoreAddress => storePage.Length > 0 ? storePage.Replace("{0}", packageId) : null;

    /// <summary>Where players meet outside the game: an https address. No button leads there without one.</summary>
    public string communityPage = "";

    /// <summary>The address of <see cref="communityPage"/>; null without a sound one.</summary>
    public string? CommunityAddress => Uri.TryCreate(communityPage, UriKind.Absolute, out var link) && link.Scheme == Uri.UriSchemeHttps ? communityPage : null;

    public static PublisherSettings Instance => DataSet.Load<PublisherSettings>("Settings/Publisher");

    public string StoreIdOf(string productId) => storeIds.Find(one => one.product == productId)?.id ?? productId;

    /// <summary>The adapter of this name, or the stand-in where none is named.</summary>
    internal static T Make<T>(string adapter, Func<T> makeStandIn) where T : class
    {
        if (adapter.Length == 0)
            return makeStandIn();
        var type = typeof(PublisherSettings).Assembly.GetTypes().FirstOrDefault(type => type.Name == adapter && type.IsAssignableTo(typeof(T)))
            ?? throw new InvalidOperationException($"Settings/Publisher names {adapter}, which is no {typeof(T).Name} of the game.");
        return (T)Activator.CreateInstance(type)!;
    }
}

public sealed class StoreId
{
    public string product = "";
    public string id = "";
}
