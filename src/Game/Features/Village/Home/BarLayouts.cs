using Kelvar.Engine;

namespace Kelvar;

/// <summary>The counters that a screen wants to see in the top bar.</summary>
[Flags]
public enum TopBarLayout
{
    None = 0,
    Fish = 1,
    Runes = 2,
    Coins = 4,
    Eggs = 8,
    Xp = 16,
    AllBasic = 31,
}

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
    TabsLayout = 31,
    SimpleCloseButton = 32,
    ContextualCloseButton = 64,
    ContextualButton = 128,
    SimpleContextualLayout = 192,
}

/// <summary>The energies that a screen wants to see in the bottom bar.</summary>
[Flags]
public enum EnergiesLayout
{
    None = 0,
    BattleEnergy = 1,
    PvpEnergy = 2,
}

/// <summary>What else a screen can ask of the bottom bar.</summary>
[Flags]
public enum OthersLayout
{
    None = 0,
    ProgressBar = 1,
}

/// <summary>What the bottom bar's button says and does for the current screen.</summary>
public sealed record ContextualButtonAttributes(
    bool IsInteractable,
    string ButtonLabel,
    Action? OnClickContextualAction,
    Action? OnClickSortAction,
    Color ButtonColor,
    bool ShowUpgradeArrow);
