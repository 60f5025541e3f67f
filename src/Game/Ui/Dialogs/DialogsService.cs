using System.Collections;
using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;

namespace Sixfold.Game.Ui;

/// <inheritdoc cref="IDialogsService"/>
[InjectionAlias(typeof(IDialogsService))]
public sealed partial class DialogsService : Service, IDialogsService
{
    private readonly Dictionary<string, IDialogController> _dialogsById = [];
    private readonly List<IDialogController> _dialogStack = [];

    private Transform? _screensRoot;
    private Transform? _widgetsRoot;
    private Transform? _dialogsRoot;
    private Transform? _loaderRoot;
    private Transform? _lockerRoot;
    private Transform? _notificationRoot;

    private IDialogController? _lastDialog;
    private int _viewIdsCounter;

    [Inject] private UiSystemSettings _uiSystemSettings = null!;

    public Vector2 DialogsRootSize { get; set; }

    public bool IsDisplayingDialog { get; set; }

    public SceneObject AddViewFromPrefab(SceneObject template) => template.Copy(_dialogsRoot);

    public void CloseDialog(string id)
    {
        Log("Closing dialog: {0}", id);
        if (!_dialogsById.TryGetValue(id, out var dialog))
            throw new InvalidOperationException($"Can't find dialog {id} to close");
        StartRoutine(dialog.Close(false));
    }

    public void CloseDialogByName(ViewName viewName, bool instant = false)
    {
        Log("Closing dialog: {0}", viewName);
        // A view that is closing already is skipped: the request is meant for another one of this name behind it, which would otherwise
        // stay.
        var waiting = _dialogStack.FindLast(open => open.ViewName == viewName && !open.IsClosing);
        if ((waiting ?? GetOpenedDialogByName(viewName)) is { } dialog)
            StartRoutine(dialog.Close(instant));
        else
            Log("Can't find dialog {0} to close", viewName);
    }

    public IDialogController CreateDialog(ViewName viewName, ViewCreationOptions options = default) =>
        CreateDialog(_uiSystemSettings.GetDialogPrefabForName(viewName), viewName, options);

    public IDialogController CreateDialog(SceneObject? template, ViewName viewName, ViewCreationOptions options = default)
    {
        if (!template.Exists())
            throw new InvalidOperationException($"The view {viewName} does not have prefab linked");
        ForgetWhatIsGone();
        var id = GetUniqueViewId();
        var made = template.Copy();
        made.SetActive(true);
        made.Name = $"{viewName}_id:{id}";
        var view = made.Get<BaseViewController>()
            ?? throw new InvalidOperationException($"The dialog {viewName} does not have BaseDialogController attached");
        view.ViewUID = id;
        view.ViewName = viewName;
        _lastDialog = view;
        // Views run on the service, so that hiding one doesn't stop it half-way.
        StartRoutine(view.InitializeDialog());

        var root = GetDialogsRoot(view.ViewType);
        var isInstant = view.ViewType == ViewType.Screen || options.HasFlag(ViewCreationOptions.DisplayWithoutAnimation);
        if (!isInstant && view.ViewType is (ViewType.Dialog or ViewType.Notification) && !World.Module<PointerModule>().HasJustClicked)
            view.ComeUnasked();
        if (view.ViewType >= ViewType.Dialog && !options.HasFlag(ViewCreationOptions.NoShroud))
            AddShroud(view, root);
        _dialogsById.Add(id, view);
        view.Transform.SetParent(root, keepWorldPlace: false);
        view.Transform.MoveToFront();
        view.onClosed += OnDialogClosed;
        StartRoutine(view.Open(isInstant));
        _dialogStack.Add(view);
        IsDisplayingDialog = true;
        return view;
    }

    public IDialogController? GetLastDialog() => _lastDialog;

    public IDialogController? GetOpenedDialogByName(ViewName viewName) => _dialogStack.FindLast(dialog => dialog.ViewName == viewName);

