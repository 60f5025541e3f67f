using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;

namespace Sixfold.Game.Combat;

/// <summary>Moves the body that others see as its character moves, and hands what items do to body and arms alike.</summary>
public sealed class AnimatorMonitor : StateBehavior
{
    /// <summary>Of the body that others see. A costume brings its own.</summary>
    public Animator? body;

    /// <summary>Of the arms that the player himself sees; null for a bot.</summary>
    public Animator? arms;

    /// <summary>Draws an item of this kind; null empties the hands.</summary>
    public void Draw(WeaponClass? kind)
    {
        var hold = kind switch
        {
            null => 0,
            WeaponClass.Pistol => 1,
            WeaponClass.Heavy => 3,
            WeaponClass.Knife => 4,
            WeaponClass.Grenade => 5,
            _ => 2,
        };
        SetFloat("Hold", hold);
        SetTrigger("Draw");
    }

    /// <summary>Fires, stabs or throws.</summary>
    public void Use() => SetTrigger("Use");

    /// <param name="speed">1 is as the clip was made.</param>
    public void Reload(float speed)
    {
        SetFloat("ReloadSpeed", speed);
        SetTrigger("Reload");
    }

    public void SetBool(string name, bool value) => SetFloat(name, value ? 1 : 0);

    public void SetTrigger(string name) => SetFloat(name, 1);

    /// <summary>On the body and the arms; what one of them doesn't know is passed over.</summary>
    public void SetFloat(string name, float value)
    {
        if (body.Exists())
            body.SetFloat(name, value);
        if (arms.Exists())
            arms.SetFloat(name, value);
    }
}
