using Sixfold.Game.Core;

namespace Sixfold.Game.Social;

/// <summary>The chat of a party, which also tells what its members do.</summary>
public sealed class LobbyChatWidget : TextChatWidget
{
    [Inject] private readonly IVoiceService voiceService = null!;

    protected override void OnChatInitialized()
    {
        Tell(NotificationType.OnMemberInviteToLobby, _ => "ids_lobbychat_invite");
        Tell(NotificationType.OnMemberJoinToLobby, _ => "ids_lobbychat_join");
        Tell(NotificationType.OnMemberLeaveLobby, _ => "ids_lobbychat_leave");
        Subscribe(NotificationType.OnLobbyMemberMicrophoneState, (_, sent) =>
        {
            if (sent?.GetData is object[] { Length: >= 3 } data)
                TellOfMicrophone((string)data[0], (string)data[1], (bool)data[2]);
        });
        Tell(NotificationType.OnLobbyMapChanged, _ => "ids_lobbychat_map");
        Tell(NotificationType.OnLobbyMemberChangeTeam, isForced => isForced ? "ids_lobbychat_team_force" : "ids_lobbychat_team");
        Tell(NotificationType.OnLobbyOwnerChanged, _ => "ids_lobbychat_owner");
        Tell(NotificationType.OnLobbyPrivateState, isPrivate => isPrivate ? "ids_lobbychat_private_on" : "ids_lobbychat_private_off");
        Tell(NotificationType.OnLobbyGameStarted, _ => "ids_lobbychat_game");
    }

    /// <summary>
    /// A member has turned the microphone on or off. Others are silenced at first, so the chat also tells the player how to hear them.
    /// </summary>
    private void TellOfMicrophone(string id, string name, bool isOn)
    {
        OnGetInfoMessage(id, localeService.Format(isOn ? "ids_lobbychat_mic_on" : "ids_lobbychat_mic_off", name));
        if (isOn && voiceService.FindSpeaker(id) is { IsSilenced: true })
            OnGetInfoMessage(id, localeService.GetString("ids_lobbychat_unheard"));
    }

    /// <param name="type">
    /// The notification's data begins with the id of the member concerned. Then come the values of the text, or a name and a flag.
    /// </param>
    /// <param name="textOf">Chooses the text's id by the flag.</param>
    private void Tell(NotificationType type, Func<bool, string> textOf) => Subscribe(type, (_, sent) =>
    {
        if (sent?.GetData is not object?[] { Length: > 1 } data)
            return;
        var names = data.Skip(1).OfType<string>().ToArray<object>();
        OnGetInfoMessage(data[0] as string, localeService.Format(textOf(data[^1] is true), names));
    });
}
