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

    /// <summary>Of an empty team nothing needs to be said, nor of colours that the battle leaves no place for or that do badly in it.</summary>
    /// <param name="enemies">None where they aren't known.</param>
    internal void Show(IReadOnlyCollection<PlayerDragonData> team, int closedPlaces, EnemyColors? enemies)
    {
        var missed = Find(team).FindAll(gem => IsMissed(BattleUtil.ElementToClassReference[gem], enemies));
        GameObject.Active = team.Count > 0 && missed.Count > closedPlaces;
        _gems.Show(missed);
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
