namespace Sixfold.Game.Tests.Stories;

/// <summary>Whatever friends do and suffer in an evening, they agree on their party, get into matches and lose nothing.</summary>
[Collection(nameof(Alone))]
public sealed class PartyStories
{
    [Fact]
    [Engine.Tests.Provokes("")]
    public void Friends_stay_together_whatever_happens()
    {
        var teller = new StoryTeller<PartyStage>(PartySteps.All(), static story => new PartyStage(story), PartyRules.Judge)
        {
            Length = 30,
            ProvokedErrors = ["[Sixfold.Game.Players.PlayFabService]", "OnMasterClientSwitched", "On Ads finished"],
            Pause = static stage => stage.Pass(0.5),
        };
        teller.Tell(605, 609);
    }
}
