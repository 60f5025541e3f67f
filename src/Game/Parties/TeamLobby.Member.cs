namespace Sixfold.Game.Parties;

public sealed partial class TeamLobby
{
    public sealed class TeamLobbyMember
    {
        /// <summary>The member's backend id.</summary>
        public string UserId = "";

        public string UserName = "";
        public int AvatarId;
        public int UserRating;

        /// <summary>1 while the member has the party's screen open.</summary>
        public int Status;

        /// <summary>The team that the member asked for.</summary>
        public LobbyTeamType SelectedTeam;

        /// <summary>The team that the owner put the member into; None when the member may choose.</summary>
        public LobbyTeamType ForcedTeam;

        /// <summary>The team that follows from the choices of all members.</summary>
        public LobbyTeamType CurrentTeam;

        /// <summary>As the player last heard it. Every member's copy has its own word for it, which doesn't travel.</summary>
        internal bool IsMicrophoneOn;

        /// <summary>What only the member himself decides.</summary>
        internal (string Name, int AvatarId, int Rating) Look
        {
            get => (UserName, AvatarId, UserRating);
            set => (UserName, AvatarId, UserRating) = value;
        }

        internal TeamLobbyMember Copy() => (TeamLobbyMember)MemberwiseClone();
    }
}
