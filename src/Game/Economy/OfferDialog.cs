using Sixfold.Game.Ui;

namespace Sixfold.Game.Economy;

/// <summary>A single offer.</summary>
public sealed class OfferDialog : BaseViewController;
