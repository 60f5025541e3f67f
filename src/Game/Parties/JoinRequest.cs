using Sixfold.Engine;

namespace Sixfold.Game.Parties;

/// <summary>The player's request to be let into a party. There is one at a time: a new one takes the place of the last.</summary>
internal sealed class JoinRequest
{
    /// <summary>How long it waits. Without an answer by then, whoever was asked is gone or has no party.</summary>
    private const double SecondsForAnswer = 10;

    /// <summary>Who was asked, by which name the player knows where that leads, and until when an answer counts.</summary>
    private (string Member, string? Name, double Until) asked = ("", null, 0);

    /// <summary>It was refused. If the party's state arrives all the same, it was sent before the refusal and lets him in.</summary>
    private bool wasRefused;

    public bool IsOpen => !wasRefused && Now < asked.Until;

    /// <summary>Who was asked, while it is open.</summary>
    public string Member => asked.Member;

    private static double Now => Time.PatientNow;

    public void Begin(string memberId, string? name) => (asked, wasRefused) = ((memberId, name, Now + SecondsForAnswer), false);

    /// <summary>Begins the wait anew, as nobody could answer up to now.</summary>
    public void Prolong() => asked.Until = Now + SecondsForAnswer;

    /// <summary>This member was asked and may let the player in, even if he has refused since.</summary>
    public bool WasMadeTo(string memberId) => asked.Member == memberId && Now < asked.Until;

    /// <summary>The player waits for this member's answer.</summary>
    public bool IsOpenTo(string memberId) => !wasRefused && WasMadeTo(memberId);

    public void Refuse() => wasRefused = true;

    public void End() => asked = default;

    /// <summary>Ends it once its time is over.</summary>
    /// <returns>Who has left the player without an answer; null for nobody.</returns>
    public (string Member, string? Name)? GiveUp()
    {
        if (asked.Until <= 0 || Now <= asked.Until)
            return null;
        var (member, name, _) = asked;
        End();
        return wasRefused ? null : (member, name);
    }
}
