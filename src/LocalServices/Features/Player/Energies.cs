using Kelvar.Data;
using Kelvar.Data.OnlineOptions;

namespace Kelvar.LocalServices.Features;

/// <summary>The energies that battles take, and the rerolls of the arena. Each grows by a unit in a fixed time until it is full; rewards may lift it higher.</summary>
public sealed class Energies(Player player)
{
    private const long Second = 1000;

    public void Fill(ResourceType type) => player.Wallet[type] = Math.Max(player.Wallet[type], Capacity(type));

    /// <summary>Adds what has grown since the last time.</summary>
    public BattleEnergyResourceData Grow(ResourceType type)
    {
        var since = player.State.EnergyTimes.GetValueOrDefault(type, player.Now);
        var missing = Capacity(type) - player.Wallet[type];
        if (missing > 0)
        {
            var unit = ConfigOf(type).FillRate * Second;
            var grown = (int)Math.Clamp((player.Now - since) / unit, 0, missing);
            player.Wallet[type] += grown;
            since = grown == missing ? player.Now : since + (grown * unit);
        }
        else
        {
            since = player.Now;
        }

        player.State.EnergyTimes[type] = since;
        return new BattleEnergyResourceData { Type = type, Amount = player.Wallet[type], Timestamp = since };
    }

    /// <summary>Tells what will be left of an energy that is spent a little later.</summary>
    public BattleEnergyResourceData SetAside(ResourceType type, int amount, ErrorType shortage)
    {
        var energy = Grow(type);
        player.Wallet.Demand(type, amount, shortage);
        energy.Amount -= amount;
        return energy;
    }

    public BattleEnergyResourceData Spend(ResourceType type, int amount, ErrorType shortage)
    {
        Grow(type);
        player.Wallet.Spend(type, amount, shortage);
        player.Missions.Count(MissionType.SpendEnergy, amount, variables => variables[0] == type.ToString());
        return Grow(type);
    }

    private int Capacity(ResourceType type) => type == ResourceType.PuzzleEnergy
        ? player.Content.Curves.GetEnergyCapacity(player.PlayerLevel)
        : ConfigOf(type).BaseMaxValue;

    private EnergyConfigData ConfigOf(ResourceType type) => type == ResourceType.ArenaReroll && player.Content.Options.ArenaConfig is { } arena
        ? new EnergyConfigData { BaseMaxValue = arena.MaxRerollCapacity, FillRate = arena.RerollFillRate }
        : player.Content.Options.EnergyConfig?.EnergyConfigForType?.GetValueOrDefault(type)
            ?? throw new CommandException($"{type} is no energy.", ErrorType.BattleNotEnoughResources);
}
