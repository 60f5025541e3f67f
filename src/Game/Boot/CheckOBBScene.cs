using System.Collections;
using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Boot;

/// <summary>
/// For a scene that waits for content installed apart and then goes to scene 1.
/// Only for whoever builds on the game, which itself uses <c>GameLoader</c>.
/// </summary>
public sealed class CheckOBBScene : Component
{
    protected override void OnFirstFrame()
    {
        ExpansionContent.FetchMissing();
        StartRoutine(LoadLevel());
    }

    private IEnumerator LoadLevel()
    {
        yield return ExpansionContent.WaitUntilThere();
        World.LoadScene(SceneIds.sceneLobby);
    }
}
