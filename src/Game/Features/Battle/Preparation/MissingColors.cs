using System.Collections;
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

    /// <summary>There the dragon waits who is proposed.</summary>
    [Authored] private DragonSelection _roster;

    /// <summary>Promises that a tap leads to somebody.</summary>
    [Authored] private GameObject _arrow;

    private List<DragonClass> _missing = [];
    private BattleTeamSelection? _team;
    private PlayerDragonData? _proposed;

    private static BattleModel Battle => ApplicationFacade.GetModel<BattleModel>();

    /// <summary>
    /// Of an empty team nothing needs to be said, nor where the battle leaves no place for another colour or all others do badly in it. But whoever reads
    /// that one is missing believes that he has the rest.
    /// </summary>
    /// <param name="enemies">None where they aren't known.</param>
    /// <param name="advised">Whom the hint beside this is about, if there is one.</param>
    internal void Show(BattleTeamSelection team, EnemyColors? enemies, PlayerDragonData? advised)
    {
        _team = team;
        var members = team.Dragons.OfType<PlayerDragonData>().ToList();
        var missing = Find(members);
        _missing = missing.ConvertAll(static gem => BattleUtil.ElementToClassReference[gem]);
        _proposed = _missing.Select(team.FindDragonOf).OfType<PlayerDragonData>().MaxBy(dragon => dragon.GetPowerRating() * BattleTeamSelection.GetWorth(dragon.Data!.ClassType, [], enemies));
        _arrow.Active = _proposed != null;
        GameObject.Active = members.Count > 0 && !IsSoughtForFreePlace(team, advised) && missing.Count(gem => IsMissed(BattleUtil.ElementToClassReference[gem], enemies)) > team.ClosedPlaces;
        _gems.Show(missing);
    }

    /// <summary>The hint about that place names somebody. The same again in other words would look like a second fault, and another name like a contradiction.</summary>
    private bool IsSoughtForFreePlace(BattleTeamSelection team, PlayerDragonData? advised) =>
        advised != null && (_missing.Contains(advised.Data!.ClassType) || _proposed?.Tier > 0) && team.HasRoomForMore;

    /// <summary>Whoever has read it needs no remark in the battle any more.</summary>
    public void Explain()
    {
        BattleRemarks.NoteTold(AimAdvice.PaleGems);
        if (_proposed != null && EnemyColors.Of(Battle) != null && Battle.SetupInfo.Foretold is { } told && _team!.FindTeamWith(_proposed) is { } changed)
        {
            StartRoutine(AdviseAfterTrial(_proposed, changed, told));
            return;
        }

        Tell(Advise());
        if (_proposed != null)
        {
            _roster.Beckon(_proposed);
        }
    }

    private static void Tell(string text) => ApplicationFacade.GetEventBus<FloatingNotificationEventBus>().Show(text);

    /// <summary>Some colours are missed less than whoever would have to leave for them, and the player reads his chances beside this.</summary>
    private IEnumerator AdviseAfterTrial(PlayerDragonData proposed, List<PlayerDragonData?> changed, Odds told)
    {
        var rehearsal = new Rehearsal(Battle.Content, Battle.Data.RawData!);
        var trial = Task.Run(() => rehearsal.Try(changed));
        while (!trial.IsCompleted)
        {
            yield return null;
        }

        var doesWorse = SteadyChances.AreBetter(told, trial.GetAwaiter().GetResult());
        Tell(Localization.Format(doesWorse ? "battle_team_colours_missing_leave" : "battle_team_colours_missing_take", WayToGrow.Name(proposed)));
        if (!doesWorse)
        {
            _roster.Beckon(proposed);
        }
    }

    /// <summary>One that the player has but can't take now is neither proposed nor sought elsewhere.</summary>
    private string Advise()
    {
        if (_proposed != null)
        {
            return Localization.Format(
                _team!.IsHelpedBy(_proposed) ? "battle_team_colours_missing_take" : "battle_team_colours_missing_raise", WayToGrow.Name(_proposed));
        }

        var owned = ApplicationFacade.GetModel<PlayerModel>().Dragons.TrainableDragons;
        return Localization.Get(_missing.Exists(color => owned.Any(other => other.Data!.ClassType == color)) ? "battle_team_colours_missing_hint" : "battle_team_colours_missing_find");
    }

    private static List<TileColor> Find(IReadOnlyCollection<PlayerDragonData> team)
    {
        var onBoard = Battle.SetupInfo.ValidTiles;
        return [.. BattleUtil.ElementToClassReference
            .Where(color => onBoard?.Contains((int)color.Key) != false && team.All(member => member.Data!.ClassType != color.Value))
            .Select(static color => color.Key)];
    }

    /// <summary>Whether somebody of that colour does more than as strong a dragon of another that is there already. Against enemies that beat it, he doesn't.</summary>
    private static bool IsMissed(DragonClass color, EnemyColors? enemies) => BattleTeamSelection.GetWorth(color, [], enemies) >= 1;
}
