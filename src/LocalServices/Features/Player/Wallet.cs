using Kelvar.Data;
using Kelvar.LocalServices.GameServer;
using Zodireru.Toolbox;

namespace Kelvar.LocalServices.Features;

/// <summary>The player's resources.</summary>
public sealed class Wallet(Player player)
{
    public int this[ResourceType type]
    {
        get => Find(type)?.Amount ?? 0;
        set
        {
            // Who has next to all that can be counted, and gets more, ends up below nothing.
            var amount = value >= 0 ? value : this[type] > int.MaxValue / 2 ? int.MaxValue : 0;
            if (Find(type) is { } resource)
            {
                resource.Amount = amount;
            }
            else
            {
                player.Game.Resources.Add(new ResourceData { Type = type, Amount = amount });
            }
        }
    }

    /// <param name="shortage">What the player is told when there is not enough.</param>
    public void Spend(ResourceType type, int amount, ErrorType shortage)
    {
        Demand(type, amount, shortage);
        this[type] -= amount;
    }

    /// <summary>Refuses what the player can't pay.</summary>
    public void Demand(ResourceType type, int amount, ErrorType shortage)
    {
        if (amount < 0 || this[type] < amount)
        {
            throw new CommandException($"This takes {amount} {type}, and the player has {this[type]}.", shortage);
        }
    }

    /// <summary>How much more the village can store. Most resources take no room.</summary>
    public int RoomFor(ResourceType type) => Capacity(type) is { } capacity ? Math.Max(capacity - this[type], 0) : int.MaxValue;

    private int? Capacity(ResourceType type) => type == ResourceType.Egg
        ? player.Content.Curves.GetEggCapacity(player.PlayerLevel) + player.Game.CapacityState.ExtraEggStorage
        : player.Game.Generators.Find(producer => producer.ResourceIndex == (int)type) is { } producer
            ? player.Content.Buildings.GetGenerator(type, producer.Level)?.Generator?.PlayerStorage
            : null;

    private ResourceData? Find(ResourceType type) => player.Game.Resources.Find(resource => resource.Type == type);
}
