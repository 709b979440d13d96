using System.Collections;
using Kelvar.Data;
using Kelvar.Engine;
using Zodireru.Mvc;

namespace Kelvar.Battle;

/// <summary>The dragons that have fought, each doing the same thing in its own time.</summary>
public sealed partial class ResultTeam : Component
{
    private const float SecondsBetweenDragons = 0.23f;

    /// <summary>The best place first.</summary>
    [Authored] private List<Puppet> _places = [];
    [Authored] private string _trigger = "";

    /// <summary>Seconds after which they do it again; 0 for once.</summary>
    [Authored] private float _repeatsAfter;

    /// <summary>Whoever has fallen in the battle looks on.</summary>
    [Authored] private bool _sparesFallen;

    protected override void OnEnabled()
    {
        var battle = ApplicationFacade.GetModel<BattleModel>();
        var team = battle.PlayerTeam.OfType<PlayerDragonData>().ToList();
        var fighters = ApplicationFacade.TryGetManager<BattleManager>(out var manager) ? manager.BattleSystem.AllPlayerDragons : [];
        foreach (var (index, place) in _places.Index())
        {
            place.GameObject.Active = index < team.Count;
            if (index < team.Count)
            {
                place.Model = DragonArt.GetModel(team[index].Id, battle.Content.GetDragon(team[index].Id).GetForm(team[index].Tier));
                if (!_sparesFallen || fighters.ElementAtOrDefault(index) is not { Exhausted: true })
                {
                    StartRoutine(Act(place.GetComponent<Animator>()!, index));
                }
            }
        }
    }

    private IEnumerator Act(Animator dragon, int index)
    {
        var pause = new WaitForSeconds(_repeatsAfter > 0 ? index * SecondsBetweenDragons : 0);
        do
        {
            yield return pause;
            dragon.SetTrigger(_trigger);
            pause = new WaitForSeconds(_repeatsAfter);
        }
        while (_repeatsAfter > 0);
    }
}
