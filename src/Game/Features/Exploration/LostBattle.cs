using Kelvar.Battle;
using Kelvar.Data;
using Social;

namespace Kelvar;

/// <summary>What a defeat can teach, kept until the player is back where he can try again.</summary>
/// <param name="Team">Those that fought, by place. Some may be guests that others had lent him.</param>
/// <param name="Reason">Why it was lost. None when it isn't known.</param>
/// <param name="Restriction">Who may fight there. None where that is anybody, so that the usual team was in it.</param>
public sealed record LostBattle(IReadOnlyList<PlayerDragonData?> Team, string? Reason = null, TeamRestrictionData? Restriction = null)
{
    /// <summary>Whom to bring next time depends on them. None where they weren't known.</summary>
    internal EnemyColors? Enemies { get; init; }

    /// <summary>0 where it isn't known.</summary>
    public int EnemyPower { get; init; }

    /// <summary>Tries out the next attempt. None where the battle isn't known.</summary>
    internal Rehearsal? Rehearsal { get; init; }

    /// <summary>What the player was told of before. None when it wasn't known yet.</summary>
    internal Odds? Foretold { get; init; }

    /// <summary>What the team screen says of the same team. None as long as it isn't known.</summary>
    internal Chances? Outlook { get; init; }

    /// <summary>Whether gems of the player have struck nobody.</summary>
    public bool HadStrayShots { get; init; }

    internal bool IsLostCause { get; init; }

    /// <summary>Whether the team is stronger by now than it was in the battle. What it would win today was no bad luck then.</summary>
    internal bool HasGrown { get; init; }

    /// <summary>Whether the player can simply try again, and need not grow first.</summary>
    public bool CanBeWon => Outlook > Chances.Hard;

    /// <summary>Whether the same team nearly always wins there.</summary>
    internal bool WasBadLuck => Outlook >= Chances.Risky;

    /// <summary>Why it was lost. Where nothing that he could have done better would have won it, he only hears that.</summary>
    public string? Lesson => IsLostCause ? null : Reason;

    /// <summary>Whether there is more to say than how a battle is fought.</summary>
    public bool HasMoreToTell => Reason != null || CanBeWon || IsLostCause;

    /// <summary>What the defeat says about the team. Only where nothing else was to blame was it bad luck.</summary>
    public string? Verdict => Outlook switch
    {
        >= Chances.Risky when HasGrown => Localization.Get("defeat_grown"),
        >= Chances.Risky => Localization.Get(Lesson == null ? "defeat_bad_luck" : "defeat_good_team"),
        Chances.Even => Localization.Get("defeat_close"),
        Chances.Hard => Localization.Get(IsLostCause ? "defeat_lost_cause" : "defeat_hard"),
        _ => null,
    };

    public bool HadGuests => Team.Any(static member => member is { IsGuest: true });

    /// <summary>Whether more of the places are for guests than for the player's own dragons.</summary>
    internal bool HadMostlyGuests => Restriction?.TeamRestrictionSlots is { } places
        && places.Count(static place => place.TeamRestrictionSlotType == TeamRestrictionSlotType.Guest) * 2 > places.Count(static place => !place.IsDisabled());

    /// <returns>Null for a battle that was won or fled, or whose great dragon keeps its wounds: that one says so itself.</returns>
    public static LostBattle? Remember(BattleModel battle)
    {
        if (battle.SetupInfo.Type.IsAlpha() || battle.BattleInstanceData?.CurrentState != BattleGameState.Lost)
        {
            return null;
        }

        return new(
            [.. battle.PlayerTeam],
            DefeatReason.Find(battle),
            BattleDatabase.Get().GetTeamRestrictionDataByName(battle.Data.RawData?.TeamRestrictionId))
        {
            Enemies = EnemyColors.Of(battle),
            EnemyPower = battle.SetupInfo.EnemyTeamPower,
            Foretold = battle.SetupInfo.Foretold,
            HadStrayShots = battle.TrackedDataStats is { StrayShots: > 0 },
            Rehearsal = battle.Data.RawData is { } enemyTeam ? new(battle.Content, enemyTeam) : null,
        };
    }
}
