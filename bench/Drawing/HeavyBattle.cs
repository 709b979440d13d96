/*
 * Sets up a battle through the game's own models, manager and views, and drives it by running
 * frames of the stage. The constructor prepares the data, loads the screen and waits until a move
 * is possible; Unleash then starts the load, and Leave takes the game back to the home view so
 * that another battle can be opened.
 */
using Kelvar.Battle;
using Kelvar.Data;
using Kelvar.Engine;
using Kelvar.Navigation;
using Zodireru.Mvc;

namespace Kelvar.Benchmarks.Drawing;

/// <summary>
/// As much as a battle can show at once: five enemies that don't fall, a board of three colours whose cascades hardly end, and five
/// abilities cast together.
/// </summary>
internal sealed class HeavyBattle
{
    /// <summary>
    /// Fixed, so that each battle starts from the same random seed.
    /// </summary>
    private const int Seed = 3;

    private readonly Stage _stage;
    private readonly BattleManager _battle;

    /// <summary>Opens it, and returns when it takes the first move.</summary>
    public HeavyBattle(Stage stage)
    {
        _stage = stage;
        var model = ApplicationFacade.GetModel<BattleModel>();
        // Keeps one trainable kind for each class type. The same list serves as enemies and as the
        // player's team.
        var kinds = model.Content.Game.Dragons.GetTable<DragonData>().Where(kind => kind.Species.CanBeTrained()).DistinctBy(kind => kind.ClassType).ToList();
        model.SetupBattle(new BattleModel.BattleSetupInfo { Type = BattleType.Exploration, ValidTiles = [0, 3, 4] });
        model.Data.SetRawData(new BattleData
        {
            Id = "heavy",
            Waves = [new WaveInfo { EnemyCount = 5 }],
            Enemies = [.. kinds.Select(kind => new BattleEnemy { EnemyGuid = kind.Id, Type = CharacterType.Elite, Level = 250 })],
            Bosses = [],
        });
        model.PlayerTeam = [.. kinds.Select(kind => new PlayerDragonData { Id = kind.Id!, Level = 1, Tier = 1, AbilityRank = 1 })];
        _battle = ApplicationFacade.RegisterManager(new BattleManager(model, Seed, eventBus: ApplicationFacade.RegisterEventBus<Battle4EventBus>()));
        // The board is filled and stored in the model before the views that show it are loaded.
        model.GridSpawnData = _battle.FillBoard();

        var screen = Navigation.LoadBattleViews();
        RunUntil(() => screen.IsDone);
        // The view can be fetched only after loading has finished, hence the wait before it.
        Navigation.Model.GetView<BattleView>()!.InitializeAndStart();
        RunUntil(() => _battle.Interactable);
    }

    private static KelvarNavigationManager Navigation => ApplicationFacade.GetManager<KelvarNavigationManager>();

    public void Unleash()
    {
        foreach (var dragon in _battle.BattleSystem.AllPlayerDragons)
        {
            // Gives each dragon its full spirit at once, before automatic play begins, so the
            // abilities are ready together.
            _battle.PlayAction(dragon.ReceiveSpirit(new ManaTrailData(dragon), dragon.SpiritMax, dragon.SpiritMax)!);
        }

        // No pause between automatic moves, so that cascades follow each other closely.
        _battle.AutoPlayDelayMin = _battle.AutoPlayDelayMax = 0;
        _battle.SetAutoPlayMode(AutoplayMode.Auto);
    }

    public void Leave()
    {
        ApplicationFacade.RegisterEventBus<AuthorityEventBus>();
        ApplicationFacade.GetEventBus<BattleEventBus>().TeardownBattle.Invoke();
        var home = Navigation.LoadMenuViewsWith<HomeView>(removeLoadScreen: true);
        RunUntil(() => home.IsDone);
    }

    /// <summary>
    /// Checks before each frame, so nothing runs if the condition already holds. There is no time
    /// limit: the condition must be one that running frames will bring about.
    /// </summary>
    private void RunUntil(Func<bool> condition)
    {
        while (!condition())
        {
            _stage.RunFrame();
        }
    }
}
