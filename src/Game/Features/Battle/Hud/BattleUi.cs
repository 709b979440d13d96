/*
 * Sets up the parts of the battle's overlay and passes on to them what the battle's bus reports.
 * Initialize decides by the battle type and the tutorials what is seen, and connects the events
 * last, when the parts are ready. From then on, handlers change the turn counter, the stun gauge
 * and the gained resources step by step, and UpdateFromModel sets them to the values of the rules
 * when the battle comes to rest. When the voices fall quiet, IntroduceSign explains a sign.
 */
using Kelvar.Battle;
using Kelvar.Core;
using Kelvar.Data;
using Kelvar.Engine;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Everything that lies over the field and the board and tells the state of the battle.</summary>
public sealed partial class BattleUi : Component
{
    [Authored] private BattleVoices _voices;
    [Authored] private BattleProjectilesLayer _layer;
    [Authored] private BattleTeamUi _teamUi;
    [Authored] private BattleEnemyTeamUI _enemyTeamUi;
    [Authored] private BattleDragonFocusListener _focusListener;
    [Authored] private DamageTextDisplay _damageTextDisplay;
    [Authored] private BattleComboView _comboView;
    [Authored] private BattleProgressDisplay _progress;
    [Authored] private BattleTurnCounter _turnCounter;
    [Authored] private StunCounterComponentBlock _stunCounter;
    [Authored] private BattleAutoPlayButton _autoPlayButton;
    [Authored] private BattleLootDrops _lootDrops;
    [Authored] private GameObject _menuButton;
    [Authored] private GameObject _colorWheel;

    [Authored] private AnimationPlayer _resourcesGained;
    [Authored] private Label _resourcesGainedAmount;

    private readonly BusConnections _connections = new();

    public BattleTeamUi Team => _teamUi;

    public BattleEnemyTeamUI Enemies => _enemyTeamUi;

    public BattleLootDrops LootDrops => _lootDrops;

    public BattleVoices Voices => _voices;

    public void Initialize(BattleManager battle, BattleSceneView scene)
    {
        var type = battle.Type;
        // A battle that the tutorials lead goes without menu, autoplay button, colour wheel and
        // waves. In others, the wheel is hidden only against an alpha, and the autoplay button
        // only in PvP types.
        var isLed = ApplicationFacade.GetModel<TutorialsModel>().LeadsBattles;
        _menuButton.Active = !isLed;
        _autoPlayButton.GameObject.Active = !isLed && !type.IsPvpBattleType();
        _colorWheel.Active = !isLed && !type.IsAlpha();
        _resourcesGained.GameObject.Active = type is BattleType.PvP or BattleType.TestPvP;

        _voices.Initialize(battle);
        InitializePlayerUI(battle, scene);
        _focusListener.Initialize(battle);
        _comboView.Initialize(battle.EventBus, scene.EnemyDragonsParent);
        _progress.Initialize(battle, showsWaves: !isLed);
        if (_autoPlayButton.GameObject.Active)
        {
            _autoPlayButton.Initialize(battle);
        }

        _lootDrops.Initialize(battle);
        // The bus tells only of changes, so the amount at the start has to be written here.
        ResourceGainedChanged(battle.BattleSystem.ResourceGainedAmount);
        InitializeEvents(battle);
    }

    public void Deinitialize()
    {
        // Comes first, so that no event connected here reaches a part that has already been taken
        // down.
        _connections.Dispose();
        _voices.Deinitialize();
        _teamUi.Deinitialize();
        _enemyTeamUi.Deinitialize();
        _focusListener.Deinitialize();
        _comboView.Deinitialize();
        _progress.Deinitialize();
        _autoPlayButton.Deinitialize();
        _lootDrops.Deinitialize();
    }

    private void InitializePlayerUI(BattleManager battle, BattleSceneView scene)
    {
        _teamUi.Initialize(scene.PlayerDragons, battle.EventBus, _layer, scene.GetColorForEmptyFrame());
        scene.PlayerDragons.ForEach(_damageTextDisplay.ConnectEvents);
    }

