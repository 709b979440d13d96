using Kelvar.Engine;

namespace Zodireru.Shop;

/// <summary>The place among the standing draws that a draw takes. The numbers are those of the content's kinds of draw.</summary>
public enum GachaSlot
{
    Unset = 0,
    Daily = 1,
    Epic = 2,
    Color = 3,
}

/// <summary>One way to pay for a draw. The first that the player can use is taken.</summary>
public sealed partial class PricePriority
{
    [Authored] public Price Price { get; set; } = new();

    [Authored] public bool HasPurchaseLimit { get; set; }

    [Authored] public int PurchaseLimit { get; set; }

    [Authored] public bool HasCooldown { get; set; }

    /// <summary>In hours.</summary>
    [Authored] public double Cooldown { get; set; }
}

/// <summary>A draw as it is written down, before the game's content has it. Rewards go by their names.</summary>
public sealed partial class Gacha
{
    [Authored] public string Id { get; set; }

    [Authored] public string Title { get; set; }

    [Authored] public string Description { get; set; }

    [Authored] public string Art { get; set; } = "";

    /// <summary>The table that is drawn from.</summary>
    [Authored] public string Rewards { get; set; }

    [Authored] public GachaSlot Slot { get; set; }

    [Authored] public int Priority { get; set; }

    [Authored] public int LevelLock { get; set; }

    [Authored] public List<PricePriority> PricePriorities { get; set; } = [];

    [Authored] public List<string> PromoDragons { get; set; } = [];

    [Authored] public string BackgroundColor { get; set; } = "";

    [Authored] public string GlowColor { get; set; } = "";

    /// <summary>The trust that comes with a rare dragon.</summary>
    [Authored] public string RewardForRareDragon { get; set; } = "";

    [Authored] public string RewardForEpicDragon { get; set; } = "";

    [Authored] public string RewardForLegendaryDragon { get; set; } = "";
}
