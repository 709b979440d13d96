using Kelvar.Battle;
using Kelvar.Data;
using Kelvar.Game.Tests.Exploration;
using Kelvar.Game.Tests.Village;
using OmbrelNet.Framework;
using Zodireru.Mvc;

namespace Kelvar.Game.Tests.Battles;

/// <summary>A battle of the map, from its team screen to the next node, while the connection breaks.</summary>
public sealed class BattleConnectionTests : IDisposable
{
    private readonly Tourist _tourist = new("veteran");
    private Cable? _cable;
    private bool _arrives;

    public void Dispose()
    {
        _tourist.Dispose();
        _cable?.Dispose();
    }

    [Theory]
    [InlineData("n.battle.start", false)]
    [InlineData("n.battle.start", true)]
    [InlineData("n.battle.validate", false)]
    [InlineData("n.battle.end", false)]
    [InlineData("n.battle.end", true)]
    [InlineData("n.exploration.next", false)]
    [InlineData("n.exploration.next", true)]
    public void It_costs_and_pays_once_when_the_line_goes_dead_at(string command, bool arrives)
    {
        _tourist.Arrive();
        _tourist.Leave();
        _tourist.Restart(meanwhile: player => player.Map.MoveTo(ExplorationMode.Normal, 1, 1, 1), arrives: false);
        _cable = new Cable(_tourist.Game.Services.GameServer.Port);
        ConfigurationOverrides.Set("GameServerPort", _cable.Port);
        _tourist.Arrive();
        _tourist.Tap("play");
        _tourist.Until(() => MapWalks.Map.IsInExplorationView);
        MapWalks.WaitForBattle(_tourist);
        _tourist.Tap("node2");
        _tourist.WaitFor<BattleInfoView>();
        var energy = Tourist.Player.GetResourceAmount(ResourceType.PuzzleEnergy);

        _arrives = arrives;
        _cable.PullAt(command, arrives);
        _tourist.Tap("action");
        Await(() => ApplicationFacade.TryGetManager<BattleManager>(out var battle) && battle.Stage is not null);
        var fight = new Fight(_tourist);
        fight.Play(moves: 1);
        Await(() => !_tourist.IsAnswerDue && CorePopup.OpenCount == 0);
        fight.Play();
        Await(() => _tourist.FindAll<BattleVictoryScreen>().Count > 0);
        var cost = fight.Battle.Model.SetupInfo.EnergyCost.Cost;
        _tourist.Pass(2.5f);
        _tourist.Tap("collect");
        Await(() =>
        {
            if (Tourist.Screen.CurrentView is RewardSequenceView or DialogueView || Tourist.Screen.CurrentPopup != null)
            {
                _tourist.Stage.Press(Engine.Key.Back);
            }

            return MapWalks.Map.ExplorationState is { CurrentNodeIndex: 2, CurrentNodeState: NodeState.PreBattleDialogueSeen };
        });

        _tourist.World.ChangePlayer(1, player =>
        {
            Assert.Equal(2, player.State.Exploration.CurrentNodeIndex);
            Assert.Equal((energy - cost, energy - cost), (player.Wallet[ResourceType.PuzzleEnergy], Tourist.Player.GetResourceAmount(ResourceType.PuzzleEnergy)));
            Assert.Equal(player.Wallet[ResourceType.Xp], Tourist.Player.GetResourceAmount(ResourceType.Xp));
        });
    }

    /// <summary>The player confirms whatever he is told meanwhile, and a cable that was pulled is plugged in again.</summary>
    private void Await(Func<bool> condition) => _tourist.Game.RunUntil(() =>
    {
        if (_cable!.IsPulled && (_cable.HasLostAnswer || !_arrives))
        {
            _cable.PlugIn();
        }

        Tourist.Screen.ContextRoot!.GetComponentsInChildren<ErrorPopupHandler>().Find(popup => popup.IsOpen)?.ClosePopup();
        return condition();
    }, pace: 10);
}
