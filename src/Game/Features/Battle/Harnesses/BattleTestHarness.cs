using Kelvar.Data;
using Kelvar.Engine;
using Zodireru.Mvc;
using Zodireru.Navigation;

namespace Kelvar.Battle;

/// <summary>Sets a battle up without the game around it. Its logs are kept, and its end is reported to nobody.</summary>
public abstract partial class BattleTestHarness<T> : TestHarness<T>
    where T : NavigationView
{
    /// <summary>The team; five dragons by chance when it names none.</summary>
    [Authored] private List<TestDragonSettings> _team = [];

    protected static BattleModel Battle => ApplicationFacade.GetModel<BattleModel>();

    /// <summary>False for a harness that begins its battles in its own way.</summary>
    protected virtual bool NeedsInit => true;

    public override void Setup()
    {
        SetupCamera();
        SetupRerun();
    }

    public override void SetupRerun()
    {
        BattleLogManager.AreLogsEnabled = true;
        Battle.SetupBattle(new BattleModel.BattleSetupInfo { Type = BattleType.Test });
        Battle.PlayerTeam = [.. (_team.Count > 0 ? _team : GetRandomTeam()).Select(static (dragon, place) => dragon.ToPlayerDragon(place))];
        SetupTeamAndBattle();
        if (NeedsInit)
        {
            ApplicationFacade.GetEventBus<BattleEventBus>().InitializeTestBattle.Invoke();
        }
    }

    protected abstract void SetupTeamAndBattle();

    protected override void OnViewLoaded() => Navigation.Model.GetView<BattleView>()?.InitializeAndStart();

    /// <summary>With a great dragon among the enemies, its rules hold.</summary>
    protected static void TakeAlphaRulesIfNeeded()
    {
        if (Battle.GetAllWaveDatas().Any(static wave => wave.Dragons.Exists(static enemy => enemy.Data.Species.IsAlphaSpecies())))
        {
            Battle.SetupInfo.Type = BattleType.Alpha;
        }
    }

    private static List<TestDragonSettings> GetRandomTeam() =>
    [
        .. DragonDatabase.Get().AllDragons.Where(static kind => kind.Species.CanBeTrained()).Shuffle().Take(PlayerTeamData.TeamSize)
            .Select(static kind => new TestDragonSettings { Dragon = kind.Id! }),
    ];
}

/// <summary>A dragon as a harness's template describes it, in the team or among the enemies.</summary>
public sealed partial class TestDragonSettings
{
    [Authored] public string Dragon { get; set; } = "";

    [Authored] public int Level { get; set; } = 1;

    [Authored] public int Tier { get; set; } = 1;

    [Authored] public int AbilityRank { get; set; } = 1;

    [Authored] public int InitialDamage { get; set; }

    /// <summary>The rest counts for enemies only. Waves are numbered from 1.</summary>
    [Authored] public int Wave { get; set; } = 1;

    [Authored] public CharacterType Type { get; set; }

    [Authored] public string Adjustment { get; set; } = "";

    [Authored] public BattleRow Row { get; set; }

    [Authored] public float Column { get; set; }

    public PlayerDragonData ToPlayerDragon(int place) =>
        new() { Uid = $"{place}", Id = Dragon, Level = Level, Tier = Tier, AbilityRank = AbilityRank, InitialDamage = InitialDamage };

    public TestBattleEnemy ToEnemy() => new()
    {
        Dragon = new TestDragon { Id = Dragon, Level = Level, Tier = Tier, AbilityRank = AbilityRank, InitialDamage = InitialDamage },
        Type = Type,
        AdjustmentId = Adjustment,
    };
}
