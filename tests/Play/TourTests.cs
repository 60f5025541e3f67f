namespace Sixfold.Play;

/// <summary>Every kind of dialog in the real program, as the gallery shows it.</summary>
[Collection(nameof(Alone))]
public sealed class TourTests
{
    [Fact]
    public void The_tour_opens_every_kind_of_dialog_in_several_languages_and_closes_it()
    {
        using var player = new Player();
        using var game = player.Start("--scene", "Gallery");
        game.Wait("ViewsTab");
        game.Do("click ViewsTab");
        game.Wait("Tour");
        game.Do("click Tour");
        game.Wait("TourStep");

        var steps = new List<string>();
        while (steps.LastOrDefault() != "Done")
        {
            var step = game.Do("read TourStep");
            if (step == steps.LastOrDefault())
                continue;
            steps.Add(step);
            game.Do("sleep 0.3");
            game.Shoot($"tour-{steps.Count:00}");
        }
        string[] kinds = ["Alert", "Question", "Waiting", "Offer", "Wait", "Later view", "Toast", "Confirmation", "Done"];
        Assert.Equal(kinds, steps.Select(step => step.Split(", ")[0]).Distinct());
        foreach (var dialog in (string[])["AlertDialog", "ResourcesAlertDialog", "WaitLoaderDialog", "VictoryScreen", "PrimeIAPConfirmation"])
            game.Do($"gone {dialog} 5");
        game.Quit();
        Assert.DoesNotContain("ERROR", game.Log);
    }
}
