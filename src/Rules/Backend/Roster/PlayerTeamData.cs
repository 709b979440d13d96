/*
 * Describes one team as a list of members, each with a dragon's uid and a position.
 */
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>One team.</summary>
public sealed class PlayerTeamData
{
    [SfcParameter("members")] public List<Member> Dragons { get; set; } = [];

    public const int TeamSize = 5;

    /// <summary>Of one player.</summary>
    public const int MostTeams = 5;

    /// <summary>
    /// Builds a new list with new Member objects, so changing the copy leaves this team as it is.
    /// </summary>
    public PlayerTeamData GetCopy() => new() { Dragons = Dragons.ConvertAll(static member => new Member { Uid = member.Uid, Position = member.Position }) };

    /// <summary>
    /// Looks at the first 5 entries in list order, whatever their Position, so a uid in a sixth
    /// entry gives false.
    /// </summary>
    public bool ContainsDragon(string uid) => Dragons.Take(TeamSize).Any(member => member.Uid == uid);

    /// <summary>A dragon and its place in the team.</summary>
    public sealed class Member
    {
        [SfcParameter("uid")] public string Uid { get; set; } = "";
        [SfcParameter("pos")] public int Position { get; set; }
    }
}
