using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Data;

namespace Sixfold.Game.Economy;

/// <summary>The stage on which a case falls and opens, with its own light, backdrop and camera: it plays in the lobby as after a match.</summary>
public sealed class CaseCameraController : Component
{
    private const string OpeningClip = "CaseCameraOpeningAnimation";

    /// <summary>Where a case waits that opens by itself.</summary>
    private static readonly Vector3 Middle = new(-0.08f, -0.23f, 0.28f);

    /// <summary>The light behind the case, in the colour of its rarity.</summary>
    public Image? rarityImage;

    /// <summary>Blurs the stage behind what came out.</summary>
    public BackgroundBlur? translucent;

    /// <summary>Dims the stage along with the blur.</summary>
    public SceneObject? veil;

    public ClipPlayer? animationController;
    public Transform? caseContainer;

    /// <summary>What the case lands on. Its seam shines in the colour of the rarity.</summary>
    public MeshRenderer? plinth;

    /// <summary>Light that breaks out of the case, in the same colour.</summary>
    public List<WorldPicture> beams = [];

    private SceneObject? currentCase;

    /// <summary>Puts a case in place of the last one. It falls in.</summary>
    public SceneObject SpawnCase(SceneObject template)
    {
        if (currentCase.Exists())
            currentCase.Destroy();
        currentCase = template.Copy(caseContainer);
        animationController?.Stop();
        if (currentCase.Get<Animator>() is { } animator)
        {
            animator.Speed = 1;
            animator.Play("CaseCameraOpeningAnimationStart");
            animator.SetTrigger("start");
        }
        return currentCase;
    }

    public void SetCaseRarity(ItemRarity rarity)
    {
        var color = RarityColors.Instance.GetColorByType(rarity);
        rarityImage?.Color = color with { A = rarityImage.Color.A };
        foreach (var beam in beams)
            beam.color = Color.Lerp(color, Color.White, 0.3f) with { A = beam.color.A };
        if (plinth?.MaterialSlots.ToList().IndexOf("Glow") is not (>= 0 and var slot))
            return;
        var shine = plinth.Materials[slot].OwnCopy();
        (shine.BaseColor, shine.Glow) = (color, color);
        plinth.SetMaterial(slot, shine);
    }

    public void SetActiveRarity(bool isShown) => rarityImage?.Owner.SetActive(isShown);

    public void SetActiveBlur(bool isBlurred)
    {
        translucent?.Enabled = isBlurred;
        veil?.SetActive(isBlurred);
    }

    /// <summary>Moves up to the case, which opens when the camera is there.</summary>
    public void StartCaseCameraAnimation() => animationController?.Play(OpeningClip);

    /// <summary>The camera's movement tells it.</summary>
    public void OnCaseCameraAnimationEnd()
    {
        if (currentCase.Exists())
            currentCase.Get<Animator>()?.SetTrigger("open");
    }

    public void ResetCasePosition() => Place(Vector3.Zero);

    public void SetCasePositionToMiddle() => Place(Middle);

    private void Place(Vector3 at)
    {
        if (currentCase.Exists())
            currentCase.Transform.LocalPosition = at;
    }
}
