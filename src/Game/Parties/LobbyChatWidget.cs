using Sixfold.Game.Core;
using Sixfold.Game.Social;

namespace Sixfold.Game.Parties;

/// <summary>The chat of a party, which also tells what its members do.</summary>
public sealed class LobbyChatWidget : TextChatWidget
{
    [Inject] private readonly IVoiceService voiceService = null!;

    protected override void OnChatInitialized()
    {
        Tell<LobbyChoiceParams>(NotificationType.OnMemberInviteToLobby, sent => localeService.Format("ids_lobbychat_invite", sent.MemberName, sent.Choice));
        Tell(NotificationType.OnMemberJoinToLobby, "ids_lobbychat_join");
        Tell(NotificationType.OnMemberLeaveLobby, "ids_lobbychat_leave");
        Subscribe(NotificationType.OnLobbyMemberMicrophoneState, (_, sent) =>
        {
            if (sent is LobbySwitchParams microphone)
                TellOfMicrophone(microphone.MemberId, microphone.MemberName, microphone.IsOn);
        });
        Tell<LobbyChoiceParams>(NotificationType.OnLobbyMapChanged, sent => localeService.Format("ids_lobbychat_map", sent.MemberName, sent.Choice));
        Tell(NotificationType.OnLobbyMemberChangeTeam, "ids_lobbychat_team_force", "ids_lobbychat_team");
        Tell(NotificationType.OnLobbyOwnerChanged, "ids_lobbychat_owner");
        Tell(NotificationType.OnLobbyPrivateState, "ids_lobbychat_private_on", "ids_lobbychat_private_off");
        Tell(NotificationType.OnLobbyGameStarted, "ids_lobbychat_game");
    }

    /// <summary>
    /// A member has turned the microphone on or off. Others are silenced at first, so the chat also tells the player how to hear them.
    /// </summary>
    private void TellOfMicrophone(string? id, string name, bool isOn)
    {
        OnGetInfoMessage(id, localeService.Format(isOn ? "ids_lobbychat_mic_on" : "ids_lobbychat_mic_off", name));
        if (isOn && voiceService.FindSpeaker(id) is { IsSilenced: true })
            OnGetInfoMessage(id, localeService.Format("ids_lobbychat_unheard", name));
    }

    private void Tell(NotificationType type, string text) =>
        Tell<LobbyMemberParams>(type, sent => localeService.Format(text, sent.MemberName));

    private void Tell(NotificationType type, string textOn, string textOff) =>
        Tell<LobbySwitchParams>(type, sent => localeService.Format(sent.IsOn ? textOn : textOff, sent.MemberName));

    private void Tell<T>(NotificationType type, Func<T, string> write) where T : LobbyMemberParams => Subscribe(type, (_, sent) =>
    {
        if (sent is T news)
            OnGetInfoMessage(news.MemberId, write(news));
    });
}
