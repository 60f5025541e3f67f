using System.Globalization;
using Sixfold.Engine;
using Sixfold.Game.Data;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Lobby;

/// <summary>One of the profiles to choose from.</summary>
public sealed class AccountPanelItem : Component
{
    public Image? avaIcon, rankIcon;
    public Label? nameField, softCurrencyField, hardCurrencyField, keysCurrencyField;

    /// <summary>Shown while it is chosen.</summary>
    public SceneObject? activePanel;

    private Action<AccountPanelItem>? onItemClick;

    public AccountType AccountType { get; private set; }

    public string AccountID { get; private set; } = "";

    public void InitItem(AccountType type, string id, string name, int avatarId, PlayerPublicData data, Action<AccountPanelItem> onClick)
    {
        (AccountType, AccountID, onItemClick) = (type, id, onClick);
        nameField.Write(name);
        avaIcon?.Sprite = AvatarsData.Instance.GetAvatarById(avatarId).icon;
        rankIcon?.Sprite = RankIcons.Instance.GetSpriteByRank(DBManager.playerRankTable.GetRecordByRaiting(data.Rating)?.id ?? 1);
        softCurrencyField.Write(data.SoftCurrency.ToString(CultureInfo.InvariantCulture));
        hardCurrencyField.Write(data.HardCurrency.ToString(CultureInfo.InvariantCulture));
        keysCurrencyField.Write(data.KeysCurrency.ToString(CultureInfo.InvariantCulture));
        activePanel?.SetActive(false);
    }

    public void OnItemClick() => onItemClick?.Invoke(this);
}
