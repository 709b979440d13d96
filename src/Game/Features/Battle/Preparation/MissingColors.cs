using Kelvar.Battle;
using Kelvar.Data;
using Kelvar.Engine;
using Social;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Warns of gems that will lie on the board and do nothing, because nobody in the team has their colour.</summary>
public sealed partial class MissingColors : Component
{
    [Authored] private GemRow _gems;

    /// <summary>
    /// Of an empty team nothing needs to be said, nor where the battle leaves no place for another colour or all others do badly in it. But whoever reads
    /// that one is missing believes that he has the rest.
    /// </summary>
    /// <param name="enemies">None where they aren't known.</param>
    internal void Show(IReadOnlyCollection<PlayerDragonData> team, int closedPlaces, EnemyColors? enemies)
    {
        var missing = Find(team);
        GameObject.Active = team.Count > 0 && missing.Count(gem => IsMissed(BattleUtil.ElementToClassReference[gem], enemies)) > closedPlaces;
        _gems.Show(missing);
    }

    public void Explain() => ApplicationFacade.GetEventBus<FloatingNotificationEventBus>().Show(Localization.Get("battle_team_colours_missing_hint"));

    private static List<TileColor> Find(IReadOnlyCollection<PlayerDragonData> team)
    {
        var onBoard = ApplicationFacade.GetModel<BattleModel>().SetupInfo.ValidTiles;
        return [.. BattleUtil.ElementToClassReference
            .Where(color => onBoard?.Contains((int)color.Key) != false && team.All(member => member.Data!.ClassType != color.Value))
            .Select(static color => color.Key)];
    }

    /// <summary>Whether somebody of that colour does more than as strong a dragon of another that is there already. Against enemies that beat it, he doesn't.</summary>
    private static bool IsMissed(DragonClass color, EnemyColors? enemies) => BattleTeamSelection.GetWorth(color, [], enemies) >= 1;
}
