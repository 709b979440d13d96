using Kelvar.Battle;
using Kelvar.Data;
using Kelvar.Engine;
using Social;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Warns of gems that will lie on the board and do nothing, because nobody in the team has their colour.</summary>
public sealed partial class MissingColors : Component
{
    [Authored] private Label _text;
    [Authored] private GemRow _gems;

    private bool _isMistake;

    private string Key => _isMistake ? "battle_team_colours_missing" : "battle_team_colours_spared";

    public static List<TileColor> Find(IReadOnlyCollection<PlayerDragonData> team)
    {
        var onBoard = ApplicationFacade.GetModel<BattleModel>().SetupInfo.ValidTiles;
        return [.. BattleUtil.ElementToClassReference
            .Where(color => onBoard?.Contains((int)color.Key) != false && team.All(member => member.Data!.ClassType != color.Value))
            .Select(static color => color.Key)];
    }

    /// <summary>
    /// Of an empty team nothing needs to be said. Colours that the battle leaves no place for, or that do badly in it, are named in calmer words:
    /// their gems lie on the board all the same.
    /// </summary>
    /// <param name="enemies">None where they aren't known.</param>
    internal void Show(IReadOnlyCollection<PlayerDragonData> team, int closedPlaces, EnemyColors? enemies)
    {
        var missing = Find(team);
        var missed = missing.FindAll(gem => IsMissed(BattleUtil.ElementToClassReference[gem], enemies));
        _isMistake = missed.Count > closedPlaces;
        GameObject.Active = team.Count > 0 && missing.Count > 0;
        _text.Text = Localization.Get(Key);
        _gems.Show(_isMistake ? missed : missing);
    }

    public void Explain() => ApplicationFacade.GetEventBus<FloatingNotificationEventBus>().Show(Localization.Get($"{Key}_hint"));

    /// <summary>Whether somebody of that colour does more than as strong a dragon of another that is there already. Against enemies that beat it, he doesn't.</summary>
    private static bool IsMissed(DragonClass color, EnemyColors? enemies) => BattleTeamSelection.GetWorth(color, [], enemies) >= 1;
}
