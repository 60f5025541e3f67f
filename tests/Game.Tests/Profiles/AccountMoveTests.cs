using Sixfold.Game.Data;
using Sixfold.Game.Services;
using Sixfold.Online.Backend;

namespace Sixfold.Game.Tests.Profiles;

/// <summary>Devices that go over to an account linked elsewhere.</summary>
public sealed class AccountMoveTests : ServedTests
{
    [Fact]
    public void A_device_that_moves_to_another_account_leaves_its_profile_behind()
    {
        var (first, second) = (NewFolder(), NewFolder());
        string rich;
        using (var game = Play(first))
        {
            SignInAs("anna");
            game.LogIn();
            game.Data.AddCurrency(MoneyType.HardCurrency, 900);
            Assert.NotNull(Link(game));
            game.Upload();
            rich = game.Backend.PlayFabId!;
        }

        string halfway, left;
        using (var game = Play(second))
        {
            SignInAs("anna");
            game.LogIn();
            game.Data.AddCurrency(MoneyType.HardCurrency, 3);
            // Another account has this link, so the player is asked which one to keep.
            Assert.NotNull(Link(game));
            Assert.Null(game.Backend.AccountGoogleInfo);
            left = game.Backend.PlayFabId!;

            var answer = game.Ask<(bool, BackendError?)>(done => game.Backend.LinkToGoogleAccount((isMoved, error) => done((isMoved, error)), rich));
            Assert.Equal((true, null), answer);
            game.Data.AddCurrency(MoneyType.HardCurrency, 4);
            halfway = game.Kill();

            var shown = new List<int>();
            game.Data.playerDataBinding += () => shown.Add(UserDBManager.WasInited ? game.Data.HardCurrency : -1);
            game.Data.ReloadGame();
            UserDBManager.Init(null, false).MoveNext();
            Assert.Equal(0, game.Data.HardCurrency);
            Assert.False(game.LogIn());
            Assert.Equal(900, shown[^1]);
        }

        // The same, had the program ended before it could reload.
        using (var game = Play(halfway))
        {
            Assert.False(game.LogIn());
            Assert.Equal((rich, 900), (game.Backend.PlayFabId, game.Data.HardCurrency));
            Assert.Equal(3, game.Ask<PlayerPublicData>(done => game.Backend.GetUserPublicData(left, (_, _, data, _) => done(data))).HardCurrency);
        }

        using var owner = Play(first);
        owner.LogIn();
        Assert.Equal(900, owner.Data.HardCurrency);
    }

    [Fact]
    public void A_cancelled_move_changes_nothing()
    {
        using var game = Play(NewFolder());
        game.LogIn();
        SignInAs(null);
        Assert.Null(Link(game));
        Assert.Equal((false, null), game.Ask<(bool, BackendError?)>(done => game.Backend.LinkToGoogleAccount((isMoved, error) => done((isMoved, error)), "")));
        Assert.True(game.World.Module<PlayerBackend>().MayUpload);
    }

    private static Done? Link(PlayerGame game) =>
        game.Ask<Done?>(done => game.World.StartRoutine(game.Backend.LinkGoogleAccount(done)));

    private static void SignInAs(string? name) =>
        ((BackendSignIn)Platforms.SignIn).Ask = (_, answer) => answer(name == null ? null : (name, "secret"));
}
