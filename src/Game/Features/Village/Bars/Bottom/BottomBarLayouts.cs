using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>The buttons that a screen wants to see in the bottom bar.</summary>
[Flags]
public enum ButtonLayout
{
    None = 0,
    RosterTab = 1,
    ArenaTab = 2,
    HomeTab = 4,
    GuildTab = 8,
    MarketTab = 16,
    SimpleCloseButton = 32,
    ContextualCloseButton = 64,
    ContextualButton = 128,
    SortButton = 256,
    PathOfGloryButtons = 512,
    TabsLayout = RosterTab | ArenaTab | HomeTab | GuildTab | MarketTab,
    SimpleCloseLayout = SimpleCloseButton,
    SimpleContextualLayout = ContextualCloseButton | ContextualButton,
    FullContextualLayout = SimpleContextualLayout | SortButton,
    PathOfGloryLayout = ContextualCloseButton | PathOfGloryButtons,
}

/// <summary>The energies that a screen wants to see in the bottom bar.</summary>
[Flags]
public enum EnergiesLayout
{
    None = 0,
    BattleEnergy = 1,
    PvpEnergy = 2,
    AlphaEnergy = 4,
    ContextualEnergy = 8,
    All = BattleEnergy | PvpEnergy | AlphaEnergy,
}

/// <summary>What else a screen can ask of the bottom bar.</summary>
[Flags]
public enum OthersLayout
{
    None = 0,
    ProgressBar = 1,
}

/// <summary>The tabs of the bottom bar, from left to right.</summary>
public enum Tabs
{
    None = 0,
    RosterTab = 1,
    ArenaTab = 2,
    HomeTab = 3,
    GuildTab = 4,
    MarketTab = 5,
}

/// <summary>What the bottom bar's button says and does for the current screen.</summary>
/// <param name="WhyNot">The key of the text that tells why it is grey.</param>
/// <param name="Obstacle">What has to pass before the button's upgrade can begin.</param>
/// <param name="Note">Stands below the label, in small letters.</param>
public sealed record ContextualButtonAttributes(
    bool IsInteractable,
    string ButtonLabel,
    Action? OnClickContextualAction,
    Action? OnClickSortAction,
    Color ButtonColor,
    bool ShowUpgradeArrow,
    string? WhyNot = null,
    UpgradeObstacle? Obstacle = null,
    string? Note = null)
{
    /// <summary>What somebody who goes on clicking in one place needs until he sees what the button does now.</summary>
    public double SecondsToLook { get; init; }
}

/// <summary>The energy that the current screen spends.</summary>
public sealed record ContextualEnergyAttributes(ResourceType EnergyType);
