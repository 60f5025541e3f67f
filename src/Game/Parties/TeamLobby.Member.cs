namespace Sixfold.Game.Parties;

public sealed partial class TeamLobby
{
    public sealed class TeamLobbyMember
    {
        /// <summary>His backend id.</summary>
        public string UserId = "";

        public string UserName = "";
        public int AvatarId;
        public int UserRating;

        /// <summary>1 while he has the party's screen open.</summary>
        public int Status;

        /// <summary>The team he asked for.</summary>
        public LobbyTeamType SelectedTeam;

        /// <summary>The team the owner put him into; None when he may choose.</summary>
        public LobbyTeamType ForcedTeam;

        /// <summary>Follows from the choices of all members.</summary>
        public LobbyTeamType CurrentTeam;

        internal TeamLobbyMember Copy() => (TeamLobbyMember)MemberwiseClone();
    }
}
