using Sixfold.Game.Core;

namespace Sixfold.Game.Ui;

/// <summary>The one owner of everything shown as a screen, widget, dialog or toast.</summary>
public interface IDialogsService : IService;
