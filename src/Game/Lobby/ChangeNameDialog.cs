using System.Globalization;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Players;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Lobby;

/// <summary>The choice of a name that nobody else has.</summary>
public sealed class ChangeNameDialog : BaseViewController
{
    /// <summary>Length of a name.</summary>
    public int minChars = 3, maxChars = 16;

    public MoneyType costType;
    public int costValue;

    public TextInput? enterField;
    public Label? priceText;
    public Image? priceIcon;

    /// <summary>Says what is wrong with the name.</summary>
    public Label? infoText;

    /// <summary>Covers the dialog while the server is asked.</summary>
    public SceneObject? loader;

    [Inject] private readonly ILocaleService localeService = null!;
    [Inject] private readonly IPlayerDataService _playerDataService = null!;
    [Inject] private readonly IPlayFabService playFabService = null!;

    public void OnEndEdit(string inputValue) => enterField?.SetWithoutEvent(inputValue.Trim());

    public void OnApplyNameClick()
    {
        UISoundType.DefaultButtonClick.Play();
        var name = enterField?.Text.Trim() ?? "";
        if (name.Length == 0)
            Refuse(localeService.GetString("ids_wrong_name_empty"));
        else if (name.Length < minChars || name.Length > maxChars)
            Refuse(localeService.Format("ids_wrong_name_length", minChars, maxChars));
        else
            AskServer(name);
    }

    public void OnCloseClick()
    {
        UISoundType.DefaultButtonClick.Play();
        CloseAndShowOthers();
    }

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        infoText.Write("");
        loader.SafeSetActive(false);
        onClosingBegin += static _ => Settle();
        var isFree = costType == MoneyType.None;
        priceText.Write(isFree ? localeService.GetString("ids_apply") : costValue.ToString(CultureInfo.InvariantCulture));
        priceIcon?.Owner.SetActive(!isFree);
        if (!isFree)
            priceIcon?.Sprite = ResourcesConfigs.Instance.GetIconByType(costType);
        if (enterField is null)
            return;
        enterField.CharacterLimit = maxChars;
        enterField.Text = _playerDataService.PlayerName;
        enterField.OnChange.Add(_ => infoText.Write(""));
        enterField.OnSubmit.Add(_ => OnApplyNameClick());
    }

    protected override void OnFirstFrame()
    {
        base.OnFirstFrame();
        WriteName();
    }

    /// <summary>The first letter replaces the name that stands there.</summary>
    private void WriteName()
    {
        enterField?.StartEditing();
        enterField?.SelectAll();
    }

    private void Refuse(string complaint)
    {
        infoText.Write(complaint);
        // Enter ends the writing after this.
        CallLater(WriteName, 0);
    }

    private void AskServer(string name)
    {
        loader.SafeSetActive(true);
        playFabService.GetAccountInfoByNickname(name, account =>
        {
            if (!this.Exists())
                return;
            loader.SafeSetActive(false);
            if (account is not null && account.PlayerId != PlayFabService.OwnId)
                Refuse(localeService.GetString("ids_wrong_name_exist"));
            else
                new Purchase(costType, name == _playerDataService.PlayerName ? 0 : costValue, this.Exists, () => Rename(name)).Start(_playerDataService, OnCloseClick);
        });
    }

    private void Rename(string name)
    {
        UserDBManager.user.Current.playerNameChanged = true;
        _playerDataService.PlayerName = name;
    }

    /// <summary>Whoever closes it without a new name has decided as well: the lobby asks once.</summary>
    private static void Settle()
    {
        var user = UserDBManager.user.Current;
        user.playerNameChanged = true;
        user.Save();
    }
}
