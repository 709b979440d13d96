/*
 * Loads one battle of the content by its id, and stops with a message to the user when there is
 * none.
 */
using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar.Battle;

/// <summary>A battle of the content.</summary>
public sealed partial class NormalBattleTestHarness : BattleTestHarness<BattleView>
{
    [Authored] private string _battleId = "";
    [Authored] private string _environmentId = "forest";

    protected override void SetupTeamAndBattle()
    {
        var battle = BattleDatabase.Get().GetBattleById(_battleId) ?? throw new UserErrorException($"There is no battle \"{_battleId}\".");
        Battle.SetupInfo.EnvironmentId = _environmentId;
        Battle.Data.SetData(battle, new Ombrel.Match3Engine.Random());
        // Looks through the waves that SetData has just filled in, so the order matters.
        TakeAlphaRulesIfNeeded();
    }
}
