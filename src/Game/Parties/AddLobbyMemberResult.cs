namespace Sixfold.Game.Parties;

public enum AddLobbyMemberResult
{
    Success = 0,
    LobbyIsFull = 1,
    MemberAlreadyExist = 2,
}
