using Kelvar.Battle;
using Kelvar.Data;

namespace Kelvar.LocalServices.Features;

/// <summary>
/// What a feature decides about its battles: whom the player fights, what it costs and what it pays. A feature derives one class from
/// this in its own folder, and it is found by itself. Teams, loot, checking moves and paying once are the business of
/// <see cref="Battles"/>.
/// </summary>
public abstract class BattleKind
{
    private static readonly BattleKind[] All =
    [
        .. typeof(BattleKind).Assembly.GetTypes()
            .Where(type => !type.IsAbstract && type.IsSubclassOf(typeof(BattleKind)))
            .Select(type => (BattleKind)Activator.CreateInstance(type, nonPublic: true)!),
    ];

    public static BattleKind Of(BattleType type) => Array.Find(All, kind => kind.Covers(type))
        ?? throw new CommandException($"There are no battles of the type {type}.", CommandException.ServerError);

    /// <summary>The kind that knows of a battle which the client has begun without asking.</summary>
    public static BattleKind? OfUnannounced(Player player, BattleEndData result) => Array.Find(All, kind => kind.BeginsUnannounced(player, result));

    public abstract bool Covers(BattleType type);

    /// <summary>Says what battle is asked for, or refuses it. A kind with a start command of its own calls <see cref="Battles.Open"/> there.</summary>
    public virtual BattlePlan Plan(Player player, GetBattleRequest request) =>
        throw new CommandException($"A battle of the type {(BattleType)request.BattleType} is not begun this way.", CommandException.ServerError);

    public virtual bool BeginsUnannounced(Player player, BattleEndData result) => false;

    /// <summary>Takes the price of going on after a defeat, or refuses: an alpha costs its energy again, any other battle runes.</summary>
    public virtual void PayContinue(Player player, StartedBattle battle, ContinueBattleResponse answer)
    {
        if (battle.Type.IsAlpha() && battle.Energy is { } energy)
        {
            player.Energies.Spend(energy.EnergyType, energy.Cost, ErrorType.BattleNotEnoughResources);
        }
        else
        {
            player.Wallet.Spend(ResourceType.Rune, player.Content.Options.BattleConfig?.ContinueCost ?? 0, ErrorType.BattleContinueNotEnoughRunes);
        }
    }

    /// <summary>Gives what the battle has earned beside its loot. Called once for each defeat and for the victory.</summary>
    /// <param name="result">The server's own, where it has checked the battle.</param>
    public abstract RewardPayload End(Player player, StartedBattle battle, BattleEndData result);

    /// <summary>Adds the feature's state to the answer to an end, also when that is asked for again.</summary>
    public virtual void Describe(Player player, BattleEndResponse answer)
    {
    }
}

/// <summary>A battle that a player may begin. It must be what the client sets up, or no move will agree.</summary>
/// <param name="Energy">Taken when it begins; none when the feature takes the price itself.</param>
public sealed record BattlePlan(BattleType Type, string Category, string BattleId, BattleData Enemies, BattleModel.BattleEnergyCost? Energy)
{
    /// <summary>The health of an alpha whose battles share it.</summary>
    public int AlphaHp { get; init; }

    public int AlphaDamageDealt { get; init; }

    /// <summary>The colours of the board; none for all.</summary>
    public List<int>? ValidTiles { get; init; }

    /// <summary>What the player is told beforehand that a victory brings.</summary>
    public Entity? Promised { get; init; }
}
