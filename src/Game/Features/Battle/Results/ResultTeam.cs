using System.Collections;
using Kelvar.Data;
using Kelvar.Engine;
using Zodireru.Mvc;

namespace Kelvar.Battle;

/// <summary>The dragons that have fought: first all do the same thing, one right after the other, and then there is always somebody who does.</summary>
public sealed partial class ResultTeam : Component
{
    private const float SecondsBetweenDragons = 0.23f;

    /// <summary>The first in turn has just ended by then.</summary>
    private const float ShareOfFirstPause = 0.6f;

    /// <summary>The best place first.</summary>
    [Authored] private List<Puppet> _places = [];

    /// <summary>What they stand on, where that is drawn for each place.</summary>
    [Authored] private List<GameObject> _rafts = [];

    /// <summary>What they may do. Each time it is another of these.</summary>
    [Authored] private List<string> _triggers = [];

    /// <summary>Seconds until they have leapt in, and can begin.</summary>
    [Authored] private float _beginsAfter;

    /// <summary>Seconds after which they do it again; 0 for once.</summary>
    [Authored] private float _repeatsAfter;

    /// <summary>Whoever has done most stands in the best place, and whoever has fallen looks on.</summary>
    [Authored] private bool _honoursDeeds;

    protected override void OnEnabled()
    {
        var battle = ApplicationFacade.GetModel<BattleModel>();
        var team = GetTeam(battle);
        var first = Chance.Dice.Next(_triggers.Count);
        foreach (var (index, raft) in _rafts.Index())
        {
            raft.Active = index < team.Count;
        }

        foreach (var (index, place) in _places.Index())
        {
            place.GameObject.Active = index < team.Count;
            if (index < team.Count)
            {
                var (dragon, fighter) = team[index];
                place.Model = DragonArt.GetModel(dragon.Id, battle.Content.GetDragon(dragon.Id).GetForm(dragon.Tier));
                if (!_honoursDeeds || fighter is not { Exhausted: true })
                {
                    StartRoutine(Act(place.GetComponent<Animator>()!, index, first));
                }
            }
        }
    }

    private List<(PlayerDragonData Dragon, BattleDragonModel? Fighter)> GetTeam(BattleModel battle)
    {
        var rules = ApplicationFacade.TryGetManager<BattleManager>(out var manager) ? manager.BattleSystem : null;
        var team = battle.PlayerTeam.OfType<PlayerDragonData>().Select((dragon, index) => (dragon, Fighter: rules?.AllPlayerDragons.ElementAtOrDefault(index)));
        return [.. _honoursDeeds ? team.OrderByDescending(member => member.Fighter is { } fighter ? rules!.TrackedDataStats.GetDeeds(fighter) : 0) : team];
    }

    private IEnumerator Act(Animator dragon, int index, int turn)
    {
        yield return new WaitForSeconds(_beginsAfter + (_repeatsAfter > 0 ? index * SecondsBetweenDragons : 0));
        dragon.SetTrigger(_triggers[turn++ % _triggers.Count]);
        for (var pause = (ShareOfFirstPause * _repeatsAfter) + (index * ((_repeatsAfter / _places.Count) - SecondsBetweenDragons)); _repeatsAfter > 0; pause = _repeatsAfter)
        {
            yield return new WaitForSeconds(pause);
            dragon.SetTrigger(_triggers[turn++ % _triggers.Count]);
        }
    }
}
