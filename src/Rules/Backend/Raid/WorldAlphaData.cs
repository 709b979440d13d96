/*
 * Groups the raid data that requests, answers and server events share. GuildWorldAlphaData holds
 * the battles and the uuid of the current one; each battle keeps lists whose entries name a member
 * by account id. Points of the guild and claimed rewards have structures of their own. State and
 * Type are typed views of private numbers, and only those numbers have a key in the message.
 */
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>What a guild shares about its raids. Times are Unix milliseconds.</summary>
public static class WorldAlphaData
{
    /// <summary>A battle of the whole guild against one alpha.</summary>
    public sealed class Battle
    {
        [SfcParameter("alp")] public string AlphaId { get; set; } = "";
        [SfcParameter("ahp")] public long AlphaHp { get; set; }
        [SfcParameter("str")] public int Stars { get; set; }
        [SfcParameter("par")] public List<ParticipationData> Participation { get; set; } = [];
        [SfcParameter("dmg")] public List<DamageData> Damage { get; set; } = [];
        /// <summary>
        /// Unlike the two lists above, this one and the next two start as null and not empty, so
        /// check before going through them.
        /// </summary>
        [SfcParameter("kys", optional: true)] public List<KeysData>? Keys { get; set; }
        [SfcParameter("pts", optional: true)] public List<PointsData>? Points { get; set; }
        [SfcParameter("logev", optional: true)] public List<LogEventData>? LogEvents { get; set; }
        [SfcParameter("bts")] public long BeginTimestamp { get; set; }
        [SfcParameter("ets")] public long EndTimestamp { get; set; }
        /// <summary>
        /// Kept as a value of its own and not summed from Damage, so whoever changes one has to
        /// look after the other.
        /// </summary>
        [SfcParameter("tdmg")] public long TotalDamage { get; set; }
        [SfcParameter("uid", optional: true)] public string? Uuid { get; set; }

        /// <summary>
        /// Has no key, since RawState is what travels. The cast takes any number, so a switch over
        /// the state has to cope with one that has no name.
        /// </summary>
        public WorldAlphaState State
        {
            get => (WorldAlphaState)RawState;
            set => RawState = (int)value;
        }

        /// <summary>
        /// Until it is set it holds 0, which State reads as InProgress.
        /// </summary>
        [SfcParameter("ast", optional: true)] private int RawState { get; set; }
    }

    public sealed class ParticipationData
    {
        [SfcParameter("aid")] public long AccountId { get; set; }
        [SfcParameter("par")] public int Participation { get; set; }
    }

    public sealed class DamageData
    {
        [SfcParameter("aid")] public long AccountId { get; set; }
        [SfcParameter("dmg")] public long Damage { get; set; }
    }

    public sealed class KeysData
    {
        [SfcParameter("aid")] public long AccountId { get; set; }
        [SfcParameter("keys")] public long Keys { get; set; }
    }

    public sealed class PointsData
    {
        [SfcParameter("aid")] public long AccountId { get; set; }
        [SfcParameter("pnts")] public long Points { get; set; }
    }

    /// <summary>One attack.</summary>
    public sealed class LogEventData
    {
        [SfcParameter("aid")] public long AccountId { get; set; }
        [SfcParameter("time")] public long Timestamp { get; set; }
        [SfcParameter("dmg")] public long Damage { get; set; }

        public LogEventType Type
        {
            get => (LogEventType)RawType;
            set => RawType = (long)value;
        }

        /// <summary>
        /// A long, while the enum is backed by an int; 0 and 1 pass both ways unchanged.
        /// </summary>
        [SfcParameter("type")] private long RawType { get; set; }
    }

    public enum LogEventType
    {
        DamageDealt = 0,

        /// <summary>The attack that finished the alpha.</summary>
        LastBlow = 1,
    }

    /// <summary>The points of the guild and of its members.</summary>
    public sealed class GuildAlphaPointsData
    {
        [SfcParameter("gui_alpha_pts")] public long GuildAlphaPoints { get; set; }
        [SfcParameter("ply_alpha_pts")] public List<PointsData> PlayerAlphaPoints { get; set; } = [];
    }

    /// <summary>The battles of a guild whose reward the player has claimed.</summary>
    public sealed class ClaimedUuidsData
    {
        [SfcParameter("gid")] public long GuildId { get; set; }
        /// <summary>
        /// Null as well as empty can mean that nothing has been claimed.
        /// </summary>
        [SfcParameter("uuids", optional: true)] public List<string>? ClaimedUUIDs { get; set; }
    }

    /// <summary>The battles of a guild.</summary>
    public sealed class GuildWorldAlphaData
    {
        [SfcParameter("bth")] public List<Battle> BattleHistory { get; set; } = [];
        /// <summary>
        /// Null unless it is set, and so is Battle.Uuid. Check for null before searching, or a
        /// battle without a uuid would match.
        /// </summary>
        [SfcParameter("cbt", optional: true)] public string? CurrentBattleUuid { get; set; }
    }
}

/// <summary>
/// These numbers travel in Battle.RawState, so a new state needs a new number and the others have
/// to keep theirs.
/// </summary>
public enum WorldAlphaState
{
    InProgress = 0,
    UnAnnounced = 1,

    /// <summary>Time is up, and the result is not final yet.</summary>
    Pending = 2,
    Defeated = 3,
    Escaped = 4,
}
