using Sixfold.Game.Ui;

namespace Sixfold.Game.Social;

/// <summary>Asks for the microphone.</summary>
public sealed class MicrophonePermissionDialog : BaseViewController;
