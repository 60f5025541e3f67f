using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Lobby;
using Sixfold.Game.Tests.Core;
using Sixfold.Game.Tests.Players;
using Sixfold.Game.Tests.Profiles;
using Sixfold.Game.Ui;
using Sixfold.Online.Backend;

namespace Sixfold.Game.Tests.Lobby;

/// <summary>Players who sign in by name and password.</summary>
public sealed class AccountTests(PatientServer server) : IClassFixture<PatientServer>
{
    [Fact]
    [Provokes("[Sixfold.Game.Players.PlayFabService]")]
    public void A_player_finds_his_profile_on_another_device_by_name_and_password()
    {
        using var home = new TestFolder();
        using var away = new TestFolder();
        string account;
        using (var game = new PlayerGame(home.Root, server.Server.BackendAddress))
        {
            game.LogIn();
            game.Data.PlayerName = "Rook 7";
            game.Data.AddCurrency(MoneyType.HardCurrency, 900);
            game.Upload();
            var settings = SignIn(game, "right");
            game.Until(() => game.Backend.AccountGoogleInfo is not null);
            Assert.Equal("Linked: rook", settings.FindDeep("SignIn")!.GetInChildren<Label>()!.Text);
            Assert.Equal("", settings.FindDeep("AccountPassword")!.Get<TextInput>()!.Text);
            account = game.Backend.PlayFabId!;
        }

        using var other = new PlayerGame(away.Root, server.Server.BackendAddress);
        other.LogIn();
        SignIn(other, "wrong");
        var dialogs = (DialogsService)App.Instance.Get<IDialogsService>()!;
        ReadFailure();
        Assert.Null(dialogs.GetOpenedDialogByName(ViewName.ChooseAccountDialog));

        SignIn(other, "right");
        other.Until(() => dialogs.GetOpenedDialogByName(ViewName.ChooseAccountDialog) is not null);
        var choice = (AccountDialog)dialogs.GetOpenedDialogByName(ViewName.ChooseAccountDialog)!;
        other.Until(() => choice.Owner.GetAllInChildren<AccountPanelItem>().Count == 2);
        var found = choice.Owner.GetAllInChildren<AccountPanelItem>()[1];
        Assert.Equal((account, "Rook 7", "900"), (found.AccountID, found.nameField!.Text, found.hardCurrencyField!.Text));
        found.OnItemClick();

        // The server is away at the first try.
        var (client, absence) = (other.World.Module<PlayerBackend>().Client, new TaskCompletionSource());
        var restart = Task.Run(() => server.Restart(absence.Task));
        other.Until(() => client.Presence == BackendPresence.Silent);
        choice.OnPositiveClick();
        ReadFailure();
        absence.SetResult();
        Sixfold.Server.Tests.Wait.For(() => restart);
        other.Until(() => client.Presence == BackendPresence.Online);

        // The player thinks for so long that his sign-in runs out, as it does when the server has another key.
        Sixfold.Server.Tests.Wait.For(() => server.Restart(() => File.Delete(Path.Combine(server.Folder, "server.key"))));
        other.Until(() => client.Presence != BackendPresence.Silent);
        other.LogIn();
        choice.OnPositiveClick();
        other.Until(() => choice.signIn!.IsActive);
        Assert.Equal("rook", choice.accountName!.Text);
        foreach (var (password, isRight) in (ReadOnlySpan<(string, bool)>)[("wrong", false), ("right", true)])
        {
            choice.accountPassword!.Text = password;
            choice.accountPassword.OnSubmit.Invoke(password);
            if (!isRight)
                ReadFailure();
        }
        other.Until(() => Game.Core.App.IsReloaded);

        void ReadFailure()
        {
            other.Until(() => dialogs.GetOpenedDialogByName(ViewName.AlertDialog) is { IsAnimating: false });
            ((AlertDialog)dialogs.GetOpenedDialogByName(ViewName.AlertDialog)!).OnPositiveClick();
            other.Until(() => dialogs.GetOpenedDialogByName(ViewName.AlertDialog) is null);
        }
    }

