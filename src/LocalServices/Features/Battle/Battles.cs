using Kelvar.Battle;
using Kelvar.Data;
using Kelvar.Engine;
using Kelvar.LocalServices.GameServer;

namespace Kelvar.LocalServices.Features;

/// <summary>
/// The course of a player's battle, whatever its kind: it is paid for with its first move, checked move by move, perhaps continued, and
/// pays once.
/// </summary>
public sealed class Battles(Player player)
{
    /// <summary>Who waits for a lost connection to come back finds the battle that he has begun.</summary>
    private const long ResendMilliseconds = 3_600_000;

    private const int MostRedraws = 10;

    /// <summary>The last battle that was begun, with its outcome once it has one.</summary>
    public StartedBattle? Current => player.State.Battle;

    /// <summary>Begins a battle in place of any that was left behind. The answer has all that the client needs to play it.</summary>
    public GetBattleResponse Open(BattlePlan plan, PlayerTeamData members)
    {
        var team = BattleTeam.Gather(player, members, player.Content.Battles.GetTeamRestrictionDataByName(plan.Enemies.TeamRestrictionId));
        var battle = new StartedBattle(plan.Type, plan.BattleId, player.Now)
        {
            Category = plan.Category,
            Energy = plan.Energy,
            Team = team,
            Enemies = CheckedBattle.Pack(plan.Enemies),
            AlphaHp = plan.AlphaHp,
            AlphaDamageDealt = plan.AlphaDamageDealt,
            ValidTiles = plan.ValidTiles,
            BoardSeed = player.Random.Next(),
            RulesSeed = player.Random.Next(),
            NextCheats = player.State.BattleCheats,
            IsUnpaid = plan.Energy != null,
        };
        var isResent = IsJustBegun(battle);

        // Others may have struck the alpha since.
        battle = isResent ? Current! with { Enemies = battle.Enemies, AlphaDamageDealt = battle.AlphaDamageDealt } : battle;
        var check = new CheckedBattle(battle, player.Content);
        for (var redraws = 0; !isResent && !check.OffersChoice && redraws < MostRedraws; redraws++)
        {
            battle = battle with { BoardSeed = player.Random.Next() };
            check = new CheckedBattle(battle, player.Content);
        }

        var answer = new GetBattleResponse { IsAuthoritative = plan.Type == BattleType.PvP || !TutorialBattles.IsInBasicTutorial(player) };
        answer.DragonLoots = battle.Loot = isResent ? battle.Loot : new BattleLoot(player).Draw(check.Model, mayBeRare: answer.IsAuthoritative, plan.Promised);
        if (plan.Energy is { } energy)
        {
            answer.UpdatedResources = [player.Energies.SetAside(energy.EnergyType, battle.IsUnpaid ? energy.Cost : 0, ErrorType.BattleNotEnoughResources)];
        }

        if (answer.IsAuthoritative)
        {
            (answer.GameState, answer.SetupInfo) = (check.PackOpening(), check.PackSetup());
        }

        player.State.Battle = answer.IsAuthoritative ? battle : battle with { Enemies = null };
        if (!answer.IsAuthoritative)
        {
            Pay(player.State.Battle);
        }

        return answer;
    }

    /// <summary>Takes the moves that are new. Where the client is wrong, the answer has the state to go on from.</summary>
    public ValidateBattleResponse Check(List<ClientMove> moves)
    {
        var battle = Current is { Enemies: not null } open ? open : throw NoBattle();
        var check = new CheckedBattle(battle, player.Content);
        var agrees = check.Judge(moves);
        if (battle.Moves != null)
        {
            Pay(battle);
        }

        return agrees ? new() { Validated = true } : new() { SerializedGameState = check.PackState() };
    }

    /// <summary>The same for a whole battle, which must be the one that the player is in.</summary>
    public ValidateBattleResponse CheckAgain(RevalidationPayload whole) =>
        Current is { } battle && (battle.BoardSeed, battle.RulesSeed, battle.BattleId) == (whole.Match3Seed, whole.BattleSeed, whole.SetupInfo?.BattleId)
            ? Check(whole.ClientMoves?.Moves ?? [])
            : throw NoBattle();

    /// <summary>Lets the player go on after a defeat. Who asks again, because the answer was lost, pays once.</summary>
    public ContinueBattleResponse Continue(string battleId)
    {
        if (Current is not { } battle || battle.BattleId != battleId || battle is { Outcome.IsVictory: true } or { Outcome: null, Continues: 0 })
        {
            throw new CommandException($"The player has lost no battle {battleId}.", CommandException.ServerError);
        }

        var answer = new ContinueBattleResponse { UpdatedResources = player.Game.Resources };
        if (battle.Outcome != null)
        {
            BattleKind.Of(battle.Type).PayContinue(player, battle, answer);
            battle.Outcome = null;
            battle.Continues++;
        }

        return answer;
    }

