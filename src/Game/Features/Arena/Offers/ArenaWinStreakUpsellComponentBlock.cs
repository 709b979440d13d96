/*
 * Hands the streak, its bonuses and the longest possible streak from the payload to the streak's
 * display before the block is shown, and clears that display when the block is reset.
 */
using Kelvar.Engine;

namespace Kelvar;

/// <summary>The streak that is at stake, in a popup.</summary>
public sealed partial class ArenaWinStreakUpsellComponentBlock : ComponentBlockBase
{
    [Authored] private ArenaWinStreak _arenaWinStreakKeep;

    public void Show(Payload payload)
    {
        _arenaWinStreakKeep.SetupWinStreak(payload.CurrentStreak, payload.BonusMedal, payload.BonusTrophy, payload.MaxWinStreak);
        Show();
    }

    public override void ResetState() => _arenaWinStreakKeep.Clear();

    public readonly record struct Payload(int CurrentStreak, int BonusMedal, int BonusTrophy, int MaxWinStreak);
}