    [Fact]
    public void A_deleted_profile_is_gone_on_this_device_and_on_the_server()
    {
        using var home = new TestFolder();
        using (var game = new PlayerGame(home.Root, server.Server.BackendAddress))
        {
            game.LogIn();
            game.Data.PlayerName = "Gone 1";
            game.Data.AddCurrency(MoneyType.HardCurrency, 900);
            game.Upload();
            var uploaded = Convert.ToBase64String(game.World.Module<PlayerBackend>().Uploaded!);
            game.World.Preferences.SetInt("Blood", 0);
            var dialogs = Open(game);
            ((SettingsScreen)dialogs.CreateDialog(ViewName.SettingsScreen)).OnDeleteProfile();
            game.Until(() => dialogs.GetOpenedDialogByName(ViewName.AlertDialog) is { IsAnimating: false });
            var yes = ((AlertDialog)dialogs.GetOpenedDialogByName(ViewName.AlertDialog)!).Owner.FindDeep("Positive")!;
            Assert.Equal(Color.Parse("#F0483E"), yes.Get<Image>()!.Color);
            yes.Get<Button>()!.OnClick.Invoke();
            game.Until(() => game.World.IsQuitting);
            var left = game.Ask<IReadOnlyDictionary<string, UserDataValue>?>(game.Backend.LoadUserData)!;
            Assert.DoesNotContain(uploaded, left.Values.Select(copy => copy.Value));
            Assert.Null(game.Ask<AccountInfo?>(answer => game.Backend.GetAccountInfoByNickname("Gone 1", answer)));
            Assert.Equal(-1, game.World.Preferences.GetInt("Blood", -1));
        }
        using var later = new PlayerGame(home.Root, server.Server.BackendAddress);
        Assert.True(later.LogIn());
        Assert.NotEqual(900, later.Data.HardCurrency);
    }

    [Theory]
    [InlineData("Rook 8", "Rook 8", true)]
    [InlineData("Wren 8", "WREN 8", true)]
    [InlineData("Finch 8", "other finch", false)]
    public void Only_the_names_of_others_are_taken(string own, string wanted, bool isGiven)
    {
        using var other = new PlayerGame(null, server.Server.BackendAddress);
        other.LogIn();
        Assert.Null(other.Ask<BackendError?>(done => other.Backend.SetPlayerName($"Other {own.Split(' ')[0]}", done)));
        using var game = new PlayerGame(null, server.Server.BackendAddress);
        game.LogIn();
        Assert.Null(game.Ask<BackendError?>(done => game.Backend.SetPlayerName(own, done)));
        game.Data.PlayerName = own;
        var dialog = (ChangeNameDialog)Open(game).CreateDialog(ViewName.ChangeNameDialog);
        game.Frames(2);
        dialog.enterField!.Text = wanted;
        dialog.OnApplyNameClick();
        game.Until(() => !dialog.Exists() || dialog.infoText!.Text.Length > 0);
        Assert.Equal((!isGiven, isGiven ? wanted : own), (dialog.Exists(), game.Data.PlayerName));
    }

    private static DialogsService Open(PlayerGame game)
    {
        if (game.World.Find<ViewsContainer>() is null)
            game.World.LayViews();
        return App.Instance.Get<DialogsService>()!;
    }

    internal static SceneObject SignIn(PlayerGame game, string password)
    {
        var dialogs = Open(game);
        var settings = (SettingsScreen)(dialogs.GetOpenedDialogByName(ViewName.SettingsScreen) ?? dialogs.CreateDialog(ViewName.SettingsScreen));
        game.World.Step(0.02f);
        settings.Owner.FindDeep("ProfileTab")!.Get<Toggle>()!.IsOn = true;
        var account = settings.Owner.GetInChildren<AccountRow>()!;
        account.accountName!.Text = "rook";
        account.accountPassword!.Text = password;
        // As Enter does.
        account.accountPassword.OnSubmit.Invoke(password);
        return settings.Owner;
    }
}
