using Sixfold.Game.Core;

namespace Sixfold.Game.Social;

/// <summary>The chat of a party, which also tells what its members do.</summary>
public sealed class LobbyChatWidget : TextChatWidget
{
    protected override void OnChatInitialized()
    {
        Tell(NotificationType.OnMemberInviteToLobby, _ => "ids_lobbychat_invite");
        Tell(NotificationType.OnMemberJoinToLobby, _ => "ids_lobbychat_join");
        Tell(NotificationType.OnMemberLeaveLobby, _ => "ids_lobbychat_leave");
        Tell(NotificationType.OnLobbyMemberMicrophoneState, isOn => isOn ? "ids_lobbychat_mic_on" : "ids_lobbychat_mic_off");
        Tell(NotificationType.OnLobbyMapChanged, _ => "ids_lobbychat_map");
        Tell(NotificationType.OnLobbyMemberChangeTeam, isForced => isForced ? "ids_lobbychat_team_force" : "ids_lobbychat_team");
        Tell(NotificationType.OnLobbyOwnerChanged, _ => "ids_lobbychat_owner");
        Tell(NotificationType.OnLobbyPrivateState, isPrivate => isPrivate ? "ids_lobbychat_private_on" : "ids_lobbychat_private_off");
        Tell(NotificationType.OnLobbyGameStarted, _ => "ids_lobbychat_game");
    }

    /// <param name="type">Carries the id of the one concerned, then what the text names, or a name and a flag.</param>
    /// <param name="textOf">The text's id, by the flag.</param>
    private void Tell(NotificationType type, Func<bool, string> textOf) => Subscribe(type, (_, sent) =>
    {
        if (sent?.GetData is not object?[] { Length: > 1 } data)
            return;
        var names = data.Skip(1).OfType<string>().ToArray<object>();
        OnGetInfoMessage(data[0] as string, localeService.Format(textOf(data[^1] is true), names));
    });
}
