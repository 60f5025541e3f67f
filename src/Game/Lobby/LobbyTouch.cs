using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Combat;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Lobby;

/// <summary>
/// An area of the screen through which the lobby's things are touched: the dog answers, and the fighter's weapon is looked at from near.
/// What the pointer is over lights up.
/// </summary>
public sealed class LobbyTouch : Component, IPointerClick, IPointerEnter, IPointerExit
{
    /// <summary>Metres beside a weapon that still touch it.</summary>
    private const float Margin = 0.04f;

    /// <summary>Of the dog: metres from its middle, and from there to the ground.</summary>
    private const float DogReach = 0.4f, DogHeight = 0.4f;

    private static readonly Color Light = new(1, 0.84f, 0.55f);

    /// <summary>The dog alone can be touched.</summary>
    public bool isForDog;

    /// <summary>While it is in sight, a touch beside it closes it and does nothing else.</summary>
    public PlayerProfile? sidePanel;

    private readonly List<Renderer> parts = [];
    private readonly List<WeaponSkinSetup> weapons = [];
    private SceneObject? lit;
    private bool isOver;

    void IPointerEnter.OnPointerEnter(PointerEvent pointer) => isOver = true;

    void IPointerExit.OnPointerExit(PointerEvent pointer) => isOver = false;

    void IPointerClick.OnPointerClick(PointerEvent pointer)
    {
        if (Find(pointer.Position) is not { } thing)
            return;
        if (thing.Get<LobbyDogAnimationHandler>() is { } dog)
            dog.Answer();
        else
            InspectWeapon();
    }

    protected override void OnFrame() => ShowLit(isOver && !Input.IsHeld(MouseButton.Left) ? Find(Input.PointerPosition) : null);

    protected override void OnDisable()
    {
        isOver = false;
        ShowLit(null);
    }

    /// <summary>Inspects the weapon that the fighter holds, in the list of all equipped ones.</summary>
    private static void InspectWeapon()
    {
        var user = UserDBManager.user.Current;
        int[] equipped = [.. Enumerable.Range(0, (int)WeaponClass.Grenade).Select(user.GetIdWeaponUpgradeBySlot).Select(ItemOf).Where(static item => item > 0)];
        var shown = ItemOf(user.idWeaponLobbyDraw != 0 ? user.idWeaponLobbyDraw : user.GetIdWeaponUpgradeBySlot((int)WeaponClass.AssaultRifle));
        if (shown == 0)
            return;
        UISoundType.InspectArsenalItem.Play();
        App.Instance.Dispatch(NotificationType.HideAllScreens);
        App.Instance.Dispatch(NotificationType.HideAllWidgets);
        App.Instance.Dispatch(NotificationType.ShowView, ShowViewNotificationParams.Get(
            ViewName.InspectDialog, ViewCreationOptions.NoShroud, new object[] { shown, equipped.Contains(shown) ? equipped : [shown, .. equipped] }));
    }

    /// <summary>The item of the weapon, whichever level the player has.</summary>
    private static int ItemOf(int weaponUpgrade) => DBManager.weaponUpgradeTable.GetRecordById<WeaponUpgradeRecord>(weaponUpgrade)?.weaponRecord?.idItem ?? 0;

    private SceneObject? Find(Vector2 point)
    {
        if (Camera.Main is not { } camera || sidePanel is { IsInSight: true })
            return null;
        var (from, way) = camera.ScreenRay(point);
        // The dog sits in front.
        if (World.Find<LobbyDogAnimationHandler>() is { } dog)
        {
            var middle = dog.Transform.Position + new Vector3(0, DogHeight, 0) - from;
            if (Vector3.Distance(way * Vector3.Dot(middle, way), middle) < DogReach)
                return dog.Owner;
        }
        if (isForDog || LobbyCharacterModelView.Instance is not { } fighter)
            return null;
        weapons.Clear();
        fighter.Owner.GetAllInChildren(weapons);
        foreach (var weapon in weapons)
            if (IsMet(weapon.Owner, from, way))
                return weapon.Owner;
        return null;
    }

    private bool IsMet(SceneObject thing, Vector3 from, Vector3 way)
    {
        var bounds = new Bounds();
        foreach (var part in PartsOf(thing))
            bounds = bounds.With(part.Bounds);
        if (bounds.IsEmpty)
            return false;
        var (a, b) = ((bounds.Min - new Vector3(Margin) - from) / way, (bounds.Max + new Vector3(Margin) - from) / way);
        var (near, far) = (Vector3.Min(a, b), Vector3.Max(a, b));
        return Math.Max(near.X, Math.Max(near.Y, near.Z)) is var enters && enters > 0 && enters < Math.Min(far.X, Math.Min(far.Y, far.Z));
    }

    private void ShowLit(SceneObject? thing)
    {
        if (thing == lit)
            return;
        Paint(lit, Color.Clear);
        lit = thing;
        // More would take the paint's colour along.
        Paint(lit, Light with { A = 0.24f });
    }

    private void Paint(SceneObject? thing, Color light)
    {
        if (!thing.Exists())
            return;
        foreach (var part in PartsOf(thing))
            part.rim = light;
    }

    private List<Renderer> PartsOf(SceneObject thing)
    {
        parts.Clear();
        thing.GetAllInChildren(parts);
        return parts;
    }
}
