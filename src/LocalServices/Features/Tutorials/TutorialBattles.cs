using Kelvar.Battle;
using Kelvar.Data;

namespace Kelvar.LocalServices.Features;

/// <summary>The map battles of the first tutorial. The client begins them without asking and is believed; a node pays once all the same.</summary>
internal sealed class TutorialBattles : MapBattles
{
    public static bool IsInBasicTutorial(Player player) =>
        player.State.Tutorials.Exists(state => state is { TutorialId: "Basic", OverallState: TutorialOverallState.Started });

    public override bool Covers(BattleType type) => false;

    public override bool BeginsUnannounced(Player player, BattleEndData result) => result.BattleType == BattleType.Exploration && IsInBasicTutorial(player);
}