    private void InitializeEvents(BattleManager battle)
    {
        var bus = battle.EventBus;
        _connections.Connect(bus.ResourcesGainChanged, (_, amount) => ResourceGainedChanged(amount));
        _connections.Connect(bus.ResourceCollected, () => _resourcesGained.Play());
        _connections.Connect(bus.ChangeRemainingTurns, turns =>
        {
            // RemainingTurnsChanged goes out only when the counter has finished its animation. The
            // stun gauge below doesn't wait for that.
            _turnCounter.TurnCountChanged(turns, bus.RemainingTurnsChanged.Invoke);
            ShowStunCounter(battle);
        });
        _connections.Connect(bus.StunCountChanged, StunCountChanged);
        _connections.Connect(bus.CameToRest, () => UpdateFromModel(battle));
        _connections.Connect(_voices.Quiet, IntroduceSign);
    }

    private void ResourceGainedChanged(int amount) => _resourcesGainedAmount.Text = Numbers.Write(amount);

    private void ShowStunCounter(BattleManager battle)
    {
        // Called at every change of the turns, but does something only while the gauge is inactive
        // and the battle has an alpha.
        if (!_stunCounter.GameObject.Active && battle.BattleSystem.AllEnemyDragons.Find(static enemy => enemy.IsAlpha) is { } alpha)
        {
            var color = BattleUtil.ClassToElementReference[BattleUtil.DragonClassWeaknesses[alpha.Class]];
            var gem = AssetDatabase.GetDragonsCardAssets(color)?.Gem.LoadSync();
            _stunCounter.ShowWithGem(gem, _layer.GetElement(color).StunStep, battle.Content.AlphaConfig.StunValue);
        }
    }

    /// <summary>The hits of one volley may land in any order, so the count only falls when it is told to.</summary>
    private void StunCountChanged(int count, bool reset)
    {
        // With 3 in the gauge, a late 2 is dropped, while a 3 or 4 is shown. A reset passes
        // whatever its count, or the gauge could not fall here.
        if (reset || count >= _stunCounter.Count)
        {
            _stunCounter.ShowStunCounterWithFill(count);
        }
    }

    /// <summary>A rollback changes the counts without a step. The gauge stays full for as long as the stun lasts.</summary>
    private void UpdateFromModel(BattleManager battle)
    {
        var rules = battle.BattleSystem;
        ResourceGainedChanged(rules.ResourceGainedAmount);
        // Write needs no animation and has no callback, so this doesn't send RemainingTurnsChanged
        // again.
        _turnCounter.Write(rules.TurnsRemaining);
        if (!rules.ActiveEnemyDragons.Exists(static enemy => enemy.HasEffectWithBehaviour<StunDragonBehaviour>()))
        {
            _stunCounter.ShowStunCounterWithFill(rules.StunCounter);
        }
    }

    /// <summary>One at a time, when no numbers fly any more. The others have their turn later.</summary>
    private void IntroduceSign()
    {
        var wearers = _teamUi.Cards.Concat<BattleCharacterUI>(_enemyTeamUi.Plates).ToList();
        // Quiet only rules out weightier voices, so MaySpeak also checks for another meaning or a
        // sentence still on the screen. Without wearers MaxBy gives null and nothing matches. Of
        // equal weights the first wins, so cards come before plates.
        if (_voices.MaySpeak(BattleVoices.Matter.Meaning)
            && wearers.MaxBy(static wearer => wearer.Icons.WeightOfNews) is { Icons: { WeightOfNews: > 0 } sign } news)
        {
            var side = wearers.FindAll(wearer => wearer.Dragon is { IsDown: false } dragon && dragon.Model.IsPlayer == news.Dragon.Model.IsPlayer);
            // One dragon alone doesn't count as all: with two standing on a side, both must wear
            // the sign. The fallen were left out above.
            sign.Introduce(isOfAll: side.Count > 1 && side.TrueForAll(wearer => wearer.Icons.Types.Contains(sign.Main)));
            // The voices keep sign.Hush, so a weightier matter can take the explanation away
            // before SecondsOfWord have passed.
            _voices.Speak(news.Dragon, BattleVoices.Matter.Meaning, sign.Words, BattleEffectIconsContainer.SecondsOfWord, sign.Hush);
        }
    }
}