    /// <summary>Pays for the battle. A report that comes again gets the same answer and pays nothing more.</summary>
    public BattleEndResponse End(BattleEndData report)
    {
        var unannounced = BattleKind.OfUnannounced(player, report);
        var isKnown = Current?.BattleId == (report.BattleId ?? "") && Current.Type == report.BattleType;

        // A defeat that is told again is still that of the same battle, whose loot waits for who goes on.
        var isSameBattle = isKnown && (Current!.Outcome is null or { IsVictory: true } || !report.IsPlayerVictory);
        if (unannounced != null && !isSameBattle)
        {
            player.State.Battle = new StartedBattle(report.BattleType, report.BattleId ?? "", player.Now) { Category = report.Category ?? "" };
        }
        else if (!isKnown)
        {
            throw new CommandException($"The player is in no battle {report.BattleId}.", CommandException.ServerError);
        }

        var battle = Current!;
        var kind = unannounced ?? BattleKind.Of(battle.Type);
        battle.Outcome ??= Settle(battle, kind, report);
        if (report.IsPlayerVictory && !battle.Outcome.IsVictory)
        {
            throw new CommandException($"The battle {battle.BattleId} has not been won.", CommandException.ServerError);
        }

        var answer = new BattleEndResponse
        {
            UpdatedResources = player.Game.Resources,
            Rewards = battle.Outcome.Rewards,
            ShopState = player.Game.ShopState,
            TrustState = player.Game.TrustPoints,
        };
        kind.Describe(player, answer);
        return answer;
    }

    /// <summary>
    /// For a game that has just been started, which leads back into no battle. One that was fought out before the game was cut off pays all
    /// the same, and a duel that wasn't is lost. Any other without a move is still there to be begun.
    /// </summary>
    public void Conclude()
    {
        var duels = player.Arena.Duels;
        var isOpen = duels.Running != null || Current is { Outcome: null, Moves: not null };
        if (isOpen && Current is { Enemies: not null } battle)
        {
            SettleIfFoughtOut(battle);
            duels.Abandon();
        }
    }

    /// <summary>Pays for a battle whose end the game had no time to report.</summary>
    public void SettleIfFoughtOut(StartedBattle battle)
    {
        if (battle is { Outcome: null, Moves: not null } && PlayAgain(battle, static check => check.IsFoughtOut))
        {
            battle.Outcome = Settle(battle, BattleKind.Of(battle.Type), new BattleEndData());
        }
    }

    /// <summary>Whether that battle has just been begun and not been touched.</summary>
    public bool IsWaitingForResend(string battleId) =>
        Current is { Moves: null, Outcome: null } open && open.BattleId == battleId && player.Now - open.StartTime < ResendMilliseconds;

    /// <summary>For a battle that was left behind, perhaps long ago.</summary>
    /// <returns>Nothing where it can't be played again, such as when the content has lost its enemies. That keeps nobody out of the game or the arena.</returns>
    internal T? PlayAgain<T>(StartedBattle battle, Func<CheckedBattle, T> look)
    {
        try
        {
            return look(new CheckedBattle(battle, player.Content));
        }
        catch (Exception error)
        {
            Log.Error($"The battle {battle.BattleId} can't be played again", error);
            return default;
        }
    }

    private static CommandException NoBattle() => new("The player is not in this battle.", ErrorType.BattleRevalidateNoBattle);

    /// <summary>The same battle has just been begun and not been touched: the answer was lost, and it is given again.</summary>
    private bool IsJustBegun(StartedBattle wanted) =>
        IsWaitingForResend(wanted.BattleId) && Current is { } open
        && (open.Type, open.Category, open.BattleId, open.Enemies ?? wanted.Enemies) == (wanted.Type, wanted.Category, wanted.BattleId, wanted.Enemies)
        && open.Team.Select(Describe).SequenceEqual(wanted.Team.Select(Describe));

    private static (string?, int?, int?, int?) Describe(PlayerDragonData? dragon) => (dragon?.Id, dragon?.Level, dragon?.Tier, dragon?.AbilityRank);

    /// <summary>Whoever flees or is cut off before his first move keeps his energy: he may have no more to begin another battle with.</summary>
    internal void Pay(StartedBattle battle)
    {
        if (battle is { IsUnpaid: true, Energy: { } energy })
        {
            battle.IsUnpaid = false;
            player.Energies.Spend(energy.EnergyType, Math.Min(energy.Cost, player.Wallet[energy.EnergyType]), ErrorType.BattleNotEnoughResources);
        }
    }

    private BattleOutcome Settle(StartedBattle battle, BattleKind kind, BattleEndData report)
    {
        Pay(battle);
        var result = battle.Enemies == null ? report : new CheckedBattle(battle, player.Content).GetResult();
        var rewards = kind.End(player, battle, result);
        if (result.IsPlayerVictory)
        {
            player.Rewards.Source = RewardSource.Battle;
            RewardPayload.Add(rewards, player.Rewards.Give(battle.Loot.SelectMany(drop => drop.Loots)));
        }

        BattleMissions.Count(player.Missions, battle.Type, result, rewards);
        if (result.IsPlayerVictory)
        {
            player.Lessons.Secure(Lessons.Basic);
        }

        return new BattleOutcome(result.IsPlayerVictory, result.AlphaDealtDamage, rewards);
    }
}