    public bool IsAnyOpen(Predicate<IDialogController> isMeant)
    {
        foreach (var view in _dialogStack)
            if (!view.IsClosing && isMeant(view))
                return true;
        return false;
    }

    public string GetUniqueViewId() => _viewIdsCounter++.ToString(System.Globalization.CultureInfo.InvariantCulture);

    public Transform? GetDialogsRoot(ViewType type) => type switch
    {
        ViewType.Screen => _screensRoot,
        ViewType.Widget => _widgetsRoot,
        ViewType.Dialog => _dialogsRoot,
        ViewType.Loader => _loaderRoot,
        ViewType.Locker => _lockerRoot,
        ViewType.Notification => _notificationRoot,
        _ => null,
    };

    public Transform? GetScreensRootTransform() => _screensRoot;

    public Transform? GetWidgetsRootTransform() => _widgetsRoot;

    public Transform? GetDialogsRootTransform() => _dialogsRoot;

    public Transform? GetLoaderRootTransform() => _loaderRoot;

    public Transform? GetLockerRootTransform() => _lockerRoot;

    public Transform? GetNotificationRootTransform() => _notificationRoot;

    public IDialogsService SetScreensRootTransform(Transform root) => SetRoot(ref _screensRoot, root);

    public IDialogsService SetWidgetsRootTransform(Transform root) => SetRoot(ref _widgetsRoot, root);

    public IDialogsService SetDialogsRootTransform(Transform root) => SetRoot(ref _dialogsRoot, root);

    public IDialogsService SetLoaderRootTransform(Transform root) => SetRoot(ref _loaderRoot, root);

    public IDialogsService SetLockerRootTransform(Transform root) => SetRoot(ref _lockerRoot, root);

    public IDialogsService SetNotificationRootTransform(Transform root) => SetRoot(ref _notificationRoot, root);

    private void AddShroud(BaseViewController view, Transform? root)
    {
        if (!_uiSystemSettings.ShroudPrefab.Exists())
            throw new InvalidOperationException("The shroud of the views has no template");
        var made = _uiSystemSettings.ShroudPrefab.Copy(root);
        made.Name = "Shroud_" + view.Owner.Name;
        var shroud = (made.Get<Shroud>() ?? throw new InvalidOperationException("The shroud's template has no Shroud")).initialize(view);
        StartRoutine(shroud.show(view.InDuration));
        StartRoutine(TakeAway(shroud, view));
    }

    /// <summary>It looks at the dialog itself, which may close while it is still being made, or go without closing.</summary>
    private static IEnumerator TakeAway(Shroud shroud, BaseViewController view)
    {
        while (view.Exists() && !view.IsClosing)
            yield return null;
        if (shroud.Exists())
            yield return shroud.hide(view.OutDuration);
    }

    private void OnDialogClosed(IDialogController dialog)
    {
        Log("Dialog closed: {0}. Id = {1}", dialog.ViewName, dialog.ViewUID);
        dialog.onClosed -= OnDialogClosed;
        _dialogsById.Remove(dialog.ViewUID);
        _dialogStack.Remove(dialog);
        _lastDialog = _dialogStack.LastOrDefault();
        IsDisplayingDialog = _dialogStack.Count > 0;
    }

    /// <summary>Views that go down with their ground or their scene are never closed.</summary>
    private void ForgetWhatIsGone()
    {
        foreach (var view in _dialogStack.ToArray())
            if (view is EngineObject { IsDestroyed: true })
                OnDialogClosed(view);
        if (_uiLocker is { IsDestroyed: true })
            (_uiLocker, _blockingOperationsCount) = (null, 0);
    }

    private DialogsService SetRoot(ref Transform? root, Transform value)
    {
        if (root.Exists())
            foreach (var child in root.Children.ToArray())
                child.SetParent(value, keepWorldPlace: false);
        else
            ForgetWhatIsGone();
        root = value;
        return this;
    }
}
