using System.Globalization;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Lobby;
using Sixfold.Game.Match;
using Sixfold.Game.Social;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Hud;

/// <summary>A player's row in the standings. Its numbers go on with the match.</summary>
public sealed class PlayerResultField : DIBehaviour
{
    public SceneObject? Vip;
    public Image? Rank;
    public PlayerAvatar? Avatar;
    public Label? Name;
    public Label? Kills;
    public Label? Assists;
    public Label? Score;

    /// <summary>Marks the player's own row.</summary>
    public SceneObject? mineInfoBackground;

    /// <summary>Opens the answers to this player.</summary>
    public Button? infoButton;

    public ReactionItem? itemPrefab;

    /// <summary>What this player says to others appears here if he is of the local player's team, left of its table.</summary>
    public SceneObject? reactionContent;

    /// <summary>The same for the others, right of theirs.</summary>
    public SceneObject? enemyReactionContent;

    /// <summary>Shown for the local player's team, whose voices can be heard.</summary>
    public VoiceSign? voiceGroup;

    [Inject] private readonly IGameService gameService = null!;
    [Inject] private readonly IVoiceService voiceService = null!;

    private bool isTeamMate;

    /// <summary>Whether a bot is silenced. It has no voice, but the same switch as players.</summary>
    private bool muted;

    /// <summary>After the match each player may send only one reaction to each other player.</summary>
    private bool canSendReaction = true;

    private (int Kills, int Assists, int Score) shown = (-1, -1, -1);

    public PlayerGameInfo? GameInfo { get; private set; }

    /// <summary>The participant's name. Says also when the player has left and a bot plays on.</summary>
    public static string NameOf(PlayerGameInfo info) => info.HasLeft ? LocaleService.Current!.Format("ids_left_name", info.name ?? "") : info.name ?? "";

    /// <param name="info">Whose row it is.</param>
    /// <param name="canBeAnswered">The row can be clicked.</param>
    public void Init(PlayerGameInfo info, bool canBeAnswered = true)
    {
        GameInfo = info;
        Name.Write(NameOf(info));
        WriteCounters();
        isTeamMate = gameService.gameMode?.GetOwnerPlayer()?.team == info.team;
        ShowVoice();
        infoButton?.Owner.SetActive(canBeAnswered && info.id != Network.Client.LocalPlayer.ActorNumber);
        Vip?.SetActive(info.vip);
        Rank?.Sprite = RankIcons.Instance.GetSpriteByRank(info.rank);
        Avatar?.SetAvatar(AvatarsData.Instance.GetAvatarById(info.avatarId).icon);
    }

    public void SetActiveMineView(bool isMine) => mineInfoBackground?.SetActive(isMine);

    public void OnInfoClick()
    {
        if (GameInfo is null || infoButton is null)
            return;
        UISoundType.DefaultButtonClick.Play();
        new PlayerReactionData(infoButton.Transform.Position, GameInfo.id) { AllowsWords = canSendReaction }.Show();
    }

    public void OnMuteClick()
    {
        UISoundType.DefaultButtonClick.Play();
        if (GameInfo is { IsBot: false, playfabId: { } id })
            voiceService.SetMute(id, !voiceService.GetMute(id, out _));
        else
            muted = !muted;
    }

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        NamedEvents.Register(NamedEvents.Global, BaseGameMode.ReactionReport, LoadReaction);
    }

    protected override void OnFrame()
    {
        // Somebody may come back, if only for the result.
        if (GameInfo is { HasLeft: false } info)
            Name.Write(info.name);
        WriteCounters();
        ShowVoice();
    }

    protected override void OnDestroy()
    {
        NamedEvents.Unregister(NamedEvents.Global, BaseGameMode.ReactionReport, LoadReaction);
        base.OnDestroy();
    }

    private void LoadReaction(int fromActorId, int toActorId, int reactionType, string reactionId)
    {
        if (toActorId == GameInfo?.id && fromActorId == Network.Client.LocalPlayer.ActorNumber && GameModeManager.CurrentGameMode is { CurrentGameState: GameState.Finish })
            canSendReaction = false;
        if (fromActorId != GameInfo?.id || !IsActiveAndEnabled || (isTeamMate ? reactionContent : enemyReactionContent) is not { } room)
            return;
        // There is room for one: it takes the place of the last.
        room.Transform.DestroyChildren();
        var said = itemPrefab?.Copy(room.Transform);
        var words = LocaleService.Current!;
        said?.addressee.Write(toActorId == BaseGameMode.Everybody
            ? words.GetString("ids_reaction_to_all")
            : words.Format("ids_reaction_to", GameModeManager.CurrentGameMode?.GetPlayerGameInfoById(toActorId)?.name ?? ""));
        said?.Init((ReactionType)reactionType, reactionId);
    }

    private void ShowVoice()
    {
        if (!isTeamMate || voiceGroup is null || GameInfo is not { } info)
            return;
        // A player who has left is no longer heard, even if a bot plays on with the record.
        var speaker = info.IsBot ? null : voiceService.FindSpeaker(info.playfabId);
        voiceGroup.Owner.SetActive(info.IsPlainBot || speaker is not null);
        voiceGroup.Show(info.IsPlainBot ? muted : voiceService.GetMute(info.playfabId, out _), speaker is { IsPlaying: true }, info.IsPlainBot ? muted : speaker is { IsSilenced: true });
    }

    private void WriteCounters()
    {
        if (GameInfo is not { } info)
            return;
        var now = (info.killCount, info.assistKillCount, info.Score);
        if (now == shown)
            return;
        shown = now;
        Kills.Write(shown.Kills.ToString(CultureInfo.InvariantCulture));
        Assists.Write(shown.Assists.ToString(CultureInfo.InvariantCulture));
        Score.Write(shown.Score.ToString(CultureInfo.InvariantCulture));
    }
}
